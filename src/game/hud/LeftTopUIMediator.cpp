/*
 * Fills and moves the bar at the top left. It has two states: level and population at home, and
 * the host's greeting, photo and bookmark buttons on another farm. onInputModeUpdate() picks the
 * state and whether the bar shows, then update() fills in that state's parts; the data notices
 * lead to the same update(). Its position is the corner found by goToCorner() plus the shift set
 * by slide(), so it keeps its sideways shift when the screen is reshaped.
 */
#include "game/hud/LeftTopUIMediator.h"

#include "common/rules/Levels.h"
#include "engine/Action.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/friends/BookmarkInfoListProxy.h"
#include "game/model/friends/SocialFriendInfoProxy.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SpecialPoint.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

using Mediator = LeftTopUIMediator;
constexpr const char* LEVEL_GROUP = "User_exp_Base_layer";
// The first is a share of the frame, the second a length taken off its width.
constexpr float PHOTO_SHARE = 0.8f, NPC_PHOTO_MARGIN = 12;

}

LeftTopUIMediator::LeftTopUIMediator(Game& game)
    : TopBar(game, "LeftTopUI", 1) {
    layout().setState("mainUI");
    goToCorner();
    observe(GameSceneMediator::RESHAPED, [this] { goToCorner(); });

    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"LeftTopUI", "mainUI", "expDescBtn", TOUCH_END, &Mediator::onTouchExpDescBtn},
        {"LeftTopUI", "mainUI", "population_desc_btn", TOUCH_END, &Mediator::onTouchPopulationDescBtn},
        {"LeftTopUI", "friendUI", "bookMark_okBtn", TOUCH_END, &Mediator::onAddBookMark},
        {"LeftTopUI", "friendUI", "bookMark_cancelBtn", TOUCH_END, &Mediator::onDeleteBookMark},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    // One handler serves all the notices, since level, experience, pets, room and friendship come
    // from different lists.
    const auto refresh = [this] { update(); };
    observe(OwnerInfoProxy::UPDATE, refresh);
    observe(ItemListProxy::UPDATE, refresh);
    observe(ItemListProxy::UPDATE_LIST, refresh);
    observe(ItemListProxy::REMOVE_LIST, refresh);
    observe(CurrentPetListProxy::UPDATE, refresh);
    observe(CurrentPetListProxy::UPDATE_LIST, refresh);
    observe(CurrentPetListProxy::REMOVE_LIST, refresh);
    observe(CurrentDecoListProxy::UPDATE, refresh);
    observe(CurrentDecoListProxy::UPDATE_LIST, refresh);
    observe(CurrentDecoListProxy::REMOVE_LIST, refresh);
    observe(SocialFriendInfoProxy::UPDATE_LIST, refresh);
    observe(SocialFriendInfoProxy::REMOVE_LIST, refresh);
}

void LeftTopUIMediator::onInputModeUpdate() {
    const auto& mode = use<InputModeProxy>();
    if (!mode.shows(InputModeProxy::LEFT_BAR)) return setShown(false);
    // While the player chooses a place or a target, the bar stays as it was, shown or hidden.
    if (mode.isChoosingPlace() || mode.isTidyingFields() || mode.is({InputModeProxy::USE_ITEM_SELECT}))
        return;
    // The state must be set before update(), which does nothing while the layout is in the other
    // farm's state.
    layout().setState(isMyFarm() ? "mainUI" : "friendUI");
    setShown(true);
    update();
}

void LeftTopUIMediator::update() {
    // Data can arrive after the farm has changed but before the mode has switched the layout. The
    // components to fill belong to the other state then, so the work is left to
    // onInputModeUpdate().
    if (!isStarted() || layout().currentState() != (isMyFarm() ? "mainUI" : "friendUI")) return;
    if (!isMyFarm()) return updateHost();
    updateLevel();
    updatePopulation();
}

void LeftTopUIMediator::updateHost() {
    const std::string& greeting = use<CurrentUserInfoProxy>()->state;
    layout().setText("FW_QVN_FriendFarm_state_txt",
                     greeting.empty() ? use<LocalizeManager>().getString("TXT_DEFAULT_FARM_STATE")
                                      : greeting);
    showPhoto();
    showBookMark();
}

void LeftTopUIMediator::showPhoto() {
    const auto& host = use<CurrentUserInfoProxy>();
    engine::Node& frame = layout().at("fwDqFriendThumb");
    // For an NPC the share follows from the margin: a frame 60 wide gives 1 - 12 / 60 = 0.8, one
    // 120 wide gives 0.9.
    attachThumbnail(game(), frame, Thumbnail::PLAYER, host->thumbnailURL,
                    host.isNpc() ? 1 - NPC_PHOTO_MARGIN / frame.size().width : PHOTO_SHARE);
}

// At most one of the two buttons shows: the first for a friend without a bookmark, the second for
// a friend with one, neither for a host who isn't an accepted friend.
void LeftTopUIMediator::showBookMark() {
    const auto& host = use<CurrentUserInfoProxy>();
    const bool isFriend = use<SocialFriendInfoProxy>().stateOf(host->userId) == FriendState::ACCEPT;
    const bool isMarked = use<BookmarkInfoListProxy>().isBookMark(host->userId);
    layout().setVisible("bookMark_okBtn", isFriend && !isMarked);
    layout().setVisible("bookMark_cancelBtn", isFriend && isMarked);
}

void LeftTopUIMediator::updateBookMark(bool add) {
    const Id host = use<CurrentUserInfoProxy>()->userId;
    auto& bookmarks = use<BookmarkInfoListProxy>();
    add ? bookmarks.addBookMarkList(host) : bookmarks.removeBookMarkList(host);
    // Changes of the bookmark list aren't observed here, so the buttons are swapped by hand.
    showBookMark();
    use<MessageBox>().tell(add ? "TXT_ADD_BOOKMARK" : "TXT_SUB_BOOKMARK");
}

void LeftTopUIMediator::updateLevel() {
    const int level = use<OwnerInfoProxy>()->level;
    const int span = common::getLevelSpan(level, use<EnvironmentData>().settings); // 0 at the highest level
    const auto exp = static_cast<float>(use<ItemListProxy>().getItemNum(common::ItemType::EXP));
    layout().setText("fwDq_mainUI_Exp_txt", "Lv." + std::to_string(level));
    // 150 of a span of 500 fills the bar to 0.3. At the highest level it is full, which also
    // avoids dividing by 0.
    layout().at<Lanholm::PimObject>("ownerExpBar").gotoRatio(span > 0 ? exp / static_cast<float>(span) : 1);
}

// The sheep's head sweats when nobody else fits in.
void LeftTopUIMediator::updatePopulation() {
    const auto& beds = use<HappyPointCalculator>();
    // With 3 pets and room for 5 the text is "3/5" and the head goes to ratio 1; at 5 of 5, or
    // above, it goes to 0.
    const int pets = beds.getConsumptionHappyPoint(), room = beds.getHappyPoint();
    layout().setText("fw__SheepCount_txt", std::to_string(pets) + "/" + std::to_string(room));
    layout().at<Lanholm::PimObject>("fw_sheephead_pim").gotoRatio(pets < room ? 1 : 0);
}

// The height is subtracted to get from the top corner to the root's position: a corner at 400 and
// a bar 60 high give 340.
void LeftTopUIMediator::goToCorner() {
    const engine::Point corner = SpecialPoint::getPoint(SpecialPoint::PT_LEFT_TOP);
    engine::Node& root = *layout().root();
    origin_ = corner - engine::Point{0, root.size().height};
    // A slide under way still heads for the old origin. It is stopped, and the bar is put straight
    // at its end, shift included.
    root.stopAllActions();
    root.setPosition(origin_ + engine::Point{shift_, 0});
    expGoalPoint_ = goalPoint(LEVEL_GROUP, corner.x);
}

// The shift counts from the origin, not from where the bar is, so repeating a call doesn't move it
// further. It is stored at once for goToCorner() to use.
void LeftTopUIMediator::slide(float shift) {
    shift_ = shift;
    engine::Node& root = *layout().root();
    root.stopAllActions();
    root.run(action::moveTo(origin_ + engine::Point{shift, 0}, 0.4f));
}

void LeftTopUIMediator::updateExp(int64_t gained) const {
    showFloat({LEVEL_GROUP, {1, 0}, {154, 226, 113}, {58, 89, 62}}, "+ " + std::to_string(gained) + "XP");
}

// The tapped component becomes the parent of the bubble, which is placed relative to it.
void LeftTopUIMediator::onTouchExpDescBtn(const UiEvent& tap) {
    use<HintModeProxy>().setHintTarget(tap.component, HintModeProxy::UF_EXP_DESC);
}

void LeftTopUIMediator::onTouchPopulationDescBtn(const UiEvent& tap) {
    use<HintModeProxy>().setHintTarget(tap.component, HintModeProxy::UF_POPULATION_DESC);
}

}
