#pragma once
#include "game/features/story/EventSceneScript.h"
#include "game/ui/CutScene.h"

#include <set>

namespace game {

class SceneStage;

// Why a scene is played; it decides where the player is afterwards.
enum class SceneMode { NONE, QUEST, REPLAY, ANCIENT };

struct SceneOpening {
    std::string scriptName; // "eventScene/NAME/NAME"
    SceneMode mode = SceneMode::NONE;
    std::function<void()> callback = nullptr; // after the scene, also after one that can't be read
    bool isLogged = false;                    // the statistics hear that it was seen or, in a quest, skipped
};

// Plays one story scene at a time, as a popup: runs its lines, types the dialogue and takes the taps.
class EventSceneMediator : public CutScene<SceneOpening> {
public:
    // A scene of the old book is over, and the inventory is open again.
    static constexpr Notice<> RETURN_TO_ANCIENT_PAGE{"EventSceneMediator/returnToAncientPage"};

    explicit EventSceneMediator(Game& game);
    ~EventSceneMediator() override;

    bool running() const { return stage_ != nullptr; }

    // Scenes are data: "UIFLOW_LOAD" and "CALL" reach only what was registered here. A function that returns
    // false holds the scene up until onCommandDone.
    void addLayout(std::string name) { layouts_.insert(std::move(name)); }
    void addFunction(std::string name, std::function<bool()> f) {
        functions_[std::move(name)] = std::move(f);
    }

    void onCommandDone();           // goes on after a line that waits
    void onSkipScriptButtonTouch(); // a tap on the stage: shows the whole text, or goes on
    void onNextButtonTouch();
    void finish(float fadeSeconds = 1);
    void returnToDiary() const; // after a replay

private:
    enum Flow { GOES_ON, WAITS };

    void onOpen() override;
    void onClose() override;
    void buildStage();
    Flow perform(const SceneCommand& command);
    bool performAtOnce(const SceneCommand& command);
    Flow waitOnCover(const engine::Action& action);
    Flow fadeCover(std::string_view direction);
    Flow showText(const std::string& line);
    std::vector<engine::PicturePtr> prepareNext() const;
    Flow call(const std::string& name);
    void onTextWhole();
    void hideUi();
    void restoreUi() const;
    void loadLayout(const std::string& name);
    void setLayoutState(const std::string& state);
    void focus(const common::Id& petTypeId);
    void skip();
    void leave();

    std::set<std::string, std::less<>> layouts_;
    std::map<std::string, std::function<bool()>, std::less<>> functions_;

    std::vector<SceneCommand> commandTable_;
    std::size_t seekPos_ = 0;
    std::shared_ptr<SceneStage> stage_;
    std::unique_ptr<Layout> sceneUIFlow_;
    std::optional<std::pair<InputModeProxy::Mode, InputModeProxy::Param>> hiddenMode_;
    Token playersView_; // borrowed while the camera is with a pet
    bool bClickWait_ = false, isFinishing_ = false;
    bool hidesUiAgain_ = false; // once the farm has loaded
};

}
