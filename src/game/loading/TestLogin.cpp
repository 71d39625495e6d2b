/*
 * Lets a user id be typed on the HUD and starts loading with it. When the login window's
 * transition ends, showIdBox puts a text box into the holder node. A tap on the button makes logIn
 * find that box by its id, copy the text into the profile, write it to the login file and load the
 * data.
 */
#include "game/loading/TestLogin.h"

#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/LoginRecord.h"
#include "game/model/LoadEnvironmentDataCmd.h"
#include "game/ui/layout/Layout.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/SecretFiles.h"
#include "lanholm/Social.h"
#include "lanholm/widgets/UIFlowEditBox.h"

namespace game {

namespace {

constexpr const char *HOLDER = "idWriteArea", *BOX = "IdLabel";

struct TypedLogin {
    std::string id;
    template <class R> static constexpr common::Member MEMBERS[] = {common::member<&R::id>("id")};
};

}

TestLogin::TestLogin(Game& game)
    : Module(game) {
    using enum UiEventKind;
    static constexpr Binding<TestLogin> BINDINGS[] = {
        {"MainUI", "login", "loginWnd", FINISH_TRANSITION, &TestLogin::showIdBox},
        {"MainUI", "login", "loginButton", TOUCH_END, &TestLogin::logIn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void TestLogin::showIdBox(const UiEvent& event) {
    const auto& account = use<LoginRecord>().loadLoginData();
    engine::Node& holder = event.layout.at(HOLDER);
    // Should the transition end again, a second box would otherwise join the first.
    holder.removeAllChildren();
    const auto box = holder.add(engine::make<Lanholm::UIFlowEditBox>(engine::Size{162, 27}, 12));
    box->setId(BOX);
    box->setAnchor({0, 0});
    box->setMaxLength(22);
    box->setText(account ? account->uid.text() : "anonymous");
}

void TestLogin::logIn(const UiEvent& tap) {
    const auto* box = dynamic_cast<Lanholm::UIFlowEditBox*>(tap.layout.at(HOLDER).findChild(BOX));
    // A tap before the transition has ended finds no box yet and does nothing.
    if (!box) return;
    Lanholm::Kakao& profile = game().app().kakao();
    profile.platformId = profile.nickName = box->text();
    profile.thumbnailUrl = "UI/nobody.png";
    game().app().secretFiles().write(LoginRecord::fileOf(game().app()),
                                     common::toText(TypedLogin{profile.platformId}));
    // The player's data is loaded in the callback, after the environment data, in the same order
    // as in MainEntry::comeHome.
    use<LoadEnvironmentDataCmd>().run([this] { use<LoadOwnerDataCmd>().run(); });
}

}
