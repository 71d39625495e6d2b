/*
 * Runs the mailbox window: it lists the letters, takes what they bring and fetches new ones. The
 * letters live in OwnerPostBoxListProxy, whose UPDATE redraws the list and the menu's badge.
 * enclosureOf() reduces a letter's attachment to one thing, which sets the row's picture, number
 * and button. A tap goes through take(), which may refuse or ask, and then receive(), which sends
 * the request. The refresh button has its own cool-down, driven by the game's timer while the
 * window is open.
 */
#include "game/features/post/RequestWindowMediator.h"

#include "engine/Sprite.h"
#include "game/features/post/PostCommands.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameTimer.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/widgets/UIFlowButton.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

using common::PostBoxInfo;

namespace {

using Mediator = RequestWindowMediator;

constexpr const char *LAYOUT = "RequestWindowUI", *STATE = "GiftWindow", *REFRESH = "refresh_btn";
constexpr int MOST_ON_BADGE = 99, LETTERS_A_PAGE = 3, COOL_DOWN_SECONDS = 5;
constexpr engine::Color READY{255, 255, 255}, COOLING{80, 80, 80};
constexpr engine::Color GREEN_EDGE{77, 125, 34}, ORANGE_EDGE{185, 80, 47}; // of letters on buttons

// What a letter shows: the first of the things attached, all of which it gives.
struct Enclosure {
    // The order matters: isGoods() compares against PET, and showPicture() uses the first three
    // values as indexes into its thumbnails.
    enum Kind { ITEM, DECO, PET, COUPON, NOTICE, NOTHING } kind = NOTHING;
    // Set for goods alone; coupons and notices have no type to show.
    std::optional<Id> typeId = {};
    // Stays 1 for a pet, whose attachment gives no number here.
    int num = 1;

    bool isGoods() const { return kind <= PET; }
    bool isOnlyRead() const { return kind == COUPON || kind == NOTICE; }
};

// Goods come before coupons and notices, and items before decorations and pets. A letter with 5 of
// an item and a pet therefore shows the item and "X 5", and the pet is not mentioned.
Enclosure enclosureOf(const PostBoxInfo& letter) {
    const auto [items, decos, pets, coupon, notice] = common::fromText<common::Attachment>(letter.attached);
    if (!items.empty()) return {Enclosure::ITEM, items[0].itemTypeId, items[0].num};
    if (!decos.empty()) return {Enclosure::DECO, decos[0].decoTypeId, decos[0].num};
    if (!pets.empty()) return {Enclosure::PET, pets[0].petTypeId};
    if (coupon) return {Enclosure::COUPON};
    return {notice ? Enclosure::NOTICE : Enclosure::NOTHING};
}

void showPicture(Game& game, Layout& slot, const Enclosure& enclosure) {
    constexpr Thumbnail THUMBNAILS[] = {Thumbnail::ITEM, Thumbnail::DECO, Thumbnail::PET};
    engine::Node& holder = slot.at("FW_Gift_itemPt");
    // Must come first: what the holder contains at the end decides about the envelope, and a
    // picture from an earlier fill would count too.
    holder.removeAllChildren();
    if (enclosure.isGoods()) {
        attachThumbnail(game, holder, THUMBNAILS[enclosure.kind], enclosure.typeId.value_or(Id()), 1);
    } else if (enclosure.kind == Enclosure::NOTICE) {
        const auto sheet = holder.add(engine::make<engine::Sprite>("UI/edit/treasure_button__50p.png"));
        sheet->setScale(0.5f);
        sheet->setPosition(holder.box().center());
    }
    // The envelope stands in where no picture was added, as for a coupon or a letter with nothing
    // attached.
    slot.setVisible("gift_envelope", holder.children().empty());
}

// Green is a yes; what only erases a letter is orange.
void colorButton(Lanholm::UIFlowButton& button, bool erases) {
    button.setPicture(erases ? "UI/cancle_button__50p.png" : "UI/ok_button__50p.png");
    // Changes a copy of the label's font and sets it back, so that everything but the edge color
    // stays as it was.
    engine::Font font = button.getLabel()->font();
    font.strokeColor = erases ? ORANGE_EDGE : GREEN_EDGE;
    button.getLabel()->setFont(font);
}

}

RequestWindowMediator::RequestWindowMediator(Game& game)
    : Popup(game, {.layout = LAYOUT, .state = STATE})
    , letters_(game, {.cell = "WideFriendSlotUI",
                      .state = "GiftForm",
                      .perPage = LETTERS_A_PAGE,
                      .fill = std::bind_front(&Mediator::makeGiftSlot, this)}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, STATE, "request_window_close_btn", TOUCH_END, &Mediator::close},
        {LAYOUT, STATE, "request_window_close_btn_2", TOUCH_END, &Mediator::close},
        {LAYOUT, STATE, REFRESH, TOUCH_END, &Mediator::onTouchRefresh},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(OwnerPostBoxListProxy::UPDATE, [this] {
        refreshPostBox();
        send(MainUIMediator::COMMAND_MENU_REFRESH); // the menu's badge counts the letters
    });
    observe(GameTimer::GLOBAL_TIMER, [this](int seconds) { coolDown(seconds); });
    observe(GlobalEventHandler::RELOAD, [this] { close(); });

    const auto countLetters = [this] {
        // 120 letters show as 99 on the badge.
        return std::min(use<OwnerPostBoxListProxy>().count(), MOST_ON_BADGE);
    };
    use<MainUIMediator>().setCommand(MainUIMediator::MAIL, {[this] { onTouchPostBtn(); }, countLetters});
}

void RequestWindowMediator::onOpen() {
    UiFlow::fullyFitToScreen(*layout().root());
    // Rows and button are drawn on each opening, because updates and timer ticks are ignored while
    // the window is closed.
    refreshPostBox();
    showRefreshButton();
    use<InputModeProxy>().update(InputModeProxy::HIDE_UI);
}

// A farm that begins to load closes the window too, and keeps its own mode.
void RequestWindowMediator::onClose() {
    auto& mode = use<InputModeProxy>();
    if (!mode.isLoadingFarm()) mode.update(InputModeProxy::DEFAULT);
}

// --- The letters

void RequestWindowMediator::refreshPostBox() {
    // UPDATE also arrives while the window is closed; onOpen() catches up.
    if (!isOpen()) return;
    const auto list = letters_.widget();
    // Must be read before the list is filled again, as it concerns the old position. With 10
    // slots, an index up to 6 counts as reading older letters and keeps its place, while 7 and
    // above doesn't. Before the first fill there is no widget, so the list goes to 0.
    const bool readsOlder = list && list->getScrollIndex() < list->getMaxSlotNum() - LETTERS_A_PAGE;
    const auto& letters = use<OwnerPostBoxListProxy>().getList();
    letters_.showBottomFirst(layout(), "FW_GiftList", {letters.begin(), letters.end()});
    // Whoever clears out old letters taps on at the same place.
    if (!readsOlder) letters_.scrollTo(0);
    layout().setVisible("request_window_empty", letters.empty());
}

void RequestWindowMediator::makeGiftSlot(Cell& slot, const PostBoxInfo& letter) {
    const Enclosure enclosure = enclosureOf(letter);
    // Coupons and notices are deleted, goods are taken and the remaining letters are read, yet the
    // three captions lead to the same take().
    const char* caption = enclosure.isOnlyRead() ? "DELETE_TXT"
                          : enclosure.isGoods()  ? "POSTBOX_TAKE_TXT"
                                                 : "POSTBOX_READ_TXT";
    slot.setText("UF_wide_friendSlot_content_txt", "[" + letter.sender + "]\n" + letter.message);
    slot.setText("UF_wide_friendSlot_limit_txt",
                 enclosure.isGoods() ? "X " + std::to_string(enclosure.num) : "");
    slot.setText("flButton1", use<LocalizeManager>().getString(caption));
    colorButton(slot.at<Lanholm::UIFlowButton>("flButton1"), enclosure.isOnlyRead());
    showPicture(game(), slot, enclosure);
    // The handler refers to the letter instead of copying it, so the list's entries have to
    // outlive the cells that show them.
    slot.onTap("flButton1", [this, &letter] { take(letter); });
}

void RequestWindowMediator::take(const PostBoxInfo& letter) {
    const auto& texts = use<LocalizeManager>();
    // Looks into the attachment itself, because enclosureOf() names just the first thing and would
    // miss a pet that comes with an item.
    const bool bringsPet = !common::fromText<common::Attachment>(letter.attached).pet.empty();
    // With room for 10 pets, a stock of 9 still takes one and a stock of 10 is full.
    const bool stockIsFull =
        use<OwnerInfoProxy>()->petInvenNum <= use<OwnerStockPetListProxy>().getTotalPetCount();
    if (bringsPet && stockIsFull)
        use<MessageBox>().tell("PETINVENTORY_FULL_TXT");
    else if (enclosureOf(letter).kind == Enclosure::COUPON)
        use<MessageBox>().ask(texts.getString("DELETE_COUPON_FULL_TXT"),
                              [this, id = letter.postboxId] { receive(id); });
    else
        receive(letter.postboxId);
}

// The screen is covered meanwhile, but the game's timer runs on.
void RequestWindowMediator::receive(const Id& postboxId) {
    runCmd(receivePostboxCmd(postboxId),
           [this, busy = use<BusyIndicatorMediator>().show()](const Answer& answer) {
               // The list is redrawn after a success, while the menu is told in either case.
               if (answer.ok()) refreshPostBox();
               send(MainUIMediator::COMMAND_MENU_REFRESH);
               const auto pets = answer.list<common::PetRecord>("updatedStockPets");
               // Goes by the first pet alone: if it has a free renaming, the shop's window for
               // that replaces this one.
               if (pets.empty() || pets[0].renameFree != 1) return;
               close();
               use<ShopPopupWindowMediator>().show(offer::FreeRename{pets[0]});
           });
}

// --- The refresh button

void RequestWindowMediator::onTouchRefresh() {
    // An empty cooledFor_ means ready. Once it holds a number, even 0, the button is cooling and
    // taps are ignored.
    if (cooledFor_) return;
    cooledFor_ = 0;
    showRefreshButton();
    onReuqestRefresh();
}

// Needs no callback: the command's own hook takes the letters, and the window follows the proxy's
// UPDATE.
void RequestWindowMediator::onReuqestRefresh() const {
    runAsyncCmd(GetPostboxListCmd(), CommandProgress{.busy = true});
}

// Time counts only while the window is open, so closing it pauses the cool-down and opening it
// again resumes it.
void RequestWindowMediator::coolDown(int seconds) {
    if (!isOpen() || !cooledFor_) return;
    *cooledFor_ += seconds;
    // With ticks of one second the count passes 1 to 5 and the sixth tick frees the button,
    // because 5 itself isn't above the limit.
    if (*cooledFor_ > COOL_DOWN_SECONDS) cooledFor_.reset();
    showRefreshButton();
}

void RequestWindowMediator::showRefreshButton() const {
    layout().at(REFRESH).setColor(cooledFor_ ? COOLING : READY);
}

}
