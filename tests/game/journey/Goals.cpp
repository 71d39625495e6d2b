/*
 * Decides what the player does next for quests and orders, and leaves the tapping to Chores. A
 * goal is broken down by its kind: goods go through obtain and craft, which call each other for
 * materials, and breeds go through obtainBreed and cast, which climb down the chain of magic.
 * Nothing here waits for a result: each call does what is possible now, and the rest is left for a
 * later call. What is still lacking is noted in wants_, as goods, gold, stars or a visit, and
 * laborious_ collects the quests that money alone can't meet.
 */
#include "common/records/Item.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "common/rules/Prices.h"
#include "game/features/crafting/CraftLists.h"
#include "game/features/quests/CraftQuests.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/player/QuestTypeInfoProxy.h"
#include "journey/Player.h"

namespace journey {

using namespace game;
using common::Attr;
using common::QuestGoal;
using common::QuestType;

namespace {

// Those of assets/data/actions.txt that are done when a quest asks; the daily round brings the others.
enum Action {
    COMBINE = 9,
    USE_MAGIC = 11,
    SELL_SHEEP = 12,
    TRADE_SHEEP = 16,
    VISIT = 72,
    WASH_ABROAD = 168,
    SEE_TOOLBOX = 201,
    SEE_TRADE_CENTER = 202,
    SEE_FESTIVAL = 203,
};

// The breed to get when a quest asks to sell or trade and no sheep can be spared.
constexpr int PLAIN_SHEEP = 1;
constexpr int SEED_MONEY = 100; // gold that stays in the purse

}

std::vector<const QuestType*> Player::questsLeft() {
    // A copy of the list, so the done quests can be struck out without touching the proxy.
    auto quests = use<QuestTypeInfoProxy>().getQuestListByType(common::QUEST_TYPE::MAIN);
    std::erase_if(quests, [this](const QuestType* quest) { return hasDone(quest->id); });
    return quests;
}

std::vector<const QuestType*> Player::openQuests() {
    auto quests = questsLeft();
    std::erase_if(quests, [this](const QuestType* quest) {
        return !use<OwnerQuestInfoProxy>().isDoingQuest(quest->id);
    });
    return quests;
}

// The quests that were met before they came, and so asked for nothing new. The lessons of level 1 don't
// count: this player sows and feeds unasked.
std::string Player::questsMetOnArrival() {
    // Each id is followed by a space, and the text stays empty if there was no such quest. It
    // depends on questsSeen_ having been filled while the quests were open.
    std::string met;
    for (const QuestType* quest : use<QuestTypeInfoProxy>().getQuestListByType(common::QUEST_TYPE::MAIN))
        if (hasDone(quest->id) && !questsSeen_.contains(quest->id) && quest->lockBy &&
            quest->lockBy->minLevel)
            met += quest->id.text() + ' ';
    return met;
}

void Player::pursueQuests() {
    // Asked again before each goal, because work on one goal can end the quest.
    const auto& quests = use<OwnerQuestInfoProxy>();
    for (const QuestType* quest : questsLeft())
        for (std::size_t goal = 0; goal < quest->goals.size(); ++goal)
            if (quests.isDoingQuest(quest->id)) pursue(*quest, goal);
}

// One order at a time, and none that would take what a quest is waiting for.
void Player::pursueOrders() {
    // A copy from before the loop: obtain adds the goods of an order to the same map, and they
    // would then look like a quest's wishes and block the next order. It is complete once
    // pursueQuests has run.
    const auto wantedByQuests = wants_.goods;
    for (const common::CraftQuestInfo& order : use<CraftQuestInfoProxy>().getDoingQuestList()) {
        const auto& goals = data().craftQuestTypeList.find(order.questId)->goals;
        if (std::ranges::any_of(
                goals, [&](const QuestGoal& goal) { return wantedByQuests.contains(goal.requirements.id); }))
            continue;
        // The &= has no short cut, so work begins on each of the goods even when the first is
        // still missing.
        bool isComplete = true;
        for (const QuestGoal& goal : goals)
            isComplete &= obtain(goal.requirements.id, goal.requirements.amount);
        if (!isComplete) return;
        deliver(order.questId);
    }
}

void Player::pursue(const QuestType& quest, std::size_t goal) {
    const auto& [attr, id, amount] = quest.goals[goal].requirements;
    const auto isMet = [&] { return use<OwnerQuestInfoProxy>().checkComplete(quest.goals[goal]); };
    // The breed is looked up for a sheep goal alone, since in other goals the id belongs to
    // another table.
    const bool isForSale = attr == Attr::DECO || attr == Attr::EXTEND ||
                           (attr == Attr::PET && data().petTypeList.find(id)->opened);
    if (!isForSale && !isMet()) laborious_.insert(quest.id);
    // Comes before the test below on purpose: goods that are already there must still be entered
    // as wanted, or an order could take them away before the quest is closed.
    if (attr == Attr::ITEM) obtain(id, amount);
    if (isMet()) return;
    if (attr == Attr::PET) obtainBreed(*data().petTypeList.find(id));
    if (attr == Attr::EXTEND) growFarm();
    if (attr == Attr::ACTION) pursueAction(quest, goal);
    if (attr == Attr::DECO) {
        const DecoType& type = *data().decoTypeList.find(id);
        // Counts on from the number owned: with 1 of 3, two are built, as far as the gold goes.
        // The number is tested first, so that savesFor doesn't hold back gold when nothing is
        // missing.
        for (int owned = use<OwnerDecoListProxy>().getDecoCount(id);
             owned < amount && savesFor(type.buyPrice); ++owned)
            build(type);
    }
}

void Player::pursueAction(const QuestType& quest, std::size_t goal) {
    // Actions that are not listed do nothing here. A visit is just noted as a wish, and for
    // combining the first open spell will do.
    switch (quest.goals[goal].requirements.id.number()) {
    case USE_MAGIC: return useMagic();
    case SELL_SHEEP: return sellSheep();
    case TRADE_SHEEP: return tradeSheep();
    case VISIT:
    case WASH_ABROAD: wants_.visit = true; return;
    case SEE_TOOLBOX:
    case SEE_TRADE_CENTER:
    case SEE_FESTIVAL: return follow(quest.id, goal);
    case COMBINE:
        for (const EtcItemType& spell : data().itemTypeList)
            if (spell.isCombination && isOpen(spell.lockBy)) return cast(spell, 0);
    }
}

// --- Goods

bool Player::obtain(const Id& itemTypeId, int amount) {
    // Keeps the larger of two wishes: after 5, a wish for 3 leaves it at 5.
    wants_.goods[itemTypeId] = std::max(wants_.goods[itemTypeId], amount);
    if (count(itemTypeId) >= amount) return true;
    for (const EtcItemType& recipe : data().itemTypeList)
        if (recipe.changeTo && recipe.changeTo->id == itemTypeId) craft(recipe);

    const auto yieldsIt = [&](const PetType& breed) {
        return std::ranges::count(breed.dropItem.harvest, itemTypeId, &common::DropRow::itemId) > 0;
    };
    // Some goods are harvested from sheep. A breed is sought if no sheep of the flock yields them,
    // and one such breed is enough.
    const auto breeds = data().petTypeList.where(yieldsIt);
    if (!breeds.empty() &&
        std::ranges::none_of(flock(), [&](const auto& pet) { return yieldsIt(breedOf(pet)); }))
        obtainBreed(*breeds.front());
    // Counted again, because craft may just have taken a finished piece out of the oven.
    return count(itemTypeId) >= amount;
}

void Player::craft(const EtcItemType& recipe) {
    const auto& oven = use<CraftingSlotListProxy>();
    // The recipe is an item that must be owned first. It uses affords and not savesFor, so a
    // missing recipe doesn't stop other spending.
    if (count(recipe.id) == 0 && isOpen(recipe.lockBy) && affords(recipe.buyPrice)) buy(recipe);
    if (count(recipe.id) == 0 || oven.isMakingSlot(recipe.id)) return;
    if (oven.isCompleteCraftingSlot(recipe.id)) takeCraft(recipe);
    if (oven.isCompleteCraftingSlot(recipe.id)) return; // the inventory is full
    // Checked after the finished piece was taken: if 2 are wanted and that was the second, no
    // third is started.
    if (count(recipe.changeTo->id) >= wants_.goods[recipe.changeTo->id]) return;
    bool hasAll = true;
    // Asks for all materials at once, and each may start a craft of its own. This ends because the
    // chain of recipes leads down to plain goods.
    for (const common::TypeCount& material : recipe.materials) hasAll &= obtain(material.id, material.num);
    if (hasAll) startCraft(recipe);
}

// --- Sheep

void Player::obtainBreed(const PetType& breed) {
    if (breed.opened) {
        // The order counts: room is made for a breed that is open to the player, and gold is saved
        // once there is room.
        if (isOpen(breed.lockBy) && makeRoomForSheep() && savesFor(breed.buyPrice)) adopt(breed);
    } else if (const auto magic = magicFor(breed)) {
        cast(*magic->spell, magic->page);
    }
}

std::optional<Player::Magic> Player::magicFor(const PetType& breed) {
    for (const EtcItemType& spell : data().itemTypeList)
        for (std::size_t page = 0; page < spell.codi.size(); ++page)
            if (spell.codi[page].dst == breed.id) return Magic{&spell, page};
    return {};
}

void Player::cast(const EtcItemType& spell, std::size_t page) {
    const common::RecipePage& recipe = spell.codi[page];
    const auto& pets = use<OwnerPetListProxy>();
    // The source breed may itself come from magic, in which case this leads back into cast one
    // step lower.
    if (!pets.isHavePet(recipe.src)) obtainBreed(*data().petTypeList.find(recipe.src));
    wants_.stars.insert(recipe.src);
    // The spell needs a source sheep with all its stars that is at home, so having the breed is
    // not enough.
    bool hasAll = std::ranges::any_of(pets.getFullQualityPetsByTypeId(recipe.src),
                                      [this](const auto& pet) { return use<PetRules>().isInMyFarm(pet); });
    for (const common::PriceRow& cost : recipe.cost) hasAll &= obtain(cost.id, cost.amount);
    // The spell is bought last, when sheep and costs are ready, so that no gold is tied up in it
    // early.
    if (hasAll && count(spell.id) == 0 && isOpen(spell.lockBy) && affords(spell.buyPrice)) buy(spell);
    if (hasAll && count(spell.id) > 0) combine(spell, page);
}

// Common ones and those of which the flock has another, but none of the team.
std::vector<PetRecord> Player::spareSheep() {
    auto sheep = use<OwnerPetListProxy>().getTotalPetList();
    // Counted over the whole flock before any is struck out. Of two rare sheep of a kind both
    // count as spare, but once one is sold the other is the last and stays.
    std::map<Id, int> kinds;
    for (const PetRecord& pet : sheep) ++kinds[pet.petTypeId];
    std::erase_if(sheep, [&](const PetRecord& pet) {
        return (breedOf(pet).rareness > 1 && kinds[pet.petTypeId] == 1) || !use<PetRules>().isInMyFarm(pet) ||
               use<CharmBattlePetInfoListProxy>().getBattleSlotNum(pet.petId);
    });
    return sheep;
}

void Player::sellSheep() {
    const auto spare = spareSheep();
    // Nothing is sold this time; the new sheep can be spared on a later call.
    if (spare.empty()) return obtainBreed(*data().petTypeList.find(PLAIN_SHEEP));
    sell(
        *std::ranges::min_element(spare, {}, [this](const PetRecord& pet) { return breedOf(pet).rareness; }));
}

// Trades the finest spare sheep that has all its stars. Without one, the others are to get theirs.
void Player::tradeSheep() {
    auto spare = spareSheep();
    if (spare.empty()) return obtainBreed(*data().petTypeList.find(PLAIN_SHEEP));
    // Dearest first, so the first one with all its stars is the finest that is ready.
    std::ranges::sort(spare, std::greater(), [this](const PetRecord& pet) { return breedOf(pet).billPrice; });
    const auto ready = std::ranges::find_if(
        spare, [this](const PetRecord& pet) { return use<PetRules>().isFullQuality(pet); });
    if (ready != spare.end()) return trade(*ready);
    for (const PetRecord& pet : spare) wants_.stars.insert(pet.petTypeId);
}

// With the largest house that is to be had.
bool Player::makeRoomForSheep() {
    // The 3 stands for the newcomer and the two places kept.
    if (!use<HappyPointCalculator>().isOverPopulation(3)) return true; // two places are kept for gifts
    const auto& decos = use<CurrentDecoListProxy>();
    // One house at a time: a second would be paid for before the first has made its room.
    if (std::ranges::count(decos.getList(), common::DecoState::BUILDING, &common::DecoRecord::state) > 0)
        return false;
    // The first farm size may have no row here, and then the default limit holds.
    const common::ExtendCost* land = data().extendCostList.find(use<CurrentFarmInfoProxy>()->farmSize);
    const auto houses = use<DecoTypeInfoProxy>().getDecoTypeList(common::ItemCategory::HOUSE);
    // Searched from the back, where the largest houses are, so the first that is open and
    // affordable is taken.
    const auto house = std::ranges::find_if(houses.rbegin(), houses.rend(), [this](const DecoType* type) {
        return isOpen(type->lockBy) && affords(type->buyPrice);
    });
    if (decos.getHouseNumInFarm() >= (land ? land->house : data().settings.defaultHouseLimit))
        growFarm();
    else if (house != houses.rend())
        build(**house);
    // False even after building, because the house has to be finished before it gives room.
    return false;
}

// --- The rest

// On the crop that costs the least candy.
void Player::useMagic() {
    const auto price = [this](const FieldRecord& field) {
        // The price follows from the growing time that is left.
        return common::getRequireMagicNum(data().cropOn(field)->growDuration - field.passUpdatedAt);
    };
    auto growing = fields(FieldState::GROW);
    std::erase_if(
        growing, [&](const FieldRecord& field) { return price(field) < 2; }); // ripe before the spell is cast
    const auto cheapest = std::ranges::min_element(growing, {}, price);
    // With no field growing, the result is the end and must be ruled out before its price is
    // asked.
    if (cheapest != growing.end() && price(*cheapest) <= count(common::ItemType::CASH)) hurry(*cheapest);
}

void Player::growFarm() {
    const auto steps = use<ExpandCostListProxy>().getAvailableExpandCostList();
    // The level is tested before savesFor, so gold is not put aside for land that can't be bought
    // yet.
    if (!steps.empty() && level() >= steps.front()->lockBy->level && savesFor(steps.front()->buyPrice))
        buyLand();
}

bool Player::affords(const std::vector<common::PriceRow>& price) {
    return std::ranges::all_of(price, [&](const common::PriceRow& row) {
        // Gold must cover the price and the reserve: 250 needs 350 in the purse, while other goods
        // need just their amount. An empty price counts as affordable.
        return count(row.id) >= row.amount + (row.id == common::ItemType::MONEY ? SEED_MONEY : 0);
    });
}

// Whether there is enough. If not, nothing goes into other wishes.
bool Player::savesFor(const std::vector<common::PriceRow>& price) {
    // The flag is only ever switched on here, so one unmet price holds even if a later one could
    // be paid. For that reason callers put this test last in their conditions.
    wants_.gold |= !affords(price);
    return affords(price);
}

}
