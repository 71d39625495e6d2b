/*
 * Shows the pages of farms to visit and keeps track of which friend was drawn in which slot.
 * Opening the window and each refresh lead through onRefresh() and showPage() to
 * makeFriendListSlot(), which builds the slots of one page anew. Slots are numbered from 0 across
 * all pages, NPC farms first, while pages and positions in the friend list start at 1. A button
 * carries its slot number in its tag; currentSlotOf() later turns that number into the friend's
 * present slot, using the ids in shownFriends_. The panel opens and closes with the input mode.
 */
#include "game/features/friends/FriendListPanelMediator.h"

#include "common/records/types/Farm.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/features/friends/FriendListUIHandler.h"
#include "game/hud/MainUIMediator.h"
#include "game/model/farm/NpcFarmListProxy.h"
#include "game/model/friends/BookmarkInfoListProxy.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/SocialFriendInfoProxy.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

namespace {

constexpr int SLOTS_A_PAGE = 8;
constexpr float SLOT_SCALE = 0.92f, PICTURE_MARGIN = 12;
constexpr float PANEL_WIDTH = 474, RIM = 4, MENU_WIDTH = 47; // of the command menu's buttons

void showBadge(Layout& layout, const char* badge, const char* label, int count) {
    // A count of 0 hides the badge; the label is written all the same.
    layout.setVisible(badge, count > 0);
    layout.setText(label, std::to_string(count));
}

void showPoints(Layout& slot, const common::FriendPointsRecord& points) {
    showBadge(slot, "friendHelpCount_sprite", "friendHelp_num", points.help);
    showBadge(slot, "StealCropCount_sprite", "StealCrop_num", points.feed);
}

void showPerson(Game& game, Layout& slot, const std::string& name, Thumbnail kind,
                const std::string& picture) {
    engine::Node& frame = slot.at("friendSlot_thumb");
    // The picture is scaled to leave the margin free: in a frame 96 wide it gets 1 - 12 / 96 =
    // 0.875.
    attachThumbnail(game, frame, kind, picture, 1 - PICTURE_MARGIN / frame.size().width);
    slot.setText("friendSlot_name", name);
}

void showFriend(Game& game, Layout& slot, const FriendInfo& info) {
    showPerson(game, slot, info.name, Thumbnail::PLAYER, info.thumbnailURL);
    slot.setVisible("friendSlot_Heart", true);
    slot.setText("friendSlot_friendship_txt", info.class_ ? std::to_string(*info.class_) : "");
    // Without a points record the badges keep the look that the layout gives them.
    if (info.friendAp) showPoints(slot, *info.friendAp);
    slot.setVisible("bookmark_sprite", game.use<BookmarkInfoListProxy>().isBookMark(info.userId));
}

void showNpc(Game& game, Layout& slot, const common::NpcFarm& npc) {
    showPerson(game, slot, npc.name, Thumbnail::NPC, npc.thumb);
    showPoints(slot, {});
    slot.setVisible("bookmark_sprite", false);
}

}

FriendListPanelMediator::FriendListPanelMediator(Game& game)
    : Window(game, {.layout = "FriendListUI", .popsButtons = true, .fillsScreen = true}) {
    using enum UiEventKind;
    using Mediator = FriendListPanelMediator;
    // BOTH names two states of the layout, separated by a space, for the buttons that work in
    // either. onOpen() chooses the state from the input mode.
    constexpr const char *LAYOUT = "FriendListUI", *BOTH = "friendList friendFarmFriendList";
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, BOTH, "friendListExitBtn", TOUCH_END, &Mediator::close},
        {LAYOUT, "friendList", "flEmptyButton12", TOUCH_END, &Mediator::close},
        {LAYOUT, "friendFarmFriendList", "flEmptyButton15", TOUCH_END, &Mediator::close},
        {LAYOUT, BOTH, "prevFriendBtn", TOUCH_END, &Mediator::onTouchPrevBtn},
        {LAYOUT, BOTH, "FriendList_touch_left", TOUCH_END, &Mediator::onTouchPrevBtn},
        {LAYOUT, BOTH, "nextFriendBtn", TOUCH_END, &Mediator::onTouchNextBtn},
        {LAYOUT, BOTH, "FriendList_touch_right", TOUCH_END, &Mediator::onTouchNextBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    openInModes({InputModeProxy::FRIEND_LIST, InputModeProxy::FRIEND_FARM_FRIEND_LIST});
    // The command only changes the mode; the window then opens because FRIEND_LIST is among its
    // modes.
    use<MainUIMediator>().setCommand(MainUIMediator::FRIEND, {[this] {
                                         send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
                                         use<InputModeProxy>().update(InputModeProxy::FRIEND_LIST);
                                     }});
}

void FriendListPanelMediator::onOpen() {
    // On a narrow screen the panel moves aside and shrinks, to leave the command menu free.
    engine::Node& root = *layout().root();
    // At a width of 400 the scale is (400 - 47 - 4) / 474, about 0.74, which makes the panel 349
    // wide. Centred it would begin at 25.5, so the root moves by 21.5 and the panel fills 47 to
    // 396. At 800 the scale stays 1 and nothing moves, as the left edge at 163 is already clear of
    // the menu.
    const float width = root.size().width, scale = std::min(1.F, (width - MENU_WIDTH - RIM) / PANEL_WIDTH);
    const float left = (width - PANEL_WIDTH * scale) / 2;
    root.setPosition(root.position() + engine::Point{std::max(0.F, MENU_WIDTH - left), 0});
    const bool isPlain = use<InputModeProxy>().is({InputModeProxy::FRIEND_LIST});
    layout().setState(isPlain ? "friendList" : "friendFarmFriendList");
    layout().at("friendList_board").setScale(scale);
    use<FriendInfoListProxy>().loadScores(); // the answer also tells who has accepted meanwhile
    // The slots are drawn at once from what is known, without waiting for the scores.
    onRefresh();
}

void FriendListPanelMediator::onRefresh() {
    init();
    const auto entries = static_cast<size_t>(use<FriendInfoListProxy>().getTotalFriendNumPlusNPC());
    // Both values have to be taken before showPage(), which clears the slots and the map. No slots
    // means that the panel has just been opened, since onClose() drops them.
    const bool isNew = slots_.empty();
    const auto before = shownFriends_;
    maxListPage_ = pageCount(entries, SLOTS_A_PAGE);
    // The page is remembered while the panel is closed. If it was 3 and only 2 pages are left,
    // page 2 is shown.
    showPage(std::min(currentListPage_, maxListPage_)); // friends may have left since
    // Touches are told only if friends have changed places under the finger. The map holds no
    // NPCs, so a change among these counts when it shifts the friends' numbers.
    if (!isNew && shownFriends_ != before)
        engine::Engine::get().touches().rowsMoved(layout().getComponent("friendList_slot_bg"));
}

void FriendListPanelMediator::init() const {
    if (!isOpen()) return;
    const auto requests = use<SocialFriendInfoProxy>().getListByState(FriendState::REQUEST_RECV);
    showBadge(layout(), "friend_request_num", "friend_request_num_label", static_cast<int>(requests.size()));
}

void FriendListPanelMediator::refreshFriendList() const {
    if (!isOpen()) return;
    layout()
        .at<Lanholm::UIFlowScrollList>("FW_friendList")
        .setMaxSlotNum(use<FriendInfoListProxy>().getTotalFriendNumPlusNPC());
    // The mode is derived from the layout's state, the reverse of the choice in onOpen().
    use<InputModeProxy>().update(layout().currentState() == "friendList"
                                     ? InputModeProxy::FRIEND_LIST
                                     : InputModeProxy::FRIEND_FARM_FRIEND_LIST);
}

std::optional<int> FriendListPanelMediator::currentSlotOf(int shownSlot) const {
    const auto shown = shownFriends_.find(shownSlot);
    // Slots that are not in the map, such as those of NPC farms, keep their number.
    if (shown == shownFriends_.end()) return shownSlot;
    const int position = use<FriendInfoListProxy>().getFriendNumByUserId(shown->second);
    // Positions start at 1, and 0 means that the user is no longer in the list.
    if (position == 0) return std::nullopt;
    // With 3 NPC farms, a friend drawn in slot 5 who is now second in the list is found in slot 3
    // + 2 - 1 = 4.
    return use<NpcFarmListProxy>().getTotalNpcFarmNum() + position - 1;
}

// Expects a page from 1 to maxListPage_ and does not check it; the callers wrap around or clamp.
void FriendListPanelMediator::showPage(int page) {
    currentListPage_ = page;
    layout().setText("current_max_page_label", std::to_string(page) + " / " + std::to_string(maxListPage_));
    for (const char* arrow :
         {"prevFriendBtn", "FriendList_touch_left", "nextFriendBtn", "FriendList_touch_right"})
        layout().setVisible(arrow, maxListPage_ > 1);
    makeFriendListSlot(page);
}

void FriendListPanelMediator::makeFriendListSlot(int page) {
    slots_.clear();
    shownFriends_.clear();
    const auto npcs = use<NpcFarmListProxy>().getInfoList();
    const auto& friends = use<FriendInfoListProxy>();
    // The slot numbers rest on this count, while currentSlotOf() and FriendListUIHandler use
    // getTotalNpcFarmNum(). The two must agree, or a tap leads to the wrong farm.
    const int npcCount = static_cast<int>(npcs.size());
    engine::Node& row = layout().at("friendList_slot_bg");
    for (int place = 0; place < SLOTS_A_PAGE; ++place) {
        // Place 3 on page 2 is slot 8 * 1 + 3 = 11.
        const int number = SLOTS_A_PAGE * (page - 1) + place;
        if (number >= npcCount + friends.getTotalFriendNum()) break;
        Layout& slot = *slots_.emplace_back(std::make_unique<Layout>(game(), "FriendSlotUI"));
        slot.setState("FriendSlot");
        slot.at("friendFarm_enter_btn").setTag(FriendSlotUIHandler::tagOfSlot(number));
        if (number < npcCount) {
            // NPC farms appear in reverse order: of three, slot 0 shows the one with index 2.
            // NpcFarmVisitCmd is given numbers that count from the end in the same way.
            showNpc(game(), slot, *npcs[static_cast<size_t>(npcCount - 1 - number)]);
        } else {
            // With 3 NPC farms, slot 11 shows friend 11 - 3 + 1 = 9. The break above keeps this
            // position within the list, so the pointer is used without a test.
            const FriendInfo& info = *friends.getFriendInfo(number - npcCount + 1);
            showFriend(game(), slot, info);
            shownFriends_[number] = info.userId;
        }
        row.add(slot.root())->setAnchor({0, 0});
        slot.root()->setScale(SLOT_SCALE);
        // The places divide the row evenly: in a row 640 wide, place 3 begins at 240.
        slot.root()->setPosition({row.size().width * static_cast<float>(place) / SLOTS_A_PAGE, 0});
    }
    // The notice appears only while NPC farms fill no more than four of the eight places.
    layout().setVisible("no_friends", friends.getTotalFriendNum() == 0 && npcCount <= SLOTS_A_PAGE / 2);
}

}
