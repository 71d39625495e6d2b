/*
 * Checks that a treasure's sign stays away from beginners, appears at a higher level and pays when
 * tapped. The answer to the tap is made up here, so the sum doesn't depend on the server's luck.
 */
#include "Play.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/model/ItemListProxy.h"

using namespace game;

TEST(Treasure, ATapOnItsSignBringsItIn) {
    Play play;
    play.app.network().answerBy(
        play.app.installation().getApiBaseURL() + "touchDeco.php", [](const Lanholm::HttpRequest&) {
            return Lanholm::HttpAnswer{
                .body =
                    R"({"state": "ok", "updatedItems": [{"itemTypeId": 6, "num": 1030, "lastAddedNum": 30}]})",
                .status = 200};
        });
    play.clock.advance(30'000);
    play.wait(60);
    EXPECT_FALSE(play.driver.sees("signPimBtn")) << "beginners find none";

    // Raises the level in the game alone, by an answer the server never sent.
    play.use<DispatchResponseCmd>().run(*Answer::decode(R"({"user": {"level": 5}})"));
    play.driver.until("signPimBtn");
    play.driver.tap("signPimBtn");
    EXPECT_FALSE(play.driver.sees("signPimBtn"));
    // The 1000 of a new player and the 30 from the answer above.
    play.until([&] { return play.use<ItemListProxy>().getItemNum(common::ItemType::MONEY) == 1030; });
}
