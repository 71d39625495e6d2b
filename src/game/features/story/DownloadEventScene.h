#pragma once
#include "common/records/types/Quest.h"
#include "game/features/story/EventSceneMediator.h"

namespace game {

struct SceneLaunch {
    enum State { ASK_SCENE, COMPLETE_SCENE, ANCIENT };

    std::string scene; // "eventScene/NAME/NAME"
    State state = ASK_SCENE;
    std::optional<common::Id> questTypeId = {};
    bool onlyShow = false; // a replay: no quest window follows
    SceneMode mode = SceneMode::NONE;
    bool isCraftQuest = false; // the id is one of the craft quest types
    Token held = nullptr;      // until the scene and its quest window have their places in the queue
};

// Launches a story scene: downloads its pack if it isn't on the device, then queues the scene and the quest
// window that follows it.
class DownloadEventScene : public CutScene<SceneLaunch> {
public:
    enum class QuestWindow { NEW_MAIN_QUEST, COMPLETE_QUEST, COMPLETE_ACHIEVE };
    // This window is to be queued now for that quest type, at that priority.
    static constexpr Notice<QuestWindow, const common::QuestType*, int> QUEST_WINDOW{
        "DownloadEventScene/questWindow"};

    explicit DownloadEventScene(Game& game);

private:
    void onOpen() override;
    void start();
    void queueQuestWindow(bool hasPlayed) const;

    void downloadCallBackYes();
    void downloadCallBackNo();
    void downloadCallBackCancel();
    void onUnzip(std::size_t total, std::size_t done);
    void onDownloadEnd(bool success);
    void endAttempt();
    void offerCancelInTime();

    Layout& box() const;
    void showProgress(std::size_t total, std::size_t done) const;
    void closeBox() const;
    void keepScreenOn(bool on) const;

    std::optional<int> timeCount_; // ticks of the first attempt, until the cancel button is offered
};

}
