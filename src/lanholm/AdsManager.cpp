/*
 * Shows a ten-second count-down as a video, has the server confirm the view and counts the
 * confirmed ones per day in a file. view starts the count-down, report sends the signed view when
 * it is over, and end closes the card and calls the caller's finish. The music stays muted after
 * end, until viewFin or endRun releases the token.
 */
#include "lanholm/AdsManager.h"

#include "common/Receipts.h"
#include "common/Url.h"
#include "engine/Action.h"
#include "engine/Audio.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Sprite.h"
#include "lanholm/ServerReports.h"
#include "lanholm/SystemScreen.h"

#include <cmath>
#include <utility>

namespace Lanholm {

using common::Receipt;
using engine::Engine;

namespace {

constexpr const char* COUNT_FILE = "videos-today.json";
constexpr float SECONDS = 10;

struct DayCount {
    std::string day;
    int count = 0;

    template <class R>
    static constexpr common::Member MEMBERS[] = {
        common::member<&R::day>("day"),
        common::member<&R::count>("count"),
    };
};

common::Token muteMusic() {
    const float volume = Engine::get().audio().musicVolume();
    Engine::get().audio().setMusicVolume(0);
    return common::onRelease([volume] { Engine::get().audio().setMusicVolume(volume); });
}

}

std::string AdsManager::today() const {
    const std::string date = common::dateText(clock_.seconds());
    return date.substr(0, date.find(' '));
}

int AdsManager::countToday() const {
    // Without a file, "{}" leaves the default count of 0. A count saved on another day is ignored,
    // so nothing has to reset it at midnight.
    const auto saved = common::fromText<DayCount>(files_.read(COUNT_FILE).value_or("{}"));
    return saved.day == today() ? saved.count : 0;
}

void AdsManager::view(const std::string& account, Finish finish) {
    finish_ = std::move(finish);
    // The old token must go first. Otherwise muteMusic would note the muted volume 0 as the one to
    // restore, and the old token's release would bring the music back during the video.
    silence_.reset();
    silence_ = muteMusic();

    const auto screen = SystemScreen::show("video");
    screen_ = screen;
    screen->addText("おためし動画 / Practice video", 13, 290);
    screen->add(engine::make<engine::Sprite>("UI/logo_lanholm.png"))->setPosition({240, 195});
    screen->addButton("video_close", "とじる / Close", {240, 40}, SystemScreen::GREY, [this] { end(false); });
    const auto countDown = [label = screen->addText("", 24, 92).get()](float done) {
        // Rounding up shows 10 at the start and still 1 with half a second left; 0 comes only at
        // the very end.
        label->setText(std::to_string(static_cast<int>(std::ceil(SECONDS * (1 - done)))));
    };
    using namespace action;
    screen->run(sequence({follow(countDown, SECONDS), callback([this, account] { report(account); })}));
}

void AdsManager::report(const std::string& account) {
    if (const auto screen = screen_.lock()) screen->findChild("video_close")->setVisible(false);
    const std::string viewId = "view" + common::randomToken();
    const Receipt signedView =
        Receipt::sign(keys_, Receipt::VIDEO_SERVICE, common::viewText(account, viewId));
    const std::string query =
        "userId=" + common::urlEncode(account) + "&viewId=" + viewId + "&signature=" + signedView.signature;
    reports_.send("reportAdView.php", query, [this](bool isAccepted) { end(isAccepted); });
}

void AdsManager::end(bool watched) {
    // Emptying finish_ before the call makes a second end do nothing, and lets finish start a new
    // view.
    const Finish finish = std::exchange(finish_, nullptr);
    if (!finish) return;
    if (watched) files_.write(COUNT_FILE, common::toText(DayCount{today(), countToday() + 1}));
    if (const auto screen = screen_.lock()) screen->removeFromParent();
    finish(watched ? R"({"ret": 1})" : R"({"ret": 0})");
}

void AdsManager::endRun() {
    // An answer from the server that comes after this finds no finish_, so end neither counts the
    // view nor calls back.
    finish_ = nullptr;
    viewFin();
}

}
