/*
 * Plays whole sittings by reading from the game's own lists what there is to do, and leaves the
 * touching to the deeds. Tasks go through carryOut, which starts a failed one again from its
 * beginning, so a task must look at the present state and not rely on its last try. In a work
 * round, wants_ is emptied before quests, orders and wishes are pursued and is read by the steps
 * after them, so their order counts. Between rounds nextThingDue tells how long to idle, and the
 * sitting ends when nothing more comes due in time.
 */
#include "journey/Player.h"

#include "common/records/Item.h"
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Pet.h"
#include "common/rules/Levels.h"
#include "common/rules/Pets.h"
#include "common/rules/Prices.h"
#include "game/features/achievements/AchieveListProxy.h"
#include "game/features/crafting/CraftLists.h"
#include "game/features/stealing/checkStealField.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/MonsterLists.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/SocialFriendInfoProxy.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/model/player/OwnerPostBoxListProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/player/UiLockInfoListProxy.h"

#include <iostream>
#include <ranges>
#include <sstream>

namespace journey {

using namespace game;
using namespace common::ItemType;
using common::InvenType;

namespace {

constexpr int SETTLED_IN = 5; // the level from which they go visiting, and no longer wait for wool
constexpr int ENOUGH_FRIENDS = 4;
constexpr int FLEECES = 4, FLEECES_FOR_STARS = 20; // that a meal may grow
constexpr int SHORTEST_PAUSE = 10;                 // seconds

// Whether a crop sown at the start of a sitting could ripen before its end; nextThingDue doesn't
// wait for slower ones.
bool growsDuringSitting(const CropType& crop) { return crop.growDuration < Player::SITTING; }

}

void Player::playSitting() {
    // Looked at between rounds only, so a long round may run past it.
    const double leavesAt = clock.now() + SITTING;
    // A copy, since the deeds of this sitting add to questsSeen_ as they go.
    const std::set<Id> known = questsSeen_;
    laborious_.clear();
    for (const Task task : {&Player::faceIntruders, &Player::readPost, &Player::makeFriends}) carryOut(task);
    // Once a day. Only a sheep that is shorn and wants no pat is ready to steal a meal.
    if (sittings_++ % visitsADay_ == 0)
        for (const Task task : {&Player::careForSheep, &Player::visitFriend, &Player::goToFestival,
                                &Player::lookForTreasure, &Player::fetchSheep})
            carryOut(task);
    while (clock.now() < leavesAt) {
        // A round that finishes a quest is followed by another at once, without idling, if there
        // is time left.
        const std::size_t before = questsLeft().size();
        carryOut(&Player::workRound);
        if (questsLeft().size() < before) continue; // the next quest may be easy
        const auto due = nextThingDue();
        if (!due || clock.now() + *due > leavesAt) break;
        // Something overdue gives a small or negative number; the shortest pause keeps the loop
        // from spinning without letting time pass.
        idle(std::max(*due, SHORTEST_PAUSE));
    }
    for (const Task task : {&Player::fetchSheep, &Player::claimAchievements}) carryOut(task);
    for (const common::QuestType* quest : openQuests()) questsSeen_.insert(quest->id);
    new_.clear();
    // What was seen by now but not before: {1, 2, 5} against {1, 2} leaves {5}. Both sides must be
    // sorted, which std::set sees to.
    std::ranges::set_difference(questsSeen_, known, std::inserter(new_, new_.end()));
}

void Player::tryPastimes() {
    while (count(MONEY) < 10'000) { // the last breed may have cost all their gold
        comeBackAfter(12 * 3600);
        playSitting();
    }
    // The list names its type because the tasks defined in Chores have another pointer type than
    // those of Player, so it couldn't be deduced. The farm is cleared before lodgeSheep builds on
    // it.
    for (const Task task : std::initializer_list<Task>{
             &Player::watchVideo, &Player::storeDecorations, &Player::lodgeSheep, &Player::buyBox,
             &Player::declineCandy, &Player::linkAccount, &Player::shareRecording})
        carryOut(task);
}

// A letter, a new level or a sheep that changes its mind may spoil a deed. Then the task is thought over and
// begun again; what fails every time is a fault.
void Player::carryOut(Task task) {
    constexpr int MOST_TRIES = 6;
    for (int tries = 1;; ++tries) {
        try {
            // Inside the try, so a failure on the way back to the farm also uses up one of the
            // tries.
            if (tries > 1) comeToFarm();
            // A task that broke off during a visit may have left the player on another farm.
            if (!use<CurrentFarmInfoProxy>().isMyFarm()) goHome();
            return (this->*task)();
        } catch (const engine::Driver::Failure& failure) {
            std::cout << "  interrupted while " << failure.what() << '\n';
            // The last failure takes a dump of the screen with it and isn't caught here any more.
            if (tries == MOST_TRIES) throw engine::Driver::Failure(failure.what() + ("\n" + driver.dump()));
        }
    }
}

std::string Player::state() {
    std::ostringstream line;
    line << "level " << level() << ", " << count(MONEY) << " gold, " << count(CASH) << " candy, "
         << count(BILL) << " bills, " << flock().size() << " sheep, " << breedsMissing() << " breeds missing";
    const auto list = [&](const char* name, const auto& quests) {
        line << ", " << name;
        for (const Id& quest : quests) line << ' ' << quest.text();
    };
    list("quests", std::views::keys(use<OwnerQuestInfoProxy>().getDoingQuestList()));
    list("new", new_);
    list("more than gold", laborious_);
    return line.str();
}

// --- The farm

void Player::workRound() {
    // What is ready is gathered first, so that the quests and orders below can count on it.
    finishBuildings();
    reapFields();
    careForSheep();
    // Otherwise wants from an earlier round, perhaps met by now, would still hold back goods and
    // fields.
    wants_ = {};
    pursueQuests();
    pursueOrders();
    followWishes();
    // Has to come after the wants are known, as it sells only what they can spare.
    makeRoomInInventory();
    if (wants_.visit) visitFriend();
    feedSheep();
    // Before sowing, so that a new field can be used in the same round.
    buyFields();
    sowFields();
}

void Player::reapFields() {
    if (!fields(FieldState::BEARED).empty()) harvest();
    // The fields are read again after the harvest, so those that it leaves to be cleared are dealt
    // with in the same pass.
    if (!fields(FieldState::WITHERED).empty() || !fields(FieldState::DONE).empty()) clearFields();
}

// What is wanted, the quickest first; then the best fodder.
void Player::sowFields() {
    auto crops = use<CropTypeListProxy>().getPlantInfoList();
    // Leaves the crops that are unlocked and whose first price is in gold.
    std::erase_if(crops, [this](const CropType* crop) {
        return !isOpen(crop->lockBy) || crop->buyPrice[0].id != MONEY;
    });
    // The steps below rely on this order: the last crop is the slowest, and the third from the end
    // feeds the quicker wool.
    std::ranges::stable_sort(crops, {}, &CropType::growDuration);
    const auto sowUpTo = [this](const CropType& crop, std::int64_t most) {
        // The smallest of the number asked for, the empty fields and what the gold pays for: 100
        // gold at 30 each sow 3 fields. Zero or less sows nothing.
        most =
            std::min({most, std::ssize(fields(FieldState::READY)), count(MONEY) / crop.buyPrice[0].amount});
        if (most > 0) sow(crop, static_cast<std::size_t>(most));
    };
    for (const CropType* crop : crops) {
        const int yield = crop->dropItem.harvest[0].num;
        // Fields already growing this crop are taken off the number still to be sown. With 10
        // wanted, 3 in store, a yield of 2 and one field growing, (10 - 3 + 1) / 2 - 1 gives 3
        // more fields.
        const auto growing = std::ranges::count(fields(FieldState::GROW), crop->id, &FieldRecord::cropTypeId);
        const auto wanted = wants_.goods.find(crop->id);
        if (wanted != wants_.goods.end())
            sowUpTo(*crop, (wanted->second - count(crop->id) + yield - 1) / yield - growing);
    }
    // A third of the fields feed the sheep with the quicker wool.
    if (crops.size() > 2) sowUpTo(*crops[crops.size() - 3], std::ssize(fields(FieldState::READY)) / 3);
    // The slowest crop takes the fields that are still empty. At least one crop must have passed
    // the filter, or there is no last one.
    sowUpTo(*crops.back(), std::ssize(fields(FieldState::READY)));
}

void Player::careForSheep() {
    constexpr int MOST_WISHES = 3 + FLEECES_FOR_STARS; // thanks, a pat, a bath and the shears
    // A sheep may have another wish once one is granted, so the flock is read afresh each turn.
    // The limit of 23 turns ends the loop quietly if the wishes don't stop. Hunger is left to
    // feedSheep.
    for (int turn = 0; turn < MOST_WISHES; ++turn) {
        std::vector<PetRecord> asking;
        for (const PetInstanceInfo& pet : flock())
            if (pet.wish != PetWishType::NONE && pet.wish != PetWishType::FEED) asking.push_back(pet);
        if (asking.empty()) return;
        grantWishes(asking);
    }
}

// The most filling of what can be spared, but no more wool than anybody would care to shear.
const CropType* Player::foodFor(const PetRecord& pet) {
    const bool needsStars = wants_.stars.contains(pet.petTypeId) && !use<PetRules>().isFullQuality(pet);
    // The longest wool time that one meal may add: for a breed that takes 600 seconds, 2400, or
    // 12000 while its stars are wanted and this sheep lacks full quality.
    const int most = breedOf(pet).totalWoolGrowingTime * (needsStars ? FLEECES_FOR_STARS : FLEECES);
    const CropType* best = nullptr;
    for (const CropType& crop : data().cropTypeList) {
        const auto wanted = wants_.goods.find(crop.id);
        // One more than is wanted must be in store: with 5 wanted, 5 won't do but 6 will. With
        // none wanted, a single one is enough.
        if (count(crop.id) <= (wanted == wants_.goods.end() ? 0 : wanted->second)) continue;
        if (crop.woolTimeAdd <= most && (!best || crop.woolTimeAdd > best->woolTimeAdd)) best = &crop;
    }
    // Null if nothing can be spared or all of it is too filling; the sheep then stays hungry for
    // now.
    return best;
}

// The most valuable first.
void Player::feedSheep() {
    auto sheep = flock();
    // Breeds whose stars are wanted come before all others, and within both groups the dearer wool
    // comes first. It matters when food is short.
    std::ranges::sort(sheep, std::greater(), [this](const PetRecord& pet) {
        return std::pair(wants_.stars.contains(pet.petTypeId), breedOf(pet).woolPrice());
    });
    // Food is chosen anew for each sheep, because the meal before may have used up what could be
    // spared.
    for (const PetInstanceInfo& pet : sheep)
        if (const CropType* food = foodFor(pet); food && pet.wish == PetWishType::FEED) feed(pet, food->id);
}

// By another page while that costs gold, else by selling the largest stacks that can be spared.
void Player::makeRoomInInventory() {
    constexpr int SPARE_SLOTS = 4;
    const auto& inventory = use<InventoryListProxy>();
    const auto owned = [&] { return inventory.getInventorySlotNum(InvenType::ITEM); };
    const auto isTight = [&] {
        // With 20 slots owned it is tight from 17 in use, as 17 + 4 is more than 20.
        return inventory.getUsingInventorySlotNum(InvenType::ITEM) + SPARE_SLOTS > owned();
    };
    const auto price =
        common::inventoryPagePrice(data().settings.addInvenSlotPrice, InvenType::ITEM, owned());
    // One page at most in a round. If that gives enough room, the loop below sells nothing.
    if (isTight() && price.front().id == MONEY && affords(price)) buyInventoryPage();
    // A copy, so the loop isn't upset when a sale changes the inventory.
    auto stacks = inventory.getInventoryList(InvenType::ITEM);
    std::ranges::sort(stacks, std::greater(), &common::InventoryRecord::num);
    for (const common::InventoryRecord& stack : stacks) {
        const auto wanted = wants_.goods.find(stack.itemTypeId);
        const int kept = wanted == wants_.goods.end() ? 0 : wanted->second;
        // Asked again for each stack, so selling stops as soon as there is room. A stack goes only
        // as a whole: of 30 in store, a stack of 20 may be sold if 10 are wanted, but not if 11
        // are. Items without a selling price stay.
        if (isTight() && stack.num > 0 && count(stack.itemTypeId) - stack.num >= kept &&
            !data().itemTypeList.find(stack.itemTypeId)->sellPrice.empty())
            sellStack(stack.itemTypeId);
    }
}

void Player::buyFields() {
    const auto& settings = data().settings;
    // One field at most per round, and only below the limit for the level.
    const std::vector<common::PriceRow> price{{common::Attr::ITEM, MONEY, settings.fieldPrice}};
    if (use<CurrentFieldListProxy>().getGoldSlotNum() < common::getCurLevelSlotLimitNum(level(), settings) &&
        affords(price))
        buyField();
}

void Player::lodgeSheep() {
    const DecoType& type = *use<DecoTypeInfoProxy>().getDecoTypeList(common::ItemCategory::SHEEPART).front();
    const auto& decos = use<CurrentDecoListProxy>().getList();
    // Searched again at each call, because the list changes when the building is set up.
    const auto building = [&] { return std::ranges::find(decos, type.id, &common::DecoRecord::decoTypeId); };
    // After a failed try the building may stand already; this check keeps carryOut's next try from
    // setting up a second one.
    if (building() == decos.end()) build(type);
    idle(type.buildingDuration);
    finishBuildings();
    if (building() != decos.end()) moveSheepInto(*building());
}

// Milk, wool, a crop, a craft or a building.
std::optional<int> Player::nextThingDue() {
    // Seconds from now; an entry may be negative if it is overdue.
    std::vector<int> times;
    for (const PetInstanceInfo& pet : flock()) {
        const PetType& breed = breedOf(pet);
        // A lamb counts until its next milk. A grown sheep counts at the lower levels, and only if
        // its growing time is enough for a whole fleece.
        if (use<PetRules>().isBaby(pet))
            times.push_back(breed.babyFeedInterval - pet.passFeedComplete);
        else if (pet.woolGrowingTime >= breed.totalWoolGrowingTime && level() < SETTLED_IN)
            times.push_back(breed.totalWoolGrowingTime - common::grownWool(pet));
    }
    for (const FieldRecord& field : fields(FieldState::GROW))
        if (const CropType& crop = *data().cropOn(field); growsDuringSitting(crop))
            times.push_back(crop.growDuration - field.passUpdatedAt);
    for (const common::CraftingSlotInfo& craft : use<CraftingSlotListProxy>().getList())
        if (craft.remainingCompleteAt > 0) times.push_back(craft.remainingCompleteAt);
    for (const common::DecoRecord& deco : use<CurrentDecoListProxy>().getList())
        if (deco.state == common::DecoState::BUILDING)
            times.push_back(use<CurrentDecoListProxy>().getRemainTime(deco));
    // No value means there is nothing to wait for, and playSitting ends its rounds.
    if (times.empty()) return {};
    // Two seconds are added so that the thing is surely due on return: with milk in 40 seconds and
    // a crop in 25, the answer is 27.
    return std::ranges::min(times) + 2;
}

// --- The village

void Player::readPost() {
    // Counted once, so letters that arrive during the reading can't prolong it.
    for (int letters = use<OwnerPostBoxListProxy>().count(); letters > 0; --letters) takeLetter();
}

void Player::makeFriends() {
    if (level() < SETTLED_IN) return;
    // Requests are answered first, since a friend gained here may make it needless to ask for
    // more.
    if (use<SocialFriendInfoProxy>().checkRequest_Recv()) answerFriendRequests();
    if (use<FriendInfoListProxy>().getTotalFriendNum() < ENOUGH_FRIENDS) askForFriendship();
}

// The farms of the friend panel in turn, from the last friend's to the villagers'.
void Player::visitFriend() {
    if (level() < SETTLED_IN) return;
    const int farms = use<FriendInfoListProxy>().getTotalFriendNumPlusNPC();
    // With 6 farms the index runs 5, 4, 3, 2, 1, 0 and then 5 again. The counter moves on even if
    // the visit fails, so another try goes to the next farm.
    visit(farms - 1 - visits_++ % farms);
    reportThieves();
    helpHost();
    const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo();
    if (wolf && wolf->isAtLarge() && !use<CurrentFarmMonsterProxy>().checkAlreadyHitMonster(*wolf))
        attackWolf();
    // Villagers get no present and no message, and aren't stolen from.
    if (!use<CurrentUserInfoProxy>().isNpc()) {
        sendPresent();
        if (use<FriendApProxy>()->writeMsg > 0) signGuestbook();
        stealMeal();
    }
    goHome();
}

void Player::stealMeal() {
    // Not from a host up to the beginners' level, nor without feeding points or a hungry sheep to
    // send.
    if (use<CurrentUserInfoProxy>()->level <= data().settings.newbieAdvantage[0].N2 ||
        use<FriendApProxy>()->feed == 0 || use<OwnerPetListProxy>().getHungryPetList().empty())
        return;
    // The first ripe gold field to which checkStealField has no objection; the return limits it to
    // one meal a visit.
    for (const FieldRecord& field : fields(FieldState::BEARED))
        if (field.fieldTypeId == common::FIELD_TYPE_GOLD && !checkStealField(session.game(), field))
            return stealFrom(field);
}

void Player::fetchSheep() {
    // A sheep that is still eating elsewhere is left there for a later call.
    for (const PetRecord& pet : use<OwnerPetListProxy>().getNotInventoryPetList())
        if (!use<PetRules>().isInMyFarm(pet) && pet.state != common::PetState::EAT) fetch(pet);
}

// Friends who are called against a wolf come within a few minutes; the game hears of it with the answers of
// the day's work.
void Player::faceIntruders() {
    kickThieves();
    const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo();
    if (wolf && wolf->isAtLarge()) callForHelp();
}

void Player::lookForTreasure() {
    if (isOpen(data().settings.findTreasure)) takeTreasure();
}

void Player::goToFestival() {
    if (use<UiLockInfoListProxy>().isLocked("battleBtn")) return;
    const auto& standing = use<CharmBattlePetInfoListProxy>();
    // The team must stand before its first sheep is looked up below.
    if (!standing.isTeamComplete()) chooseTeam();
    const PetRecord* star = standing.findBattlePet(1);
    constexpr int WELL_OFF = 5; // times the fee
    // Levels count from 1 and the costs from 0, so level 3 reads entry 2. A fee of 200 is paid
    // only with 1000 gold in hand. The battle follows whether or not there was training.
    if (star && count(MONEY) >= WELL_OFF * data().charmBattle.upgradeCost.at(star->charmBattleLevel - 1))
        train();
    battle();
}

void Player::claimAchievements() {
    if (!isOpen(data().settings.achieveIcon)) return;
    auto& achievements = use<AchieveListProxy>();
    // Sorted before the count, which goes by sortNum.
    achievements.questTypeInfoListSort();
    using Achievement = AchieveListProxy::Achievement;
    const auto due =
        std::ranges::count(achievements.getAchieveList(), Achievement::OPEN, &Achievement::sortNum);
    // The number is fixed before the first claim, so changes that the claims make to the list
    // don't move the end of the loop.
    for (int claimed = 0; claimed < due; ++claimed) claimAchievement();
}

}
