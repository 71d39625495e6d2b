/*
 * Buys things with too little money, room or level, tries coupons, and looks at the trade ships. A
 * refusal may come as an error, as a flag or as a code, depending on the endpoint. The clock moves
 * only in the coupon test, where the wait is the point.
 */
#include "Player.h"

using Shop = ServerTest;

TEST_F(Shop, RefusesWhatCannotBeHadAndTakesNothing) {
    player.begin(
        R"({"level": 5, "user": {"itemInventorySlotNum": 0}, "decos": [{"decoTypeId": 3, "x": 1, "y": 1}],
                     "items": [[6, 1000], [8, 0]]})");
    // The cases share one farm with 1000 gold, no candy and no slots. In the second, 42949673
    // pieces at 100 cost 4294967300, which is 2^32 + 4: cut to 32 bits, the sum would be 4 and the
    // purchase would pass.
    const struct {
        const char* endpoint;
        Player::Parameters parameters;
        const char* error;
    } cases[] = {
        {"buyItem.php", {{"itemTypeId", "2"}, {"amount", "-1"}}, "argument"},
        {"buyItem.php", {{"itemTypeId", "2"}, {"amount", "42949673"}}, "not enough money"}, // 4 in 32 bits
        {"buyItem.php", {{"itemTypeId", "8"}, {"amount", "1"}}, "argument"},
        {"buyItem.php", {{"itemTypeId", "201"}, {"amount", "1"}}, "no inventory capacity"},
        {"buyPet.php", {{"petTypeId", "81"}, {"name", "a"}}, "cannot buy pet type"}, // locked
        {"buyPet.php", {{"petTypeId", "10001"}, {"name", "a"}}, "not enough cash"},
        {"buyGold.php", {{"goldInfoId", "1"}}, "not enough cash"},
        {"buyGold.php", {{"goldInfoId", "99"}}, "cannot find goldTypeInfo"},
        {"buyStockSlot.php", {}, "not enough cash"},
    };
    // Taken by value, as the user id is added to the parameters. It goes last, so the message
    // shows what is special to the case; where there is nothing else, the id itself is entry 0.
    for (auto [endpoint, parameters, error] : cases) {
        parameters.emplace_back("userId", player.userId);
        EXPECT_EQ(errorOf(player.ask(endpoint, parameters)), error)
            << endpoint << " " << parameters[0].second;
    }
    const json badName =
        player.get("buyPet.php", {{"userId", player.userId}, {"petTypeId", "1"}, {"name", "ばか"}});
    EXPECT_EQ(badName["isAvailableName"], false);
    EXPECT_FALSE(badName.contains("updatedPets"));
    EXPECT_EQ(total(player.login(), 6), 1000);
}

TEST_F(Shop, GuessingCouponsIsSlowedDown) {
    player.begin();
    // An answer without a code counts as 0, like a success.
    const auto codeOf = [&](const char* coupon) {
        return player.ask("useCoupon.php", {{"userId", player.userId}, {"couponNo", coupon}})
            .value("code", 0);
    };
    for (int i = 0; i < 5; ++i) EXPECT_EQ(codeOf("GUESS"), -1);
    // The coupon is a good one, as the last line shows, but after five wrong guesses even it has
    // to wait.
    EXPECT_EQ(codeOf("WELCOME"), -5);
    clock.advance(61);
    EXPECT_EQ(codeOf("WELCOME"), 0);
}

TEST_F(Shop, EachTradeShipBringsOtherBreedsThanTheLast) {
    player.begin(R"({"level": 20, "items": [[8, 1000]]})");
    std::set<int> last;
    // Each request brings the next ship, though the clock stands still.
    for (int ship = 0; ship < 4; ++ship) {
        std::set<int> breeds;
        const json answer = player.get("getTradeLimitPet.php", {{"userId", player.userId}});
        for (const json& offered : answer["updatedTradingPetList"])
            breeds.insert(offered["petId"].get<int>());
        EXPECT_EQ(breeds.size(), 4u);
        // Compares with the ship just before and no other, so a breed may return on the one after.
        // The first ship has nothing to differ from.
        for (const int breed : breeds) EXPECT_FALSE(last.contains(breed)) << breed;
        last = breeds;
    }
}
