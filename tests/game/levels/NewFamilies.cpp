/*
 * Raises the player's level step by step and collects the names from the popups that introduce new
 * sheep families.
 */
#include "Play.h"
#include "game/features/levels/SheepUnLockPopupMediator.h"
#include "game/model/player/OwnerInfoProxy.h"

#include <set>

using namespace game;

TEST(NewFamilies, EachIsIntroducedOnceAndNoneThatWasKnownAtTheStart) {
    Play play(R"({"level": 3})");
    const auto introducedAtLevel = [&](int level) {
        play.use<OwnerInfoProxy>().update(
            *game::Answer::decode(R"({"level": )" + std::to_string(level) + "}"));
        play.wait(0.1);
        std::set<std::string> names;
        // Reads and closes one popup after another until none opens any more, as one rise in level
        // can introduce several families.
        for (auto& popup = play.use<SheepUnLockPopupMediator>(); popup.isOpen();) {
            names.emplace(popup.layout().getComponent("SheepUnLockWindow_class_txt")->text());
            play.run("wait 2", "tap SheepUnLockWindow/SheepUnLockWindow_btn1", "wait 0.1");
        }
        return names;
    };
    using Names = std::set<std::string>;
    EXPECT_EQ(introducedAtLevel(3), Names());
    // Going from 3 straight to 7 must bring up everything in between, here two families.
    EXPECT_EQ(introducedAtLevel(7), Names({"ほのお", "こあくま"}));
    EXPECT_EQ(introducedAtLevel(8), Names({"てんし"}));
    EXPECT_EQ(introducedAtLevel(8), Names());
}
