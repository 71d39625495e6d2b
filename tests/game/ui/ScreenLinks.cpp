/*
 * Follows links to windows and records in one string, in their order, the notice that closes
 * popups and the handler that runs. Links are tried on the player's own farm first and then on
 * another one.
 */
#include "game/ui/ScreenLinks.h"

#include "Play.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/ui/MessageBox.h"

using namespace game;

TEST(ScreenLinks, CloseWindowsAndOpenTheBestMatchAtHomeOnly) {
    Play play;
    auto& links = play.use<ScreenLinks>();
    std::string steps;
    const auto popups =
        play.game.notices().observe(ScreenLinks::CLOSE_SHOP_POPUPS, [&] { steps += "popups "; });
    for (const char* path : {"inventory", "inventory/item"})
        links.add(path, [&steps, path](const ScreenLink&) { steps += path; });

    const std::pair<const char*, const char*> cases[] = {
        {"ui://inventory/item/3", "popups inventory/item"},
        {"ui://inventory/other", "popups inventory"},
        {"ui://trade/4", "popups "},
        {"ui://market/1", ""},
        {"ui://", ""},
        {"inventory", ""},
    };
    for (const auto& [link, expected] : cases) {
        links.questGotoUrlParser(link);
        EXPECT_EQ(std::exchange(steps, ""), expected) << link;
    }

    common::FarmRecord elsewhere;
    elsewhere.userId = -1;
    play.use<CurrentFarmInfoProxy>().update(elsewhere);
    // On another farm even the popups stay, and the player gets a message instead.
    links.questGotoUrlParser("ui://inventory");
    EXPECT_EQ(steps, "");
    EXPECT_TRUE(play.use<MessageBox>().isVisible());
}
