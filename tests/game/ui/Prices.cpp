/*
 * Checks prices against what the player of a Play owns, and looks at the three ways a shortage
 * comes out: as the returned value, as an offer of candy or as a message box. The amounts are read
 * first, so that the cases can ask for just enough or for a known number too many.
 */
#include "game/ui/Prices.h"

#include "Play.h"
#include "game/model/player/ItemListProxy.h"
#include "game/ui/MessageBox.h"

using namespace game;
using common::Attr;

TEST(Prices, TheFirstShortRowIsOfferedOrReported) {
    using namespace common::ItemType;
    Play play;
    auto& prices = play.use<Prices>();
    const auto gold = static_cast<int>(play.use<ItemListProxy>().getItemNum(MONEY));
    const auto candy = static_cast<int>(play.use<ItemListProxy>().getItemNum(CASH));
    // The third row of the first case asks for more than there is, but is no ITEM and so isn't
    // counted against the items. In the second case the count doubles the price: both rows are
    // short, and the first is reported, with gold * 2 - gold missing. A shortage of candy goes to
    // the offer instead of the message box.
    const struct {
        Prices::Price price;
        int count;
        Id lacking;
        int missing;
    } CASES[] = {
        {{{Attr::ITEM, MONEY, gold}, {Attr::ITEM, CASH, candy}, {Attr::DECO, MONEY, gold + 1}}, 1, {}, 0},
        {{{Attr::ITEM, MONEY, gold}, {Attr::ITEM, CASH, candy}}, 2, MONEY, gold},
        {{{Attr::ITEM, MONEY, 1}, {Attr::ITEM, CASH, candy + 3}}, 1, CASH, 3},
        {{{Attr::ITEM, 987654, 2}}, 1, 987654, 2},
    };
    for (const auto& each : CASES) {
        int64_t offered = 0;
        prices.setCandyOffer([&](std::optional<int64_t> missing) { offered = *missing; });
        // The box of the round before would otherwise still be open and pass for one of this
        // round.
        play.use<MessageBox>().hide();
        const auto shortage = prices.checkCanBuyItem(each.price, each.count).value_or(Prices::Shortage{});
        EXPECT_EQ(shortage.itemTypeId, each.lacking);
        EXPECT_EQ(shortage.missing, each.missing);
        EXPECT_EQ(offered, each.lacking == CASH ? each.missing : 0);
        EXPECT_EQ(play.use<MessageBox>().isVisible(), each.missing > 0 && each.lacking != CASH);
    }
}
