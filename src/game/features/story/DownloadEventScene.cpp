/*
 * Launches a story scene, fetching its pack first when the device lacks it. onOpen either starts
 * at once or shows a download box in the shared MessageBox, whose buttons and the downloader's
 * callbacks drive the rest. Success leads to start, which queues the scene and its quest window;
 * failure offers another attempt, and giving up queues just the quest window. param() belongs to
 * the current opening, so whatever needs it is read before close.
 */
#include "game/features/story/DownloadEventScene.h"

#include "engine/Action.h"
#include "game/features/story/RemoteLog.h"
#include "game/lib/GameTimer.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/ui/MessageBox.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/DeviceData.h"
#include "lanholm/Installation.h"
#include "lanholm/network/FarmDownloader.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

constexpr int SOON = 10, LATE = 200; // priorities in the popup queue
constexpr int TICKS_UNTIL_CANCEL = 3;
constexpr const char *STATUS = "FW_MessageBox_txt2", *BAR = "FW_MessageBox_Progress",
                     *RETRY = "FW_MessageBox_ok", *GIVE_UP = "FW_MessageBox_no",
                     *CANCEL = "FW_MessageBox_Cancel";

// Live, the scene that completes a quest gets 10 and the one that asks for a quest 200, so an
// ending comes before the next beginning. In a replay it is the reverse: the asking half gets 10
// and the completing half 200, which plays the story in its order.
int priorityOf(const SceneLaunch& launch) {
    if (launch.state == SceneLaunch::COMPLETE_SCENE) return launch.onlyShow ? LATE : SOON;
    if (launch.state == SceneLaunch::ASK_SCENE) return launch.onlyShow ? SOON : LATE;
    return SOON;
}

}

DownloadEventScene::DownloadEventScene(Game& game)
    : CutScene(game) {
    using enum UiEventKind;
    // These buttons belong to the shared message box and not to a layout of this class, which is
    // why each handler checks isOpen() first.
    static constexpr Binding<DownloadEventScene> BINDINGS[] = {
        {"MessageBoxUI", "type7", RETRY, TOUCH_END, &DownloadEventScene::downloadCallBackYes},
        {"MessageBoxUI", "type7", GIVE_UP, TOUCH_END, &DownloadEventScene::downloadCallBackNo},
        {"MessageBoxUI", "type7", CANCEL, TOUCH_END, &DownloadEventScene::downloadCallBackCancel},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(GameTimer::GLOBAL_TIMER, [this] { offerCancelInTime(); });
}

// --- Playing

// A path that is no scene's has no pack either: EventSceneMediator ends it at once.
void DownloadEventScene::onOpen() {
    if (EventSceneScript::exists(param().scene) || !EventSceneScript::nameOf(param().scene)) return start();
    // The first attempt begins as soon as the box is filled, without asking. Only here does the
    // count for the cancel button start.
    const auto begin = [this](Layout&) {
        timeCount_ = 0;
        downloadCallBackYes();
    };
    use<MessageBox>().show({.text = " ",
                            .kind = MessageBox::Kind::DOWNLOAD,
                            .title = use<LocalizeManager>().getString("EVENT_DOWNLOAD"),
                            .fill = begin,
                            .needsAnswer = true});
}

void DownloadEventScene::start() {
    // Queued before the quest window, which gets the same priority: 200 for a live asking scene,
    // 10 for a completing one. So the window follows its scene.
    use<EventSceneMediator>().show({.scriptName = param().scene, .mode = param().mode, .isLogged = true},
                                   priorityOf(param()));
    queueQuestWindow(true);
    close();
}

void DownloadEventScene::queueQuestWindow(bool hasPlayed) const {
    const SceneLaunch& launch = param();
    const auto& data = use<EnvironmentData>();
    const auto& types = launch.isCraftQuest ? data.craftQuestTypeList : data.questTypeList;
    const auto* quest = launch.questTypeId ? types.find(*launch.questTypeId) : nullptr;
    // Neither a replay nor a launch without a known quest type gets a window.
    if (!quest || launch.onlyShow) return;
    const bool isMain = quest->type == common::QUEST_TYPE::MAIN;
    if (launch.state == SceneLaunch::ASK_SCENE && isMain)
        send(QUEST_WINDOW, QuestWindow::NEW_MAIN_QUEST, quest, LATE);
    if (launch.state != SceneLaunch::COMPLETE_SCENE) return;
    // A main quest gets COMPLETE_QUEST in either case, and so does any other quest whose scene was
    // not played. After a played scene an achievement gets its own window, and the remaining types
    // get none.
    if (isMain || !hasPlayed)
        send(QUEST_WINDOW, QuestWindow::COMPLETE_QUEST, quest, SOON);
    else if (quest->type == common::QUEST_TYPE::ACHIEVEMENT)
        send(QUEST_WINDOW, QuestWindow::COMPLETE_ACHIEVE, quest, SOON);
}

// --- Downloading

void DownloadEventScene::downloadCallBackYes() {
    if (!isOpen()) return;
    keepScreenOn(true);
    box().setText(STATUS, use<LocalizeManager>().getString("EVENT_DOWNLOADING"));
    box().setVisible(RETRY, false);
    box().setVisible(GIVE_UP, false);
    box().setVisible(CANCEL, false);
    box().setVisible(BAR, true);
    // Sets the bar to 0 of 1, as a total of 0 would leave it where a failed attempt had stopped.
    showProgress(1, 0);

    Lanholm::App& app = game().app();
    // The name exists here, because onOpen passes a path without one straight to start. A scene
    // called NAME is fetched as "eventScene/NAME.zip" below the base address.
    const std::string url = app.installation().getPatchBaseURL() + "eventScene/" +
                            *EventSceneScript::nameOf(param().scene) + ".zip";
    app.downloader().downloadAndUnzip(url, "update/eventScene",
                                      whileOpen(std::bind_front(&DownloadEventScene::showProgress, this)),
                                      whileOpen(std::bind_front(&DownloadEventScene::onUnzip, this)),
                                      whileOpen(std::bind_front(&DownloadEventScene::onDownloadEnd, this)));
}

void DownloadEventScene::offerCancelInTime() {
    // Counting from 0, the first two ticks return here with 1 and 2, and the third shows the
    // button. The reset that follows makes this happen once.
    if (!timeCount_ || ++*timeCount_ < TICKS_UNTIL_CANCEL) return;
    timeCount_.reset();
    box().setVisible(CANCEL, true);
    box().at(CANCEL).setOpacity(0);
    box().at(CANCEL).run(action::fadeIn(2));
}

void DownloadEventScene::onUnzip(std::size_t total, std::size_t done) {
    // From unpacking on, the cancel button is neither shown nor still to come.
    timeCount_.reset();
    box().setVisible(CANCEL, false);
    box().setText(STATUS, use<LocalizeManager>().getString("EVENT_DOWNLOAD_UNZIP"));
    showProgress(total, done);
}

void DownloadEventScene::onDownloadEnd(bool success) {
    endAttempt();
    if (success) {
        closeBox();
        return start();
    }
    // After a failure the opening stays, so that the retry button can run downloadCallBackYes
    // again with the same scene.
    box().setVisible(BAR, false);
    box().setText(STATUS, use<LocalizeManager>().getString("EVENT_DOWNLOAD_PROBLEM"));
    box().setVisible(RETRY, true);
    box().setVisible(GIVE_UP, true);
}

void DownloadEventScene::endAttempt() {
    // Undoes what each attempt sets at its beginning; success, failure and giving up all pass
    // through here.
    keepScreenOn(false);
    timeCount_.reset();
    box().setVisible(CANCEL, false);
}

void DownloadEventScene::downloadCallBackNo() {
    if (!isOpen()) return;
    endAttempt();
    game().app().downloader().cancelDownload();
    closeBox();
    // With false, a finished quest still gets its completion window although its scene was not
    // seen.
    queueQuestWindow(false);
    const bool isReplay = param().mode == SceneMode::REPLAY;
    close();
    if (isReplay) use<EventSceneMediator>().returnToDiary();
}

void DownloadEventScene::downloadCallBackCancel() {
    if (!isOpen()) return;
    // Copied, because downloadCallBackNo closes the opening that param() belongs to.
    const std::string scene = param().scene;
    downloadCallBackNo();
    use<RemoteLog>().logEventScene(scene, RemoteLog::SceneStatus::DOWNLOAD_CANCELED);
}

// --- The box. It needs an answer, so that no other message takes its place while the launcher waits.

Layout& DownloadEventScene::box() const { return use<MessageBox>().layout(); }

void DownloadEventScene::closeBox() const { use<MessageBox>().answer(MessageBox::Choice::CANCEL); }

void DownloadEventScene::showProgress(std::size_t total, std::size_t done) const {
    // The total may be 0, and dividing by it would give the bar no valid ratio.
    if (total > 0)
        box().at<Lanholm::PimObject>(BAR).gotoRatio(static_cast<float>(done) / static_cast<float>(total));
}

void DownloadEventScene::keepScreenOn(bool on) const {
    game().app().device().sendEvent(std::string(R"({"type": "screenLockDisabled", "option": )") +
                                    (on ? "true}" : "false}"));
}

}
