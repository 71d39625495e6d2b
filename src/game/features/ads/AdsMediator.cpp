/*
 * Puts a ticket on the player's farm from time to time and carries a viewing through from the tap
 * to the reward. The global timer counts towards a ticket, a tap on it opens AdsWindow, and the
 * button there fetches a key, covers the screen, zooms the map and starts the video. The result
 * comes back through onAdsFin(), which reports the key to the server; the answer or a failed
 * request then ends the viewing, whichever comes first. ticket_ and fadeLayer_ are weak because
 * the scene owns both nodes, so an expired pointer means that the node is gone.
 */
#include "game/features/ads/AdsMediator.h"

#include "common/records/types/Rows.h"
#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Sprite.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/features/ads/AdsWindow.h"
#include "game/features/gif/GifRecorderPopupMediator.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/ServerConnection.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/friends/SnsProxy.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/LockConditions.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/Prices.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/AdsManager.h"
#include "lanholm/App.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

using engine::Engine;

namespace {

constexpr int VIDEOS_A_DAY = 5;
constexpr int FIRST_TICKET_AFTER = 10, TICKET_PAUSE = 29900, PAUSE_SPREAD = 100; // seconds
constexpr float FADE_SECONDS = 1;
constexpr float ZOOM_AFTERWARDS = 0.6f;
constexpr int ZOOM_ACTION = 0x616473;

struct GenerateAdKeyCmd : BaseLanholmApiCmd {
    GenerateAdKeyCmd()
        : BaseLanholmApiCmd("generateAdKey.php", {{"userId", PLAYER}}) {
        appliesAnswer = false;
    }
};

struct CompleteVungleAdCmd : BaseLanholmApiCmd {
    explicit CompleteVungleAdCmd(const std::string& adKey)
        : BaseLanholmApiCmd("completeVungleAd.php", {{"userId", PLAYER}, {"adKey", adKey}}) {}
};

engine::Action zoom(engine::Point to, float scale, float seconds) {
    return action::spawn({action::moveTo(to, seconds), action::scaleTo(scale, scale, seconds)});
}

}

AdsMediator::AdsMediator(Game& game)
    : Module(game)
    , count_(game.app().ads().countToday()) {
    // Started here because onOpen(), startViewing() and showOutcome() all reach the window through
    // use<AdsWindow>().
    game.start<AdsWindow>();
    static constexpr Binding<AdsMediator> BINDINGS[] = {
        {"AdsUI", "rootState", "viewads_btn", UiEventKind::TOUCH_END, &AdsMediator::goAds},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(GameTimer::GLOBAL_TIMER, [this](int seconds) { onCheckTimer(seconds); });
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    observe(CurrentFarmInfoProxy::UPDATE, [this] { onFarmUpdate(); });
    observe(FarmViewProxy::LENT, [this] {
        if (const auto ticket = ticket_.lock())
            ticket->setVisible(false); // the farm comes back with a new one
    });
    observe(ServerConnection::NETWORK_ERROR, [this] { onRequestFailed(); });
    observe(ServerConnection::SERVICE_UNAVAILABLE, [this] { onRequestFailed(); });
    observe(ServerConnection::VERSION_NOT_SUPPORT, [this] { onRequestFailed(); });
}

// The map outlives the run, and must not stay shifted when that ends during a video.
AdsMediator::~AdsMediator() {
    // The token is held from startViewing() until the zoom back has ended, so it also tells
    // whether the zoom layer may still be away from its place.
    if (!noPopups_) return;
    farm().getGameZoomLayer()->stopTagged(ZOOM_ACTION);
    farm().getGameZoomLayer()->setPosition(zoomHome_);
    farm().getGameZoomLayer()->setScale(ZOOM_AFTERWARDS);
}

// --- The ticket

void AdsMediator::onCheckTimer(int seconds) {
    const auto& lock = use<EnvironmentData>().settings.ads;
    // Time counts only while a ticket could be offered. In every other case this returns before
    // the sum, and totalTime_ keeps its value.
    if (!lock || !use<CurrentFarmInfoProxy>().isMyFarm() || !ticket_.expired() || count_ >= VIDEOS_A_DAY)
        return;
    if (use<LockConditions>().isLock(lock) || use<FarmViewProxy>().isGamePlaying()) return;
    totalTime_ += seconds;
    if (totalTime_ <= FIRST_TICKET_AFTER) return;
    // Subtracting instead of zeroing makes the total negative, and that is the pause. With ticks
    // of one second the first ticket comes at 11; a draw of 0 leaves -29889, and 29900 more
    // seconds pass before the total exceeds 10 again. The spread makes that 29800 to 30000.
    totalTime_ -=
        TICKET_PAUSE + std::uniform_int_distribution(-PAUSE_SPREAD, PAUSE_SPREAD)(Engine::get().random());
    createTicket();
}

void AdsMediator::onInputModeUpdate() {
    if (ticket_.expired() || use<CurrentFarmInfoProxy>().isMyFarm()) return;
    removeTicket();
    // This also cancels the long pause that was set when the ticket appeared, so an unused ticket
    // is replaced soon after the player is home again.
    totalTime_ = 0;
}

void AdsMediator::onFarmUpdate() {
    if (ticket_.expired()) return;
    // The old ticket must go first, as createTicket() does nothing while ticket_ is alive. The new
    // one is placed by the current farm size.
    removeTicket();
    createTicket();
}

// The ticket lies on the outer tile beside the farm's lowest corner.
void AdsMediator::createTicket() {
    if (!ticket_.expired()) return;
    const auto size = static_cast<float>(use<CurrentFarmInfoProxy>()->farmSize);
    const float a = size / 2 - 0.5f, b = size / 2 + 0.5f;
    const engine::NodePtr overlay = farm().getOuterTileOverLayer(a, b);
    overlay->removeAllChildren();

    constexpr const char* PICTURE = "UI/ticket__50p.png";
    const auto button = overlay->add(engine::make<Lanholm::UIFlowButton>(
        PICTURE, engine::pictures().get(PICTURE)->size(), nullptr, [this] { onOpen(); }));
    button->setId("adTicket");
    // For a farm of size 20, a is 9.5 and b is 10.5, so x is -50 and y is -500, less half a tile's
    // height and another 15.
    button->setPosition({50 * (a - b), -25 * (a + b) - farm().getTileSize().height / 2 - 15});
    ticket_ = button;
}

void AdsMediator::removeTicket() {
    // ticket_ is emptied before the node is removed, so it counts as expired at once, even if
    // something else still holds the node.
    if (const auto ticket = std::exchange(ticket_, {}).lock()) ticket->removeFromParent();
}

void AdsMediator::onOpen() {
    if (!use<GifRecorderPopupMediator>().isOn()) use<AdsWindow>().open();
}

// --- A viewing

void AdsMediator::goAds() {
    use<MessageBox>().ask(use<LocalizeManager>().getString("TXT_WATCHING_ADS"), [this] {
        const auto busy = std::make_shared<Token>(use<BusyIndicatorMediator>().show());
        runCmd(GenerateAdKeyCmd(), [this, busy](const Answer& answer) {
            // Comes before the check, so that the busy indicator also goes when the server refused
            // a key.
            busy->reset();
            if (answer.ok()) startViewing(answer.get<std::string>("adKey"));
        });
    });
}

void AdsMediator::startViewing(std::string adKey) {
    adKey_ = std::move(adKey);
    noPopups_ = use<PopupWindowManager>().hold();
    const engine::Rect screen = Engine::get().visible();
    const auto cover = use<GameSceneMediator>().busyIndicatorLayer->add(
        engine::make<engine::ColorLayer>(engine::Color{0, 0, 0}, screen.size));
    cover->setId("adCover");
    cover->setPosition(screen.origin);
    cover->setOpacity(0);
    cover->add(engine::make<Lanholm::UIFlowTouchedLayer>());
    fadeLayer_ = cover;
    const auto view = [this] {
        game().app().ads().view(use<SnsProxy>().getUserId().text(),
                                [this](const std::string& json) { onAdsFin(json); });
    };
    // The video starts only when the cover is opaque, after one second. The zoom below takes
    // three, so it may still be under way when the result arrives; giveViewBack() therefore stops
    // it by its tag.
    cover->run(action::sequence({action::fadeIn(FADE_SECONDS), action::callback(view)}));

    const engine::NodePtr zoomLayer = farm().getGameZoomLayer();
    // zoomHome_ and center_ must be noted before the zoom moves the layer, since giveViewBack()
    // works out the way back from them.
    zoomHome_ = zoomLayer->position();
    use<ZoomLayerControl>().settle();
    center_ = use<ZoomLayerControl>().getViewCenter();
    zoomLayer->run(zoom(zoomHome_ - engine::Point{screen.size.width / 2, screen.size.height / 2}, 2, 3),
                   ZOOM_ACTION);
    use<AdsWindow>().close();
}

void AdsMediator::onAdsFin(const std::string& json) {
    // Text that can't be decoded is treated as an empty answer. The request below is sent for a
    // cancelled video too; `watched` only chooses what the player is told.
    const bool watched = Answer::decode(json).value_or(Answer()).get<int>("ret") == 1;
    awaitsReward_ = true;
    runCmd(CompleteVungleAdCmd(adKey_), [this, watched](const Answer& answer) {
        const engine::NodePtr cover = fadeLayer_.lock();
        // The flag lets exactly one of this answer and onRequestFailed() end the viewing; the
        // later one finds it cleared.
        if (!std::exchange(awaitsReward_, false) || !cover) return;
        const auto finish = [this, watched, answer] {
            game().app().ads().viewFin();
            // Must run before endViewing(), which removes the ticket that showOutcome() sends
            // along with the won items.
            showOutcome(watched, answer);
            endViewing();
        };
        cover->run(action::sequence(
            {action::fadeOut(FADE_SECONDS), action::callback(finish), action::removeSelf()}));
        giveViewBack();
    });
}

// The map is moved under the cover, so that the player looks where they did, if from further away. Popups
// wait until the zoom has ended: a cut scene would remember it half-way, and leave the farm like that.
void AdsMediator::giveViewBack() {
    const engine::NodePtr zoomLayer = farm().getGameZoomLayer();
    // Solves for the position that puts center_ in the middle of the screen at the final scale.
    // With the middle at (400, 300), zoomHome_ (100, 0) and center_ (200, 50), the layer goes to
    // (500, 500) - (200, 50) = (300, 450); back on screen, x is 100 + 0.6 * (300 + 200) = 400.
    farm().getGameObjectLayer()->setPosition(
        (Engine::get().visible().center() - zoomHome_) / ZOOM_AFTERWARDS - center_);
    zoomLayer->stopTagged(ZOOM_ACTION);
    zoomLayer->run(action::sequence({zoom(zoomHome_, ZOOM_AFTERWARDS, 2),
                                     action::callback([this] { noPopups_.reset(); })}),
                   ZOOM_ACTION);
}

void AdsMediator::showOutcome(bool watched, const Answer& answer) const {
    const auto& texts = use<LocalizeManager>();
    if (!watched) return use<MessageBox>().tell("TXT_CANCEL_ADS");
    if (!answer["selectedReward"]) return;

    const auto reward = answer.get<common::PriceRow>("selectedReward");
    use<MessageBox>().show(
        {.text = texts.getString("TXT_WATCHED_ADS", use<Prices>().nameOf(reward), reward.amount),
         .kind = MessageBox::Kind::AD_PRESENT,
         .fill = [this, reward](Layout& box) { use<AdsWindow>().showReward(box, reward); }});
    auto won = answer.list<common::ItemRecord>("updatedItems");
    // The answer may list items whose number did not grow; only real gains are announced.
    std::erase_if(won, [](const common::ItemRecord& item) { return item.lastAddedNum <= 0; });
    if (const auto ticket = ticket_.lock()) send(ItemListProxy::ITEM_GET, won, ticket);
}

void AdsMediator::endViewing() {
    send(MainUIMediator::COMMAND_MENU_REFRESH);
    removeTicket();
    // Read again because the viewing may have raised it. At five, onCheckTimer() stops offering
    // tickets.
    count_ = game().app().ads().countToday();
}

// No answer will come, and the error box lies beneath the cover.
void AdsMediator::onRequestFailed() {
    // The failure may belong to some other request, so it counts only while the reward's answer is
    // awaited. The cover then goes at once, without the fade that follows an answer.
    if (!std::exchange(awaitsReward_, false)) return;
    if (const auto cover = fadeLayer_.lock()) cover->removeFromParent();
    giveViewBack();
    game().app().ads().viewFin();
    endViewing();
}

}
