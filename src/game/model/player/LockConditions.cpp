/*
 * Collects the player's progress from the game's modules in the form that the shared lock rules
 * ask for, and turns what they find unmet into text. `isLock` and `lockText` each hold a lock
 * against a `PlayerProgress` made for the call, while `progress` hands one to the caller. For the
 * text, `argumentsOf` and `nameOf` make the arguments of an unmet condition and `TEXTS` gives the
 * key of its line. `getUnlockItemListByLv` stands apart from the lock rules: it asks the type
 * lists what a level brings.
 */
#include "game/model/player/LockConditions.h"

#include "common/records/types/Item.h"
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "common/rules/Levels.h"
#include "common/rules/Locks.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/player/UserActionProxy.h"

namespace game {

using common::Id;
using common::LockBy;
using common::UnmetCondition;

namespace {

// Stores no numbers. Each question goes to the module in charge when it is asked, so an object
// that is kept still answers with the present state. It holds a reference to the game and must not
// outlive it.
class PlayerProgress : public common::Progress {
public:
    explicit PlayerProgress(Game& game)
        : game_(game) {}

    int level() const override { return game_.use<OwnerInfoProxy>()->level; }
    int farmSize() const override { return game_.use<OwnerFarmInfoProxy>()->farmSize; }
    int adultPetNum() const override { return game_.use<OwnerPetListProxy>().getAdultPetCount(); }
    int babyPetNum() const override { return game_.use<OwnerPetListProxy>().getBabyPetCount(); }
    int petNum(const Id& typeId) const override { return game_.use<OwnerPetListProxy>().getPetCount(typeId); }
    std::int64_t itemNum(const Id& typeId) const override {
        return game_.use<ItemListProxy>().getItemNum(typeId);
    }
    int placedDecoNum(const Id& typeId) const override {
        // The current deco list is that of the farm on screen. On someone else's farm the answer
        // is 0, whatever stands on the player's own.
        if (!game_.use<CurrentFarmInfoProxy>().isMyFarm()) return 0;
        return game_.use<CurrentDecoListProxy>().getDecoCount(typeId);
    }
    int actionNum(const Id& actionId) const override {
        // Not getActionNum: locks ask only the server's counters.
        const auto* counter = game_.use<UserActionProxy>().find(actionId);
        // An action without a counter has been done 0 times.
        return counter ? counter->num : 0;
    }
    int friendNum() const override { return game_.use<FriendInfoListProxy>().getTotalFriendNum(); }
    bool isCompleteQuest(const Id& id) const override {
        return game_.use<OwnerQuestInfoProxy>().isCompleteQuest(id);
    }
    bool isDoingQuest(const Id& id) const override {
        return game_.use<OwnerQuestInfoProxy>().isDoingQuest(id);
    }

private:
    Game& game_;
};

// From the name of an unmet condition to the key of its text. `lockText` reads it with `at`, which
// throws for a name that isn't here, so a condition added to the lock rules needs an entry too.
const std::map<std::string_view, const char*> TEXTS = {
    {"maxLevel", "UNLCOK_BY_LEVEL_MAX"},
    {"minLevel", "UNLCOK_BY_LEVEL_MIN"},
    {"sizeMin", "FARM_SIZE_TXT_MIN"},
    {"sizeMax", "FARM_SIZE_TXT_MAX"},
    {"petNumMin", "UNLCOK_BY_PET_MIN"},
    {"petNumMax", "UNLCOK_BY_PET_MAX"},
    {"babyPetNumMin", "UNLCOK_BY_BABY_PET_MIN"},
    {"babyPetNumMax", "UNLCOK_BY_BABY_PET_MAX"},
    {"friendNumMin", "UNLCOK_BY_FRIEND_MIN"},
    {"friendNumMax", "UNLCOK_BY_FRIEND_MAX"},
    {"questDone", "UNLCOK_BY_QUEST"},
    {"questDoing", "UNLCOK_BY_QUEST_DOING"},
    {"petHave", "UNLCOK_BY_PET_TYPE"},
    {"itemHave", "UNLCOK_BY_ITEM_TYPE"},
    {"decoPlaced", "UNLCOK_BY_DECO_TYPE"},
    {"action", "UNLCOK_BY_ACTION"},
};

// The condition's name decides in which table the id is looked up. An id that the table lacks is
// shown as it is, so the line still says what is missing; an action has no table here and is shown
// by its id as well.
std::string nameOf(const UnmetCondition& condition, const Id& id, const common::StaticData& data) {
    const auto named = [&](const auto& types) {
        const auto* type = types.find(id);
        return type ? type->name : id.text();
    };
    if (condition.name == "petHave") return named(data.petTypeList);
    if (condition.name == "itemHave") return named(data.itemTypeList);
    if (condition.name == "decoPlaced") return named(data.decoTypeList);
    if (condition.name == "action") return id.text();
    // Any other name is taken for a quest condition, "questDone" or "questDoing". Quest types are
    // shown by `title`, which is why `named` doesn't serve here.
    const common::QuestType* quest = data.questTypeList.find(id);
    return quest ? quest->title : id.text();
}

std::string join(const std::vector<std::string>& pieces, char separator) {
    std::string text;
    for (const std::string& piece : pieces) text += piece + separator;
    // The loop puts a separator behind each piece, the last included: "a" and "b" give "a,b," and
    // then "a,b". Without pieces there is nothing to take off, and `pop_back` on an empty string
    // is undefined.
    if (!text.empty()) text.pop_back();
    return text;
}

// The arguments of the lines for a condition: its bound, one quest for each line, or all missing things
// together.
std::vector<std::string> argumentsOf(const UnmetCondition& condition, const common::StaticData& data) {
    // No ids means that the condition is a plain bound: a `value` of 12 gives the single argument
    // "12".
    if (condition.ids.empty()) return {std::to_string(condition.value)};
    std::vector<std::string> names;
    for (const Id& id : condition.ids) names.push_back(nameOf(condition, id, data));
    // The prefix covers both quest conditions. Quests A and B stay two arguments and become two
    // lines in `lockText`; missing items A and B become the one argument "A,B".
    if (condition.name.starts_with("quest")) return names;
    return {join(names, ',')};
}

}

bool LockConditions::isLock(const std::optional<LockBy>& lock) const {
    return common::isLock(lock, PlayerProgress(game()));
}

// For a caller that applies the lock rules itself. The caller owns the object.
std::unique_ptr<common::Progress> LockConditions::progress() const {
    return std::make_unique<PlayerProgress>(game());
}

std::string LockConditions::lockText(const std::optional<LockBy>& lock) const {
    // `unmetConditions` takes the lock itself, so an absent one has to leave here, with an empty
    // text.
    if (!lock) return {};
    const std::vector<UnmetCondition> unmet = unmetConditions(*lock, PlayerProgress(game()));
    std::vector<std::string> lines;
    for (const UnmetCondition& condition : unmet)
        for (const std::string& argument : argumentsOf(condition, use<EnvironmentData>()))
            lines.push_back(use<LocalizeManager>().getString(TEXTS.at(condition.name), argument));
    // The free text `cashField` stands after the conditions without ids, such as "minLevel", which come first
    // and have a line each.
    const auto bounds =
        std::ranges::count_if(unmet, [](const auto& condition) { return condition.ids.empty(); });
    // `bounds` serves as a position in `lines` only because each condition without ids made
    // exactly one line. With two unmet bounds and one unmet quest it is 2, and the free text
    // becomes the third line, before the quest. When nothing is unmet, the free text is the whole
    // result.
    if (lock->cashField) lines.insert(lines.begin() + bounds, *lock->cashField);
    return join(lines, '\n');
}

bool LockConditions::haveUnlockItem(int kind, const Id& itemTypeId) const {
    // Asks whether the item list has an entry for the item, not how many are left. Apart from
    // NO_ITEM_NEEDED the kind makes no difference.
    return kind == NO_ITEM_NEEDED || use<ItemListProxy>().getItem(itemTypeId);
}

std::vector<LockConditions::UnlockItem> LockConditions::getUnlockItemListByLv(int level) const {
    const auto& settings = use<EnvironmentData>().settings;
    const auto& texts = use<LocalizeManager>();
    std::vector<UnlockItem> items;
    // Compares with the level before, so that a slot is listed only where the limit rises: from 3
    // to 4 gives one entry, and so does 3 to 5. The blocks from here on set the order of the
    // result: slot, plants, farm sizes, pets, decos.
    if (getCurLevelSlotLimitNum(level, settings) > getCurLevelSlotLimitNum(level - 1, settings))
        items.push_back({"newSlot", {}, texts.getString("NEW_SLOT_TXT")});
    for (const auto* crop : use<CropTypeListProxy>().getPlantInfoListOnLevel(level))
        items.push_back({"plant", crop->id, crop->name});
    // `id` carries a size here and not a type, so a reader of the list must look at `unlockType`
    // before looking the id up.
    for (const auto* step : use<ExpandCostListProxy>().getAvailableExpandCostLisOnLevel(level))
        items.push_back({"expand", step->sizeTo, texts.getString("EXPAND_TXT")});
    for (const auto* pet : use<PetTypeInfoProxy>().getPetClassInfoListOnLevel(level))
        items.push_back({"pet", pet->id, pet->name});
    for (const auto* deco : use<DecoTypeInfoProxy>().getDecoTypeInfoListOnLevel(level))
        items.push_back({"deco", deco->id, deco->name});
    return items;
}

}
