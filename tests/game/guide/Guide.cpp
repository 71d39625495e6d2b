#include "Play.h"
#include "engine/Node.h"
#include "game/model/OwnerQuestInfoProxy.h"
#include "game/ui/GameSceneMediator.h"

using namespace game;

namespace {

engine::Node* pointerIn(Play& play) {
    engine::Node* scene = play.use<GameSceneMediator>().menuLayer.get();
    while (scene->parent()) scene = scene->parent();
    engine::Node* pointer = scene->findChild("guidePointer");
    return pointer && pointer->shown() ? pointer : nullptr;
}

}

TEST(Guide, WhoeverFollowsTheArrowGetsThroughTheFirstFourQuests) {
    Play play("{}", Play::WITH_QUESTS);
    const auto& quests = play.use<OwnerQuestInfoProxy>();
    int n = 0;
    for (int i = 0; i < 2000 && !quests.isCompleteQuest(1006); ++i) {
        play.wait(0.2);
        if (const engine::Node* pointer = pointerIn(play)) {
            if (getenv("SHOTS")) play.driver.shot("/tmp/qs/g" + std::to_string(100 + n++) + ".png");
            // A little beyond its tip.
            const engine::Point tip = pointer->toWorld({pointer->size().width / 2, -4});
            play.driver.tap(tip);
            play.wait(1.3);
        } else if (play.driver.sees("QuestWindow/CompleteQuestWindow") ||
                   (play.driver.sees("QuestWindow/NewMainQuestAdded") && !quests.isDoingQuest(1004))) {
            play.run("wait 1", "tap QuestWindow/FW_QuestWinodw_OK_btn");
        } else if (play.driver.sees("LevelupWindowUI") || play.driver.sees("EffectPopup")) {
            play.run("farm");
        }
    }
    ASSERT_TRUE(quests.isCompleteQuest(1006)) << play.driver.dump();
    play.run("farm");
    for (int i = 0; i < 20; ++i) {
        play.wait(0.5);
        EXPECT_EQ(pointerIn(play), nullptr);
    }
}
