#include "Play.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/effects/EffectManager.h"

TEST(Effects, EveryWriggleCallsBackOnceAndEndsAtRest) {
    Play play;
    const auto node = play.use<game::GameSceneMediator>().windowLayer->add(engine::make<engine::Layer>());
    node->setScale(0.8f);
    int called = 0;
    for (int tap = 0; tap < 7; ++tap) // one more than can run at a time
        play.use<game::EffectManager>().wriggleEffect(node, {.times = 2, .pause = 0.1f}, [&] { ++called; });
    play.wait(2);
    EXPECT_EQ(called, 7);
    EXPECT_FLOAT_EQ(node->scaleX(), 0.8f);
    EXPECT_FLOAT_EQ(node->scaleY(), 0.8f);
}
