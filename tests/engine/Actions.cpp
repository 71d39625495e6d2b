/*
 * Tests actions by moving time by hand: each test has its own headless engine with one node, runs
 * actions on the node and calls frames, so the real clock plays no part. At the default step 64
 * frames are one second, which is how the frame counts below are to be read.
 */
#include "engine/Action.h"
#include "engine/Engine.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace action;

namespace {

// A node on a stage of its own.
struct Actions : testing::Test {
    // Must stand before the node, which is added to this engine's stage as the fixture is built.
    Engine engine{{.headless = true}};
    NodePtr node = engine.root().add(make<Node>());

    void frames(int count, double seconds = 1 / 64.) { // a power of two: sums are exact
        for (int i = 0; i < count; ++i) engine.frame(seconds);
    }
};

}

TEST_F(Actions, EasingsBendTime) {
    // Hands the bent time to f for a quarter of a second. Four frames of 0.0625 then show it at
    // 1/4, 1/2, 3/4 and the end.
    const auto base = [](std::function<void(float)> f) { return follow(std::move(f), 0.25f); };
    struct Case {
        const char* name;
        std::function<Action(Action)> ease;
        float quarter, half, threeQuarters;
    };
    // "in" raises time to its rate: 0.25 squared is 0.0625, and doing it twice gives 0.0039. "out"
    // takes the root, so 0.25 becomes 0.5. A rate of 0 leaves time as it is. Elastic curves may
    // leave the range from 0 to 1. Steps go to the nearest: 0.25 * 3 is 0.75, so one third.
    const Case cases[] = {
        {"in", [](Action a) { return easeIn(a, 2); }, 0.0625f, 0.25f, 0.5625f},
        {"in, 0.4", [](Action a) { return easeIn(a, 0.4f); }, 0.574349f, 0.757858f, 0.891301f},
        {"in, rate 0", [](Action a) { return easeIn(a, 0); }, 0.25f, 0.5f, 0.75f},
        {"out", [](Action a) { return easeOut(a, 2); }, 0.5f, 0.707107f, 0.866025f},
        {"in out", [](Action a) { return easeInOut(a, 2); }, 0.125f, 0.5f, 0.875f},
        {"exponential", [](Action a) { return easeExponentialIn(a); }, 0.005524f, 0.03125f, 0.176777f},
        {"bounce out", [](Action a) { return easeBounceOut(a); }, 0.472656f, 0.765625f, 0.972656f},
        {"bounce in", [](Action a) { return easeBounceIn(a); }, 0.027344f, 0.234375f, 0.527344f},
        {"bounce in out", [](Action a) { return easeBounceInOut(a); }, 0.117188f, 0.5f, 0.882813f},
        {"elastic out", [](Action a) { return easeElasticOut(a, 0.3f); }, 0.911612f, 1.015625f, 1.005524f},
        {"elastic in", [](Action a) { return easeElasticIn(a, 0.3f); }, -0.005524f, -0.015625f, 0.088388f},
        {"elastic in out", [](Action a) { return easeElasticInOut(a, 1); }, -0.015625f, 0.5f, 1.015625f},
        {"in three steps", [](Action a) { return inSteps(a, 3); }, 0.333333f, 0.666667f, 0.666667f},
        {"twice", [](Action a) { return easeIn(easeIn(a, 2), 2); }, 0.003906f, 0.0625f, 0.316406f},
    };
    for (const Case& c : cases) {
        std::vector<float> seen;
        node->run(c.ease(base([&](float u) { seen.push_back(u); })));
        frames(4, 0.0625);
        ASSERT_EQ(seen.size(), 4u) << c.name;
        EXPECT_NEAR(seen[0], c.quarter, 1e-4) << c.name;
        EXPECT_NEAR(seen[1], c.half, 1e-4) << c.name;
        EXPECT_NEAR(seen[2], c.threeQuarters, 1e-4) << c.name;
        // Compared exactly, unlike the others: an easing must end at 1 itself, or its action would
        // stop short of the goal.
        EXPECT_EQ(seen[3], 1) << c.name;
    }
}

TEST_F(Actions, EndWhereTheyLead) {
    struct Case {
        const char* name;
        Action action;
        // The defaults are the state every case starts from, so a case names just what its action
        // changes.
        Point position{10, 20};
        float rotation = 350, scaleX = 2;
        int opacity = 100;
    };
    const Case cases[] = {
        {"moveTo", moveTo({50, 60}, 1), {50, 60}},
        {"moveBy", moveBy({5, -5}, 1), {15, 15}},
        {"bezierTo", bezierTo({0, 99}, {99, 0}, {30, 30}, 1), {30, 30}},
        {"rotateTo", rotateTo(10, 1), {10, 20}, 10},
        {"rotateBy", rotateBy(-90, 1), {10, 20}, 260},
        {"scaleTo", scaleTo(3, 1, 1), {10, 20}, 350, 3},
        {"scaleBy", scaleBy(0.5f, 1, 1), {10, 20}, 350, 1},
        {"fadeIn", fadeIn(1), {10, 20}, 350, 2, 255},
        {"fadeOut", fadeOut(1), {10, 20}, 350, 2, 0},
        {"at once", moveTo({1, 2}, 0), {1, 2}},
    };
    for (const Case& c : cases) {
        // All cases share one node, so each has to undo what the one before it did.
        node->setPosition({10, 20});
        node->setRotation(350);
        node->setScale(2, 1);
        node->setOpacity(100);
        node->run(c.action);
        // One second and two frames more, so that the action has surely ended.
        frames(66);
        EXPECT_FALSE(node->running()) << c.name;
        EXPECT_NEAR((node->position() - c.position).length(), 0, 1e-3) << c.name;
        EXPECT_NEAR(node->rotation(), c.rotation, 1e-3) << c.name;
        EXPECT_FLOAT_EQ(node->scaleX(), c.scaleX) << c.name;
        EXPECT_EQ(node->opacity(), c.opacity) << c.name;
    }
}

// From 350 to 10 it is 20 degrees forward or 340 back. Halfway along the shorter way is 360, which
// the node gives as 0.
TEST_F(Actions, RotateTheShorterWay) {
    node->setRotation(350);
    node->run(rotateTo(10, 1));
    frames(32);
    EXPECT_NEAR(node->rotation(), 0, 1e-3);
}

TEST_F(Actions, KeepExactTimeThroughLists) {
    std::vector<double> ends;
    const auto note = callback([&] { ends.push_back(engine.time()); });
    // 0.1 is no whole number of frames. If each delay began only with a new frame it would take 7
    // of them, and 30 delays 3.28 seconds instead of 3. The time left over must pass to the next
    // one.
    node->run(sequence({repeatAction(delay(0.1f), 30), note}));
    // An empty Action ends its list. So spawn lasts 2 seconds and not 9, the delay makes it 3, and
    // the last note is never reached: two ends in all, one from each list.
    node->run(sequence({spawn({delay(1), delay(2), Action(), delay(9)}), delay(1), note, Action(), note}));
    frames(200);
    ASSERT_EQ(ends.size(), 2u);
    EXPECT_NEAR(ends[0], 3, 0.02);
    EXPECT_NEAR(ends[1], 3, 0.02);
}

TEST_F(Actions, RepeatAtMostOnceAFrame) {
    int short1 = 0, long1 = 0;
    // About three rounds of 0.005 would fit into a frame, but a repeat starts just one of them, so
    // 64 frames give 64.
    node->run(repeatAction(sequence({delay(0.005f), callback([&] { ++short1; })})));
    node->run(repeatAction(sequence({delay(0.25f), callback([&] { ++long1; })})));
    frames(64);
    EXPECT_EQ(short1, 64);
    EXPECT_EQ(long1, 4);
}

TEST_F(Actions, AddWaysAndObeyTheLaterGoal) {
    node->run(moveBy({10, 0}, 1));
    node->run(moveBy({0, 10}, 1));
    frames(64);
    EXPECT_NEAR((node->position() - Point{10, 10}).length(), 0, 1e-3);

    // Would run for 2 seconds. The newer goal takes its place for good, while the moveBy adds its
    // 7 on top.
    node->run(moveTo({500, 500}, 2));
    frames(8);
    node->run(moveTo({0, 0}, 0.5f)); // ends sooner, and the older one doesn't come back
    node->run(moveBy({7, 0}, 0.5f));
    // Over three seconds, long enough for the older goal to show if it were still at work.
    frames(200);
    EXPECT_NEAR((node->position() - Point{7, 0}).length(), 0, 1e-3);
}

TEST_F(Actions, SurviveWhatCallbacksDo) {
    int late = 0;
    const Action after = callback([&] { ++late; });
    const auto other = engine.root().add(make<Node>());
    std::weak_ptr<Node> gone = node;
    // The callback takes its own node off the stage and drops the fixture's pointer while the
    // node's list is running. The rest of that list must not run, and neither must the action just
    // given to the other node, which has left the stage too.
    node->run(sequence({callback([&] {
                            other->run(after); // begins with the next frame
                            engine.root().removeAllChildren();
                            node.reset();
                        }),
                        after}));
    frames(3);
    EXPECT_TRUE(gone.expired());
    EXPECT_EQ(late, 0);

    const auto third = engine.root().add(make<Node>());
    // Counts 1 for the error, and the next step of the list adds another.
    engine.onError = [&](const std::string& what) { late += what == "broken"; };
    third->run(sequence({callback([] { throw std::runtime_error("broken"); }), after}));
    frames(1);
    EXPECT_EQ(late, 2) << "an error ends its callback, not the list";
}

TEST_F(Actions, RestOffTheStageAndStopByTag) {
    int calls = 0;
    const Action count = repeatAction(callback([&] { ++calls; }));
    // One action can run twice at a time: each run counts for itself, so the first frame makes 2
    // calls.
    node->run(count, 5);
    node->run(count, 5);
    frames(1);
    const NodePtr kept = node->detach();
    // Off the stage the runs rest but aren't lost; back on it, the one that wasn't stopped goes
    // on.
    frames(3);
    EXPECT_EQ(calls, 2);
    engine.root().add(kept);
    node->stopTagged(5); // one of the two
    frames(1);
    EXPECT_EQ(calls, 3);

    const NodePtr child = kept->add(make<Node>());
    kept->detach();
    kept->onEnter = [&] { kept->detach(); };
    engine.root().add(kept);
    EXPECT_FALSE(child->onStage()) << "a parent that leaves as it enters takes its children along";
}
