/*
 * Shows two things in one popup class, the announcements and the calendar of daily gifts; param()
 * tells which form is open. When the player's data has loaded, the calendar is announced first,
 * then the notice list is requested, and its answer fills NoticeInfoListProxy and may open the
 * pages. Two saved NoticeChecks steer this: READ_FILE tells whether the notices are due,
 * CHECK_FILE whether the player has ticked them away for today. isRuning_ links the paths: it is
 * set before a page form opens, cleared in onClose, and holds back a second automatic opening
 * meanwhile.
 */
#include "game/features/notices/NoticePopupWindowMediator.h"

#include "common/Clock.h"
#include "common/Constants.h"
#include "common/records/Item.h"
#include "engine/Action.h"
#include "engine/Sprite.h"
#include "game/features/notices/NoticeCommands.h"
#include "game/features/story/EventSceneMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameJSON.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/chance.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/LockConditions.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/UserActionProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/NoticeBoard.h"
#include "game/ui/WebPictures.h"
#include "game/ui/effects/EffectManager.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/BrowserSwitcher.h"
#include "lanholm/DeviceData.h"
#include "lanholm/Installation.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/widgets/UIFlowButton.h"

#include <cmath>

namespace game {

namespace {

using Mediator = NoticePopupWindowMediator;
using enum NoticeForm;

// PAGES names two layout states, separated by a space, so one binding row serves both forms that
// turn pages.
constexpr const char *LAYOUT = "NoticePopup", *PAGES = "NoticePopup candyNotice";
constexpr const char *CHECK_FILE = "checknoticepopup.dat", *CANDY_CHECK_FILE = "checkcandynoticepopup.dat";
constexpr const char* READ_FILE = "noticesread.dat"; // a NoticeCheck, too
constexpr const char *TICK = "notice_checkbox_img", *CLAIM = "flButton2";
constexpr int CALENDAR_DAYS = 14, ABOVE_OTHER_DAYS = 20;

// AUTOMATIC and OPTION_WINDOW share the state "NoticePopup"; they differ in what onOpen shows and
// what onClose saves.
const char* stateOf(NoticeForm form) {
    return form == DAILY_GIFT ? "DailyGift" : form == CANDY_WINDOW ? "candyNotice" : "NoticePopup";
}

}

NoticePopupWindowMediator::NoticePopupWindowMediator(Game& game)
    : Popup(game, {.layout = LAYOUT}) {
    using enum UiEventKind;
    // FW_QVNButton1 has two rows because closing differs by state: in "NoticePopup" it may also
    // send CLOSED, elsewhere it just closes. The last two rows belong to the options window's
    // layout, whose announcement button is handled here.
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, "NoticePopup", "FW_QVNButton1", TOUCH_END, &Mediator::onTouchEndCloseNoticePopupBtn},
        {LAYOUT, "NoticePopup", "flEmptyButton2", TOUCH_END, &Mediator::onTouchEndCloseNoticePopupBtn},
        {LAYOUT, "candyNotice DailyGift", "FW_QVNButton1", TOUCH_END, &Mediator::close},
        {LAYOUT, PAGES, "prevNoticeBtn", TOUCH_END, &Mediator::onTouchPrevNoticeBtn},
        {LAYOUT, PAGES, "nextNoticeBtn", TOUCH_END, &Mediator::onTouchNextNoticeListBtn},
        {LAYOUT, PAGES, "flButton1", TOUCH_END, &Mediator::CheckBoxCallBack},
        {LAYOUT, "DailyGift", CLAIM, TOUCH_END, &Mediator::DailyRewardBtn},
        {"OptionWindowUI", "default", "flButton1", STATE_ENTER, &Mediator::initOptionButton},
        {"OptionWindowUI", "default", "flButton1", TOUCH_END, &Mediator::onOptionButton},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    // The calendar is announced before the notices are requested, so it is already waiting when
    // the answer brings up the pages.
    observe(LoadOwnerDataCmd::COMPLETE, [this] {
        dailygiftPopup();
        loadNotice();
    });
    observe(GlobalEventHandler::RELOAD, [this] { close(); });
    use<NoticeBoard>().setNotices(
        {.isDue = [this] { return checkNoticeTime(); },
         .haveCandyWindow = [this] { return use<NoticeInfoListProxy>().haveCandyWindow(); },
         .openCandyWindow = [this] { onTouchNoticeBtn(CANDY_WINDOW); }});
}

void NoticePopupWindowMediator::onOpen() {
    // A reload queues the gift a second time while the first still waits.
    if (param() == DAILY_GIFT && !use<OwnerInfoProxy>()->loginBonus) return close();
    // The state comes first, as the texts and components set below belong to it. The calendar
    // returns early, since it has neither pages nor a tick to set up.
    layout().setState(stateOf(param()));
    const bool greets = chance::roll(0.5f);
    if (param() != CANDY_WINDOW)
        layout().setText("FW_Notice_grandpa_txt",
                         use<LocalizeManager>().getString(greets ? "NOTICEPOPUP_TXT1" : "NOTICEPOPUP_TXT2"));
    if (param() == DAILY_GIFT) return fillCalendar();
    UiFlow::fullyFitToScreen(*layout().root());
    layout().setVisible("flLayer1", param() != OPTION_WINDOW);
    layout().setVisible(TICK, noticeCheck_.state);
    showPage(param() == CANDY_WINDOW ? use<NoticeInfoListProxy>().getCandyWindowPage() : 1);
}

void NoticePopupWindowMediator::onClose() {
    // isRuning_ stands for the pages alone, so closing the calendar must not clear it while
    // announcements still wait in the queue.
    if (param() != DAILY_GIFT) isRuning_ = false;
    if (param() != AUTOMATIC && param() != DAILY_GIFT) return;
    noticeCheck_.ostime = today();
    noticeCheck_.notice = use<NoticeInfoListProxy>().getSaveNoticeList();
    use<GameJSON>().saveTable(CHECK_FILE, noticeCheck_);
    // Only an automatic showing counts as read. Were READ_FILE written for the calendar too,
    // areDue() would find today's date there and the announcements would not open after it.
    if (param() == AUTOMATIC) use<GameJSON>().saveTable(READ_FILE, noticeCheck_);
}

// --- Notices

void NoticePopupWindowMediator::loadNotice() {
    if (use<LockConditions>().isLock(use<EnvironmentData>().settings.noticeWindow.lockBy)) return;
    const LoadNoticeListCmd command(game().app().device().getMeta("marketName"));
    runAsyncCmd(command, {.busy = true}, [this](const Answer& answer) {
        use<NoticeInfoListProxy>().update(answer.list<common::NoticeInfo>("updatedNotices"));
        // onTouchNoticeBtn() can still decline, for instance during the tutorial or when ticked
        // away. isRuning_ then stays false and CLOSED goes out at once, so whoever waits for the
        // announcements to end is not kept waiting. If the pages do open, CLOSED follows from
        // their close button.
        if (areDue()) onTouchNoticeBtn();
        if (!isRuning_) send(NoticeBoard::CLOSED);
    });
}

// The announcements open by themselves once a day, and again when there are new ones.
bool NoticePopupWindowMediator::areDue() const {
    // Looks only at what was last shown, not at the tick; onTouchNoticeBtn() checks that
    // afterwards. No saved file counts as due.
    const auto read = use<GameJSON>().loadTable<NoticeCheck>(READ_FILE);
    return !read || read->ostime != today() || use<NoticeInfoListProxy>().checkNotice(read->notice);
}

// A new player has none to read yet.
void NoticePopupWindowMediator::initOptionButton(const UiEvent& event) {
    event.component->setVisible(use<NoticeInfoListProxy>().getNoticeNum() > 0);
}

void NoticePopupWindowMediator::onOptionButton() {
    // The options window is tied to the mode OPTION_WINDOW, so the mode goes back to DEFAULT
    // before the notices are shown.
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    onTouchNoticeBtn(OPTION_WINDOW);
}

void NoticePopupWindowMediator::onTouchNoticeBtn(NoticeForm form) {
    if (use<NoticeInfoListProxy>().getNoticeNum() == 0 || !use<OwnerInfoProxy>()->tutorialDone) return;
    if (form == AUTOMATIC && isRuning_) return;
    // OPTION_WINDOW skips this check because the player asked for the pages, which must open even
    // when ticked away. The check also loads the tick into noticeCheck_, so this form shows the
    // tick as it was last left in memory.
    if (form != OPTION_WINDOW && isHiddenForToday(form)) return;
    isRuning_ = true;
    form == AUTOMATIC ? announce(form) : show(form);
}

std::string NoticePopupWindowMediator::today() const {
    // Keeps the text before the first space, the date. Without a space, find() gives npos and
    // substr() returns the whole text. The result is only compared for equality, so its format
    // matters only in that it stays the same within a day.
    const std::string now = common::dateText(game().app().clock().seconds());
    return now.substr(0, now.find(' '));
}

// The saved tick holds until the day ends or the notices change. The candy page always opens: its tick is
// never saved.
bool NoticePopupWindowMediator::isHiddenForToday(NoticeForm form) {
    const auto saved =
        use<GameJSON>().loadTable<NoticeCheck>(form == CANDY_WINDOW ? CANDY_CHECK_FILE : CHECK_FILE);
    // Besides answering, this sets the tick that onOpen shows and onClose saves. A tick from
    // yesterday, or one for other notices, therefore starts out cleared.
    noticeCheck_.state = saved && saved->state && saved->ostime == today() &&
                         !use<NoticeInfoListProxy>().checkNotice(saved->notice);
    return noticeCheck_.state;
}

// Unlike isHiddenForToday(), this leaves noticeCheck_ alone and does not compare the notices, only
// the tick and its day.
bool NoticePopupWindowMediator::checkNoticeTime() const {
    if (isRuning_) return false;
    const auto saved = use<GameJSON>().loadTable<NoticeCheck>(CHECK_FILE);
    return !saved || !saved->state || saved->ostime != today();
}

void NoticePopupWindowMediator::showPage(int page) {
    const auto& notices = use<NoticeInfoListProxy>();
    const int count = notices.getNoticeNum();
    if (count == 0) return;
    // Pages count from 1 and wrap around: of 5 pages, 0 leads to 5 and 6 to 1. The arrows are
    // hidden at either end, so with them the player does not get past the first or last page. An
    // empty list has returned above, which keeps the index below valid.
    currentPage_ = page < 1 ? count : page > count ? 1 : page;
    layout().setVisible("nextNoticeBtn", currentPage_ < count);
    layout().setVisible("prevNoticeBtn", currentPage_ > 1);

    const auto& notice = notices.getNoticeList()[static_cast<std::size_t>(currentPage_ - 1)];
    engine::Node& slot = layout().at("FW_Notice_slot");
    const auto [width, height] = slot.size();
    // An address without "://" is relative and gets the API's base URL in front; a full one is
    // used as it is.
    const bool isRelative = notice.content.find("://") == std::string::npos;
    const std::string address =
        (isRelative ? game().app().installation().getApiBaseURL() : "") + notice.content;
    // The slot also holds the link buttons, so clearing it removes those of the previous page,
    // which would otherwise still take taps.
    slot.removeAllChildren();
    slot.add(use<WebPictures>().getSpriteWithURL(
                 {.address = address, .size = {width * 0.95f, height * 0.95f}}))
        ->setPosition(slot.box().center());

    // The links share the picture's height as equal bands, rounded up so that no gap is left. With
    // a height of 100 and 3 links, a band is 34 and the centres lie at 17, 51 and 85. With one
    // link the band is the whole height.
    const float band =
        notice.url.size() > 1 ? std::ceil(height / static_cast<float>(notice.url.size())) : height;
    float y = band / 2;
    for (const std::string& link : notice.url) {
        const auto button = engine::make<Lanholm::UIFlowButton>(engine::Size{width, band}, nullptr, nullptr);
        // The link is captured by value: the loop's reference points into the notice list, which a
        // later update() may replace while the button still exists.
        button->setTouchEndHandler([this, link] { openLink(link); });
        slot.add(button)->setPosition({width / 2, y});
        y += band;
    }
}

void NoticePopupWindowMediator::openLink(const std::string& address) const {
    game().app().browser().switchBrowser(address);
    game().after(1, [this] { runCmd(AddUserActionCmd(common::ACTION_TYPE::ACTION_CHECK_ANNOUNCE)); });
}

void NoticePopupWindowMediator::CheckBoxCallBack() {
    noticeCheck_.state = !noticeCheck_.state;
    layout().setVisible(TICK, noticeCheck_.state);
}

void NoticePopupWindowMediator::onTouchEndCloseNoticePopupBtn() {
    // Only the automatic showing reports CLOSED, matching loadNotice(), which stays silent when it
    // has opened the pages.
    if (param() == AUTOMATIC) send(NoticeBoard::CLOSED);
    close();
}

// --- The daily gift

void NoticePopupWindowMediator::dailygiftPopup() {
    const auto& owner = use<OwnerInfoProxy>();
    if (use<LockConditions>().isLock(use<EnvironmentData>().settings.dailyGiftWindow.lockBy)) return;
    if (owner->loginBonus && owner->tutorialDone) announce(DAILY_GIFT);
}

void NoticePopupWindowMediator::fillCalendar() const {
    // The count is that of gifts already taken, so today's is the next one. With a count of 3,
    // days 1 to 3 get flScale9Sprite3, day 4 gets flScale9Sprite2 and the later days neither.
    const int giftDay = use<OwnerInfoProxy>().getDailyRewardCount() + 1;
    int day = 0;
    for (const auto& [reward] : use<EnvironmentData>().settings.dailyReward) {
        // The calendar has places for 14 days; further rewards in the settings are left out, as
        // there is no component for them to go into.
        if (++day > CALENDAR_DAYS) return;
        const std::string suffix = "_" + std::to_string(day) + "Day";
        const auto picture = farm().getFarmObjectThumbnail("item", reward.itemId, {24, 24}, 1);
        layout().at("flLayer2" + suffix).add(picture)->setPosition({0, 0});
        picture->setScale(0.5f);
        layout().setText("flLabel2" + suffix, std::to_string(reward.num));
        layout().setVisible("flScale9Sprite2" + suffix, day == giftDay);
        layout().setVisible("flScale9Sprite3" + suffix, day < giftDay);
        if (day != giftDay) continue;
        // Today's frame is enlarged and wriggles, so its day is raised above the neighbours it may
        // overlap.
        layout().at("flScale9Sprite1" + suffix).setZ(ABOVE_OTHER_DAYS);
        wriggleToday(layout().at("flScale9Sprite2" + suffix));
    }
}

void NoticePopupWindowMediator::wriggleToday(engine::Node& frame) const {
    // The frame itself runs this callback, so it is held weakly; a strong pointer would let the
    // frame's own action keep it alive. The action repeats every second, but the wriggle pauses
    // while an effect or a story scene runs.
    const auto wriggle = [this, weak = frame.weak_from_this()] {
        if (!use<EffectStateProxy>().isRunning() && !use<EventSceneMediator>().running())
            use<EffectManager>().wriggleEffect(weak.lock(), {.isTouched = false});
    };
    frame.setScale(1.1f);
    frame.run(action::repeatAction(action::sequence({action::delay(1), action::callback(wriggle)})));
}

void NoticePopupWindowMediator::DailyRewardBtn() {
    // Hiding the button keeps a second tap from claiming again while the request is under way; a
    // failed answer brings it back.
    layout().setVisible(CLAIM, false);
    // Read before the request goes out, because the answer may move the count on, and the warning
    // must concern the gift just claimed.
    const int day = use<OwnerInfoProxy>().getDailyRewardCount();
    const auto onAnswer = [this, day](const Answer& answer) {
        if (!answer.ok()) return layout().setVisible(CLAIM, true);
        if (answer["updatedItems"]) close();
        if (isUnusableBill(day)) use<MessageBox>().tell("TXT_TRADE_BILL_WARNING");
    };
    runAsyncCmd(LoginRewardCmd(), {.busy = true}, whileOpen(onAnswer));
}

// Bills are spent at the trade center. The days count from 0.
bool NoticePopupWindowMediator::isUnusableBill(int day) const {
    const auto& settings = use<EnvironmentData>().settings;
    // The range is checked before the index is used: a day below 0 or past the end of the list
    // simply gives false.
    return day >= 0 && day < std::ssize(settings.dailyReward) &&
           settings.dailyReward[static_cast<std::size_t>(day)].reward.itemId == common::ItemType::BILL &&
           use<LockConditions>().isLock(settings.tradeCenter);
}

}
