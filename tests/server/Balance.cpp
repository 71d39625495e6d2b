/*
 * Judges the static content that the server ships, without starting a server or a player. One test
 * turns prices, recipes and conversions into a flat list of exchanges and searches it for a round
 * trip that pays. The others compare the unlock levels with the level limit, and the lifetimes of
 * the crops with how often people come by. They share nothing but the loaded content, so their
 * order doesn't matter.
 */
#include "Player.h"
#include "common/records/Item.h"
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Shop.h"
#include "server/content/Content.h"

#include <set>

using namespace common;

namespace {

// Loads the content at the first call and keeps it until the process ends, so the references that
// the tests take from it stay valid.
const StaticData& data() {
    static const server::Content content{CONTENT};
    return content.data;
}

// A purchase, a sale or a recipe that can be repeated at will. Of a draw, the luckiest outcome counts.
struct Exchange {
    std::vector<PriceRow> takes;
    PriceRow gives;
};

std::vector<Exchange> exchanges() {
    std::vector<Exchange> all;
    const auto boughtAndSold = [&](Attr attr, const auto& types) {
        for (const auto& type : types) {
            // An empty price means that the thing isn't for sale. Without this check it would
            // count as free, and selling it would look like profit.
            if (!type.buyPrice.empty()) all.push_back({type.buyPrice, {attr, type.id, 1}});
            // An exchange gives a single row, so a sale that pays in two currencies becomes two
            // exchanges.
            for (const PriceRow& row : type.sellPrice) all.push_back({{{attr, type.id, 1}}, row});
        }
    };
    boughtAndSold(Attr::ITEM, data().itemTypeList);
    boughtAndSold(Attr::DECO, data().decoTypeList);
    boughtAndSold(Attr::PET, data().petTypeList);
    for (const PetType& breed : data().petTypeList)
        all.push_back({{{Attr::PET, breed.id, 1}}, {Attr::ITEM, ItemType::BILL, breed.billPrice}});
    for (const MysteryBoxType& box : data().mysteryBoxTypeList)
        for (const BoxContent& lamb : box.changeTo)
            all.push_back({{{Attr::PET, box.petTypeId, 1}}, {Attr::PET, lamb.petTypeId, 1}});
    for (const GoldInfo& sack : data().goldInfoList)
        all.push_back(
            {{{Attr::ITEM, ItemType::CASH, sack.cost}}, {Attr::ITEM, ItemType::MONEY, sack.goldNum}});
    for (const EtcItemType& recipe : data().itemTypeList) {
        if (recipe.changeTo) {
            // Starts with nothing to take; the loop below adds the materials to this same last
            // element.
            all.push_back({{}, {Attr::ITEM, recipe.changeTo->id, recipe.changeTo->num}});
            for (const TypeCount& material : recipe.materials)
                all.back().takes.push_back({Attr::ITEM, material.id, material.num});
        }
        for (const RecipePage& page : recipe.codi) {
            all.push_back({page.cost, {Attr::PET, page.dst, 1}});
            all.back().takes.insert(all.back().takes.end(),
                                    {{Attr::PET, page.src, 1}, {Attr::ITEM, recipe.id, 1}});
        }
    }
    // Fields are no item, so a made-up row gives them a name of their own. It links the purchase
    // with the sale below.
    const PriceRow field{Attr::UNKNOWN, 0, 1};
    all.push_back({{{Attr::ITEM, ItemType::MONEY, data().settings.fieldPrice}}, field});
    all.push_back({{field}, {Attr::ITEM, ItemType::MONEY, data().settings.fieldSellPrice}});
    return all;
}

}

// Starting from one currency, everything gets its lowest price in it. A round that pays would undercut the
// currency itself.
TEST(Balance, NoRoundOfBuyingAndSellingMakesMoney) {
    const std::vector<Exchange> all = exchanges();
    // Each currency gets its own run with fresh prices; the other two are then ordinary goods.
    for (const int currency : {ItemType::MONEY, ItemType::CASH, ItemType::BILL}) {
        const auto nameOf = [](const PriceRow& row) {
            return common::nameOf(row.attr) + " " + row.id.text();
        };
        const std::string itself = nameOf({Attr::ITEM, currency});
        std::map<std::string, double> prices{{itself, 1}};
        // Repeats until a whole pass lowers no price, because a cheaper material can make things
        // cheaper that were looked at before it.
        for (bool fell = true; fell;) {
            fell = false;
            for (const auto& [takes, gives] : all) {
                // The price of one unit of what is given: 10 units at 2 each that yield 4 cost 10
                // * 2 / 4 = 5. A material without a price yet counts as infinite, which postpones
                // the exchange to a later pass.
                double price = 0;
                for (const PriceRow& row : takes)
                    price +=
                        row.amount * prices.try_emplace(nameOf(row), HUGE_VAL).first->second / gives.amount;
                double& lowest = prices.try_emplace(nameOf(gives), HUGE_VAL).first->second;
                // The margin keeps rounding errors from passing as a fall. Paying 100 to get 110
                // back gives 0.909 and fails the test; an even trade gives 1 and is skipped.
                if (price >= lowest * 0.999) continue;
                ASSERT_NE(nameOf(gives), itself) << "is multiplied by way of " << nameOf(takes.front());
                lowest = price;
                fell = true;
            }
        }
    }
}

// Comparing the sets finds errors in both directions. With a highest level of 5, unlocks at 2, 3,
// 5 and 6 fail because of the missing 4 and the unreachable 6.
TEST(Balance, EveryLevelUnlocksSomethingAndNothingLiesBeyondTheHighest) {
    std::set<int> unlocking, levels;
    const auto collect = [&](const auto& types) {
        for (const auto& type : types)
            if (type.opened && type.lockBy && type.lockBy->minLevel) unlocking.insert(*type.lockBy->minLevel);
    };
    collect(data().cropTypeList);
    collect(data().decoTypeList);
    collect(data().petTypeList);
    collect(data().itemTypeList);
    for (int level = 2; level <= data().settings.maxLevel; ++level) levels.insert(level);
    EXPECT_EQ(unlocking, levels);
}

// Nobody waits ten minutes for a crop, and whoever comes twice a day must find it fresh. What is new after
// the beginner's protection also waits for those who come once a day.
TEST(Balance, ASlowCropKeepsUntilTheNextVisit) {
    constexpr int HOUR = 3600;
    const int protectedUpTo = data().settings.newbieAdvantage.at(0).N1;
    for (const CropType& crop : data().cropTypeList) {
        // A crop without a lock or a level counts as level 0. One that unlocks exactly at the last
        // protected level still belongs to the beginners, with 16 hours instead of 30.
        const bool isAdvanced = crop.lockBy && crop.lockBy->minLevel.value_or(0) > protectedUpTo;
        EXPECT_TRUE(crop.growDuration < 600 || crop.freshDuration >= (isAdvanced ? 30 : 16) * HOUR)
            << crop.name;
    }
}
