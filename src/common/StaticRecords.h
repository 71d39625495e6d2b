#pragma once
#include "common/Record.h"
#include "common/records/Deco.h"
#include "common/records/Field.h"
#include "common/records/Pet.h"

namespace common {

// A part of a price or of a reward: pieces of an item, a decoration or a pet.
struct PriceRow {
    std::string attr = "item";
    Id id;
    int amount = 0;

    static constexpr Member MEMBERS[] = {
        member<&PriceRow::attr>("attr"),
        member<&PriceRow::id>("id"),
        member<&PriceRow::amount>("amount"),
    };
};

// Items that a harvest brings.
struct DropRow {
    Id itemId;
    int num = 0;

    static constexpr Member MEMBERS[] = {
        member<&DropRow::itemId>("itemId"),
        member<&DropRow::num>("num"),
    };
};

// What drops when something is done.
struct DropItem {
    std::vector<DropRow> harvest;

    static constexpr Member MEMBERS[] = {
        member<&DropItem::harvest>("harvest"),
    };
};

// So many of a type: one, unless a number is given.
struct TypeCount {
    Id id;
    int num = 1;

    static constexpr Member MEMBERS[] = {
        member<&TypeCount::id>("id"),
        member<&TypeCount::num>("num"),
    };
};

// So many times done; without a number it asks for nothing.
struct ActionCount {
    Id id;
    int num = 0;

    static constexpr Member MEMBERS[] = {
        member<&ActionCount::id>("id"),
        member<&ActionCount::num>("num"),
    };
};

// What a player must have reached; every member that is there must hold.
struct LockBy {
    std::optional<int> maxLevel, minLevel, sizeMin, sizeMax;
    std::optional<int> petNumMin, petNumMax, babyPetNumMin, babyPetNumMax, friendNumMin, friendNumMax;
    std::optional<std::string> cashField; // locks nothing, is only shown
    std::vector<Id> questDone, questDoing;
    std::vector<TypeCount> petHave, itemHave, decoPlaced;
    std::vector<ActionCount> action;

    static constexpr Member MEMBERS[] = {
        member<&LockBy::maxLevel>("maxLevel"),
        member<&LockBy::minLevel>("minLevel"),
        member<&LockBy::sizeMin>("sizeMin"),
        member<&LockBy::sizeMax>("sizeMax"),
        member<&LockBy::petNumMin>("petNumMin"),
        member<&LockBy::petNumMax>("petNumMax"),
        member<&LockBy::babyPetNumMin>("babyPetNumMin"),
        member<&LockBy::babyPetNumMax>("babyPetNumMax"),
        member<&LockBy::friendNumMin>("friendNumMin"),
        member<&LockBy::friendNumMax>("friendNumMax"),
        member<&LockBy::cashField>("cashField"),
        member<&LockBy::questDone>("questDone"),
        member<&LockBy::questDoing>("questDoing"),
        member<&LockBy::petHave>("petHave"),
        member<&LockBy::itemHave>("itemHave"),
        member<&LockBy::decoPlaced>("decoPlaced"),
        member<&LockBy::action>("action"),
        // Farm expansions have words of their own for two of them.
        member<&LockBy::minLevel>("level"),
        member<&LockBy::sizeMin>("farmSize"),
    };
};

// When something must not be sold.
struct SellCheck {
    std::optional<LockBy> lockBy;

    static constexpr Member MEMBERS[] = {
        member<&SellCheck::lockBy>("lockBy"),
    };
};

// One kind of a pet's charm.
struct CharmValue {
    int defaultPoint = 0, upPoint = 0;

    static constexpr Member MEMBERS[] = {
        member<&CharmValue::defaultPoint>("default"),
        member<&CharmValue::upPoint>("upPoint"),
    };
};

// How a breed charms in a battle.
struct CharmPoint {
    std::string main;
    CharmValue cute, grace, chic;

    static constexpr Member MEMBERS[] = {
        member<&CharmPoint::main>("main"),
        member<&CharmPoint::cute>("cute"),
        member<&CharmPoint::grace>("grace"),
        member<&CharmPoint::chic>("chic"),
    };
};

// A breed of sheep.
struct PetType {
    Id id, classId;
    std::string name, description;
    int rareness = 1, maxQuality = 1, maxGrowPoint = 1;
    int babyFeedInterval = 0, bathInterval = 0, touchInterval = 0, totalWoolGrowingTime = 0; // seconds
    std::vector<PriceRow> totalWoolPrice;
    int exp = 0;
    DropItem dropItem;
    std::vector<CharmPoint> charmPoint;
    std::string charmSkill;
    bool diary = false, useTicket = false;
    std::optional<int> tradeLevel;
    int cost = 0, billPrice = 0;
    std::vector<PriceRow> buyPrice, sellPrice;
    std::optional<SellCheck> sellCheck;
    std::vector<PriceRow> unlockPrice;
    std::optional<LockBy> lockBy;
    bool opened = false;
    int shopOrder = 100;

    static constexpr Member MEMBERS[] = {
        member<&PetType::id>("id"),
        member<&PetType::classId>("class"),
        member<&PetType::name>("name"),
        member<&PetType::description>("description"),
        member<&PetType::rareness>("rareness"),
        member<&PetType::maxQuality>("maxQuality"),
        member<&PetType::maxGrowPoint>("maxGrowPoint"),
        member<&PetType::babyFeedInterval>("babyFeedInterval"),
        member<&PetType::bathInterval>("bathInterval"),
        member<&PetType::touchInterval>("touchInterval"),
        member<&PetType::totalWoolGrowingTime>("totalWoolGrowingTime"),
        member<&PetType::totalWoolPrice>("totalWoolPrice"),
        member<&PetType::exp>("exp"),
        member<&PetType::dropItem>("dropItem"),
        member<&PetType::charmPoint>("charmPoint"),
        member<&PetType::charmSkill>("charmSkill"),
        member<&PetType::diary>("diary"),
        member<&PetType::useTicket>("useTicket"),
        member<&PetType::tradeLevel>("tradeLevel"),
        member<&PetType::cost>("cost"),
        member<&PetType::billPrice>("billPrice"),
        member<&PetType::buyPrice>("buyPrice"),
        member<&PetType::sellPrice>("sellPrice"),
        member<&PetType::sellCheck>("sellCheck"),
        member<&PetType::unlockPrice>("unlockPrice"),
        member<&PetType::lockBy>("lockBy"),
        member<&PetType::opened>("opened"),
        member<&PetType::shopOrder>("shopOrder"),
    };
};

// A family of breeds.
struct PetClassType {
    Id id;
    std::string type, name, description;
    bool opened = false, diaryOpened = false;
    int shopOrder = 100, diaryOrder = 0;
    Id typicalShape; // the breed that stands for it
    std::optional<LockBy> lockBy;

    static constexpr Member MEMBERS[] = {
        member<&PetClassType::id>("id"),
        member<&PetClassType::type>("class"),
        member<&PetClassType::name>("name"),
        member<&PetClassType::description>("description"),
        member<&PetClassType::opened>("opened"),
        member<&PetClassType::diaryOpened>("diaryOpened"),
        member<&PetClassType::shopOrder>("shopOrder"),
        member<&PetClassType::diaryOrder>("diaryOrder"),
        member<&PetClassType::typicalShape>("typicalShape"),
        member<&PetClassType::lockBy>("lockBy"),
    };
};

// A crop that fields bear.
struct CropType {
    Id id;
    std::string name, description;
    int growDuration = 0, freshDuration = 0, helpedFreshDuration = 0, eatDuration = 0,
        woolTimeAdd = 0; // seconds
    DropItem dropItem;
    std::vector<PriceRow> buyPrice, unlockPrice;
    std::optional<LockBy> lockBy;
    bool opened = false;

    static constexpr Member MEMBERS[] = {
        member<&CropType::id>("id"),
        member<&CropType::name>("name"),
        member<&CropType::description>("description"),
        member<&CropType::growDuration>("growDuration"),
        member<&CropType::freshDuration>("freshDuration"),
        member<&CropType::helpedFreshDuration>("helpedFreshDuration"),
        member<&CropType::eatDuration>("eatDuration"),
        member<&CropType::woolTimeAdd>("woolTimeAdd"),
        member<&CropType::dropItem>("dropItem"),
        member<&CropType::buyPrice>("buyPrice"),
        member<&CropType::unlockPrice>("unlockPrice"),
        member<&CropType::lockBy>("lockBy"),
        member<&CropType::opened>("opened"),
    };
};

// A decoration or a building.
struct DecoType {
    Id id;
    std::string name, description, type;
    int sizeX = 1, sizeY = 1; // tiles
    int buildingDuration = 0; // seconds
    int population = 0;       // room for pets, or the places that a wolf guards
    std::optional<int> touchTerm;
    int inventoryCapacity = 0;
    std::optional<std::string> nvl;
    bool isNew = false;
    std::optional<Id> decoId; // the item whose holder may build it while it is locked
    std::vector<PriceRow> buyPrice, sellPrice;
    std::optional<SellCheck> sellCheck;
    std::vector<PriceRow> unlockPrice;
    std::optional<LockBy> lockBy;
    bool opened = false;
    int shopOrder = 100;

    static constexpr Member MEMBERS[] = {
        member<&DecoType::id>("id"),
        member<&DecoType::name>("name"),
        member<&DecoType::description>("description"),
        member<&DecoType::type>("type"),
        member<&DecoType::sizeX>("sizeX"),
        member<&DecoType::sizeY>("sizeY"),
        member<&DecoType::buildingDuration>("buildingDuration"),
        member<&DecoType::population>("population"),
        member<&DecoType::touchTerm>("touchTerm"),
        member<&DecoType::inventoryCapacity>("inventoryCapacity"),
        member<&DecoType::nvl>("nvl"),
        member<&DecoType::isNew>("isNew"),
        member<&DecoType::decoId>("decoId"),
        member<&DecoType::buyPrice>("buyPrice"),
        member<&DecoType::sellPrice>("sellPrice"),
        member<&DecoType::sellCheck>("sellCheck"),
        member<&DecoType::unlockPrice>("unlockPrice"),
        member<&DecoType::lockBy>("lockBy"),
        member<&DecoType::opened>("opened"),
        member<&DecoType::shopOrder>("shopOrder"),
    };
};

// One way to turn a breed into another.
struct RecipePage {
    Id src, dst;
    std::vector<PriceRow> cost;
    double probability = 0;

    static constexpr Member MEMBERS[] = {
        member<&RecipePage::src>("src"),
        member<&RecipePage::dst>("dst"),
        member<&RecipePage::cost>("cost"),
        member<&RecipePage::probability>("probability"),
    };
};

// A page of the ancient book.
struct ShepherdPage {
    std::string script, eventScene;

    static constexpr Member MEMBERS[] = {
        member<&ShepherdPage::script>("script"),
        member<&ShepherdPage::eventScene>("eventScene"),
    };
};

// An item.
struct EtcItemType {
    Id id;
    std::string name, description, type;
    bool sellOnShop = false;
    int nutritive = 0;         // above 0 a pet can eat it
    int inventoryCapacity = 0; // pieces in a slot, 0: takes none
    std::optional<std::string> shopNpcThumb, npcType;
    bool isCombination = false, isCraft = false, isFunctional = false;
    std::vector<RecipePage> codi;
    int craftDuration = 0;
    std::vector<TypeCount> materials;
    std::optional<TypeCount> changeTo;
    std::string functionalType;
    std::vector<ShepherdPage> shepherd;
    std::vector<PriceRow> buyPrice, sellPrice;
    std::optional<SellCheck> sellCheck;
    std::vector<PriceRow> unlockPrice;
    std::optional<LockBy> lockBy;
    bool opened = false;
    int shopOrder = 100;

    static constexpr Member MEMBERS[] = {
        member<&EtcItemType::id>("id"),
        member<&EtcItemType::name>("name"),
        member<&EtcItemType::description>("description"),
        member<&EtcItemType::type>("type"),
        member<&EtcItemType::sellOnShop>("sellOnShop"),
        member<&EtcItemType::nutritive>("nutritive"),
        member<&EtcItemType::inventoryCapacity>("inventoryCapacity"),
        member<&EtcItemType::shopNpcThumb>("shopNpcThumb"),
        member<&EtcItemType::npcType>("npcType"),
        member<&EtcItemType::isCombination>("isCombination"),
        member<&EtcItemType::isCraft>("isCraft"),
        member<&EtcItemType::isFunctional>("isFunctional"),
        member<&EtcItemType::codi>("codi"),
        member<&EtcItemType::craftDuration>("craftDuration"),
        member<&EtcItemType::materials>("materials"),
        member<&EtcItemType::changeTo>("changeTo"),
        member<&EtcItemType::functionalType>("functionalType"),
        member<&EtcItemType::shepherd>("shepherd"),
        member<&EtcItemType::buyPrice>("buyPrice"),
        member<&EtcItemType::sellPrice>("sellPrice"),
        member<&EtcItemType::sellCheck>("sellCheck"),
        member<&EtcItemType::unlockPrice>("unlockPrice"),
        member<&EtcItemType::lockBy>("lockBy"),
        member<&EtcItemType::opened>("opened"),
        member<&EtcItemType::shopOrder>("shopOrder"),
    };
};

// What a goal counts.
struct Requirement {
    std::string attr;
    Id id;
    int amount = 0;

    static constexpr Member MEMBERS[] = {
        member<&Requirement::attr>("attr"),
        member<&Requirement::id>("id"),
        member<&Requirement::amount>("amount"),
    };
};

// One of the things that a quest asks for.
struct QuestGoal {
    Id id;
    std::string name, hint;
    Requirement requirements;
    int passPrice = 0; // candies; 0: cannot be bought
    std::string gotoLink;

    static constexpr Member MEMBERS[] = {
        member<&QuestGoal::id>("id"),
        member<&QuestGoal::name>("name"),
        member<&QuestGoal::hint>("hint"),
        member<&QuestGoal::requirements>("requirements"),
        member<&QuestGoal::passPrice>("passPrice"),
        member<&QuestGoal::gotoLink>("goto"),
    };
};

// A quest, an achievement or a craft order.
struct QuestType {
    Id id;
    std::string type, title, askText, completeText;
    std::string npcId, soundFx, askScene, completeScene;
    std::optional<std::string> completeThumb;
    bool opened = false;
    std::optional<LockBy> lockBy;
    std::string createInUIState;
    std::optional<Id> precede;
    int rank = 0;
    std::vector<QuestGoal> goals;
    std::vector<PriceRow> rewards;

    static constexpr Member MEMBERS[] = {
        member<&QuestType::id>("id"),
        member<&QuestType::type>("type"),
        member<&QuestType::title>("title"),
        member<&QuestType::askText>("askText"),
        member<&QuestType::completeText>("completeText"),
        member<&QuestType::npcId>("npcId"),
        member<&QuestType::soundFx>("soundFx"),
        member<&QuestType::askScene>("askScene"),
        member<&QuestType::completeScene>("completeScene"),
        member<&QuestType::completeThumb>("completeThumb"),
        member<&QuestType::opened>("opened"),
        member<&QuestType::lockBy>("lockBy"),
        member<&QuestType::createInUIState>("createInUIState"),
        member<&QuestType::precede>("precede"),
        member<&QuestType::rank>("rank"),
        member<&QuestType::goals>("goals"),
        member<&QuestType::rewards>("rewards"),
    };
};

// A step by which a farm grows.
struct ExtendCost {
    int sizeTo = 0, house = 0, money = 0;
    std::vector<PriceRow> buyPrice;
    int shopOrder = 100;
    std::string description;
    std::optional<LockBy> lockBy;

    static constexpr Member MEMBERS[] = {
        member<&ExtendCost::sizeTo>("sizeTo"),       member<&ExtendCost::house>("house"),
        member<&ExtendCost::money>("money"),         member<&ExtendCost::buyPrice>("buyPrice"),
        member<&ExtendCost::shopOrder>("shopOrder"), member<&ExtendCost::description>("description"),
        member<&ExtendCost::lockBy>("lockBy"),
    };
};

// A kind of wolf.
struct MonsterType {
    Id id;
    std::string name;

    static constexpr Member MEMBERS[] = {
        member<&MonsterType::id>("id"),
        member<&MonsterType::name>("name"),
    };
};

// A breed that can come out of a box.
struct BoxContent {
    Id petTypeId;

    static constexpr Member MEMBERS[] = {
        member<&BoxContent::petTypeId>("petTypeId"),
    };
};

// A box that hides a lamb.
struct MysteryBoxType {
    Id petTypeId;
    std::vector<BoxContent> changeTo;

    static constexpr Member MEMBERS[] = {
        member<&MysteryBoxType::petTypeId>("petTypeId"),
        member<&MysteryBoxType::changeTo>("changeTo"),
    };
};

// The price of candies in the store.
struct CandyCost {
    double KRW = 0, USD = 0, JPY = 0;

    static constexpr Member MEMBERS[] = {
        member<&CandyCost::KRW>("KRW"),
        member<&CandyCost::USD>("USD"),
        member<&CandyCost::JPY>("JPY"),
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

    static constexpr Member MEMBERS[] = {
        member<&CandyInfo::id>("id"),
        member<&CandyInfo::name>("name"),
        member<&CandyInfo::opened>("opened"),
        member<&CandyInfo::shopOrder>("shopOrder"),
        member<&CandyInfo::candyNum>("candyNum"),
        member<&CandyInfo::bonusCandy>("bonusCandy"),
        member<&CandyInfo::cost>("cost"),
        member<&CandyInfo::naverProductCode>("naverProductCode"),
    };
};

// A sack of gold for candies.
struct GoldInfo {
    Id id;
    std::string name;
    bool opened = false;
    int goldNum = 0, cost = 0;

    static constexpr Member MEMBERS[] = {
        member<&GoldInfo::id>("id"),         member<&GoldInfo::name>("name"),
        member<&GoldInfo::opened>("opened"), member<&GoldInfo::goldNum>("goldNum"),
        member<&GoldInfo::cost>("cost"),
    };
};

// A button that opens later.
struct UiLockInfo {
    std::string id;
    std::optional<LockBy> lockBy;
    std::string lockStyle, param;

    static constexpr Member MEMBERS[] = {
        member<&UiLockInfo::id>("id"),
        member<&UiLockInfo::lockBy>("lockBy"),
        member<&UiLockInfo::lockStyle>("lockStyle"),
        member<&UiLockInfo::param>("param"),
    };
};

// Somebody of the story.
struct NpcInfo {
    Id id;
    std::string name, thumb;

    static constexpr Member MEMBERS[] = {
        member<&NpcInfo::id>("id"),
        member<&NpcInfo::name>("name"),
        member<&NpcInfo::thumb>("thumb"),
    };
};

// How a farm of the story looks at one time.
struct NpcFarmState {
    Id id;
    std::optional<LockBy> lockBy;
    std::string state;
    int farmType = 0, farmSize = 10;
    std::vector<FieldRecord> fields;
    std::vector<DecoRecord> decos;
    std::vector<PetRecord> pets;
    JsonText requests, monsters;

    static constexpr Member MEMBERS[] = {
        member<&NpcFarmState::id>("id"),
        member<&NpcFarmState::lockBy>("lockBy"),
        member<&NpcFarmState::state>("state"),
        member<&NpcFarmState::farmType>("farmType"),
        member<&NpcFarmState::farmSize>("farmSize"),
        member<&NpcFarmState::fields>("fields"),
        member<&NpcFarmState::decos>("decos"),
        member<&NpcFarmState::pets>("pets"),
        member<&NpcFarmState::requests>("requests"),
        member<&NpcFarmState::monsters>("monsters"),
    };
};

// A farm of the story.
struct NpcFarm {
    Id npcId, id;
    std::string name, thumb;
    int level = 1;
    bool opened = false;
    std::vector<NpcFarmState> farmStateList;

    static constexpr Member MEMBERS[] = {
        member<&NpcFarm::npcId>("npcId"),
        member<&NpcFarm::id>("id"),
        member<&NpcFarm::name>("name"),
        member<&NpcFarm::thumb>("thumb"),
        member<&NpcFarm::level>("level"),
        member<&NpcFarm::opened>("opened"),
        member<&NpcFarm::farmStateList>("farmStateList"),
    };
};

// A tab of the decoration shop.
struct DecoTypicalType {
    std::string type, name;
    Id decoTypeId;
    bool opened = false;
    int shopOrder = 100;
    std::optional<LockBy> lockBy;

    static constexpr Member MEMBERS[] = {
        member<&DecoTypicalType::type>("type"),
        member<&DecoTypicalType::name>("name"),
        member<&DecoTypicalType::decoTypeId>("decoTypeId"),
        member<&DecoTypicalType::opened>("opened"),
        member<&DecoTypicalType::shopOrder>("shopOrder"),
        member<&DecoTypicalType::lockBy>("lockBy"),
    };
};

// Something that a card can hold.
struct GotchaContent {
    std::string type;
    Id id;
    int num = 0;

    static constexpr Member MEMBERS[] = {
        member<&GotchaContent::type>("type"),
        member<&GotchaContent::id>("id"),
        member<&GotchaContent::num>("num"),
    };
};

// A card with a surprise.
struct GotchaType {
    Id id;
    std::string name, description;
    bool opened = false;
    int cost = 0;
    std::vector<PriceRow> buyPrice, unlockPrice;
    bool useTicket = false;
    std::vector<GotchaContent> changeTo;

    static constexpr Member MEMBERS[] = {
        member<&GotchaType::id>("id"),
        member<&GotchaType::name>("name"),
        member<&GotchaType::description>("description"),
        member<&GotchaType::opened>("opened"),
        member<&GotchaType::cost>("cost"),
        member<&GotchaType::buyPrice>("buyPrice"),
        member<&GotchaType::unlockPrice>("unlockPrice"),
        member<&GotchaType::useTicket>("useTicket"),
        member<&GotchaType::changeTo>("changeTo"),
    };
};

// A present for friends.
struct PresentType {
    Id id, itemTypeId;
    int num = 0;

    static constexpr Member MEMBERS[] = {
        member<&PresentType::id>("id"),
        member<&PresentType::itemTypeId>("itemTypeId"),
        member<&PresentType::num>("num"),
    };
};

// An extra to bought candies.
struct ChargeBonusType {
    Id id;
    std::string name, rewardText;

    static constexpr Member MEMBERS[] = {
        member<&ChargeBonusType::id>("id"),
        member<&ChargeBonusType::name>("name"),
        member<&ChargeBonusType::rewardText>("rewardText"),
    };
};

// What an invitation brings.
struct InviteGift {
    std::string type;
    Id typeId;
    std::string description;

    static constexpr Member MEMBERS[] = {
        member<&InviteGift::type>("type"),
        member<&InviteGift::typeId>("typeId"),
        member<&InviteGift::description>("description"),
    };
};

// The reward for so many invitations.
struct InviteReward {
    Id id;
    InviteGift reward;

    static constexpr Member MEMBERS[] = {
        member<&InviteReward::id>("id"),
        member<&InviteReward::reward>("reward"),
    };
};

// Up to which owner's level a farm is spared.
struct NewbieAdvantage {
    int N1 = 0; // ripe crops never wither
    int N2 = 0; // nobody steals
    int N3 = 0; // pets never fall ill
    int N4 = 0; // nobody helps

    static constexpr Member MEMBERS[] = {
        member<&NewbieAdvantage::N1>("N1"),
        member<&NewbieAdvantage::N2>("N2"),
        member<&NewbieAdvantage::N3>("N3"),
        member<&NewbieAdvantage::N4>("N4"),
    };
};

// The price of ten more slots, from so many pages on.
struct SlotPrice {
    int page = 0;
    std::vector<PriceRow> price;

    static constexpr Member MEMBERS[] = {
        member<&SlotPrice::page>("page"),
        member<&SlotPrice::price>("price"),
    };
};

// The prices of more slots.
struct InvenSlotPrices {
    std::vector<SlotPrice> deco, item;

    static constexpr Member MEMBERS[] = {
        member<&InvenSlotPrices::deco>("deco"),
        member<&InvenSlotPrices::item>("item"),
    };
};

// What friends may do again each day.
struct FriendApRecover {
    int writeMsg = 1;

    static constexpr Member MEMBERS[] = {
        member<&FriendApRecover::writeMsg>("writeMsg"),
    };
};

// The gift of one day.
struct DailyReward {
    DropRow reward;

    static constexpr Member MEMBERS[] = {
        member<&DailyReward::reward>("reward"),
    };
};

// What a sticker does to pets with that wool time.
struct StickerMultiple {
    int time = 0; // a breed's totalWoolGrowingTime
    double getMultiple = 1, timeMultiple = 1;

    static constexpr Member MEMBERS[] = {
        member<&StickerMultiple::time>("time"),
        member<&StickerMultiple::getMultiple>("getMultiple"),
        member<&StickerMultiple::timeMultiple>("timeMultiple"),
    };
};

// The settings of the rules, which the document lists by name.
struct Settings {
    std::vector<int> expTable;
    int maxLevel = 0;
    std::vector<int> levelSlotLimit;
    std::vector<NewbieAdvantage> newbieAdvantage;
    int defaultHouseLimit = 0;
    int fieldPrice = 0;
    int fieldSellPrice = 0;
    std::vector<int> cashFieldPrice;
    int cashFieldLimit = 0;
    int cashFieldLockBy = 0;
    int cashFieldSellPrice = 0;
    int fieldClearPrice = 0;
    InvenSlotPrices addInvenSlotPrice;
    std::vector<int> tradingPostPrice;
    std::string diarySortButtonVisible;
    FriendApRecover friendApRecover;
    std::vector<DropRow> reportRewards;
    std::vector<DailyReward> dailyReward;
    SellCheck dailyGiftWindow;
    SellCheck noticeWindow;
    LockBy achieveIcon;
    LockBy tradeCenter;
    LockBy findTreasure;
    std::optional<LockBy> craftQuest;
    std::optional<LockBy> craftQuestIcon;
    std::optional<LockBy> ads;
    std::vector<PriceRow> adReward;

    static constexpr Member MEMBERS[] = {
        member<&Settings::expTable>("EXP_TABLE2"),
        member<&Settings::maxLevel>("USER_INFO_MAXLV"),
        member<&Settings::levelSlotLimit>("LEVEL_SLOT_LIMIT_TABLE"),
        member<&Settings::newbieAdvantage>("NEWBIE_ADVENTAGE"),
        member<&Settings::defaultHouseLimit>("DEFAULT_HOUSE_LIMIT"),
        member<&Settings::fieldPrice>("FIELD_PRICE"),
        member<&Settings::fieldSellPrice>("FIELD_SELL_PRICE"),
        member<&Settings::cashFieldPrice>("CASH_FIELD_PRICE"),
        member<&Settings::cashFieldLimit>("CASH_FIELD_LIMIT"),
        member<&Settings::cashFieldLockBy>("CASH_FIELD_LOCKBY"),
        member<&Settings::cashFieldSellPrice>("CASH_FIELD_SELL_PRICE"),
        member<&Settings::fieldClearPrice>("FIELD_CLEAR_PRICE"),
        member<&Settings::addInvenSlotPrice>("ADD_INVEN_SLOT_PRICE"),
        member<&Settings::tradingPostPrice>("TRADING_POST_PRICE"),
        member<&Settings::diarySortButtonVisible>("DIARY_SORT_BUTTON_VISIBLE"),
        member<&Settings::friendApRecover>("FRIEND_AP_RECOVER"),
        member<&Settings::reportRewards>("REPORT_REWARDS"),
        member<&Settings::dailyReward>("DAILY_REWARD"),
        member<&Settings::dailyGiftWindow>("DAILY_GIFT_WINDOW_LOCKBY"),
        member<&Settings::noticeWindow>("NOTICE_WINDOW_LOCKBY"),
        member<&Settings::achieveIcon>("ACHIEVE_ICON_UNLOCK_CONDITION"),
        member<&Settings::tradeCenter>("BOTTOM_MENU_TRADECENTER_UNLOCK_CONDITION"),
        member<&Settings::findTreasure>("DECO_FIND_TREASURE_CONDITION"),
        member<&Settings::craftQuest>("CRAFT_QUEST_UNLOCK_CONDITION"),
        member<&Settings::craftQuestIcon>("CRAFT_QUEST_ICON_UNLOCK_CONDITION"),
        member<&Settings::ads>("AD_LOCK_BY"),
        member<&Settings::adReward>("AD_REWARD"),
    };
};

}
