/*
 * Records a part of the screen as a GIF and offers it for a tweet. The layout states follow the
 * work: Setting, then OnRec with a countdown and the recording itself, then MakeGif while the
 * recorder node encodes and reports its progress by events. After the last event the file is
 * uploaded, and the tweet window takes over. The token frameStep_ both drives the frames and tells
 * whether a recording is under way.
 */
#include "game/features/gif/GifRecorderPopupMediator.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/features/social/TwitterFlow.h"
#include "game/features/social/WriteTweetPopupMediator.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/GameTimer.h"
#include "game/lib/LocalizeManager.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/gif/GIFRecorderNode.h"
#include "lanholm/pim/PimObject.h"

#include <cmath>
#include <cstdio>

namespace game {

using Lanholm::GIFRecorderNode;

namespace {

using Mediator = GifRecorderPopupMediator;
constexpr const char* LAYOUT = "GifRecordPopupUI";
constexpr const char* MARKS[] = {"cornerTopLeft", "cornerTopRight", "cornerBottomLeft", "cornerBottomRight",
                                 "rec"};
constexpr int COUNTDOWN = 3, LONGEST = 10; // seconds
constexpr int FRAMES_PER_SECOND = 15, DOTS = 5;

std::filesystem::path gifPath() {
    return engine::Engine::get().files().writablePath(Mediator::FILE_NAME).value();
}

}

GifRecorderPopupMediator::GifRecorderPopupMediator(Game& game)
    : Window(game, {.layout = LAYOUT, .state = "Setting", .frame = "window", .fillsScreen = true}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, "Setting", "close_btn", TOUCH_END, &Mediator::close},
        {LAYOUT, "Setting", "start_btn", TOUCH_END, &Mediator::startRecord},
        {LAYOUT, "OnRec", "stop_btn", TOUCH_END, &Mediator::stopRecord},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(GIFRECORDPOPUP, [this] { open(); });
    observe(GameTimer::GLOBAL_TIMER, [this] { recordUpdate(); });
    const auto openFromMenu = [this] {
        send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
        send(GIFRECORDPOPUP);
    };
    use<MainUIMediator>().setCommand(MainUIMediator::RECORD, {openFromMenu});
}

void GifRecorderPopupMediator::onClose() {
    // Closing is possible at any stage, so this ends the frame updates as well as the camera.
    frameStep_.reset();
    removeCamera();
}

void GifRecorderPopupMediator::removeCamera() {
    // The layer owns the camera and this class holds it weakly, so a second call, as when the
    // window closes after onFinish(), does no harm.
    if (const auto camera = camera_.lock()) camera->removeFromParent();
}

// --- Recording

void GifRecorderPopupMediator::startRecord() {
    if (use<TwitterFlow>().refusesGuest()) return close();
    // A second start would add another camera and another schedule.
    if (frameStep_) return;
    layout().setState("OnRec");
    keepWhileOpen(use<MainUIMediator>().fold());
    delayTime_ = recodeTime_ = 0;
    layout().at<Lanholm::PimObject>("progress").stop();
    const int step = game().schedule([this](float seconds) { frameUpdate(seconds); }, 0);
    // Releasing the token stops the schedule, so frameStep_.reset() is all that it takes to end
    // the frames.
    frameStep_ = onRelease(game().whileRunning([this, step] { game().stopSchedule(step); }));

    const auto camera = use<GameSceneMediator>().windowLayer->add(GIFRecorderNode::create(140, 60, 400, 400));
    camera->registerScriptHandler(whileOpen([this](std::string_view event) { onRecorderEvent(event); }));
    camera_ = camera;
}

void GifRecorderPopupMediator::frameUpdate(float seconds) {
    // The countdown rounds down from 4: after 0.5 seconds it reads 3, after 1.5 it reads 2, after
    // 2.5 it reads 1.
    if (delayTime_ <= COUNTDOWN) {
        layout().setText("readySec", std::to_string(int(COUNTDOWN + 1 - delayTime_)));
        delayTime_ += seconds;
        return;
    }
    // The visible countdown doubles as the sign that the camera hasn't started. Hiding it makes
    // sure that start() is called once per recording.
    if (layout().isVisible("readySec")) {
        camera_.lock()->start(gifPath(), FRAMES_PER_SECOND);
        layout().setVisible("readySec", false);
    }
    layout().setText("totalsec", std::to_string(int(recodeTime_)) + '/' + std::to_string(LONGEST));
    recodeTime_ += seconds;
    layout().at<Lanholm::PimObject>("progress").gotoRatio(recodeTime_ / LONGEST);
    if (recodeTime_ > LONGEST) stopRecord();
}

// The marks blink.
void GifRecorderPopupMediator::recordUpdate() {
    // The global timer also ticks without a recording.
    if (!frameStep_) return;
    isBlinkRed_ = !isBlinkRed_;
    for (const char* mark : MARKS)
        layout().at(mark).setColor(isBlinkRed_ ? engine::Color{255, 0, 0} : engine::Color{});
}

void GifRecorderPopupMediator::stopRecord() {
    frameStep_.reset();
    const auto camera = camera_.lock();
    camera->stop();
    // Stopped during the countdown, the camera has recorded nothing, so there is nothing to encode
    // or share.
    if (!camera->hasStarted()) return close();
    layout().setState("MakeGif");
    CustomAction::runWindowOpenAction(game(), layout().at("window"));
    showEncodingProgress(0);
}

void GifRecorderPopupMediator::onRecorderEvent(std::string_view event) {
    if (event == GIFRecorderNode::FINISH) return onFinish();
    if (event == GIFRecorderNode::RENDER_PREV || event == GIFRecorderNode::RENDER_AFTER) {
        // The marks vanish before a frame is rendered and return after it, which keeps them out of
        // the picture.
        for (const char* mark : MARKS) layout().setVisible(mark, event == GIFRecorderNode::RENDER_AFTER);
        return;
    }
    int total = 0, left = 0;
    // "fin:40:10" means 10 of 40 are left and gives 0.75. A total of 0 is passed over, as it would
    // divide by zero.
    if (std::sscanf(std::string(event).c_str(), "fin:%d:%d", &total, &left) == 2 && total > 0)
        showEncodingProgress(1 - float(left) / float(total));
}

// The dots light up from left to right.
void GifRecorderPopupMediator::showEncodingProgress(float done) const {
    for (int dot = 0; dot < DOTS; ++dot) {
        // Each dot stands for a fifth. At 0.5 the first two are at 255, the third is halfway at
        // 167 and the others stay at 80.
        const auto grey = std::uint8_t(80 + 175 * std::clamp(done * DOTS - float(dot), 0.f, 1.f));
        layout().at("progress" + std::to_string(dot + 1)).setColor({grey, grey, grey});
    }
}

// --- Sharing

void GifRecorderPopupMediator::onFinish() {
    removeCamera();
    game().app().twitter().upload(gifPath(),
                                  use<TwitterFlow>().awaitText(std::bind_front(&Mediator::onUploaded, this)));
}

void GifRecorderPopupMediator::onUploaded(const std::optional<std::string>& mediaId) {
    using Outcome = WriteTweetPopupMediator::Outcome;
    // Closes first, whether or not the upload worked, so that the report or the tweet window
    // doesn't open over this one.
    close();
    auto& popup = use<WriteTweetPopupMediator>();
    if (!mediaId) return popup.report(Outcome::FAILED);
    popup.show(use<LocalizeManager>().getString("TWITTER_DEFAULT_TWEET"), "#Lanholm", mediaId,
               [&popup](Outcome outcome, const std::string&) { popup.report(outcome); });
}

}
