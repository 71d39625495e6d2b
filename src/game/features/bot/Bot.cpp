/*
 * Drives the game through its own handlers, one small action per timer tick. A step first removes
 * whatever covers the farm and only then acts by the current input mode, so a chore such as
 * planting spreads over several steps, and the input mode and the selected object carry its state
 * from one to the next. Two counters decide when to move on: idleCount_ grows when a step finds
 * nothing to do, stay_ with every step. Both return to zero when the bot sets out for another
 * farm.
 */
#include "game/features/bot/Bot.h"

#include "common/Log.h"
#include "common/records/types/Crop.h"
#include "common/rules/Levels.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/decorations/TreasureSign.h"
#include "game/features/fields/FieldStateInfoPopupMediator.h"
#include "game/features/fields/SlotSelectHandler.h"
#include "game/features/friends/FriendListUIHandler.h"
#include "game/features/friends/ReturnHome.h"
#include "game/features/levels/LevelUpWindowMediator.h"
#include "game/features/notices/NoticePopupWindowMediator.h"
#include "game/features/pets/PetCare.h"
#include "game/features/pets/PetSelectHandler.h"
#include "game/features/quests/QuestCompleteWindowMediator.h"
#include "game/features/quests/QuestWindowHandler.h"
#include "game/features/quests/QuestWindowMediator.h"
#include "game/features/shop/ShopProducts.h"
#include "game/features/shop/ShopSlotHandler.h"
#include "game/features/story/EventSceneMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/chance.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldCommands.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/screen/OptionProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/Prices.h"
#include "game/ui/ShopRequests.h"

#include <numeric>

namespace game {

namespace {

using Mode = InputModeProxy;
using common::FieldState;

// Seconds between ticks. The limits below count steps, so 15 idle steps take about 7.5 seconds, 7
// take 3.5, and the longest stay of 200 takes 100.
constexpr float STEP_INTERVAL = 0.5f;
constexpr int HOME_PATIENCE = 15, VISIT_PATIENCE = 7; // idle steps
constexpr int SECOND_CROP = ShopProducts::FIELD_CARDS + 1;
// Steps on one farm. The limit ends a chore that is refused again and again, or an unknown screen.
constexpr int LONGEST_STAY = 200;

}

Bot::Bot(Game& game)
    : Module(game) {
    // The option is read at each tick, so the bot can be switched on and off while the game runs.
    // Without a farm no step is counted either.
    const auto tick = [this](float seconds) {
        if (use<GameSceneMediator>().hasFarm() && use<OptionProxy>()->aiModeEnable) send(TIMER, seconds);
    };
    game.schedule(tick, STEP_INTERVAL);
    observe(TIMER, [this](float) { step(); });
}

void Bot::step() {
    common::log("[Ai] Step : " + std::to_string(idleCount_) +
                " InputMode : " + use<InputModeProxy>().currentUIState() +
                " workingCount : " + std::to_string(use<CommandLauncher>().workingCount()));
    // Counted before act() compares it, so the limit of 200 takes effect in step 201, or in the
    // first later one that finds the way clear.
    ++stay_;
    if (!clearTheWay() && !act()) ++idleCount_;
}

// Removes at most one obstacle per step, in the order of the chain. A message box is answered with
// YES, so the bot agrees to whatever it asks. The notice's layout is only asked for its state
// while that window is open.
bool Bot::clearTheWay() const {
    auto& notices = use<NoticePopupWindowMediator>();
    const std::string noticeState = notices.isOpen() ? notices.layout().currentState() : "";
    if (use<MessageBox>().isVisible())
        use<MessageBox>().answer(MessageBox::Choice::YES);
    else if (noticeState == "NoticePopup")
        notices.close();
    else if (noticeState == "DailyGift")
        notices.DailyRewardBtn();
    else if (use<LevelUpWindowMediator>().okButtonFlag())
        use<LevelUpWindowMediator>().onLvUpPopCloseBtn();
    else if (use<QuestWindowMediator>().isOpenWindow())
        use<QuestWindowHandler>().onCloseQuestWindowBtn();
    else if (use<QuestCompleteWindowMediator>().isOpen())
        use<QuestWindowHandler>().onTouchQuestCompleteBtn();
    else if (use<EventSceneMediator>().running())
        use<EventSceneMediator>().onSkipScriptButtonTouch();
    else
        return use<EffectStateProxy>().isRunning();
    // Reached when something was pressed. A running effect also yields true above, so waiting for
    // it holds act() back and doesn't count as idle.
    return true;
}

bool Bot::act() {
    auto& mode = use<InputModeProxy>();
    // The friend list is exempt because at home leave() only opens it: the next step must get to
    // visitAnybody(), which resets stay_. Otherwise the list would be opened again at every step.
    // While a farm loads there is nothing to leave.
    if (stay_ > LONGEST_STAY && !mode.isLoadingFarm() && !mode.is({Mode::FRIEND_LIST})) {
        leave();
        return true;
    }
    switch (mode.currentInputMode()) {
    case Mode::DEFAULT: return use<CurrentFarmInfoProxy>().isMyFarm() ? actAtHome() : actOnVisit();
    // Counts as idle although the mode changes; the chores go on with the next step.
    case Mode::HIDE_UI: mode.update(Mode::DEFAULT); return false;
    case Mode::FRIEND_LIST: visitAnybody(); return true;
    // Waiting for the farm counts as an action, so a slow load doesn't use up the patience of the
    // visit.
    case Mode::FRIEND_VISIT_LOADING: return true;
    case Mode::FRIEND_FARM_POPUP: mode.update(Mode::DEFAULT); return true;
    case Mode::SHOP_PLANT_WINDOW: use<ShopSlotHandler>().onSelectShopSlot(SECOND_CROP); return true;
    case Mode::PLANTING_FROM_SHOP:
        // One field per step. When no unlocked field of the state is left, the mode goes back to
        // DEFAULT and other chores get their turn. The two cases below work alike.
        if (!tapField(FieldState::READY)) mode.update(Mode::DEFAULT);
        return true;
    case Mode::HARVEST_TARGET_SELECT:
        if (!tapField(FieldState::BEARED)) mode.update(Mode::DEFAULT);
        return true;
    case Mode::CLEAN_TARGET_SELECT:
        // Withered fields are tapped only when no unlocked DONE field is left.
        if (!tapField(FieldState::DONE) && !tapField(FieldState::WITHERED)) mode.update(Mode::DEFAULT);
        return true;
    default: return false;
    }
}

// --- At home

bool Bot::actAtHome() {
    // Steps spent waiting for commands count as idle too. After 15 of them the bot leaves as soon
    // as the count of working commands is back at zero.
    if (use<CommandLauncher>().workingCount() > 0) return false;
    if (idleCount_ >= HOME_PATIENCE)
        leave();
    else if (use<TreasureSign>().isTouchDecoSign())
        use<TreasureSign>().touchDecoSign();
    else
        return feedFromCard() || grantWish() || tendFields();
    return true;
}

// On an overcrowded farm a tap only leads to the shop's houses.
bool Bot::grantWish() const {
    if (use<HappyPointCalculator>().isOverPopulation()) return false;
    const auto canBeGranted = [this](PetWishType wish) {
        using enum PetWishType;
        // Feeding needs a ripe field that isn't locked as well as food in stock.
        if (wish == FEED)
            return firstUnlocked(FieldState::BEARED) && !use<ItemListProxy>().eatableItem().empty();
        return wish == BATH || wish == HARVEST || wish == TOUCH || wish == JJUJJU;
    };
    const auto& pets = use<CurrentPetListProxy>();
    for (const PetRecord& pet : pets.getOwnerPetList()) {
        // A locked pet still has a command under way, so the search goes on to the next one.
        if (use<CommandLauncher>().isLocked(lockKey(pet)) ||
            !canBeGranted(use<PetRules>().getWishCommand(pet)))
            continue;
        use<PetSelectHandler>().MyFarmPetHandler(*pets.find(makePetId(pet)));
        return true;
    }
    return false;
}

// A tap on a hungry sheep only opens its card, which would stay open for good.
bool Bot::feedFromCard() const {
    const auto* key = use<SelectedObjectProxy>().getSelected<Lanholm::PetKey>();
    if (!key) return false;
    const PetRecord* pet = use<CurrentPetListProxy>().find(*key);
    const auto food = use<ItemListProxy>().eatableItem();
    if (pet && !food.empty() && use<PetRules>().getWishCommand(*pet) == PetWishType::FEED)
        use<PetCare>().feed(*pet, food.front().itemTypeId);
    // The selection goes even if nothing was fed. tendFields() takes an existing selection for
    // that of its field, and would press the field panel's buttons with a pet selected.
    use<SelectedObjectProxy>().setSelectedObject(std::nullopt);
    return true;
}

// A tap selects the field; the next step presses the button of its panel.
bool Bot::tendFields() const {
    const auto& fields = use<CurrentFieldListProxy>();
    // Opening the shop is only the first step: the shop's mode then selects the crop, and the
    // planting mode taps the fields. canPlant() comes first so that the shop isn't opened for a
    // crop that can't be bought.
    if (fields.getReadySlotNum() > 0 && canPlant()) {
        openShopTab(game(), ShopStateProxy::PLANT);
        return true;
    }
    // The order is a priority: with one DONE and one WITHERED field, the DONE one is selected and
    // cleaned first.
    for (const FieldState state : {FieldState::BEARED, FieldState::DONE, FieldState::WITHERED}) {
        const FieldRecord* field = fields.getFieldByState(state);
        if (!field) continue;
        if (!use<SelectedObjectProxy>().existSelectedObject())
            use<SlotSelectHandler>().run(Id(field->fieldId));
        else if (state == FieldState::BEARED)
            use<FieldStateInfoPopupMediator>().onTouchDoBtn();
        else
            use<FieldStateInfoPopupMediator>().onTouchPlantCleanBtn();
        return true;
    }
    return false;
}

bool Bot::canPlant() const {
    const auto& shop = use<ShopProducts>();
    const auto card = shop.getShopItemInfoByIndex(ShopStateProxy::PLANT, SECOND_CROP + 1);
    // The order matters: the card is only read once it is known to exist, and std::get throws if
    // it holds something other than a crop.
    return card && !shop.checkShopSlotLocked(*card) &&
           !use<Prices>().findShortage(std::get<const common::CropType*>(*card)->buyPrice);
}

// The pointer leads into the list of fields, so use it before anything can change that list.
const FieldRecord* Bot::firstUnlocked(FieldState state) const {
    for (const FieldRecord& field : use<CurrentFieldListProxy>().getList())
        if (field.state == state && !use<CommandLauncher>().isLocked(lockKey(field))) return &field;
    return nullptr;
}

// After run() the pointer is only compared, never followed, since the tap may have changed the
// list.
bool Bot::tapField(FieldState state) const {
    const FieldRecord* field = firstUnlocked(state);
    if (field) use<SlotSelectHandler>().run(Id(field->fieldId));
    return field != nullptr;
}

// --- Visiting

void Bot::leave() {
    if (!use<CurrentFarmInfoProxy>().isMyFarm()) return goHome();
    use<InputModeProxy>().update(Mode::FRIEND_LIST);
}

// A popup that is still open is none that the bot knows, and would hold up all others for good.
void Bot::endStay() {
    idleCount_ = stay_ = 0;
    use<PopupWindowManager>().closeAll();
}

void Bot::goHome() {
    endStay();
    use<ReturnHome>().run();
}

// Slots are numbered from 0, so 3 friends give 0, 1 and 2. If no slot can be drawn, the mode
// returns to DEFAULT and a new stay begins on the same farm, as the counters are already at zero.
void Bot::visitAnybody() {
    endStay();
    std::vector<int> slots(use<FriendInfoListProxy>().getTotalFriendNumPlusNPC());
    std::iota(slots.begin(), slots.end(), 0);
    if (const auto slot = chance::oneOf(slots))
        use<FriendListUIHandler>().onSelectFriendSlot(*slot);
    else
        use<InputModeProxy>().update(Mode::DEFAULT);
}

bool Bot::actOnVisit() {
    if (idleCount_ < VISIT_PATIENCE) return bathFriendsPet();
    goHome();
    return true;
}

bool Bot::bathFriendsPet() const {
    // These two conditions hold for the whole visit, so no pet is looked at when one fails. The
    // steps then count as idle, and the seventh of them sends the bot home with the next.
    if (use<FriendApProxy>()->help <= 0 ||
        isProtected(use<CurrentUserInfoProxy>()->level, &common::NewbieAdvantage::N4,
                    use<EnvironmentData>().settings))
        return false;
    for (const PetRecord& pet : use<CurrentPetListProxy>().getFriendPetList()) {
        if (use<PetRules>().getWishCommand(pet) != PetWishType::BATH) continue;
        // True means only that the notice was sent. If the same bath is refused again and again,
        // LONGEST_STAY ends the visit.
        send(PetSelectHandler::ON_OTHER_FARM, makePetId(pet));
        return true;
    }
    return false;
}

}
