/*
 * Checks that the screen follows the input mode. The modes are set through InputModeProxy or by
 * taps on the HUD, and the result is read back from MainUI, EditModeProxy and ViewModeProxy.
 * Leaving by an exit button has to bring back the "default" state.
 */
#include "Play.h"
#include "engine/Label.h"
#include "game/farm/FarmViews.h"
#include "game/hud/MainUI.h"
#include "game/model/screen/InputModeProxy.h"

#include <set>

using namespace game;
using enum InputModeProxy::Mode;

TEST(ModeBanner, EachModeHasItsOwnPromptAtTheTopAndAWayOut) {
    Play play;
    auto& hud = play.use<MainUI>();
    // The empty text is in the set from the start, so a missing prompt fails in the same way as
    // one that another mode has already used.
    std::set<std::string> prompts{""};
    for (const auto mode :
         {EDIT_MODE, HARVEST_TARGET_SELECT, PLANTING_FROM_SHOP, CLEAN_TARGET_SELECT, MAKE_SLOT,
          DECO_BUY_POSITION_SELECT, DECO_MOVE_POSITION_SELECT, USE_ITEM_SELECT}) {
        SCOPED_TRACE(InputModeProxy::getUIStateFromMode(mode));
        play.use<InputModeProxy>().update(mode); // straight from the one before
        play.wait(1);
        EXPECT_TRUE(prompts.emplace(hud.getComponent<engine::Label>("Temp_Label")->text()).second);
        // Heights count from the bottom: on a screen 320 high the banner belongs at 296.
        EXPECT_NEAR(hud.getComponent("TempLabel_BG")->position().y, hud.root()->size().height - 24, 0.1);
    }
    play.run("tap MainUI/fwQVN_exitEditMode_btn2");
    EXPECT_EQ(hud.currentState(), "default");
}

TEST(EditMode, TurningToTheFloorEndsTheFlatView) {
    Play play;
    play.use<InputModeProxy>().update(EDIT_MODE);
    play.run("tap MainUI/flatMode_btn");
    EXPECT_TRUE(play.use<ViewModeProxy>().isFlatMode());
    // Each of the two buttons carries the name of the mode it leaves: decoMode_btn turns tile mode
    // on and then hides, and tileMode_btn turns it off.
    play.run("tap MainUI/decoMode_btn");
    EXPECT_TRUE(play.use<EditModeProxy>().isTileMode());
    EXPECT_FALSE(play.use<ViewModeProxy>().isFlatMode());
    EXPECT_FALSE(play.use<MainUI>().isVisible("decoMode_btn"));

    play.run("tap MainUI/tileMode_btn");
    EXPECT_FALSE(play.use<EditModeProxy>().isTileMode());
    play.run("tap MainUI/fwQVN_exitEditMode_btn");
    EXPECT_EQ(play.use<MainUI>().currentState(), "default");
}
