/*
 * Plays the prologue during login and has the player name the first pet. LoadOwnerDataCmd hands
 * over the rest of the login as next_, and the scene's layout then drives the name field and the
 * confirm button. An accepted name goes to InitializeUserCmd and lets the scene run on, and the
 * scene's callback resumes the login. next_ and isNamed_ together tell a first login from a
 * repeated one.
 */
#include "game/features/story/Tutorial.h"

#include "common/letters.h"
#include "engine/Action.h"
#include "game/features/story/CheckPetNameCmd.h"
#include "game/features/story/EventSceneMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/LoadingScreenMediator.h"
#include "game/model/pets/PetDefaultNameProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/Analytics.h"
#include "lanholm/App.h"
#include "lanholm/widgets/UIFlowEditBox.h"

namespace game {

namespace {

constexpr const char* LAYOUT = "NameInputUI";
constexpr const char* FIELD = "tutorialPetNameLabel";
constexpr int PRIORITY = 200;

}

Tutorial::Tutorial(Game& game)
    : Module(game) {
    using enum UiEventKind;
    static constexpr Binding<Tutorial> BINDINGS[] = {
        {LAYOUT, "rename", "qwinst2", FINISH_TRANSITION, &Tutorial::addNameField},
        {LAYOUT, "rename", "qwinst8", CREATE, &Tutorial::showConfirmSoon},
        {LAYOUT, "rename", "qwinst8", TOUCH_END, &Tutorial::onConfirm},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    use<EventSceneMediator>().addLayout(LAYOUT);
    use<LoadOwnerDataCmd>().addStep(LoadOwnerDataCmd::TUTORIAL,
                                    [this](NextStep next) { LaunchEventSceneCmd(std::move(next)); });
}

// A login that is repeated after a network error waits for the prologue that is already playing.
void Tutorial::LaunchEventSceneCmd(NextStep next) {
    // isNamed_ alone would not do: after the naming the scene still plays with next_ set, and a
    // login repeated then has to wait for its end.
    if (isNamed_ && !next_) return next(); // the prologue is over: only the request after it has failed
    // The newest continuation is kept in any case. The old one decides: if there was one, the
    // scene has been asked for already and must not be queued twice.
    if (std::exchange(next_, std::move(next)))
        return use<InputModeProxy>().update(InputModeProxy::HIDE_UI); // shows the prologue that the load hid
    // The lamb needs a name even if the prologue can't be played.
    use<InitializeUserCmd>().desirePetName = use<PetDefaultNameProxy>().getRandomName();
    const auto goOn = [this] {
        use<LoadingScreenMediator>().open(); // white as the scene's cover, until the farm has come
        // next_ is emptied before the call, so a login that fails later and comes back finds it
        // null and goes straight on.
        std::exchange(next_, nullptr)();
    };
    use<EventSceneMediator>().show({.scriptName = "eventScene/tutorial/tutorial", .callback = goOn},
                                   PRIORITY);
}

void Tutorial::addNameField(const UiEvent& event) {
    engine::Node& holder = event.layout.at("tutoWriteNameLayer");
    // Leaves a single child with the FIELD id, which onConfirm searches for.
    holder.removeAllChildren();
    const engine::Size size{holder.size().width, 40};
    const auto field = holder.add(engine::make<Lanholm::UIFlowEditBox>(size, 22));
    field->setId(FIELD);
    field->setAnchor({0, 0});
    field->setMaxLength(common::LONGEST_NAME);
    field->propose(use<PetDefaultNameProxy>().getRandomName());
    field->setFocus();
}

void Tutorial::showConfirmSoon(const UiEvent& event) {
    event.component->run(action::sequence({action::delay(1), action::show()}));
}

void Tutorial::onConfirm(const UiEvent& event) {
    const auto field = event.layout.root()->findChild(FIELD);
    // The field is held weakly, as the message may be answered after the layout has gone.
    const auto refuse = [this, weak = field->weak_from_this()](const char* text) {
        use<MessageBox>().show(
            {.text = use<LocalizeManager>().getString(text), .onAnswer = [weak](MessageBox::Choice) {
                 if (const auto box = std::dynamic_pointer_cast<Lanholm::UIFlowEditBox>(weak.lock()))
                     box->setFocus();
             }});
    };
    const std::string name(field->text());
    if (name.empty()) return refuse("PETNAME_LENGTH_ERROR");
    // The name is copied into the callback, so what gets stored is the text that was checked, even
    // if the field is edited meanwhile.
    runAsyncCmd(CheckPetNameCmd(name), {.busy = true},
                [=, this, button = std::weak_ptr(event.component)](const Answer& answer) {
                    // After a failed request the button is still visible and can be tapped again.
                    if (!answer.ok() || button.expired()) return;
                    if (!answer.get<bool>("isAvailableName")) return refuse("ASK_MOM_PETNAME_CHANGE_TXT");
                    button.lock()->setVisible(false); // a second tap would run the scene on twice
                    use<InitializeUserCmd>().desirePetName = name;
                    // Set before the scene runs on, since the scene's end empties next_ and a
                    // repeated login then relies on this flag.
                    isNamed_ = true;
                    use<EventSceneMediator>().onCommandDone();
                    game().app().adBrix().firstTimeExperience("firstPetNameConfirm");
                });
}

}
