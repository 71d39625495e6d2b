/*
 * Decides whether something is locked for the player, words what is still needed, and lists what a
 * given level opens. The rules lie in common; isLock and lockText hand them a PlayerProgress,
 * which answers their questions from the game's lists. lockText then turns each unmet condition
 * into text by way of TEXTS and nameOf. getUnlockItemListByLv uses no progress, only the static
 * data, so it can be asked about any level. Nothing is stored between calls.
 */
#include "game/model/LockConditions.h"

#include "common/rules/Levels.h"
#include "common/rules/Locks.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/DecoLists.h"
#include "game/model/EnvironmentData.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/ItemListProxy.h"
#include "game/model/OwnerInfoProxy.h"
#include "game/model/OwnerQuestInfoProxy.h"
#include "game/model/PetLists.h"
#include "game/model/UserActionProxy.h"

namespace game {

using common::Id;
using common::LockBy;
using common::UnmetCondition;

namespace {

// Answers from the Owner lists, not the Current ones, so a visit to another farm doesn't change
// what is locked. It keeps only a reference to the game and looks each number up when asked.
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
        // The full count, including items in slots that the player doesn't own;
        // getAvailableItemNum would leave those out.
        return game_.use<ItemListProxy>().getItemNum(typeId);
    }
    int placedDecoNum(const Id& typeId) const override {
        return game_.use<OwnerDecoListProxy>().getDecoCount(typeId);
    }
    int actionNum(const Id& actionId) const override {
        const auto* counter = game_.use<UserActionProxy>().find(actionId); // never a computed number
        return counter ? counter->num : 0;
    }
    int friendNum() const override { return 0; } // nobody can make friends yet
    bool isCompleteQuest(const Id& id) const override {
        return game_.use<OwnerQuestInfoProxy>().isCompleteQuest(id);
    }
    bool isDoingQuest(const Id& id) const override {
        return game_.use<OwnerQuestInfoProxy>().isDoingQuest(id);
    }

private:
    Game& game_;
};

// Pairs the name of an unmet condition with the key of its text. The keys are looked up exactly as
// spelled here, so a spelling can only change together with the texts. A condition without a row
// is left out of lockText, though it still locks.
constexpr struct {
    std::string_view condition;
    const char* text;
} TEXTS[] = {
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
};

// Names other than these three are taken for quests, so a new condition with ids of another kind
// needs its branch before the quest lookup. An id that isn't in the data appears as its own text.
std::string nameOf(const UnmetCondition& condition, const Id& id, const common::StaticData& data) {
    const auto named = [&](const auto& types) {
        const auto* type = types.find(id);
        return type ? type->name : id.text();
    };
    if (condition.name == "petHave") return named(data.petTypeList);
    if (condition.name == "itemHave") return named(data.itemTypeList);
    if (condition.name == "decoPlaced") return named(data.decoTypeList);
    const common::QuestType* quest = data.questTypeList.find(id);
    return quest ? quest->title : id.text();
}

void append(std::string& text, std::string_view separator, std::string_view more) {
    // No separator before the first part: "A" and then "B" with "," make "A" and then "A,B".
    if (!text.empty()) text += separator;
    text += more;
}

}

bool LockConditions::isLock(const std::optional<LockBy>& lock) const {
    return common::isLock(lock, PlayerProgress(game()));
}

std::string LockConditions::lockText(const std::optional<LockBy>& lock) const {
    if (!lock) return {};
    // The lock's own text, if it has one, comes first, and is returned even when no condition is
    // unmet.
    std::string lines = lock->cashField.value_or("");
    for (const UnmetCondition& condition : unmetConditions(*lock, PlayerProgress(game()))) {
        const auto* text = std::find_if(std::begin(TEXTS), std::end(TEXTS),
                                        [&](const auto& each) { return each.condition == condition.name; });
        if (text == std::end(TEXTS)) continue;
        const auto line = [&](const auto& what) {
            append(lines, "\n", use<LocalizeManager>().getString(text->text, what));
        };
        std::string names;
        for (const Id& id : condition.ids) {
            const std::string name = nameOf(condition, id, use<EnvironmentData>());
            // Quests A and B give two lines, each with its title; pets A and B give one line with
            // "A,B".
            if (condition.name.starts_with("quest"))
                line(name);
            else
                append(names, ",", name);
        }
        // Without ids the condition is about a number, which goes into the text. After quests,
        // names is still empty though ids isn't, so neither branch adds a line to those already
        // written.
        if (condition.ids.empty())
            line(condition.value);
        else if (!names.empty())
            line(names);
    }
    return lines;
}

std::vector<LockConditions::UnlockItem> LockConditions::getUnlockItemListByLv(int level) const {
    const auto& data = use<EnvironmentData>();
    const auto& texts = use<LocalizeManager>();
    // Takes a pointer so that a failed lookup can be passed in. No type, no lock and no minimum
    // level all count as 0, so such things aren't listed for levels from 1 up.
    const auto levelOf = [](const auto* type) {
        return type && type->lockBy ? type->lockBy->minLevel.value_or(0) : 0;
    };
    // Only the minimum level is compared; another condition of the same lock may still keep the
    // thing closed at this level.
    const auto opensNow = [&](const auto& type) { return levelOf(&type) == level; };
    std::vector<UnlockItem> items;
    // If the limit is 3 at level 4 and 4 at level 5, level 5 gets the entry. It is a single entry
    // even if the limit rises by more than one.
    if (getCurLevelSlotLimitNum(level, data.settings) > getCurLevelSlotLimitNum(level - 1, data.settings))
        items.push_back({"newSlot", {}, texts.getString("NEW_SLOT_TXT")});
    for (const auto& crop : data.cropTypeList)
        if (crop.opened && opensNow(crop)) items.push_back({"plant", crop.id, crop.name});
    // These steps have no `opened` flag to check, and the size reached serves as the id.
    for (const auto& step : data.extendCostList)
        if (opensNow(step)) items.push_back({"expand", step.sizeTo, texts.getString("EXPAND_TXT")});
    for (const auto& pet : data.petTypeList)
        if (pet.opened && std::max(levelOf(&pet), levelOf(data.petClassTypeList.find(pet.classId))) == level)
            items.push_back({"pet", pet.id, pet.name});
    for (const auto& deco : data.decoTypeList)
        if (deco.opened && opensNow(deco)) items.push_back({"deco", deco.id, deco.name});
    return items;
}

}
