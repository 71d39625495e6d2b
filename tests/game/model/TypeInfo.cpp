/*
 * Checks what the proxies make of the static tables: which rows a screen gets, in which order, and
 * what is computed from them. The fixture replaces the tables of a running game with a small
 * document whose rows are out of order or incomplete on purpose. Lists are turned into lines of
 * ids and compared as a whole, so a missing, extra or misplaced row shows. The shop links at the
 * end rest on the same lists, as the places they scroll to are positions in them.
 */
#include "Play.h"
#include "common/records/types/Pet.h"
#include "game/features/battle/CharmBattleTypeProxy.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/PackInfo.h"
#include "game/model/player/QuestTypeInfoProxy.h"
#include "game/ui/ShopLinks.h"

#include <nlohmann/json.hpp>

using namespace game;

namespace {

// Hardly anything stands in the order in which it is shown.
constexpr const char* DOCUMENT = R"({
"stickerList": [{"name": "STICKER_MULTIPLE", "value": [{"time": 60, "getMultiple": 9},
    {"time": 60, "getMultiple": 2, "timeMultiple": 0.5}]}],
"charmBattleList": [{"name": "BATTLE_UPGRADE_PROBABILITY", "value": [1, 0.57]},
    {"name": "BATTLE_SKILL", "value": {"smile": {"name": {"ko": "미소", "ja": "笑顔"}}}}],
"petClassTypeList": [
    {"id": 100, "class": "box", "opened": true, "shopOrder": 9},
    {"id": 2, "class": "shu", "opened": true, "shopOrder": 2, "diaryOrder": 1, "lockBy": {"minLevel": 3}},
    {"id": 3, "class": "flame", "opened": true, "shopOrder": 4, "diaryOrder": 4, "lockBy": {"minLevel": 3}},
    {"id": 4, "class": "devil", "shopOrder": 3, "diaryOrder": 3},
    {"id": 1, "class": "plain", "opened": true, "shopOrder": 1, "diaryOrder": 2, "lockBy": ""},
    {"id": 98, "class": "special", "opened": true, "shopOrder": 0, "diaryOrder": 0}],
"petTypeList": [
    {"id": 1, "class": 1, "opened": true, "diary": true, "exp": 5, "totalWoolGrowingTime": 60,
     "totalWoolPrice": [{"id": 6, "amount": 30}]},
    {"id": "2", "class": 1, "opened": true, "shopOrder": 1, "lockBy": {"minLevel": 3}},
    {"id": 3, "class": 1, "opened": false, "diary": true, "shopOrder": 2, "tradeLevel": 0},
    {"id": 21, "class": 2, "opened": true, "tradeLevel": 1, "lockBy": {"minLevel": 3}}],
"cropTypeList": [{"id": 101, "opened": true}, {"id": 103, "opened": true}, {"id": 102, "opened": true},
    {"id": 101}],
"decoTypeList": [{"id": 1, "type": "house", "opened": true, "isNew": true},
    {"id": 2, "type": "house", "opened": true, "shopOrder": 1}, {"id": 3, "type": "tree", "isNew": true},
    {"id": 11, "type": "tile", "opened": true}, {"id": 12, "type": "tile", "opened": true}],
"decoTypicalTypeList": [{"type": "tile", "opened": true, "shopOrder": 3},
    {"type": "tree", "opened": true, "shopOrder": 2}, {"type": "new", "opened": true, "shopOrder": 1}],
"extendCostList": [{"sizeTo": 14, "shopOrder": 3}, {"sizeTo": 10, "shopOrder": 1},
    {"sizeTo": 12, "shopOrder": 2, "lockBy": {"level": 3, "farmSize": 10}}],
"itemTypeList": [{"id": 30, "isCraft": true, "changeTo": 300, "shopOrder": 1, "sellOnShop": true, "opened": true},
    {"id": 10, "isCraft": true, "changeTo": {"id": 100, "num": 2}, "sellOnShop": true, "opened": true},
    {"id": 20, "isFunctional": true, "shopOrder": 2, "sellOnShop": true}],
"candyInfoList": [{"id": 1, "opened": true, "shopOrder": 3}, {"id": 2, "opened": true},
    {"id": 3, "opened": true, "shopOrder": 1}, {"id": 4}],
"presentTypeList": [{"id": 2}, {"id": 4}, {"id": "1"}],
"questTypeList": [{"id": 1, "type": "Scene", "goals": [{"requirements": {"attr": "pet", "id": "12"}}]},
    {"id": 2, "type": "Scene", "opened": false, "goals": [{"requirements": {"attr": "item", "id": 12}}]},
    {"id": 3, "type": "main", "opened": true, "goals": [{"requirements": {"attr": "pet", "id": 12}}]}]
})";

struct TypeInfo : testing::Test {
    // data refers to the tables the game itself uses, so this assignment changes what the proxies
    // see. play has to be declared before data, which is taken from it, and both exist by the time
    // this body runs.
    TypeInfo() { data = common::StaticData(nlohmann::json::parse(DOCUMENT)); }

    Play play{R"({"level": 3})"};
    common::StaticData& data = play.use<EnvironmentData>();
};

// Names a row by its id, or by its size or type where it has no id, with a space after each.
template <class Type> std::string ids(const TypeList<Type>& types) {
    std::string text;
    for (const Type* type : types) {
        if constexpr (requires { type->id; })
            text += type->id.text() + ' ';
        else if constexpr (requires { type->sizeTo; })
            text += std::to_string(type->sizeTo) + ' ';
        else
            text += nameOf(type->type) + ' ';
    }
    return text;
}

}

TEST_F(TypeInfo, ListsAreSelectedAndSorted) {
    const auto& pets = play.use<PetTypeInfoProxy>();
    const auto& classes = play.use<PetClassInfoProxy>();
    const auto& decos = play.use<DecoTypeInfoProxy>();
    // Breed 2 has a shopOrder and comes first, breed 1 has none and goes last, and breed 3 isn't
    // opened. The collection below goes by diary instead and does show breed 3.
    EXPECT_EQ(ids(pets.getPetListByClass(1)), "2 1 ");
    EXPECT_EQ(ids(pets.getPetListByCollectionClass("1")), "3 1 ");
    EXPECT_EQ(ids(pets.getPetClassInfoListOnLevel(3)), "21 ");
    EXPECT_EQ(ids(pets.getLimitedPetList()), "3 ");
    // Sorted by shopOrder, with the unopened class 4 but without the special 98. The shop's list
    // after it also drops 4 and the box, and the collection goes by diaryOrder, where 98 comes
    // first.
    EXPECT_EQ(ids(classes.getAllTypicalList()), "1 2 4 3 100 ");
    EXPECT_EQ(ids(classes.getTypicalListNotBox()), "1 2 3 ");
    EXPECT_EQ(ids(classes.getAllTypicalListNotBoxByCollection()), "98 2 1 4 3 ");
    // Of the two rows for crop 101 the later one counts, which isn't opened.
    EXPECT_EQ(ids(play.use<CropTypeListProxy>().getPlantInfoList()), "103 102 ");
    EXPECT_EQ(ids(decos.getDecoTypeList(common::ItemCategory::HOUSE)), "2 1 ");
    EXPECT_EQ(ids(decos.getNewDecoTypeList()), "1 ");
    // The tree has a place between the two, but its only decoration isn't opened, so there would
    // be nothing to show under it.
    EXPECT_EQ(ids(play.use<DecoTypicalTypeListProxy>().getTypicalList()), "new tile ");
    // The farm already measures 10, so that step is no longer offered.
    EXPECT_EQ(ids(play.use<ExpandCostListProxy>().getAvailableExpandCostList()), "12 14 ");
    EXPECT_EQ(ids(play.use<ExpandCostListProxy>().getAvailableExpandCostLisOnLevel(3)), "12 ");
    // Here the row without a shopOrder comes first. The order asked for below is that of the
    // product and counts from 1: 300 is made by craft 30, the second.
    EXPECT_EQ(ids(play.use<CraftTypeInfoListProxy>().getInfoList()), "10 30 ");
    EXPECT_EQ(play.use<CraftTypeInfoListProxy>().getCraftOrder(300), 2);
    EXPECT_EQ(ids(play.use<CandyInfoListProxy>().getCandyInfoList()), "3 1 2 ");
    EXPECT_EQ(ids(play.use<PresentTypeInfoProxy>().getAllPresentInfoList()), "1 2 ");
    // A quest that doesn't say whether it is opened counts as opened, unlike a crop or a candy.
    // Only an explicit false hides quest 2.
    EXPECT_EQ(ids(play.use<QuestTypeInfoProxy>().getQuestListByType(common::QUEST_TYPE::ACHIEVEMENT)), "1 ");
}

TEST_F(TypeInfo, DerivedValues) {
    // Two sticker rows have the time 60 and the later one counts: 5 * 2 = 10 exp, 30 * 2 = 60 for
    // the wool and 60 * 0.5 = 30 seconds. The earlier one would give 45 exp.
    const common::PetType& sticker = play.use<PetTypeInfoProxy>().setStickerInfo(true, data.petTypeList[0]);
    EXPECT_EQ(std::tuple(sticker.exp, sticker.woolPrice(), sticker.totalWoolGrowingTime),
              std::tuple(10, 60, 30));

    const auto& charm = play.use<CharmBattleTypeProxy>();
    EXPECT_EQ(charm.getCharmSkillInfo("smile").name, "笑顔");
    // Levels count from 1, so level 2 reads 0.57. Multiplied by 100 that falls just short of 57 in
    // floating point, and cutting it off would give 56. Level 3 is past the end of the list and
    // has no chance.
    EXPECT_EQ(charm.getCharmUpgradeProbability(2), 57);
    EXPECT_EQ(charm.getCharmUpgradeProbability(3), 0);

    const auto& quests = data.questTypeList;
    // An id written as text equals the same number. The other pair shares the 12, but one goal is
    // about a pet and the other about an item.
    EXPECT_TRUE(QuestTypeInfoProxy::isConflictGoal(quests[0], quests[2]));
    EXPECT_FALSE(QuestTypeInfoProxy::isConflictGoal(quests[0], quests[1]));
}

TEST_F(TypeInfo, ClassesThatOpenTogetherAreTheLastUnlocked) {
    PetClassInfoProxy classes(play.game); // the run's own has counted the classes of the login
    auto earlier = nlohmann::json::parse(DOCUMENT);
    // These are positions in the list, which hold the classes 2 and 3. At level 4 both are out of
    // reach for the player of level 3, which leaves 1, 98 and 100.
    for (const int index : {1, 2}) earlier["petClassTypeList"][index]["lockBy"]["minLevel"] = 4;
    data = common::StaticData(earlier);
    EXPECT_EQ(classes.getUnlockedNum(), 3);

    data = common::StaticData(nlohmann::json::parse(DOCUMENT));
    // Counting again with both classes open is what makes them the newest. It has to follow the
    // first count, or there would be nothing to compare with.
    EXPECT_EQ(classes.getUnlockedNum(), 5);
    EXPECT_EQ(classes.getSameUnlockedId(classes.getLastUnlockedId()), (std::vector<Id>{2, 3}));
}

TEST_F(TypeInfo, ShopLinksNameTheirTabAndPlace) {
    std::string opened;
    // Takes the place of opening the shop and writes down the target: the tab and its place, then
    // the popup with its class and place.
    play.use<ShopLinks>().setOpener([&](const ShopTarget& target) {
        opened = target.tab;
        if (target.scrollIndex) opened += ' ' + std::to_string(*target.scrollIndex);
        if (target.popupState) opened += std::string(" ") + target.popupState;
        if (target.popupPetClassId != 0) opened += " of " + target.popupPetClassId.text();
        if (target.popupScrollIndex) opened += ' ' + std::to_string(*target.popupScrollIndex);
    });
    // Places are positions in the lists checked above, counted from 0. flame is class 3, fourth in
    // 1 2 4 3 100, hence pet 3, and breed 1 stands second in 2 1, hence the 1 after its popup.
    // What isn't found leads to the start of its tab, as special and house 999 do. Crops are
    // shifted: 102, at position 1, gives 3 and an unknown crop 1. Capitals in the link and doubled
    // slashes don't matter.
    const std::pair<const char*, const char*> links[] = {
        {"UI://Shop/Gold/2", "gold 2"},
        {"ui://shop//cash/x", "candy"},
        {"ui://shop/pet/flame", "pet 3"},
        {"ui://shop/pet/special", "pet 0"},
        {"ui://shop/pet/plain/1", "pet 0 ShopPetList of 1 1"},
        {"ui://shop/pet/shu/21", "pet 1 ShopPetList of 2 0"},
        {"ui://shop/crop/102", "plant 3"},
        {"ui://shop/crop/999", "plant 1"},
        {"ui://shop/deco/tile/12", "deco ShopDecoTileList 1"},
        {"ui://shop/deco/rock/12", "deco"},
        {"ui://shop/house/1", "house 1"},
        {"ui://shop/house/999", "house 0"},
        {"ui://shop/item/10", "item 1"},
        {"ui://shop/item/30", "item 0"},
        {"ui://shop/expand/14", "extend 1"},
        {"ui://shop/other", ""},
    };
    for (const auto& [link, target] : links) {
        // A link the shop doesn't know never calls the opener, so the text of the link before
        // would still stand here.
        opened.clear();
        play.use<ScreenLinks>().questGotoUrlParser(link);
        EXPECT_EQ(opened, target) << link;
    }
}
