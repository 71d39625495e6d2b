/*
 * Declares the rows of the static game data and the settings behind the rules, as plain structs
 * that the reader of Record.h fills from JSON. Small shared records for prices, counts and unlock
 * conditions are nested in the larger ones. A field gets its value from JSON through an entry in
 * its struct's MEMBERS table; a field without an entry keeps its initial value, which is also what
 * an absent member means. The order of a table matters too, since a record written as a bare value
 * or as a list is read by position.
 */
#pragma once
#include "common/Record.h"
#include "common/records/Deco.h"
#include "common/records/Field.h"
#include "common/records/Monster.h"
#include "common/records/Pet.h"
#include "common/records/Request.h"

namespace common {

// One row of a price or a reward: an amount of an item, a decoration or a pet.
struct PriceRow {
    // An amount that names no attr is one of an item. As a list, a row is read by position:
    // ["item", 7, 3] gives id 7 and amount 3. A lone value would land in attr, not in id.
    std::string attr = "item";
    Id id;
    int amount = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::attr>("attr"),
        member<&R::id>("id"),
        member<&R::amount>("amount"),
    };
};

// A row of the price for unlocking something early. The data spells it in two ways.
struct UnlockPriceRow {
    std::string attr = "item";
    Id id;
    int amount = 0;

    // Two names lead to one field: {"id": 7, "amount": 3} and {"itemTypeId": 7, "num": 3} give the
    // same row. This works because an absent name leaves the field alone when only the members
    // present are merged. The three names shared with PriceRow stay in front, so that the list
    // form keeps the order attr, id, amount.
    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::attr>("attr"),     member<&R::id>("id"),      member<&R::amount>("amount"),
        member<&R::id>("itemTypeId"), member<&R::amount>("num"),
    };
};

// Items that a harvest brings.
struct DropRow {
    Id itemId;
    // Zero by default, unlike TypeCount: a bare 7 is item 7 with no amount, and the pair [7, 3] is
    // three of item 7.
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::itemId>("itemId"),
        member<&R::num>("num"),
    };
};

// An item dropped by an action.
struct DropItem {
    std::vector<DropRow> harvest;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::harvest>("harvest"),
    };
};

// A type and a count, 1 by default.
struct TypeCount {
    Id id;
    // The default makes the short form useful: in a list of these, 7 means one of type 7 and [7,
    // 3] means three of it. When [7, 3] is itself the whole list, it is two types, one of each.
    int num = 1;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::num>("num"),
    };
};

// An action and how often it must be done; no requirement without a count.
struct ActionCount {
    Id id;
    // A bare action id leaves this at 0 and so demands nothing, where the same short form of
    // TypeCount demands one.
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::num>("num"),
    };
};

// Unlock conditions; every member that is present must be met.
struct LockBy {
    // Optional keeps a missing condition apart from a limit of 0: without maxLevel there is no
    // upper level, with maxLevel 0 there is one. Code has to ask for presence before it compares,
    // not test the number for being non-zero.
    std::optional<int> maxLevel, minLevel, sizeMin, sizeMax;
    std::optional<int> petNumMin, petNumMax, babyPetNumMin, babyPetNumMax, friendNumMin, friendNumMax;
    std::optional<std::string> cashField; // locks nothing, is only shown
    std::vector<Id> questDone, questDoing;
    std::vector<TypeCount> petHave, itemHave, decoPlaced;
    std::vector<ActionCount> action;
    std::optional<int> level, farmSize; // only farm expansions read these, as minLevel and sizeMin

    // Without this a bare 5 would be read into the first member, maxLevel, and lock by level. It
    // also keeps a text such as "3,4" from being read as a list in this record. TypeCount and
    // ActionCount are not strict, so petHave may still hold [[7, 3], 8]: three of type 7 and one
    // of type 8.
    static constexpr bool STRICT = true; // some data has a plain text here, which locks nothing

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::maxLevel>("maxLevel"),
        member<&R::minLevel>("minLevel"),
        member<&R::sizeMin>("sizeMin"),
        member<&R::sizeMax>("sizeMax"),
        member<&R::petNumMin>("petNumMin"),
        member<&R::petNumMax>("petNumMax"),
        member<&R::babyPetNumMin>("babyPetNumMin"),
        member<&R::babyPetNumMax>("babyPetNumMax"),
        member<&R::friendNumMin>("friendNumMin"),
        member<&R::friendNumMax>("friendNumMax"),
        member<&R::cashField>("cashField"),
        member<&R::questDone>("questDone"),
        member<&R::questDoing>("questDoing"),
        member<&R::petHave>("petHave"),
        member<&R::itemHave>("itemHave"),
        member<&R::decoPlaced>("decoPlaced"),
        member<&R::action>("action"),
        member<&R::level>("level"),
        member<&R::farmSize>("farmSize"),
    };
};

// When something must not be sold.
struct SellCheck {
    // The conditions sit one level deeper than in a plain LockBy, as an object under the name
    // lockBy. A check without that name sets no condition.
    std::optional<LockBy> lockBy;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::lockBy>("lockBy"),
    };
};

// One kind of a pet's charm.
struct CharmValue {
    // The JSON name of defaultPoint is "default", which C++ reserves as a keyword. The pair [10,
    // 2] gives a defaultPoint of 10 and an upPoint of 2.
    int defaultPoint = 0, upPoint = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::defaultPoint>("default"),
        member<&R::upPoint>("upPoint"),
    };
};

// A breed's charm in battle.
struct CharmPoint {
    std::string main;
    CharmValue cute, grace, chic;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::main>("main"),
        member<&R::cute>("cute"),
        member<&R::grace>("grace"),
        member<&R::chic>("chic"),
    };
};

// A breed of sheep.
struct PetType {
    // classId is read from "class", a keyword in C++, so the field and its JSON name differ.
    Id id, classId;
    std::string name, description;
    int rareness = 1, maxQuality = 1, maxGrowPoint = 1;
    int babyFeedInterval = 0, bathInterval = 0, touchInterval = 0, totalWoolGrowingTime = 0; // seconds
    std::vector<PriceRow> totalWoolPrice;
    int exp = 0;
    DropItem dropItem;
    // A list, although it belongs to one breed; check that it is not empty before taking the first
    // entry.
    std::vector<CharmPoint> charmPoint;
    std::string charmSkill;
    bool diary = false, useTicket = false;
    std::optional<int> tradeLevel;
    int cost = 0, billPrice = 0;
    std::vector<PriceRow> buyPrice, sellPrice;
    std::optional<SellCheck> sellCheck;
    std::vector<UnlockPriceRow> unlockPrice;
    std::optional<LockBy> lockBy;
    bool opened = false;
    // Rows that name no place in the shop share the value 100, so a sort by this number needs a
    // second criterion or a stable sort to keep them in a fixed order.
    int shopOrder = 100;

    // Takes the amount of the first row and disregards further rows and the row's attr. Amounts of
    // 120 and 5 give 120. Without a row the price is 0 and front() is not called, which would be
    // undefined on an empty list.
    int woolPrice() const { return totalWoolPrice.empty() ? 0 : totalWoolPrice.front().amount; } // gold

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::classId>("class"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::rareness>("rareness"),
        member<&R::maxQuality>("maxQuality"),
        member<&R::maxGrowPoint>("maxGrowPoint"),
        member<&R::babyFeedInterval>("babyFeedInterval"),
        member<&R::bathInterval>("bathInterval"),
        member<&R::touchInterval>("touchInterval"),
        member<&R::totalWoolGrowingTime>("totalWoolGrowingTime"),
        member<&R::totalWoolPrice>("totalWoolPrice"),
        member<&R::exp>("exp"),
        member<&R::dropItem>("dropItem"),
        member<&R::charmPoint>("charmPoint"),
        member<&R::charmSkill>("charmSkill"),
        member<&R::diary>("diary"),
        member<&R::useTicket>("useTicket"),
        member<&R::tradeLevel>("tradeLevel"),
        member<&R::cost>("cost"),
        member<&R::billPrice>("billPrice"),
        member<&R::buyPrice>("buyPrice"),
        member<&R::sellPrice>("sellPrice"),
        member<&R::sellCheck>("sellCheck"),
        member<&R::unlockPrice>("unlockPrice"),
        member<&R::lockBy>("lockBy"),
        member<&R::opened>("opened"),
        member<&R::shopOrder>("shopOrder"),
    };
};

// A family of breeds.
struct PetClassType {
    Id id;
    // type is read from "class", the same JSON name that PetType reads into classId as an Id.
    std::string type, name, description;
    bool opened = false, diaryOpened = false;
    int shopOrder = 100, diaryOrder = 0;
    Id typicalShape; // the representative breed
    std::optional<LockBy> lockBy;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::type>("class"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::opened>("opened"),
        member<&R::diaryOpened>("diaryOpened"),
        member<&R::shopOrder>("shopOrder"),
        member<&R::diaryOrder>("diaryOrder"),
        member<&R::typicalShape>("typicalShape"),
        member<&R::lockBy>("lockBy"),
    };
};

// A crop that fields bear.
struct CropType {
    Id id;
    std::string name, description;
    // The unit holds for the five fields of this declaration, and a duration that the data omits
    // is 0.
    int growDuration = 0, freshDuration = 0, helpedFreshDuration = 0, eatDuration = 0,
        woolTimeAdd = 0; // seconds
    DropItem dropItem;
    std::vector<PriceRow> buyPrice;
    std::vector<UnlockPriceRow> unlockPrice;
    std::optional<LockBy> lockBy;
    bool opened = false;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::growDuration>("growDuration"),
        member<&R::freshDuration>("freshDuration"),
        member<&R::helpedFreshDuration>("helpedFreshDuration"),
        member<&R::eatDuration>("eatDuration"),
        member<&R::woolTimeAdd>("woolTimeAdd"),
        member<&R::dropItem>("dropItem"),
        member<&R::buyPrice>("buyPrice"),
        member<&R::unlockPrice>("unlockPrice"),
        member<&R::lockBy>("lockBy"),
        member<&R::opened>("opened"),
    };
};

// A decoration or a building.
struct DecoType {
    Id id;
    std::string name, description, type;
    // One tile by default, so that a decoration without a stated size still has an area.
    int sizeX = 1, sizeY = 1; // tiles
    int buildingDuration = 0; // seconds
    int population = 0;       // pet capacity, or the positions that a wolf statue guards
    std::optional<int> touchTerm;
    int inventoryCapacity = 0;
    std::optional<std::string> nvl;
    bool isNew = false;
    std::optional<Id> decoId; // the item whose holder may build it while it is locked
    std::vector<PriceRow> buyPrice, sellPrice;
    // Two layers may be absent: the check itself and the lockBy inside it. Test both before
    // reading a condition.
    std::optional<SellCheck> sellCheck;
    std::vector<UnlockPriceRow> unlockPrice;
    std::optional<LockBy> lockBy;
    bool opened = false;
    int shopOrder = 100;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::type>("type"),
        member<&R::sizeX>("sizeX"),
        member<&R::sizeY>("sizeY"),
        member<&R::buildingDuration>("buildingDuration"),
        member<&R::population>("population"),
        member<&R::touchTerm>("touchTerm"),
        member<&R::inventoryCapacity>("inventoryCapacity"),
        member<&R::nvl>("nvl"),
        member<&R::isNew>("isNew"),
        member<&R::decoId>("decoId"),
        member<&R::buyPrice>("buyPrice"),
        member<&R::sellPrice>("sellPrice"),
        member<&R::sellCheck>("sellCheck"),
        member<&R::unlockPrice>("unlockPrice"),
        member<&R::lockBy>("lockBy"),
        member<&R::opened>("opened"),
        member<&R::shopOrder>("shopOrder"),
    };
};

// One way to turn a breed into another.
struct RecipePage {
    // The list form goes src, dst, cost, probability, with the cost as a list of its own: [3, 4,
    // [["item", 7, 2]], 0.5] leads from breed 3 to breed 4 for two of item 7, at a probability of
    // 0.5.
    Id src, dst;
    std::vector<PriceRow> cost;
    double probability = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::src>("src"),
        member<&R::dst>("dst"),
        member<&R::cost>("cost"),
        member<&R::probability>("probability"),
    };
};

// A page of the ancient book.
struct ShepherdPage {
    std::string script, eventScene;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::script>("script"),
        member<&R::eventScene>("eventScene"),
    };
};

// An item.
struct EtcItemType {
    Id id;
    std::string name, description, type;
    bool sellOnShop = false;
    int nutritive = 0;         // above 0 a pet can eat it
    int inventoryCapacity = 0; // stack size; 0: needs no slot
    std::optional<std::string> shopNpcThumb, npcType;
    bool isCombination = false, isCraft = false, isFunctional = false;
    // May be empty. isCombination is read as a flag of its own and does not follow from this list,
    // so test the list before taking a recipe from it.
    std::vector<RecipePage> codi;
    int craftDuration = 0;
    // Both short forms work here: [[7, 3], 8] is three of type 7 and one of type 8, and the text
    // "7,8" is one of each.
    std::vector<TypeCount> materials;
    // One result at most, where mystery boxes and gotcha cards have a list under the same name. A
    // bare 7 is one of type 7.
    std::optional<TypeCount> changeTo;
    std::string functionalType;
    std::vector<ShepherdPage> shepherd;
    std::vector<PriceRow> buyPrice, sellPrice;
    std::optional<SellCheck> sellCheck;
    std::vector<UnlockPriceRow> unlockPrice;
    std::optional<LockBy> lockBy;
    bool opened = false;
    int shopOrder = 100;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::type>("type"),
        member<&R::sellOnShop>("sellOnShop"),
        member<&R::nutritive>("nutritive"),
        member<&R::inventoryCapacity>("inventoryCapacity"),
        member<&R::shopNpcThumb>("shopNpcThumb"),
        member<&R::npcType>("npcType"),
        member<&R::isCombination>("isCombination"),
        member<&R::isCraft>("isCraft"),
        member<&R::isFunctional>("isFunctional"),
        member<&R::codi>("codi"),
        member<&R::craftDuration>("craftDuration"),
        member<&R::materials>("materials"),
        member<&R::changeTo>("changeTo"),
        member<&R::functionalType>("functionalType"),
        member<&R::shepherd>("shepherd"),
        member<&R::buyPrice>("buyPrice"),
        member<&R::sellPrice>("sellPrice"),
        member<&R::sellCheck>("sellCheck"),
        member<&R::unlockPrice>("unlockPrice"),
        member<&R::lockBy>("lockBy"),
        member<&R::opened>("opened"),
        member<&R::shopOrder>("shopOrder"),
    };
};

// What a goal counts.
struct Requirement {
    // Unlike PriceRow, this record has no fallback to "item": the data has to give the attr.
    std::string attr;
    Id id;
    int amount = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::attr>("attr"),
        member<&R::id>("id"),
        member<&R::amount>("amount"),
    };
};

// One goal of a quest.
struct QuestGoal {
    Id id;
    std::string name, hint;
    // One record in spite of the plural: a JSON list here is read as attr, id and amount in turn,
    // not as several requirements.
    Requirement requirements;
    int passPrice = 0; // candies; 0: cannot be bought
    // Read from "goto", which C++ reserves as a keyword.
    std::string gotoLink;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::hint>("hint"),
        member<&R::requirements>("requirements"),
        member<&R::passPrice>("passPrice"),
        member<&R::gotoLink>("goto"),
    };
};

// A quest, an achievement or a craft order.
struct QuestType {
    Id id;
    std::string type, title, askText, completeText;
    std::string npcId, soundFx, askScene, completeScene;
    std::optional<std::string> completeThumb;
    bool opened = false; // it can be given
    bool listed = true;  // it shows in lists: false only where the data says that it is not opened
    std::optional<LockBy> lockBy;
    std::string createInUIState;
    std::optional<Id> precede;
    int rank = 0;
    std::vector<QuestGoal> goals;
    std::vector<PriceRow> rewards;

    // Both listed and opened read the JSON name "opened" and differ in their defaults. A value of
    // false makes both false, true makes both true, and without the name the quest is listed but
    // not opened. That relies on absent members being left alone, and it needs both entries of the
    // table.
    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::type>("type"),
        member<&R::title>("title"),
        member<&R::askText>("askText"),
        member<&R::completeText>("completeText"),
        member<&R::npcId>("npcId"),
        member<&R::soundFx>("soundFx"),
        member<&R::askScene>("askScene"),
        member<&R::completeScene>("completeScene"),
        member<&R::completeThumb>("completeThumb"),
        member<&R::listed>("opened"),
        member<&R::opened>("opened"),
        member<&R::lockBy>("lockBy"),
        member<&R::createInUIState>("createInUIState"),
        member<&R::precede>("precede"),
        member<&R::rank>("rank"),
        member<&R::goals>("goals"),
        member<&R::rewards>("rewards"),
    };
};

// One farm expansion step.
struct ExtendCost {
    int sizeTo = 0, house = 0, money = 0;
    std::vector<PriceRow> buyPrice;
    int shopOrder = 100;
    std::string description;
    // The data may give the conditions as level and farmSize. These are separate fields of LockBy,
    // so a check of minLevel and sizeMin misses them until they have been copied over.
    std::optional<LockBy> lockBy;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::sizeTo>("sizeTo"),       member<&R::house>("house"),
        member<&R::money>("money"),         member<&R::buyPrice>("buyPrice"),
        member<&R::shopOrder>("shopOrder"), member<&R::description>("description"),
        member<&R::lockBy>("lockBy"),
    };
};

// A kind of wolf.
struct MonsterType {
    Id id;
    std::string name;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
    };
};

// A breed that can come out of a box.
struct BoxContent {
    // As the sole member it also takes the bare form: a changeTo of [3, 4] or "3,4" is two breeds.
    Id petTypeId;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::petTypeId>("petTypeId"),
    };
};

// A mystery box that contains a lamb.
struct MysteryBoxType {
    Id petTypeId;
    std::vector<BoxContent> changeTo;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::petTypeId>("petTypeId"),
        member<&R::changeTo>("changeTo"),
    };
};

// The price of candies in the store.
struct CandyCost {
    // Doubles, because currencies such as the dollar have fractions. A currency that is missing
    // reads as 0, which cannot be told from a stated price of 0.
    double KRW = 0, USD = 0, JPY = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::KRW>("KRW"),
        member<&R::USD>("USD"),
        member<&R::JPY>("JPY"),
    };
};

// A pack of candies for real money.
struct CandyInfo {
    Id id;
    std::string name;
    bool opened = false;
    int shopOrder = 100, candyNum = 0, bonusCandy = 0;
    CandyCost cost;
    std::optional<std::string> naverProductCode;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::opened>("opened"),
        member<&R::shopOrder>("shopOrder"),
        member<&R::candyNum>("candyNum"),
        member<&R::bonusCandy>("bonusCandy"),
        member<&R::cost>("cost"),
        member<&R::naverProductCode>("naverProductCode"),
    };
};

// A sack of gold for candies.
struct GoldInfo {
    Id id;
    std::string name;
    bool opened = false;
    // cost is one number of candies, unlike the record of currencies in CandyInfo. Both numbers
    // are 0 when missing, so a row without a cost looks free.
    int goldNum = 0, cost = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),           member<&R::name>("name"), member<&R::opened>("opened"),
        member<&R::goldNum>("goldNum"), member<&R::cost>("cost"),
    };
};

// A button that unlocks later.
struct UiLockInfo {
    std::string id;
    std::optional<LockBy> lockBy;
    std::string lockStyle, param;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::lockBy>("lockBy"),
        member<&R::lockStyle>("lockStyle"),
        member<&R::param>("param"),
    };
};

// A story character.
struct NpcInfo {
    Id id;
    std::string name, thumb;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::thumb>("thumb"),
    };
};

// One stage of an NPC farm.
struct NpcFarmState {
    Id id;
    std::optional<LockBy> lockBy;
    std::string state;
    int farmType = 0, farmSize = 10;
    // These five lists hold the record types of common/records/, so a stage describes the state of
    // a farm rather than types of things. A list that the data omits is empty.
    std::vector<FieldRecord> fields;
    std::vector<DecoRecord> decos;
    std::vector<PetRecord> pets;
    std::vector<RequestInfo> requests;
    std::vector<MonsterInstanceInfo> monsters;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::lockBy>("lockBy"),
        member<&R::state>("state"),
        member<&R::farmType>("farmType"),
        member<&R::farmSize>("farmSize"),
        member<&R::fields>("fields"),
        member<&R::decos>("decos"),
        member<&R::pets>("pets"),
        member<&R::requests>("requests"),
        member<&R::monsters>("monsters"),
    };
};

// An NPC farm.
struct NpcFarm {
    // Two ids: the farm's own is id, while npcId comes first in the table and so is what a bare
    // value would fill.
    Id npcId, id;
    std::string name, thumb;
    int level = 1;
    bool opened = false;
    // Stages carry their own lockBy, in addition to the farm's opened flag. The list can be empty,
    // so check before taking a stage.
    std::vector<NpcFarmState> farmStateList;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::npcId>("npcId"),
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::thumb>("thumb"),
        member<&R::level>("level"),
        member<&R::opened>("opened"),
        member<&R::farmStateList>("farmStateList"),
    };
};

// A tab of the decoration shop.
struct DecoTypicalType {
    std::string type, name;
    Id decoTypeId;
    bool opened = false;
    int shopOrder = 100;
    // Separate from opened: a tab that is opened can still have conditions to meet.
    std::optional<LockBy> lockBy;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::type>("type"),
        member<&R::name>("name"),
        member<&R::decoTypeId>("decoTypeId"),
        member<&R::opened>("opened"),
        member<&R::shopOrder>("shopOrder"),
        member<&R::lockBy>("lockBy"),
    };
};

// A possible prize of a gotcha card.
struct GotchaContent {
    // The kind is called type and the amount num, so PriceRow would not read these rows rightly.
    // With no num given, a prize has an amount of 0, not 1.
    std::string type;
    Id id;
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::type>("type"),
        member<&R::id>("id"),
        member<&R::num>("num"),
    };
};

// A gotcha card: a random prize.
struct GotchaType {
    Id id;
    std::string name, description;
    bool opened = false;
    int cost = 0;
    std::vector<PriceRow> buyPrice;
    std::vector<UnlockPriceRow> unlockPrice;
    bool useTicket = false;
    // May be empty, so a random draw has to check the size before it picks an index.
    std::vector<GotchaContent> changeTo;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::opened>("opened"),
        member<&R::cost>("cost"),
        member<&R::buyPrice>("buyPrice"),
        member<&R::unlockPrice>("unlockPrice"),
        member<&R::useTicket>("useTicket"),
        member<&R::changeTo>("changeTo"),
    };
};

// A present for friends.
struct PresentType {
    // id names the present itself and itemTypeId the item in it. Mixing them up still compiles, as
    // both are an Id.
    Id id, itemTypeId;
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::itemTypeId>("itemTypeId"),
        member<&R::num>("num"),
    };
};

// A bonus for buying candies.
struct ChargeBonusType {
    Id id;
    // The bonus is described in words: this row stores no amount from which code could calculate
    // it.
    std::string name, rewardText;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::rewardText>("rewardText"),
    };
};

// The gift for an invitation.
struct InviteGift {
    std::string type;
    Id typeId;
    std::string description;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::type>("type"),
        member<&R::typeId>("typeId"),
        member<&R::description>("description"),
    };
};

// The reward for a number of invitations.
struct InviteReward {
    Id id;
    // A single gift held by value, so it exists with default fields even if the data omits it.
    InviteGift reward;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::reward>("reward"),
    };
};

// Beginner protection: the owner levels up to which each rule applies.
struct NewbieAdvantage {
    int N1 = 0; // ripe crops never wither
    int N2 = 0; // nobody steals
    int N3 = 0; // pets never fall ill
    int N4 = 0; // nobody helps

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::N1>("N1"),
        member<&R::N2>("N2"),
        member<&R::N3>("N3"),
        member<&R::N4>("N4"),
    };
};

// The price of ten more slots, from a given page count on.
struct SlotPrice {
    int page = 0;
    std::vector<PriceRow> price;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::page>("page"),
        member<&R::price>("price"),
    };
};

// The prices of more slots.
struct InvenSlotPrices {
    // The two lists are read independently and either may be empty, so choosing a row has to cope
    // with finding none.
    std::vector<SlotPrice> deco, item;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::deco>("deco"),
        member<&R::item>("item"),
    };
};

// The daily refill of friend action points.
struct FriendApRecover {
    // With one member, the record may be written as a bare number: 3 sets writeMsg to 3. Without a
    // value it is 1, not 0.
    int writeMsg = 1;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::writeMsg>("writeMsg"),
    };
};

// The gift of one day.
struct DailyReward {
    // The wrapper adds a level in JSON: {"reward": [7, 3]} is three of item 7.
    DropRow reward;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::reward>("reward"),
    };
};

// A sticker's effect on breeds with this wool time.
struct StickerMultiple {
    int time = 0; // a breed's totalWoolGrowingTime
    // A factor of 1 is neutral, so a missing one changes nothing. In the list form [7200, 2, 0.5],
    // time is 7200, getMultiple 2 and timeMultiple 0.5.
    double getMultiple = 1, timeMultiple = 1;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::time>("time"),
        member<&R::getMultiple>("getMultiple"),
        member<&R::timeMultiple>("timeMultiple"),
    };
};

// Tuning values for the rules, listed by name in the document.
struct Settings {
    // Starts empty, and nothing here fixes its length, so an index made from a level has to be
    // tested against size(). The same holds for the other lists of these settings.
    std::vector<int> expTable;
    int maxLevel = 0;
    std::vector<int> levelSlotLimit;
    std::vector<NewbieAdvantage> newbieAdvantage;
    int defaultHouseLimit = 0;
    int fieldPrice = 0;
    int fieldSellPrice = 0;
    std::vector<int> cashFieldPrice;
    int cashFieldLimit = 0;
    // A plain number in spite of its name: it is no LockBy and holds no conditions.
    int cashFieldLockBy = 0;
    int cashFieldSellPrice = 0;
    int fieldClearPrice = 0;
    InvenSlotPrices addInvenSlotPrice;
    // Reading replaces the whole list instead of filling its two places, so a document with [30]
    // leaves one entry, not {30, 25}.
    std::vector<int> tradingPostPrice = {25, 25}; // candies for one more day, and for a new offer
    // With a list of [30] the extra day costs 30, while tradeResetCost falls back on 25; an empty
    // list gives 25 for both. Callers should come through these two methods instead of indexing
    // the list.
    int tradeAddDayCost() const { return tradingPostPrice.empty() ? 25 : tradingPostPrice[0]; }
    int tradeResetCost() const { return tradingPostPrice.size() < 2 ? 25 : tradingPostPrice[1]; }
    std::string diarySortButtonVisible;
    FriendApRecover friendApRecover;
    std::vector<DropRow> reportRewards;
    std::vector<DailyReward> dailyReward;
    // SellCheck serves here for its shape, not for selling: the conditions stand under an inner
    // lockBy. The LockBy fields further down read theirs directly.
    SellCheck dailyGiftWindow;
    SellCheck noticeWindow;
    LockBy achieveIcon;
    LockBy tradeCenter;
    LockBy findTreasure;
    // Optional, so a missing setting can be told from one without conditions. The plain LockBy
    // fields above cannot show that difference: both cases leave them empty.
    std::optional<LockBy> craftQuest;
    std::optional<LockBy> craftQuestIcon;
    std::optional<LockBy> ads;
    std::vector<PriceRow> adReward;

    // The strings are the document's own names, so EXP_TABLE2 and NEWBIE_ADVENTAGE have to stay
    // spelt as they are. A name that finds no match leaves its field at the default.
    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::expTable>("EXP_TABLE2"),
        member<&R::maxLevel>("USER_INFO_MAXLV"),
        member<&R::levelSlotLimit>("LEVEL_SLOT_LIMIT_TABLE"),
        member<&R::newbieAdvantage>("NEWBIE_ADVENTAGE"),
        member<&R::defaultHouseLimit>("DEFAULT_HOUSE_LIMIT"),
        member<&R::fieldPrice>("FIELD_PRICE"),
        member<&R::fieldSellPrice>("FIELD_SELL_PRICE"),
        member<&R::cashFieldPrice>("CASH_FIELD_PRICE"),
        member<&R::cashFieldLimit>("CASH_FIELD_LIMIT"),
        member<&R::cashFieldLockBy>("CASH_FIELD_LOCKBY"),
        member<&R::cashFieldSellPrice>("CASH_FIELD_SELL_PRICE"),
        member<&R::fieldClearPrice>("FIELD_CLEAR_PRICE"),
        member<&R::addInvenSlotPrice>("ADD_INVEN_SLOT_PRICE"),
        member<&R::tradingPostPrice>("TRADING_POST_PRICE"),
        member<&R::diarySortButtonVisible>("DIARY_SORT_BUTTON_VISIBLE"),
        member<&R::friendApRecover>("FRIEND_AP_RECOVER"),
        member<&R::reportRewards>("REPORT_REWARDS"),
        member<&R::dailyReward>("DAILY_REWARD"),
        member<&R::dailyGiftWindow>("DAILY_GIFT_WINDOW_LOCKBY"),
        member<&R::noticeWindow>("NOTICE_WINDOW_LOCKBY"),
        member<&R::achieveIcon>("ACHIEVE_ICON_UNLOCK_CONDITION"),
        member<&R::tradeCenter>("BOTTOM_MENU_TRADECENTER_UNLOCK_CONDITION"),
        member<&R::findTreasure>("DECO_FIND_TREASURE_CONDITION"),
        member<&R::craftQuest>("CRAFT_QUEST_UNLOCK_CONDITION"),
        member<&R::craftQuestIcon>("CRAFT_QUEST_ICON_UNLOCK_CONDITION"),
        member<&R::ads>("AD_LOCK_BY"),
        member<&R::adReward>("AD_REWARD"),
    };
};

// The numbers of charm training and battles, which the document lists by name.
struct CharmBattleSettings {
    // Level 1 is at index 0, so level 3 reads index 2. The costs, candies and probabilities belong
    // together by index but are read separately and may differ in length; check each list before
    // use.
    std::vector<int> upgradeCost, upgradeCandy; // gold for a training and candies for a retry, from level 1
    std::vector<double> upgradeProbability;     // 0 to 1, from level 1
    std::vector<PriceRow> rewardWin, rewardLose;
    // The index is the tier, counted from 0.
    std::vector<int> rankingReward; // candies, a tier each

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::upgradeCost>("BATTLE_UPGRADE_COST"),
        member<&R::upgradeCandy>("BATTLE_UPGRADE_CANDY"),
        member<&R::upgradeProbability>("BATTLE_UPGRADE_PROBABILITY"),
        member<&R::rewardWin>("BATTLE_REWARD_WIN"),
        member<&R::rewardLose>("BATTLE_REWARD_LOSE"),
        member<&R::rankingReward>("BATTLE_RANKING_REWARD"),
    };
};

}
