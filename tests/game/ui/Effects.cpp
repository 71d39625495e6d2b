/*
 * Runs effects in a new Play for each test: wriggles are piled on one node until their callbacks
 * and its final scale can be counted and compared, and particle tables are parsed from text and
 * loaded from files.
 */
#include "Play.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/effects/EffectManager.h"
#include "game/ui/effects/ParticleManager.h"
#include "game/ui/effects/TableText.h"

TEST(Effects, EveryWriggleCallsBackOnceAndEndsAtRest) {
    Play play;
    const auto node = play.use<game::GameSceneMediator>().windowLayer->add(engine::make<engine::Layer>());
    // A scale other than 1 shows that overlapping wriggles go back to the node's own scale. One
    // that took the wriggling size for its rest would end elsewhere than at 0.8.
    node->setScale(0.8f);
    int called = 0;
    for (int tap = 0; tap < 7; ++tap) // one more than can run at a time
        play.use<game::EffectManager>().wriggleEffect(node, {.times = 2, .pause = 0.1f}, [&] { ++called; });
    play.wait(2);
    EXPECT_EQ(called, 7);
    EXPECT_FLOAT_EQ(node->scaleX(), 0.8f);
    EXPECT_FLOAT_EQ(node->scaleY(), 0.8f);
}

TEST(Effects, ParticlesAreReadFromTables) {
    const game::TableText table(R"(return {
-- Table: {1}
{
   "snow",
   ["gravity"]={2},
},
-- Table: {2}
{
   ["x"]=0,
   ["y"]=-10,
},
})");
    // A value without a key is found under "1", and {2} is a reference that mapIn follows to the
    // second table.
    EXPECT_EQ(std::get<std::string>(table.root().at("1")), "snow");
    EXPECT_EQ(std::get<float>(table.mapIn(table.root(), "gravity")->at("y")), -10);

    Play play;
    for (const char* file : {"effect/pinkDust", "effect/hotSource", "effect/battle/effect/missile"})
        EXPECT_TRUE(game::ParticleManager::createParticleFromTableFile(file)) << file;
}
