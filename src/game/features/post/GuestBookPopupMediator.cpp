/*
 * Fills the guestbook window from one request per load and turns its pages locally. Switching
 * books changes the input mode. onTabEnter() then calls load(), which drops the old rows, requests
 * the book that the mode names and puts the answer into GuestbookInfoListProxy. showPage() sets up
 * the paging and createSlots() builds one page of rows from that proxy, so turning a page sends
 * nothing. Taps in the rows go to GuestBookPopupUIHandler, which calls load() again after a
 * change.
 */
#include "game/features/post/GuestBookPopupMediator.h"

#include "game/features/post/GuestBookPopupUIHandler.h"
#include "game/features/post/GuestbookInfoListProxy.h"
#include "game/features/post/PostCommands.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

using Mediator = GuestBookPopupMediator;
using Handler = GuestBookPopupUIHandler;

constexpr const char *WARNING = "guestbook_warning_txt", *EMPTY = "guestbook_empty_txt";
constexpr int PLACES = 4; // on a page

}

GuestBookPopupMediator::GuestBookPopupMediator(Game& game)
    : HudScreen(game, {InputModeProxy::GUESTBOOK_WINDOW, InputModeProxy::STEALCROP_LOG_WINDOW}) {
    using enum UiEventKind;
    // Closing works in both states, while each switch button is bound in the state of the other
    // book.
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"MainUI", "Guestbook StealCropLog", "closeGuestbookBtn", TOUCH_END, &Mediator::close},
        {"MainUI", "Guestbook", "stealcroplog_btn", TOUCH_END, &Mediator::gotoStealCropLog},
        {"MainUI", "StealCropLog", "guestbook_btn", TOUCH_END, &Mediator::gotoGuestbook},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    const auto openFromMenu = [this] {
        send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
        gotoGuestbook();
    };
    use<MainUIMediator>().setCommand(MainUIMediator::GUEST, {openFromMenu});
}

void GuestBookPopupMediator::gotoGuestbook() {
    // Changes just the mode; the rows follow when onTabEnter() calls load().
    use<InputModeProxy>().update(InputModeProxy::GUESTBOOK_WINDOW);
}
void GuestBookPopupMediator::gotoStealCropLog() {
    use<InputModeProxy>().update(InputModeProxy::STEALCROP_LOG_WINDOW);
}

bool GuestBookPopupMediator::showsGuestbook() const {
    return use<InputModeProxy>().is({InputModeProxy::GUESTBOOK_WINDOW});
}
// The result is also used as a number: in showPage() and createSlots(), true adds one place and so
// moves each line back by one.
bool GuestBookPopupMediator::hasWriteSlot() const {
    return showsGuestbook() && !use<CurrentFarmInfoProxy>().isMyFarm();
}

void GuestBookPopupMediator::load() {
    // The handler also calls this from answers and message boxes, by which time the window may be
    // closed.
    if (!isOpen()) return;
    const int linesADay = use<EnvironmentData>().settings.friendApRecover.writeMsg;
    layout().setText(WARNING, use<LocalizeManager>().getString("ERROR_GUESTBOOK_WARNING", linesADay));
    layout().setVisible(WARNING, hasWriteSlot());
    layout().setVisible("stealcroplog_btn", !hasWriteSlot());
    layout().setVisible(EMPTY, false);

    // Rows and lists are emptied before the request, so nothing of the previous book stays up
    // while the next one is on its way.
    slots_.clear();
    use<GuestbookInfoListProxy>().resetInfoList();
    const GetGuestbookListCmd command(use<CurrentFarmInfoProxy>()->userId,
                                      showsGuestbook() ? Book::GUESTBOOK : Book::STEAL_LOG);
    runAsyncCmd(command, {.busy = true}, whileOpen([this](const Answer& answer) {
                    use<GuestbookInfoListProxy>().updateInfoList(answer);
                    showPage(0);
                }));
}

void GuestBookPopupMediator::onRefresh() {
    for (const auto& slot : slots_) slot->refresh();
}

void GuestBookPopupMediator::showPage(int page) {
    // A negative count would become huge in the cast to size_t below. With 8 lines in a friend's
    // book, pageCount() gets 9, because the writing paper takes a place too.
    const int count = std::max(0, use<GuestbookInfoListProxy>().getCount());
    showPages(layout(),
              {.previous = "guest_leftPage_btn",
               .next = "guest_rightPage_btn",
               .label = "guestbook_page_txt",
               .page = page,
               .count = pageCount(static_cast<size_t>(count) + hasWriteSlot(), PLACES),
               .wraps = true},
              [this](int turnedTo) { showPage(turnedTo); });
    // Goes by the lines alone, so a friend's empty book shows this text together with the writing
    // paper.
    layout().setVisible(EMPTY, count == 0);
    createSlots(page);
}

// --- The rows

void GuestBookPopupMediator::createSlots(int page) {
    const auto& book = use<GuestbookInfoListProxy>();
    slots_.clear();
    for (int place = 0; place < PLACES; ++place) {
        const int fromNewest = PLACES * page + place - hasWriteSlot();
        // The lists end with the newest entry, so places count back from the end. With 6 lines in
        // a friend's book, page 1 gives fromNewest 3, 4, 5 and 6; the first three become indexes
        // 2, 1 and 0. The fourth would be -1, which wraps to a huge size_t, fails the size checks
        // below and leaves its place empty.
        const auto index = static_cast<size_t>(book.getCount()) - static_cast<size_t>(fromNewest + 1);
        if (fromNewest < 0)
            addWriteSlot();
        else if (showsGuestbook() && index < book.getInfoList().size())
            addLine(place, book.getInfoList()[index]);
        else if (!showsGuestbook() && index < book.getStealLogInfoList().size())
            addTheft(place, book.getStealLogInfoList()[index]);
    }
}

// The returned reference survives later additions, because slots_ holds pointers and the rows
// themselves don't move when it grows. It ends with slots_.clear().
GuestbookSlots& GuestBookPopupMediator::addSlot(int place) {
    GuestbookSlots& slot = *slots_.emplace_back(std::make_unique<GuestbookSlots>(game()));
    const engine::NodePtr& root = slot.root();
    const engine::NodePtr layer = layout().setParent(root, "guestbookSlot_layer");
    // With a layer 400 high and rows of 100, place 0 gets y 300 and place 3 gets y 0.
    root->setPosition({0, layer->size().height - static_cast<float>(place + 1) * root->size().height});
    return slot;
}

void GuestBookPopupMediator::addWriteSlot() {
    GuestbookSlots& slot = addSlot(0);
    slot.showWritingPaper();
    slot.onTap("guestbook_write_btn", [this, &slot] { use<Handler>().sendMessage(slot.typedText()); });
    slot.onTap("guestbook_cannotWrite_btn", [this] { use<Handler>().onCannotWrite(); });
}

void GuestBookPopupMediator::addLine(int place, const common::GuestbookMessageInfo& line) {
    GuestbookSlots& slot = addSlot(place);
    slot.showLine(line, use<CurrentFarmInfoProxy>().isMyFarm());
    // The line is captured by value, since a reload replaces the list it comes from.
    slot.onTap("friendSlot_delete_btn", [this, line] { use<Handler>().askToDelete(line); });
    slot.onTap("guestbook_visit_btn", [this, line] { use<Handler>().visit(line.writerUserId); });
}

void GuestBookPopupMediator::addTheft(int place, const common::StealCropLogInfo& theft) {
    GuestbookSlots& slot = addSlot(place);
    const Id thief = theft.writerUserId;
    slot.showTheft(theft);
    slot.onTap("RemoveFriend_btn", [this, thief] { use<Handler>().stealCropRemoveFriend(thief); });
    // In a theft row this button leads to the thief's farm; refresh() shows or hides it on the
    // writing paper alone.
    slot.onTap("guestbook_write_btn", [this, thief] { use<Handler>().visit(thief); });
}

}
