/*
 * Turns the game's JSON document into the typed tables and settings of StaticData. The constructor
 * looks up each list by name, the readers of Record.h fill the rows, and a Table indexes them;
 * later lookups are plain finds by id. Settings and charm numbers arrive as lists of name and
 * value, so byName first folds them into one object whose names the member tables can match.
 */
#include "common/StaticData.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Quest.h"
#include "common/records/types/Shop.h"

#include <nlohmann/json.hpp>

namespace common {
namespace {

using Json = nlohmann::json;

const Json& listOf(const Json& document, const char* name) {
    // A null stands in for a missing list: loops over it run zero times. Being static, it can be
    // returned by reference; a list that is found is a reference into the document and lives no
    // longer than that.
    static const Json nothing;
    const auto found = document.find(name);
    return found == document.end() ? nothing : *found;
}

template <class Row> void take(Table<Row>& table, const Json& document, const char* name) {
    table = Table<Row>(read<std::vector<Row>>(listOf(document, name)));
}

// Lists of {name, value} become one object; the last duplicate wins.
Json byName(const Json& list) {
    Json values = Json::object();
    for (const auto& entry : list) {
        // On an entry that is no object, find gives end, so such an entry is skipped.
        const auto name = entry.find("name"), value = entry.find("value");
        if (name != entry.end() && value != entry.end() && name->is_string())
            values[name->get<std::string>()] = *value;
    }
    return values;
}

Translations translationsOf(const Json& json) {
    Translations texts;
    for (const auto& [language, text] : json.items())
        if (text.is_string()) texts[language] = text.get<std::string>();
    return texts;
}

void takeCharmBattle(StaticData& data, const Json& settings) {
    read(data.charmBattle, settings);
    // Skills and languages are keys of the data, so no member table can list them and they are
    // walked by hand.
    for (const auto& [key, skill] : listOf(settings, "BATTLE_SKILL").items())
        data.charmSkills[key] = {translationsOf(listOf(skill, "name")),
                                 translationsOf(listOf(skill, "description"))};
    for (const Json& tier : listOf(settings, "BATTLE_RANKING_TEXT"))
        data.rankingTexts.push_back(translationsOf(tier));
}

// Expansions have words of their own for two conditions.
std::vector<ExtendCost> expansionsOf(const Json& list) {
    auto steps = read<std::vector<ExtendCost>>(list);
    for (ExtendCost& step : steps) {
        if (!step.lockBy) continue;
        // Presence is tested, not the number: a level of 0 is copied too. With minLevel 3 and
        // level 5, minLevel becomes 5. This has to happen before the Table is built, because that
        // hands out its rows as const.
        if (step.lockBy->level) step.lockBy->minLevel = step.lockBy->level;
        if (step.lockBy->farmSize) step.lockBy->sizeMin = step.lockBy->farmSize;
    }
    return steps;
}

}

StaticData::StaticData() = default;
StaticData::StaticData(StaticData&&) noexcept = default;
StaticData& StaticData::operator=(StaticData&&) noexcept = default;
StaticData::~StaticData() = default;

const PetType* StaticData::typeOf(const PetRecord& pet) const { return petTypeList.find(pet.petTypeId); }
const DecoType* StaticData::typeOf(const DecoRecord& deco) const {
    return decoTypeList.find(deco.decoTypeId);
}
const CropType* StaticData::cropOn(const FieldRecord& field) const {
    return cropTypeList.find(field.cropTypeId);
}

StaticData::StaticData(const Json& document) {
    // Settings that the document lacks keep their defaults.
    read(settings, byName(listOf(document, "confList")));
    // The object from byName is a temporary that lives to the end of this statement, so reading
    // from it must stay in the same statement.
    read(stickerMultiple, listOf(byName(listOf(document, "stickerList")), "STICKER_MULTIPLE"));
    takeCharmBattle(*this, byName(listOf(document, "charmBattleList")));
    take(questTypeList, document, "questTypeList");
    take(cropTypeList, document, "cropTypeList");
    take(decoTypeList, document, "decoTypeList");
    take(petTypeList, document, "petTypeList");
    take(petClassTypeList, document, "petClassTypeList");
    take(itemTypeList, document, "itemTypeList");
    extendCostList = Table<ExtendCost>(expansionsOf(listOf(document, "extendCostList")));
    take(monsterTypeList, document, "monsterTypeList");
    take(mysteryBoxTypeList, document, "mysteryBoxTypeList");
    take(candyInfoList, document, "candyInfoList");
    take(goldInfoList, document, "goldInfoList");
    take(uiLockInfoList, document, "uiLockInfoList");
    take(npcList, document, "NPCList");
    take(npcFarmList, document, "NPCFarmList");
    take(decoTypicalTypeList, document, "decoTypicalTypeList");
    // The rows are QuestType as well, but in a table of their own, with an index apart from that
    // of questTypeList.
    take(craftQuestTypeList, document, "craftQuestTypeList");
    take(gotchaTypeList, document, "gotchaTypeList");
    take(presentTypeList, document, "presentTypeList");
    take(chargeBonusTypeList, document, "chargeBonusTypeList");
    take(inviteRewardList, document, "inviteRewardList");
}

}
