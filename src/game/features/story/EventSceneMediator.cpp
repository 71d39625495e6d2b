/*
 * Plays a story scene from a table of commands, with seekPos_ at the next line. onOpen loads the
 * script and builds the stage; onCommandDone then performs line after line until one returns
 * WAITS, and is called again when a fade or delay has ended or the player has tapped a finished
 * text. An ending goes through finish, which may fade the stage, and leave, which closes the scene
 * and returns to the screen it came from. State kept for one scene is reset in onClose, so the
 * next one starts clean.
 */
#include "game/features/story/EventSceneMediator.h"

#include "common/TextReader.h"
#include "engine/Action.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/features/story/RemoteLog.h"
#include "game/features/story/SceneSounds.h"
#include "game/features/story/SceneStage.h"
#include "game/lib/Config.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/model/pets/PetLists.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr int PRIORITY = 10;
constexpr float COVER_SECONDS = 1;
// Seconds until the skip button comes: it lies where windows have their X, which some players tap twice.
constexpr float SKIP_DELAY = 1.5f;

// Commands that all take the parsed arguments and go to one method of the background.
// performAtOnce looks here first, so another of this form needs only an entry.
const std::map<std::string_view, void (SceneBackground::*)(const SceneArguments&)> BACKGROUND_COMMANDS = {
    {"BG_DISSOLVE", &SceneBackground::dissolve},  {"BG_TEXTADD", &SceneBackground::addText},
    {"BG_IMAGEADD", &SceneBackground::addImage},  {"BG_IMAGEBOXADD", &SceneBackground::addBox},
    {"BG_IMAGEREMOVE", &SceneBackground::remove}, {"BG_IMAGEMOVE", &SceneBackground::move},
    {"BG_IMAGESCALE", &SceneBackground::scale},   {"BG_IMAGEREORDER", &SceneBackground::reorder},
};

}

EventSceneMediator::EventSceneMediator(Game& game)
    : CutScene(game, PRIORITY) {
    // A farm that is loaded anew after a lost connection comes back with its bars, behind the scene.
    observe(GlobalEventHandler::RELOAD, [this] {
        if (running() && use<InputModeProxy>().is({InputModeProxy::HIDE_UI})) hidesUiAgain_ = true;
    });
    observe(InputModeProxy::UPDATE, [this] {
        auto& mode = use<InputModeProxy>();
        // The flag stays set until the mode is DEFAULT. It is cleared before update, whose own
        // notice may come back to this observer.
        if (mode.is({InputModeProxy::DEFAULT}) && std::exchange(hidesUiAgain_, false))
            mode.update(InputModeProxy::HIDE_UI);
    });
}

EventSceneMediator::~EventSceneMediator() = default;

// --- Beginning

void EventSceneMediator::onOpen() {
    auto script = EventSceneScript::load(param().scriptName);
    // A scene that can't be loaded still goes through leave, so its callback runs and the player
    // gets back to the right screen.
    if (!script) return leave();
    commandTable_ = std::move(script->commands);
    seekPos_ = 0;
    const auto first = prepareNext(); // held, or the next line would release what was prepared
    engine::pictures().releaseUnused();
    buildStage();
    SoundMediator::allStopEffect();
    onCommandDone();
}

void EventSceneMediator::buildStage() {
    stage_ = layout().root()->add(
        engine::make<SceneStage>(use<LocalizeManager>().getString("EVENT_SCENE_SKIP_BUTTON")));
    stage_->BackLayerButton->setTouchEndHandler([this] { onSkipScriptButtonTouch(); });
    stage_->nextButton->setTouchEndHandler([this] { onNextButtonTouch(); });
    stage_->eventSkipButton->setTouchEndHandler([this] { skip(); });
    stage_->eventSkipButton->setVisible(false);
    // A script with "tutorial" in its name never gets the button shown, so it can't be skipped
    // this way.
    if (param().scriptName.find("tutorial") == std::string::npos)
        stage_->eventSkipButton->run(action::sequence({action::delay(SKIP_DELAY), action::show()}));
    stage_->scriptText->onStep = [this] { send(SoundMediator::PLAY_EFFECT, SoundMediator::TEXT_TYPEING); };
    stage_->scriptText->onDone = [this] { onTextWhole(); };
}

// --- Running lines

void EventSceneMediator::onCommandDone() {
    // A line may end this scene, and the next may begin within it.
    for (const auto stage = stage_; stage && stage == stage_ && seekPos_ < commandTable_.size();)
        if (perform(SceneCommand(commandTable_[seekPos_++])) == WAITS) return;
}

// An unknown command waits too, until the player skips the scene.
EventSceneMediator::Flow EventSceneMediator::perform(const SceneCommand& command) {
    const std::string& word = command.word;
    // Commands that need no waiting are tried first; the ones below decide for themselves whether
    // the scene waits.
    if (performAtOnce(command)) return GOES_ON;
    if (word == "TEXT") return showText(command.textIn(use<Config>().currentLanguage));
    if (word == "DELAY") return waitOnCover(action::delay(SceneArguments(command.argument).number(0, 0)));
    if (word == "COVER") return fadeCover(command.argument);
    if (word == "CALL") return call(command.argument);
    // Does the same as UIFLOW but then waits, so the scene stands still while the player uses the
    // layout.
    if (word == "UIFLOW_STOP") setLayoutState(command.argument);
    // Waits as well, so no line after END is performed, even while the stage is still fading.
    if (word == "END") {
        finish();
        if (param().isLogged)
            use<RemoteLog>().logEventScene(param().scriptName, RemoteLog::SceneStatus::SEEN);
    }
    return WAITS;
}

// Carries out a command that never waits. False for any other.
bool EventSceneMediator::performAtOnce(const SceneCommand& command) {
    const std::string& word = command.word;
    // Commands with a single name or text take the whole argument trimmed; those with several
    // values take the parsed arguments.
    const std::string whole(common::trimmed(command.argument));
    const SceneArguments arguments(command.argument);
    auto& sounds = use<SceneSounds>();
    const auto onBackground = BACKGROUND_COMMANDS.find(word);

    // clang-format off
    if (onBackground != BACKGROUND_COMMANDS.end())
        std::invoke(onBackground->second, *stage_->sceneBgLayer, arguments);
    else if (word == "BG")          stage_->sceneBgLayer->show(whole);
    else if (word == "CHAR_L")      stage_->showCharacter(SceneStage::Side::LEFT, whole);
    else if (word == "CHAR_R")      stage_->showCharacter(SceneStage::Side::RIGHT, whole);
    else if (word == "COVER_COLOR") stage_->sceneColorCoverLayer->setColor(colorOf(arguments, 0));
    else if (word == "SOUND")       sounds.playSound(arguments);
    else if (word == "STOPSOUND")   sounds.stopSound(arguments.whole(0));
    else if (word == "BGM")         sounds.pushMusic(whole);
    else if (word == "STOPBGM")     sounds.popMusic();
    else if (word == "FADEOUTBGM")  sounds.fadeOutMusic(arguments.number(0, 0), *stage_);
    else if (word == "UIFLOW_LOAD") loadLayout(whole);
    else if (word == "UIFLOW")      setLayoutState(whole);
    else if (word == "HIDE_UI")     hideUi();
    else if (word == "RESTORE_UI")  restoreUi();
    else if (word == "UISTATE")     use<InputModeProxy>().updateState(whole);
    else if (word == "FOCUS")       focus(whole);
    else return false;
    // clang-format on
    return true;
}

EventSceneMediator::Flow EventSceneMediator::waitOnCover(const engine::Action& action) {
    // The cover carries delays as well as fades: the callback at the end of the sequence resumes
    // the script.
    stage_->sceneColorCoverLayer->run(
        action::sequence({action, action::callback([this] { onCommandDone(); })}));
    return WAITS;
}

EventSceneMediator::Flow EventSceneMediator::fadeCover(std::string_view direction) {
    if (direction == "fadeIn") return waitOnCover(action::fadeIn(COVER_SECONDS));
    // A direction that is neither of the two changes nothing and doesn't hold up the scene.
    if (direction != "fadeOut") return GOES_ON;
    // The cover must be opaque before it fades out, whatever the lines before have left.
    stage_->sceneColorCoverLayer->setOpacity(255);
    return waitOnCover(action::fadeOut(COVER_SECONDS));
}

EventSceneMediator::Flow EventSceneMediator::call(const std::string& name) {
    const auto found = functions_.find(name);
    // A registered function returns true when the scene may go on at once, and false when it has
    // to wait. A missing one is logged and passed over, so it can't block the scene.
    if (found != functions_.end()) return found->second() ? GOES_ON : WAITS;
    common::log("a scene calls " + name + ", which is not registered");
    return GOES_ON;
}

void EventSceneMediator::hideUi() {
    auto& mode = use<InputModeProxy>();
    // Mode and parameter are saved before HIDE_UI replaces them, as restoreUi has to put back
    // both.
    hiddenMode_.emplace(mode.currentInputMode(), mode.currentParam());
    mode.update(InputModeProxy::HIDE_UI);
}

void EventSceneMediator::restoreUi() const {
    // Does nothing unless this scene has hidden the bars, as onClose forgets the saved mode.
    if (hiddenMode_) use<InputModeProxy>().update(hiddenMode_->first, hiddenMode_->second);
}

// Without its layout the scene could wait for ever, so it ends.
void EventSceneMediator::loadLayout(const std::string& name) {
    sceneUIFlow_.reset();
    if (!layouts_.contains(name)) return finish(0);
    sceneUIFlow_ = std::make_unique<Layout>(game(), name);
    stage_->sceneUIFlowLayer->add(sceneUIFlow_->root());
}

void EventSceneMediator::setLayoutState(const std::string& state) {
    if (!sceneUIFlow_ || state.empty()) return;
    sceneUIFlow_->setState(state);
    // Setting the state may already have ended the scene and dropped the layout, hence the second
    // test. A layout that didn't take the state would leave the player stuck, so the scene ends.
    if (sceneUIFlow_ && sceneUIFlow_->currentState() != state) finish(0);
}

void EventSceneMediator::focus(const common::Id& petTypeId) {
    const PetRecord* pet = use<OwnerPetListProxy>().getPetByTypeId(petTypeId);
    const auto figure = pet ? farm().getPet(makePetId(*pet)) : nullptr;
    // Without such a pet, or without its figure on the farm, the line is passed over.
    if (!figure) return;
    // Borrowed once per scene: a second FOCUS must not take the scene's own view for the player's.
    if (!playersView_) playersView_ = use<ZoomLayerControl>().borrow();
    farm().setCameraFocusOnObject(figure);
    use<ZoomLayerControl>().controlViewScale();
}

// --- Dialogue

EventSceneMediator::Flow EventSceneMediator::showText(const std::string& line) {
    // A line of one space hides the text box, yet still waits for a tap like any other text.
    stage_->sceneScriptTextBgLayer->setVisible(line != " ");
    stage_->nextButton->setVisible(false);
    stage_->BackLayerButton->setVisible(true);
    stage_->scriptText->type(line);
    prepareNext(); // while the player reads
    return WAITS;
}

std::vector<engine::PicturePtr> EventSceneMediator::prepareNext() const {
    // seekPos_ is already past the line being performed, so this covers only what lies ahead. It
    // never exceeds the table's size, as it grows only while below it, and at the end the span is
    // empty.
    return preparePictures(std::span(commandTable_).subspan(seekPos_));
}

void EventSceneMediator::onTextWhole() {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::TEXT_WRITE_DONE);
    stage_->nextButton->setVisible(true);
    // From now on a tap goes on to the next line; before this, a tap completes the text.
    bClickWait_ = true;
}

void EventSceneMediator::onSkipScriptButtonTouch() {
    // The back button is visible only while a text is up, so taps during fades and delays are
    // ignored.
    if (!running() || !stage_->BackLayerButton->visible()) return;
    if (bClickWait_) return onNextButtonTouch();
    stage_->scriptText->showAll();
}

void EventSceneMediator::onNextButtonTouch() {
    // Both buttons lead here, and clearing the flag at once lets a double tap count only once. The
    // next line may be a text that sets it again.
    if (!std::exchange(bClickWait_, false)) return;
    stage_->nextButton->setVisible(false);
    stage_->sceneScriptTextBgLayer->setVisible(false);
    stage_->BackLayerButton->setVisible(false);
    stage_->scriptText->clear();
    onCommandDone();
}

// --- Ending

void EventSceneMediator::skip() {
    // Once the ending has begun, a tap neither restarts it nor logs the scene as skipped.
    if (isFinishing_) return;
    // Copied before finish(0), which closes the scene at once.
    const SceneOpening skipped = param();
    finish(0);
    if (skipped.isLogged && skipped.mode == SceneMode::QUEST)
        use<RemoteLog>().logEventScene(skipped.scriptName, RemoteLog::SceneStatus::SKIP);
}

void EventSceneMediator::finish(float fadeSeconds) {
    // The first ending wins: a failing layout, a skip and END may meet, and a second leave would
    // run the callback twice.
    if (!running() || std::exchange(isFinishing_, true)) return;
    if (fadeSeconds <= 0) return leave();
    // If the cover hides the whole stage, nothing fades, or the pictures would shine through once more.
    stage_->setOpacityDown(stage_->sceneColorCoverLayer->opacity() < 255);
    stage_->run(action::sequence({action::fadeOut(fadeSeconds), action::callback([this] { leave(); })}));
}

// `param()` is copied first, as `close` may open the next scene, which has its own.
void EventSceneMediator::leave() {
    const SceneOpening ended = param();
    close();
    // Runs after close, so the callback finds this scene gone and may open something else.
    if (ended.callback) ended.callback();
    if (ended.mode == SceneMode::REPLAY) returnToDiary();
    if (ended.mode != SceneMode::ANCIENT) return;
    use<InputModeProxy>().update(InputModeProxy::INVENTORY_ITEM_WINDOW);
    send(RETURN_TO_ANCIENT_PAGE);
}

void EventSceneMediator::returnToDiary() const {
    // When both halves of a story are replayed, the second is already open once the first has
    // closed. The diary then returns only after the last one.
    const bool goesOn = use<PopupWindowManager>().isOpen(); // with the story's second half
    if (!goesOn) use<InputModeProxy>().update(InputModeProxy::SHEPHERD_DIARY_EVENTSCENE);
}

void EventSceneMediator::onClose() {
    use<SceneSounds>().clear();
    farm().releaseCameraFocusOn();
    playersView_.reset();
    sceneUIFlow_.reset();
    // A scene whose script failed to load has no stage. Otherwise stage_ turns null before the
    // stage is removed, and the loop in onCommandDone sees by it that its scene has ended.
    if (running()) std::exchange(stage_, nullptr)->removeFromParent();
    hiddenMode_.reset();
    // A leftover isFinishing_ would keep the next scene from ever ending, and a leftover
    // bClickWait_ would let a tap pass its first text too early.
    bClickWait_ = isFinishing_ = hidesUiAgain_ = false;
    // Comes last, when the layout and the stage have let go of their pictures.
    engine::pictures().releaseUnused();
}

}
