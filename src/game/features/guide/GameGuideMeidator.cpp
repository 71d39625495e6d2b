/*
 * A timer notice drives everything here: onTimer notes the state of the screen in screen_, counts
 * quiet ticks, and every third one lets help() pick the quest in progress. That quest's helper
 * works out which step the player has reached from the open window or input mode, and hands one
 * node or farm object to a setPointer. The arrows remove themselves, so no helper keeps or clears
 * one. The open menu takes a detour: the helper only highlights an entry, and the HIGHLIGHTED
 * notice then leads to pointAtMenuEntry.
 */
#include "game/features/guide/GameGuideMeidator.h"

#include "engine/Action.h"
#include "engine/Sprite.h"
#include "game/features/fields/FieldStateInfoPopupMediator.h"
#include "game/features/notices/NoticePopupWindowMediator.h"
#include "game/features/pets/PetStateInfoPopupMediator.h"
#include "game/features/quests/QuestWindowMediator.h"
#include "game/features/shop/ShopMediator.h"
#include "game/hud/MainUI.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/GameTimer.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/widgets/UIFlowButton.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace game {

namespace {

constexpr int TICKS_BETWEEN_POINTERS = 3, LAST_GUIDED_QUEST = 1006;
constexpr int SECOND_CROP_CARD = 3; // the two new fields come first
constexpr int ABOVE_ALL = 100;
constexpr float BOB = 10, BOB_SECONDS = 0.3f;

}

GameGuideMeidator::GameGuideMeidator(Game& game)
    : Module(game) {
    observe(GameSceneMediator::INIT, [this] { isInitialised_ = true; });
    // A mode that changes and changes back between two ticks looks the same to onTimer, so the
    // wait is restarted here too.
    observe(InputModeProxy::UPDATE, [this] { ticks_ = 0; });
    observe(GameTimer::GLOBAL_TIMER, [this] { onTimer(); });
    observe(MainUIMediator::HIGHLIGHTED,
            [this](const engine::NodePtr& entry, engine::Point at) { pointAtMenuEntry(entry, at); });
}

static engine::NodePtr makePointer(float angle, engine::Point at, float scale) {
    auto pointer = engine::make<engine::Sprite>("UI/focus.png");
    pointer->setId("guidePointer");
    pointer->setAnchor({0.5f, 0});
    pointer->setPosition(at);
    pointer->setRotation(angle);
    pointer->setScale(scale);
    // The bob follows the arrow's own axis: at angle 0 the first move is (0, -10), at 90 degrees
    // it is (10, 0). The second move undoes the first, so the next round starts from the same
    // point.
    const float radians = (angle + 90) * std::numbers::pi_v<float> / 180;
    const float x = BOB * std::cos(radians), y = BOB * std::sin(radians);
    const auto bob =
        action::sequence({action::moveBy({-x, -y}, BOB_SECONDS), action::moveBy({x, y}, BOB_SECONDS)});
    // Two rounds of two moves of 0.3 seconds make 1.2 seconds, after which the arrow takes itself
    // off its parent.
    pointer->run(action::sequence({action::repeatAction(bob, 2), action::removeSelf()}));
    return pointer;
}

void GameGuideMeidator::setPointer(engine::Node* node, float angle, engine::Point at, float scale,
                                   std::function<void()> onTap) {
    // Callers pass the result of a lookup straight in, so a missing widget just means no arrow
    // this time.
    if (!node) return;
    const auto pointer = node->add(makePointer(angle, at, scale), ABOVE_ALL);
    if (!onTap) return;
    // The button covers all of the arrow's way, and stays a little longer, for players who tap when it has
    // just gone.
    const float way = BOB / scale, height = pointer->size().height + 2 * way;
    // The bob is measured in the parent's units, but the button's size is scaled, hence the
    // division above: at scale 1.5 the way is 6.67, which the scale turns back into 10 at either
    // end.
    const auto button = node->add(engine::make<Lanholm::UIFlowButton>(
                                      engine::Size{pointer->size().width, height}, nullptr, std::move(onTap)),
                                  ABOVE_ALL);
    // The anchor sits one way in from the button's end, so `at` is still where the arrow's tip
    // rests.
    button->setAnchor({0.5f, way / height});
    button->setPosition(at);
    button->setRotation(angle);
    button->setScale(scale);
    // 0.6 seconds longer than the arrow's 1.2.
    button->run(action::sequence({action::delay(1.8f), action::removeSelf()}));
}

void GameGuideMeidator::setPointer(const Lanholm::FarmObjectPtr& object, float angle, engine::Point at,
                                   float scale) const {
    if (object) farm().setPointer(object, makePointer(angle, at, scale));
}

void GameGuideMeidator::onTimer() {
    if (isRetired_) return;
    isRetired_ = use<OwnerQuestInfoProxy>().isCompleteQuest(LAST_GUIDED_QUEST); // after this tick
    // Once retired, no later tick gets as far as help(), which would otherwise clear the
    // highlight, so it is cleared here.
    if (isRetired_) use<MainUIMediator>().CommandMenuHighlight(std::nullopt);
    if (!isInitialised_) return;
    const Screen now{use<InputModeProxy>().currentInputMode(), use<QuestWindowMediator>().isOpenWindow(),
                     use<NoticePopupWindowMediator>().isOpen()};
    // The new state is stored before help() runs, as the helpers read screen_. The tick that
    // notices a change counts as the first of three: the count goes to 0, then 1, 2, and at 3 the
    // arrow comes. While a notice popup is open nothing is counted.
    if (std::exchange(screen_, now) != now) ticks_ = 0;
    if (now.noticePopup || ++ticks_ < TICKS_BETWEEN_POINTERS) return;
    ticks_ = 0;
    help();
}

void GameGuideMeidator::help() const {
    if (!use<CurrentFarmInfoProxy>().isMyFarm()) return; // nothing there is for these quests
    // The first match wins, so at most one quest is guided even if several are in progress. With
    // none of them, a highlight left in the menu is taken away.
    const auto& quests = use<OwnerQuestInfoProxy>();
    if (quests.isDoingQuest(1000)) return helpQuest1000();
    if (quests.isDoingQuest(1004)) return helpQuest1004();
    if (quests.isDoingQuest(1005)) return helpQuest1005();
    if (quests.isDoingQuest(1006)) return helpQuest1006();
    use<MainUIMediator>().CommandMenuHighlight(std::nullopt);
}

// The menu's list would cut the arrow off, so it goes onto the panel once the entry is in its place. There it
// covers the button that folds the menu, so it takes taps itself.
void GameGuideMeidator::pointAtMenuEntry(const engine::NodePtr& entry, engine::Point at) const {
    // The checks are made when the action runs, not when the notice arrives, since the menu may
    // have been folded or a window opened by then. The point is given in the entry's coordinates
    // and goes through world coordinates into the panel's.
    entry->run(action::callback([this, drawn = entry.get(), at] {
        auto& menu = use<MainUIMediator>();
        if (const auto panel = menu.commandMenu(); panel && menu.isOpen() && isFarmInView())
            setPointer(panel.get(), 90, panel->toLocal(drawn->toWorld(at)), SCALE,
                       [&menu] { menu.selectCommandSlot(MainUIMediator::QUEST); });
    }));
}

bool GameGuideMeidator::isFarmInView() const {
    // The mode is the one seen at the last tick, while open popups are asked for at the moment of
    // the call.
    return screen_.mode == InputModeProxy::DEFAULT && !use<PopupWindowManager>().isOpen();
}

void GameGuideMeidator::pointAtFirstPet() const {
    // The key is built from the player's own farm, which is the one on screen because help() has
    // returned early on any other. At 180 degrees the arrow points up at the pet.
    const Lanholm::PetKey key(use<OwnerInfoProxy>()->userId, use<OwnerFarmInfoProxy>()->farmId, 0);
    setPointer(farm().getPet(key), 180, {}, 4);
}

// Milk for the lamb.
void GameGuideMeidator::helpQuest1000() const {
    if (isFarmInView()) pointAtFirstPet();
}

// Sowing: from the menu to the quest, by its link to the shop, and from a crop's card to a field.
void GameGuideMeidator::helpQuest1004() const {
    // The quest window is looked at before the mode, so the row in it gets the arrow whatever lies
    // behind.
    if (screen_.questWindow) return setPointer(use<QuestWindowMediator>().rowWithGo(1).get(), -90, {200, 10});
    if (isFarmInView()) {
        auto& menu = use<MainUIMediator>();
        // No arrow is made here. The highlight comes back as a notice, and pointAtMenuEntry draws
        // it.
        if (menu.isOpen()) return menu.CommandMenuHighlight(MainUIMediator::QUEST);
        // The menu is folded, so the arrow goes to its panel and a tap on it unfolds the menu.
        setPointer(menu.commandMenu().get(), 90, {55, 175}, SCALE, [&menu] { menu.cmd_list_toggle(true); });
    } else if (screen_.mode == InputModeProxy::SHOP_PLANT_WINDOW) {
        // The arrow goes onto the card's root, as the card's price and buttons lie over the background.
        if (const auto card = use<ShopMediator>().getCurrentShopSlot(SECOND_CROP_CARD))
            setPointer(card->background->parent(), 180, card->background->toParent() * engine::Point{55, 50});
    } else if (use<InputModeProxy>().isInShop()) {
        // The crop tab has its own branch above, so this is reached only from another part of the
        // shop, and the arrow leads to that tab.
        if (const auto tab = use<MainUI>().getComponent("fw_shopPlantBtn"))
            setPointer(tab->parent(), 180, {65, 0});
    } else if (screen_.mode == InputModeProxy::PLANTING_FROM_SHOP) {
        // Any field ready for sowing will do, so the first is taken. Without one there is no
        // arrow.
        const auto empty = use<CurrentFieldListProxy>().getReadySlotList();
        if (!empty.empty()) setPointer(farm().getSlot(empty.front().fieldId), 0, {0, 20}, 2);
    }
}

// A ripe crop, or else one that grows.
void GameGuideMeidator::pointAtCrop() const {
    using common::FieldState;
    const auto& fields = use<CurrentFieldListProxy>();
    common::Id chosen = 0;
    // The later state overrides the earlier: if field 7 is in GROW and field 9 in BEARED, chosen
    // is first 7 and ends as 9. With neither it stays 0.
    for (const FieldState state : {FieldState::GROW, FieldState::BEARED}) {
        const auto sown = fields.getFieldListByState(state);
        if (!sown.empty()) chosen = sown.front().fieldId;
    }
    setPointer(farm().getSlot(chosen), 0, {0, 20});
}

// The harvest, with candy for whoever can't wait.
void GameGuideMeidator::helpQuest1005() const {
    if (!isFarmInView()) return;
    const auto& box = use<MessageBox>();
    const auto& panel = use<FieldStateInfoPopupMediator>();
    // Three steps, told apart by what is open: the crop while the field's panel is closed, the
    // panel's button once it is open, and the OK button when the message box asks. A box without
    // the panel belongs to something else, so it gets no arrow.
    if (!panel.isOpen()) {
        if (!box.isVisible()) pointAtCrop();
    } else if (box.isVisible()) {
        setPointer(box.layout().getComponent("FW_MessageBox_ok").get(), 180, {40, 0});
    } else {
        setPointer(panel.layout().getComponent("fw_QVN_slot_right_btn").get(), 0, {20, 30});
    }
}

// The first meal.
void GameGuideMeidator::helpQuest1006() const {
    // The message box and the field's panel are asked for separately, so that the arrow at the pet
    // doesn't compete with them.
    if (!isFarmInView() || use<MessageBox>().isVisible() || use<FieldStateInfoPopupMediator>().isOpen())
        return;
    const auto& card = use<PetStateInfoPopupMediator>();
    if (!card.isOpen()) return pointAtFirstPet();
    setPointer(card.layout().getComponent("fw_QVN_pet_do_btn").get(), 0, {20, 40}, 1);
}

}
