/*
 * Takes the player through two states of one layout, from the presents to the messages, and sends
 * the chosen pair to the owner of the farm on screen. showPresents() fills the first state,
 * presentSelectBtn() remembers the present in chosen_ and fills the second, and sendPresent()
 * combines both. Each of these steps first calls leaveIfNoneLeft(), since the count of presents
 * may have changed in between.
 */
#include "game/features/post/PresentPopupUIMediator.h"

#include "common/records/types/Shop.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/features/post/PostCommands.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FriendFarmPopupProxy.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/PackInfo.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/Analytics.h"
#include "lanholm/App.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

namespace {

using Mediator = PresentPopupUIMediator;

constexpr const char *LAYOUT = "PresentPopupUI", *PRESENTS = "presentWindow", *MESSAGES = "presentSendMsg";
constexpr int SLOT_COUNT = 10, MESSAGE_COUNT = 5;

// Builds names and short texts alike: "sendBtn_msg" and 3 give "sendBtn_msg3", "X " and 5 give "X
// 5".
std::string numbered(const char* name, int number) { return name + std::to_string(number); }

}

PresentPopupUIMediator::PresentPopupUIMediator(Game& game)
    : Window(game, {.layout = LAYOUT, .layer = &GameSceneMediator::menuLayer}) {
    using enum UiEventKind;
    // Both states have an exit button of the same name: among the presents it closes the window,
    // among the messages it goes back one step.
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, PRESENTS, "presentWindow_exit_btn", TOUCH_END, &Mediator::close},
        {LAYOUT, MESSAGES, "presentWindow_exit_btn", TOUCH_END, &Mediator::showPresents},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    openInModes({InputModeProxy::PRESENT_POPUP});
    const auto openFromMenu = [this] {
        use<InputModeProxy>().update(InputModeProxy::PRESENT_POPUP);
        send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    };
    use<MainUIMediator>().setCommand(MainUIMediator::PRESENT, {openFromMenu});
}

void PresentPopupUIMediator::showPresents() {
    if (leaveIfNoneLeft()) return;
    layout().setState(PRESENTS);
    // All ten buttons get a handler, even those without a present; presentSelectBtn() ignores taps
    // on the latter.
    for (int slot = 1; slot <= SLOT_COUNT; ++slot)
        onTap(numbered("presentList_btn", slot), [this, slot] { presentSelectBtn(slot); });

    for (int slot = 1;
         const common::PresentType* present : use<PresentTypeInfoProxy>().getAllPresentInfoList()) {
        const engine::NodePtr button = layout().getComponent(numbered("presentList_btn", slot));
        // The list may hold more presents than the layout has buttons, and the rest are left out.
        if (!button) break;
        // On a button 100 wide and 80 high the picture sits at 50, 50, above the middle if y
        // points up, which leaves room for the number.
        attachThumbnail(game(), *button, Thumbnail::ITEM, present->itemTypeId, 0.7f)
            ->setPosition({button->size().width / 2, button->size().height / 1.6f});
        layout().setText(numbered("presentList_itemNum", slot++), numbered("X ", present->num));
    }
}

void PresentPopupUIMediator::presentSelectBtn(int slot) {
    const common::PresentType* present = use<PresentTypeInfoProxy>().getPresentInfo(slot);
    const auto* item = present ? use<ItemTypeListProxy>().getEtcItemInfo(present->itemTypeId) : nullptr;
    // Nothing happens for a slot without a present, or for a present whose item isn't known.
    if (!item) return;
    // Kept for sendPresent(), whose handlers know just the number of the message.
    chosen_ = present->id;
    if (leaveIfNoneLeft()) return;

    const auto& texts = use<LocalizeManager>();
    layout().setState(MESSAGES);
    layout().setText("label_sendmsg_Info",
                     texts.getString("TXT_PRESENT_MSG", item->name + numbered(" ", present->num)));
    for (int number = 1; number <= MESSAGE_COUNT; ++number) {
        // sendPresent() looks up the same key again, so the friend gets the words shown here.
        layout().setText(numbered("label_sendmsg", number),
                         texts.getString(numbered("TXT_PRESENT_MSG", number)));
        onTap(numbered("sendBtn_msg", number), [this, number] { sendPresent(number); });
    }
    // They lie where the presents were, and there is but one a day.
    engine::Engine::get().touches().openedByTap(layout().root());
}

void PresentPopupUIMediator::sendPresent(int messageNumber) {
    if (leaveIfNoneLeft()) return;
    const SendPresentCmd command(
        use<CurrentFarmInfoProxy>()->userId, chosen_, use<OwnerInfoProxy>()->name,
        use<LocalizeManager>().getString(numbered("TXT_PRESENT_MSG", messageNumber)));
    runAsyncCmd(command, {.busy = true}, [this](const Answer& answer) {
        // The window closes whatever the answer; the success text and the analytics event need an
        // ok.
        close();
        if (!answer.ok()) return;
        use<MessageBox>().tell("TXT_SEND_PRESENT_SUCCESS");
        game().app().adBrix().retention("PresentFriend");
    });
}

// More than a query: when it returns true it has already put up the other popup, so callers must
// simply return.
bool PresentPopupUIMediator::leaveIfNoneLeft() const {
    if (use<CurrentUserInfoProxy>().getPresentCount() > 0) return false;
    use<FriendFarmPopupProxy>().show(FriendFarmPopupProxy::POPUP_STATE_FRIENDFARM_NO_MORE_PRESENT);
    return true;
}

// Looks the button up in the layout, so callers set the state that holds it first.
void PresentPopupUIMediator::onTap(const std::string& button, std::function<void()> f) const {
    layout().at<Lanholm::UIFlowButton>(button).setTouchEndHandler(std::move(f));
}

}
