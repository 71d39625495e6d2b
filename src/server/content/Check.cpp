/*
 * Finds mistakes in the game data in two stages and hands them to a callback instead of stopping
 * at the first. checkForm() compares raw JSON with the schemas in LISTS and SETTINGS, and needs no
 * finished records. ReferenceCheck then walks the lists of the finished StaticData and looks up
 * the ids by which one record names another. It remembers the list and index it is at, so its
 * helpers can report without being told the place. checkFarm() puts a farm together piece by
 * piece, and serves both the NPC farms here and the farm plans that Content reads.
 */
#include "server/content/Check.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Settings.h"
#include "common/records/types/Shop.h"
#include "common/rules/Farms.h"

#include <nlohmann/json.hpp>

#include <set>

namespace server {
namespace {

using namespace common;
using Json = nlohmann::json;

// Gives a pointer, so that the maps below can hold the schemas of different row types side by
// side.
template <class Row> constexpr const Schema* rowSchema() { return &schemaOf<Row>(); }

// The key is the list's name in the document. A list that is neither here nor in SETTINGS passes
// without a check or a report, so a new list needs an entry to be checked.
const std::map<std::string_view, const Schema*> LISTS = {
    {"NPCFarmList", rowSchema<NpcFarm>()},
    {"NPCList", rowSchema<NpcInfo>()},
    {"candyInfoList", rowSchema<CandyInfo>()},
    {"chargeBonusTypeList", rowSchema<ChargeBonusType>()},
    {"craftQuestTypeList", rowSchema<QuestType>()},
    {"cropTypeList", rowSchema<CropType>()},
    {"decoTypeList", rowSchema<DecoType>()},
    {"decoTypicalTypeList", rowSchema<DecoTypicalType>()},
    {"extendCostList", rowSchema<ExtendCost>()},
    {"goldInfoList", rowSchema<GoldInfo>()},
    {"gotchaTypeList", rowSchema<GotchaType>()},
    {"inviteRewardList", rowSchema<InviteReward>()},
    {"itemTypeList", rowSchema<EtcItemType>()},
    {"monsterTypeList", rowSchema<MonsterType>()},
    {"mysteryBoxTypeList", rowSchema<MysteryBoxType>()},
    {"petClassTypeList", rowSchema<PetClassType>()},
    {"petTypeList", rowSchema<PetType>()},
    {"presentTypeList", rowSchema<PresentType>()},
    {"questTypeList", rowSchema<QuestType>()},
    {"uiLockInfoList", rowSchema<UiLockInfo>()},
};

// Exists for its schema: checkSettings() finds a setting's form by looking up its name among the
// members of a record, so even a single setting needs a record around it.
struct StickerSettings {
    std::vector<StickerMultiple> multiple;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::multiple>("STICKER_MULTIPLE")};
};

// Lists of {name, value}, with the form of each value.
const std::map<std::string_view, const Schema*> SETTINGS = {
    {"charmBattleList", rowSchema<CharmBattleSettings>()},
    {"confList", rowSchema<Settings>()},
    {"stickerList", rowSchema<StickerSettings>()},
};
// The names in them whose values aren't checked.
constexpr std::string_view OTHER_SETTINGS[] = {"BATTLE_RANKING_TEXT", "BATTLE_SKILL", "CASH_INVEN_PRICE"};

// Gives null for an unknown name. The result points into the schema's own array, not into the
// local span, so it stays good after the return.
const Member* findMember(const Schema& record, std::string_view name) {
    const std::span members(record.members, record.memberCount);
    const auto found = std::ranges::find(members, name, &Member::name);
    return found == members.end() ? nullptr : &*found;
}

}

// Walks value and schema together and calls itself for what is inside. The path grows on the way
// down: "lockBy", then "lockBy.petHave", then "lockBy.petHave[0]". A mistake doesn't end the walk,
// so one call can report several.
void checkForm(const Json& json, const Schema& schema, const std::string& path, const Report& report) {
    // Only reports; the code after a failed expect() still runs and must cope with a value of the
    // wrong type.
    const auto expect = [&](bool right, const char* what) {
        if (!right) report(path + " should be " + what + ", not " + json.dump());
    };
    switch (schema.kind) {
    // The JSON library tells 3 from 3.0: the second is a real number and is reported here, while
    // REAL takes both. The size of the number isn't checked.
    case Kind::INT:
    case Kind::INT64: expect(json.is_number_integer(), "a whole number"); break;
    case Kind::REAL: expect(json.is_number(), "a number"); break;
    case Kind::BOOL: expect(json.is_boolean(), "true or false"); break;
    case Kind::TEXT: expect(json.is_string(), "a text"); break;
    case Kind::ID: expect(json.is_number_integer() || json.is_string(), "an id"); break;
    // The test for a string must come first, because get<std::string>() throws for any other type.
    case Kind::ENUM:
        expect(json.is_string() && std::ranges::count(schema.names, json.get<std::string>()), "a known word");
        break;
    case Kind::JSON: break;
    // A member that is left out never gets here, as RECORD goes through the members that are
    // present. One that is written down must have the form of the element.
    case Kind::OPTIONAL: checkForm(json, *schema.element, path, report); break;
    case Kind::LIST:
        expect(json.is_array(), "a list");
        // The loop asks again for an array because expect() has only reported, and indexing a
        // number or a text by position would throw.
        for (std::size_t i = 0; json.is_array() && i < json.size(); ++i)
            checkForm(json[i], *schema.element, path + "[" + std::to_string(i) + "]", report);
        break;
    case Kind::RECORD:
        // A record may also be a list of its members, or only its first member: [101, 5] or 101.
        if (!json.is_object()) break;
        // Goes by the names in the JSON, not by those in the schema. So an unknown name is
        // reported, but a missing member is not.
        for (const auto& [name, value] : json.items()) {
            const Member* member = findMember(schema, name);
            // At the top of a record the path is empty, and the name stands without a leading dot.
            const std::string place = path.empty() ? name : path + "." + name;
            if (member)
                checkForm(value, *member->schema, place, report);
            else
                report(place + " is read by nobody");
        }
        break;
    }
}

namespace {

// Works in two passes: the first checks the entries that are there and gathers their names, the
// second uses those names to find the settings that are missing.
void checkSettings(std::string_view listName, const Json& list, const Schema& settings,
                   const ReportInList& reportInList) {
    std::set<std::string> names;
    for (std::size_t i = 0; i < list.size(); ++i) {
        // Holds i by reference, so it must not outlive this turn of the loop.
        const Report report = [&](const std::string& what) { reportInList(listName, i, what); };
        const Json& setting = list[i];
        // contains() is false for anything but an object, so an entry such as 5 is reported here
        // too and never reaches the lookups below.
        if (!setting.contains("value") || !setting.contains("name") || !setting["name"].is_string()) {
            report("should have a name and a value");
            continue;
        }
        const std::string name = setting["name"];
        // Comes before the check of the value, so that a setting with a wrong value isn't also
        // called missing.
        names.insert(name);
        if (const Member* member = findMember(settings, name))
            checkForm(setting["value"], *member->schema, name, report);
        else if (!std::ranges::count(OTHER_SETTINGS, name))
            report(name + " is read by nobody");
    }
    // Optional settings may be left out, and so may AD_REWARD. A missing setting has no record to
    // point at, so the index is one past the last, for which Content finds no line and names just
    // the file.
    for (const Member& member : std::span(settings.members, settings.memberCount))
        if (member.schema->kind != Kind::OPTIONAL && !names.contains(member.name) &&
            member.name != std::string_view("AD_REWARD"))
            reportInList(listName, list.size(), std::string(member.name) + " is missing");
}

// One pass over most lists; a mistake is reported for the current record.
class ReferenceCheck {
public:
    // Both arguments are kept as references and must outlive the check. Pass a real ReportInList:
    // a bare lambda would be turned into a temporary that is gone once the constructor returns.
    ReferenceCheck(const StaticData& data, const ReportInList& reportInList)
        : data_(data)
        , reportInList_(reportInList) {}

    // The order of the calls only decides the order of the reports, as every lookup goes to the
    // finished tables in data_.
    void check() {
        each("cropTypeList", data_.cropTypeList, &ReferenceCheck::checkCrop);
        each("decoTypeList", data_.decoTypeList, &ReferenceCheck::checkDeco);
        each("petClassTypeList", data_.petClassTypeList, &ReferenceCheck::checkPetClass);
        each("petTypeList", data_.petTypeList, &ReferenceCheck::checkPet);
        each("itemTypeList", data_.itemTypeList, &ReferenceCheck::checkItem);
        each("questTypeList", data_.questTypeList, &ReferenceCheck::checkQuest);
        each("craftQuestTypeList", data_.craftQuestTypeList, &ReferenceCheck::checkQuest);
        each("extendCostList", data_.extendCostList, &ReferenceCheck::checkExtension);
        each("mysteryBoxTypeList", data_.mysteryBoxTypeList, &ReferenceCheck::checkBox);
        each("gotchaTypeList", data_.gotchaTypeList, &ReferenceCheck::checkGotcha);
        each("presentTypeList", data_.presentTypeList, &ReferenceCheck::checkPresent);
        each("uiLockInfoList", data_.uiLockInfoList, &ReferenceCheck::checkLockInfo);
        each("NPCFarmList", data_.npcFarmList, &ReferenceCheck::checkNpcFarm);
        each("decoTypicalTypeList", data_.decoTypicalTypeList, &ReferenceCheck::checkDecoTab);
        checkSettings();
    }

private:
    // The counter is the member index_, not a local, because report() reads it while a row is
    // being checked. The ids start anew with each call, so questTypeList and craftQuestTypeList
    // may share an id. Of two rows with the same id the later one is reported, and its content is
    // still checked.
    template <class Row, class Check> void each(const char* list, const Table<Row>& table, Check checkRow) {
        list_ = list;
        std::set<Id> ids;
        for (index_ = 0; index_ < table.size(); ++index_) {
            const auto& row = table[index_];
            if (!ids.insert(Table<Row>::keyOf(row)).second) report("the id is taken");
            (this->*checkRow)(row);
        }
    }

    void report(const std::string& what) { reportInList_(list_, index_, what); }

    // Reports an unknown id but returns nothing; a caller that needs the row as well has to find
    // it itself and test for null.
    template <class Row> void known(const Table<Row>& table, const Id& id, const char* what) {
        if (!table.find(id)) report("there is no " + std::string(what) + " " + id.text());
    }

    void text(const std::string& value, const char* name) {
        if (value.empty()) report(std::string(name) + " is missing");
    }

    // Takes any row of kind, id and amount, such as a quest's rewards. The default type is for
    // calls with a list in braces, from which Row cannot be deduced. The kind decides in which
    // table the id is looked up, and a kind without a table is a mistake, except for ACTION, which
    // passes with any id and amount.
    template <class Row = PriceRow> void price(const std::vector<Row>& rows, const char* name) {
        for (const auto& [attr, id, amount] : rows) {
            if (attr == Attr::ITEM)
                known(data_.itemTypeList, id, "item");
            else if (attr == Attr::DECO)
                known(data_.decoTypeList, id, "decoration");
            else if (attr == Attr::PET)
                known(data_.petTypeList, id, "breed");
            else if (attr == Attr::PLANT)
                known(data_.cropTypeList, id, "crop");
            else if (attr != Attr::ACTION)
                report(std::string(name) + " in " + (attr == Attr::UNKNOWN ? "nothing known" : nameOf(attr)));
            // Stands apart from the lookups, so a row with an unknown item and amount 0 gives two
            // reports.
            if (amount <= 0 && attr != Attr::ACTION) report(std::string(name) + " of nothing");
        }
    }

    // The rows have no kind: the id is always looked up among the items. An empty list is fine.
    void drops(const std::vector<DropRow>& rows) {
        for (const auto& [itemId, num] : rows) {
            known(data_.itemTypeList, itemId, "item");
            if (num <= 0) report("drops nothing of item " + itemId.text());
        }
    }

    // No lock at all is fine. Both quest lists are looked up in questTypeList, so an id that only
    // craftQuestTypeList has is reported.
    void lock(const std::optional<LockBy>& lock) {
        if (!lock) return;
        for (const Id& quest : lock->questDone) known(data_.questTypeList, quest, "quest");
        for (const Id& quest : lock->questDoing) known(data_.questTypeList, quest, "quest");
        for (const auto& pet : lock->petHave) known(data_.petTypeList, pet.id, "breed");
        for (const auto& item : lock->itemHave) known(data_.itemTypeList, item.id, "item");
        for (const auto& deco : lock->decoPlaced) known(data_.decoTypeList, deco.id, "decoration");
    }

    // A template because decorations, pets and items share these members by name. Empty price
    // lists pass here; whether a price is needed depends on the type, and the callers decide that.
    template <class Type> void forSale(const Type& type) {
        text(type.name, "name");
        text(type.description, "description");
        price(type.buyPrice, "buyPrice");
        price(type.sellPrice, "sellPrice");
        price(type.unlockPrice, "unlockPrice");
        lock(type.lockBy);
        if (type.sellCheck) lock(type.sellCheck->lockBy);
    }

    void checkCrop(const CropType& crop) {
        text(crop.name, "name");
        price(crop.buyPrice, "buyPrice");
        lock(crop.lockBy);
        drops(crop.dropItem.harvest);
        // One report covers the four values, however many of them are wrong.
        if (crop.growDuration <= 0 || crop.freshDuration <= 0 || crop.eatDuration <= 0 ||
            crop.woolTimeAdd <= 0)
            report("growDuration, freshDuration, eatDuration and woolTimeAdd must be above 0");
        // A crop and its food are tied by having the same id in two tables. An item with that id
        // but a nutritive of 0 is reported in the same way as no item.
        const EtcItemType* food = data_.itemTypeList.find(crop.id);
        if (!food || food->nutritive <= 0) report("there is no food item with the crop's id");
    }

    void checkDeco(const DecoType& deco) {
        forSale(deco);
        if (deco.type == ItemCategory::OTHER || deco.type == ItemCategory::NEW) report("falls in no tab");
        if (deco.sizeX <= 0 || deco.sizeY <= 0) report("covers no tile");
        // A type that isn't opened may go without a price.
        if (deco.opened && deco.buyPrice.empty()) report("is offered without a price");
        if (deco.decoId) known(data_.itemTypeList, *deco.decoId, "item");
    }

    void checkPetClass(const PetClassType& type) {
        text(type.name, "name");
        known(data_.petTypeList, type.typicalShape, "breed");
        lock(type.lockBy);
    }

    void checkPet(const PetType& pet) {
        forSale(pet);
        known(data_.petClassTypeList, pet.classId, "pet class");
        drops(pet.dropItem.harvest);
        price(pet.totalWoolPrice, "totalWoolPrice");
        if (pet.maxQuality <= 0 || pet.maxGrowPoint <= 0)
            report("maxQuality and maxGrowPoint must be above 0");
        if (pet.rareness < 1 || pet.rareness > 5) report("rareness goes from 1 to 5");
        if (pet.opened && pet.buyPrice.empty()) report("is offered without a price");
        // The size is tested first, so buyPrice[0] is read only when there is exactly one row.
        // With a cost of 500, a single row of 500 passes; a row of 400, two rows or none are
        // reported. An opened breed is not held to this.
        if (pet.tradeLevel && !pet.opened && (pet.buyPrice.size() != 1 || pet.buyPrice[0].amount != pet.cost))
            report("the trade ship shows its cost, which must be its one buyPrice");
        // The row must have exactly this time: with rows for 3600 and 7200, a breed with 5000 is
        // reported. A time of 0 or less needs no row.
        const auto time = pet.totalWoolGrowingTime;
        if (time > 0 && !std::ranges::count(data_.stickerMultiple, time, &StickerMultiple::time))
            report("STICKER_MULTIPLE has no row for its wool time " + std::to_string(time));
    }

    void checkItem(const EtcItemType& item) {
        forSale(item);
        if (item.sellOnShop && item.buyPrice.empty()) report("is sold without a price");
        if (item.isCombination && item.codi.empty()) report("is a recipe without pages");
        for (const RecipePage& page : item.codi) {
            known(data_.petTypeList, page.src, "breed");
            known(data_.petTypeList, page.dst, "breed");
            price(page.cost, "cost");
        }
        // A craft item needs both sides, the materials and the result; lacking either gives the
        // same report.
        if (item.isCraft && (item.materials.empty() || !item.changeTo))
            report("makes nothing, or of nothing");
        if (item.changeTo) known(data_.itemTypeList, item.changeTo->id, "item");
        for (const auto& material : item.materials) {
            known(data_.itemTypeList, material.id, "item");
            // The row is looked up again for its price. An unknown material was reported just
            // above, and the test for null keeps it from being reported twice.
            const EtcItemType* type = data_.itemTypeList.find(material.id);
            if (type && type->buyPrice.empty()) report("material " + material.id.text() + " has no buyPrice");
        }
    }

    void checkQuest(const QuestType& quest) {
        text(quest.title, "title");
        text(quest.askText, "askText");
        text(quest.completeText, "completeText");
        lock(quest.lockBy);
        price(quest.rewards, "reward");
        // With too many goals the loop below still checks all of them.
        if (quest.goals.empty() || quest.goals.size() > 3) report("has one to three goals");
        for (const QuestGoal& goal : quest.goals) {
            text(goal.name, "a goal's name");
            const auto& [attr, id, amount] = goal.requirements;
            // Only these kinds go on to price(), which would call a kind it has no table for a
            // mistake, though a goal may have one.
            if (attr == Attr::ITEM || attr == Attr::DECO || attr == Attr::PET)
                price({{attr, id, amount}}, "a goal");
        }
    }

    void checkExtension(const ExtendCost& step) {
        price(step.buyPrice, "buyPrice");
        lock(step.lockBy);
        // price() accepts an empty list, so the lack of a price is asked for separately.
        if (step.buyPrice.empty()) report("has no price");
    }

    void checkBox(const MysteryBoxType& box) {
        known(data_.petTypeList, box.petTypeId, "breed");
        if (box.changeTo.empty()) report("is empty");
        for (const auto& content : box.changeTo) known(data_.petTypeList, content.petTypeId, "breed");
    }

    void checkGotcha(const GotchaType& gotcha) {
        text(gotcha.name, "name");
        price(gotcha.buyPrice, "buyPrice");
        // Contents of these two kinds are left out because price() would report them as kinds
        // without a table.
        for (const auto& content : gotcha.changeTo)
            if (content.type != Attr::CHARGE && content.type != Attr::UNKNOWN)
                price({{content.type, content.id, content.num}}, "content");
    }

    // Wraps the one present in a list, so that both its item and its number are checked like any
    // drop.
    void checkPresent(const PresentType& present) { drops({{present.itemTypeId, present.num}}); }
    void checkLockInfo(const UiLockInfo& info) { lock(info.lockBy); }

    void checkDecoTab(const DecoTypicalType& tab) {
        text(tab.name, "name");
        known(data_.decoTypeList, tab.decoTypeId, "decoration");
        lock(tab.lockBy);
    }

    void checkNpcFarm(const NpcFarm& farm) {
        text(farm.name, "name");
        if (farm.id.number() >= 0) report("the id must be negative");
        if (farm.farmStateList.empty()) report("has no state");
        // Each state is checked as a farm of its own, on a fresh plan, so objects of different
        // states don't get in each other's way. The plan's items stay empty.
        for (const NpcFarmState& state : farm.farmStateList) {
            lock(state.lockBy);
            FarmPlan plan;
            plan.farm.farmSize = state.farmSize;
            plan.fields = state.fields;
            plan.decos = state.decos;
            plan.pets = state.pets;
            // Adds the current list and index to what checkFarm() finds, since it knows neither.
            checkFarm(plan, data_, [&](const std::string& what) { report(what); });
        }
    }

    void checkSettings() {
        list_ = "confList";
        // This index is beyond any list of lines, so Content reports these mistakes with the file
        // alone.
        index_ = SIZE_MAX; // settings are found by name, not by place
        const Settings& settings = data_.settings;
        for (const auto& prices : {settings.addInvenSlotPrice.deco, settings.addInvenSlotPrice.item})
            for (const auto& row : prices) price(row.price, "ADD_INVEN_SLOT_PRICE");
        drops(settings.reportRewards);
        for (const auto& day : settings.dailyReward) drops({day.reward});
        for (const auto& condition : {settings.achieveIcon, settings.tradeCenter, settings.findTreasure})
            lock(condition);
        for (const auto& condition : {settings.craftQuest, settings.craftQuestIcon, settings.ads})
            lock(condition);
        price(settings.adReward, "AD_REWARD");
        // One step down is enough for a report, as in 0, 100, 90.
        if (!std::ranges::is_sorted(settings.expTable)) report("EXP_TABLE2 must rise");
        // The size is cast because comparing it unsigned would turn a negative maxLevel into a
        // huge number. A maxLevel of 50 needs at least 50 entries; more do no harm.
        if (int(settings.levelSlotLimit.size()) < settings.maxLevel)
            report("LEVEL_SLOT_LIMIT_TABLE needs an entry for each level");
    }

    const StaticData& data_;
    const ReportInList& reportInList_;
    // The place that report() names. Set both before calling a helper, or the mistake is put down
    // to the record checked last.
    std::string_view list_;
    std::size_t index_ = 0;
};

}

// Starts with an empty farm and adds the fields, then the decorations. Of two objects in each
// other's way, the one added later is therefore the one reported.
void checkFarm(const FarmPlan& plan, const StaticData& data, const Report& report) {
    Placement farm(plan.farm.farmSize);
    const auto put = [&](const Footprint& object, Layer layer, const std::string& what) {
        if (!farm.isFree(object, layer)) report(what + " cannot stand there");
        // The object is put down even when it doesn't fit, so whatever overlaps it later is
        // reported as well.
        farm.put(object, layer);
    };
    for (const auto& field : plan.fields) {
        put(footprintOf(field), Layer::STANDING, "field " + field.fieldId.text());
        // A negative crop id is not looked up, so a field can have one without a report.
        if (field.cropTypeId.number() >= 0 && !data.cropOn(field))
            report("there is no crop " + field.cropTypeId.text());
    }
    for (const auto& deco : plan.decos) {
        const DecoType* type = data.typeOf(deco);
        // The footprint and layer come from the type, so a decoration of unknown type cannot be
        // placed and takes no room from the others.
        if (type)
            put(footprintOf(deco, *type), layerOf(*type), type->name + " " + deco.decoId.text());
        else
            report("there is no decoration " + deco.decoTypeId.text());
    }
    // Pets and items are not placed on the farm; only their types are looked up.
    for (const auto& pet : plan.pets)
        if (!data.typeOf(pet)) report("there is no breed " + pet.petTypeId.text());
    for (const auto& item : plan.items)
        if (!data.itemTypeList.find(item.itemTypeId)) report("there is no item " + item.itemTypeId.text());
}

// Sorts the lists by how they are checked: settings by name, other known lists row by row.
void checkForm(const Json& document, const ReportInList& reportInList) {
    for (const auto& [list, rows] : document.items()) {
        if (!rows.is_array()) {
            reportInList(list, 0, "is no list");
            continue;
        }
        if (const auto settings = SETTINGS.find(list); settings != SETTINGS.end())
            checkSettings(list, rows, *settings->second, reportInList);
        const auto schema = LISTS.find(list);
        // Settings leave here too, as their names aren't in LISTS.
        if (schema == LISTS.end()) continue;
        // The path starts empty for each row, so a report names the member within the record while
        // the index tells which record it is.
        for (std::size_t i = 0; i < rows.size(); ++i)
            checkForm(rows[i], *schema->second, "",
                      [&](const std::string& what) { reportInList(list, i, what); });
    }
}

void checkReferences(const StaticData& data, const ReportInList& reportInList) {
    ReferenceCheck(data, reportInList).check();
}

}
