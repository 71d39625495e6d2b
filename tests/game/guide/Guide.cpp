/*
 * Plays the tutorial by obeying its arrow, and checks that the arrow's scrolling of the menu can't
 * mislead a finger. The first test looks for the pointer again and again, taps where it points or
 * drags the farm until it can, and closes the windows in between. The second holds a finger on the
 * menu past the moment when it would scroll.
 */
#include "Play.h"
#include "engine/Node.h"
#include "engine/Touch.h"
#include "game/hud/MainUI.h"
#include "game/hud/MainUIMediator.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/widgets/UIFlowScrollList.h"

using namespace game;

namespace {

// Climbs from the menu layer to the root of the scene, since the pointer may hang anywhere below
// it. A hidden pointer counts as none.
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
    // The limit turns a guide that is stuck into a failure with a dump of the screen instead of an
    // endless loop.
    for (int i = 0; i < 800 && !quests.isCompleteQuest(1006); ++i) {
        play.wait(0.2);
        if (const engine::Node* pointer = pointerIn(play)) {
            const engine::Point tip = pointer->toWorld({pointer->size().width / 2, -6}); // a little beyond it
            // Ends at the farm if the pointer hangs below it, otherwise at null. A drag moves the
            // farm alone, so other pointers are tapped where they are.
            const engine::Node* place = pointer->parent();
            while (place && place != &play.app.farm()) place = place->parent();
            constexpr engine::Point MIDDLE{240, 160}, FREE{240, 100};
            // A tip at (450, 160) is 210 from the middle, so the finger drags from (240, 100) to
            // (135, 100), half of the way; later rounds do the rest.
            if (place && (std::abs(tip.x - 240) > 180 || tip.y > 280)) // below menu or bar, or off the screen
                play.driver.drag(FREE, FREE + (MIDDLE - tip) / 2);
            else
                play.driver.tap(engine::Point{std::max(tip.x, 8.f), tip.y});
            play.wait(1.3);
        } else if (play.driver.sees("QuestWindow/CompleteQuestWindow") ||
                   (play.driver.sees("QuestWindow/FW_QuestWinodw_OK_btn") && !quests.isDoingQuest(1004))) {
            play.run("wait 1", "tap QuestWindow/FW_QuestWinodw_OK_btn");
        } else if (play.driver.sees("LevelupWindowUI") || play.driver.sees("EffectPopup")) {
            play.run("farm");
        }
    }
    ASSERT_TRUE(quests.isCompleteQuest(1006)) << play.driver.dump();
    play.run("farm", "wait 2");
    // Opening and refreshing the menu for ten seconds gives a finished guide the chance to come
    // back.
    for (int i = 0; i < 20; ++i) {
        play.use<MainUIMediator>().cmd_list_toggle(true);
        play.use<MainUIMediator>().refreshMenu();
        play.wait(0.5);
        EXPECT_EQ(pointerIn(play), nullptr);
    }
}

// While it leads to the first sowing, it scrolls the menu back to the quests every three seconds.
TEST(Guide, NoMenuEntrySlidesUnderAFinger) {
    Play play(R"({"level": 2, "questsDone": [1000]})", Play::WITH_QUESTS);
    play.run("farm", "wait 2");
    const auto& list = dynamic_cast<Lanholm::UIFlowScrollList&>(play.use<MainUI>().at("cmdlist"));
    auto& touches = play.engine.touches();
    const engine::Point entry = list.toWorld(engine::Point{30, 60});
    play.driver.drag(entry, entry + engine::Point{0, 200});
    const int scrolled = list.getScrollIndex();
    touches.down(entry);
    // Longer than the three seconds, so a scroll has fallen due while the finger is down.
    play.wait(4);
    EXPECT_EQ(list.getScrollIndex(), scrolled);
    touches.cancel();
    play.until([&] { return list.getScrollIndex() != scrolled; });
    EXPECT_TRUE(touches.ignores(entry)) << "a tap that was meant for what was there before";
}
