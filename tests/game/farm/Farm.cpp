/*
 * Checks how the farm's map behaves as modes, screens and farms change: where the view puts it,
 * who takes a tap, and what becomes of a selection, an object being placed or a long press. Most
 * tests set the input mode directly, let game time pass with wait or until, and then read the farm
 * or the proxies. Loading, zooming and signs take time, so a check made without that wait would
 * see the state before. Places on the map are tiles, which mapPoint or at turns into points.
 */
#include "Farmer.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/InputModeProxy.h"
#include "lanholm/farm/FarmGeometry.h"
#include "lanholm/pim/PimObject.h"

using namespace game;
using Mode = InputModeProxy;

TEST(Farm, IsBackWhereItWasWhenAScreenNoLongerCoversIt) {
    Play play;
    auto& mode = play.use<InputModeProxy>();
    const auto map = play.app.farm().getGameObjectLayer();
    const engine::Point home{40, 70};
    map->setPosition(home);
    const struct {
        Mode::Mode mode;
        bool isCovered;
    } steps[] = {
        {Mode::SHOP_PET_WINDOW, true}, {Mode::SHOP_DECO_WINDOW, true},    {Mode::DEFAULT, false},
        {Mode::HIDE_UI, false},        {Mode::OPTION_WINDOW, true},       {Mode::DEFAULT, false},
        {Mode::FRIEND_LIST, false},    {Mode::RETURN_HOME_LOADING, true}, {Mode::DEFAULT, false},
    };
    for (const auto& step : steps) {
        mode.update(step.mode);
        // A covered map is moved far outside the screen.
        EXPECT_EQ(map->position(), step.isCovered ? engine::Point(3000, 3000) : home) << "mode " << step.mode;
    }
}

TEST(Farm, IsSeenWholeByWhoeverComesToIt) {
    Play play;
    const auto& farm = play.app.farm();
    const auto comesTo = [&](int size) {
        play.until([&] { return !play.driver.sees("LoadingScreenUI"); });
        EXPECT_EQ(farm.getCitySize(), size);
        // The view position is the top corner of the farm, and each tile along both sides brings
        // the middle 12.5 lower. For a size of 10 at scale 1 it lies 125 below the corner.
        const float middle = farm.getGameViewPosition().y - 12.5f * size * farm.getGameViewScaleFactor();
        EXPECT_NEAR(middle, 146, 1);
        EXPECT_NEAR(farm.getGameViewPosition().x, 240, 1);
    };
    comesTo(10);
    play.driver.tap("MainUI/btn_UI_On"); // closes the menu
    // Moves the view away from where the game put it, so that coming home to this place differs
    // from a fresh start.
    play.driver.drag({240, 100}, {280, 120});
    const engine::Point home = farm.getGameViewPosition();
    play.use<LoadFriendDataCmd>().run(1);
    play.until([&] { return !play.driver.sees("LoadingScreenUI"); });
    EXPECT_EQ(farm.getCitySize(), 14);
    // The bigger farm is placed by its top corner, not by its middle as at the start.
    EXPECT_NEAR(farm.getGameViewPosition().y, 240, 1) << "its top corner";
    play.run("menu home");
    play.until([&] { return !play.driver.sees("LoadingScreenUI"); });
    EXPECT_LT((farm.getGameViewPosition() - home).length(), 1) << "seen as it was left";
    // Leaves a shifted view and a covering screen behind, neither of which may outlast the
    // restart.
    farm.getGameObjectLayer()->setPosition({40, 70});
    play.use<InputModeProxy>().update(Mode::OPTION_WINDOW);
    play.app.restartGame("main");
    play.wait(0.1);
    play.driver.command("farm");
    comesTo(10);
}

// Whatever lies behind it, and though bamboo stands before it.
TEST(Farm, WhatAsksForATapTakesIt) {
    const std::string house =
        R"({"pets": [], "fields": [{"x": 3, "y": 3, "state": "beared", "cropTypeId": 104}],
        "decos": [{"decoTypeId": 127, "x": 5, "y": 5, "state": "building", "passStateUpdatedAt": 99999},
                  {"decoTypeId": 39, "x": 7, "y": 7}]})";
    const struct {
        std::string plan;
        const char* sign;
        Mode::Mode mode;
        std::string taker;
    } CASES[] = {
        {house, "bulidCompletePim", Mode::DEFAULT, "1_1"},
        {house, "bulidCompletePim", Mode::EDIT_MODE, "2_0"}, // where it can't be opened
        {R"({"pets": [], "fields": [{"x": 3, "y": 3}], "decos": [{"decoTypeId": 39, "x": 5, "y": 5}]})",
         "fieldWishPim", Mode::DEFAULT, "2_0"},
        {R"({"level": 5, "pets": [], "fields": [{"x": 1, "y": 1}],
             "decos": [{"decoTypeId": 52, "x": 3, "y": 3, "passTouchedAt": 30000}]})",
         "signPimBtn", Mode::DEFAULT, "signPimBtn"},
        {R"({"level": 10, "pets": [], "wolf": {}})", "wolf", Mode::DEFAULT, "wolf"},
    };
    for (const auto& row : CASES) {
        SCOPED_TRACE(row.sign);
        Play play(row.plan);
        // The signs come up only some time after the farm has loaded, so the mode is changed once
        // the sign is there.
        play.until([&] { return play.app.farm().findChild(row.sign); });
        play.use<InputModeProxy>().update(row.mode);
        play.wait(1);
        const engine::Node& sign = *play.app.farm().findChild(row.sign);
        const auto* moving = dynamic_cast<const Lanholm::PimObject*>(&sign);
        const auto [corner, size] = moving ? moving->getBoundary() : Lanholm::PimObject::Boundary();
        // The boundary counts y downwards and node points count it upwards, so the sign is turned
        // over. With a corner at (-10, 20) and a size of 20 by 30, the middle is (0, -35).
        const engine::Point middle{corner.x + size.width / 2, -corner.y - size.height / 2};
        const engine::Point at = sign.toWorld(moving ? middle : sign.box().center());
        // Asks who would get a touch at this point without making one, so nothing opens or
        // changes.
        const auto taker = play.engine.touches().takerAt(at);
        // When the farm itself takes the touch, it tells which object is meant; any other taker is
        // known by its own id.
        EXPECT_EQ(taker.get() == &play.app.farm() ? play.app.farm().getTapTextAt(at) : taker->id(),
                  row.taker);
    }
}

TEST(Farm, ANewZoomEndsTheOneBeforeAndKeepsTheMiddle) {
    Play play;
    auto& zoom = play.use<ZoomLayerControl>();
    std::string ended;
    zoom.controlViewScale(1.4f, 0.4f, [&] { ended += "1"; });
    play.wait(0.2);
    // Halfway through the first zoom, which takes 0.4. This is the middle that the second zoom has
    // to keep.
    const engine::Point middle = zoom.getViewCenter();
    zoom.controlViewScale(0.5f, 0.4f, [&] { ended += "2"; });
    // The first zoom's callback has run within the second call, before any time has passed. The
    // later "12" shows that it doesn't run again when its time would have been up.
    EXPECT_EQ(ended, "1");
    play.wait(1);
    EXPECT_EQ(ended, "12");
    EXPECT_FLOAT_EQ(zoom.getViewScale(), 0.5f);
    EXPECT_NEAR(zoom.getViewCenter().x, middle.x, 0.01);
    EXPECT_NEAR(zoom.getViewCenter().y, middle.y, 0.01);
}

TEST(Farm, ACutSceneShowsTheWholeFarmAndLittleElse) {
    Play play;
    auto& farm = play.app.farm();
    const engine::Rect screen = engine::Engine::get().visible();
    for (const int size : {10, 16, 30}) {
        SCOPED_TRACE(size);
        farm.setCitySize(size);
        farm.getGameObjectLayer()->setPosition({-900, 400}); // wherever the player was
        play.use<ZoomLayerControl>().showWholeFarm();
        play.wait(1);
        // Turns a tile corner into a screen point. The farm is read at each call, so the result is
        // that of the view after the zoom.
        const auto corner = [&](int x, int y) {
            return farm.getGameViewPosition() +
                   Lanholm::mapPoint(float(x), float(y)) * farm.getGameViewScaleFactor();
        };
        for (const engine::Point at : {corner(0, 0), corner(size, 0), corner(size, size), corner(0, size)})
            EXPECT_TRUE(screen.contains(at));
        // All four corners would also be in sight on a tiny farm, so its width from the left to
        // the right corner must fill more than half the screen.
        EXPECT_GT(corner(0, size).x - corner(size, 0).x, screen.size.width / 2);
    }
}

TEST(Farm, ASelectionIsFramedByItsOuterNotices) {
    Play play;
    auto& selection = play.use<SelectedObjectProxy>();
    std::string told;
    const auto note = [&](const Notice<>& notice, const char* letter) {
        // The letter is captured by value because the function's parameter is gone by the time a
        // notice comes, while told is shared by all four observers.
        return play.game.notices().observe(notice, [&told, letter] { told += letter; });
    };
    const auto observations =
        std::array{note(SelectedObjectProxy::SELECTEDBEGIN, "B"), note(SelectedObjectProxy::SELECTED, "S"),
                   note(SelectedObjectProxy::DESELECTED, "d"), note(SelectedObjectProxy::DESELECTEDEND, "e")};
    play.use<InputModeProxy>().update(Mode::EDIT_MODE);
    // Drops whatever the change of mode has told, so that only the selections below are counted.
    told.clear();
    selection.setSelectedObject(DecoKey{1001});
    selection.setSelectedObject(FieldKey{1001});
    // The second selection first ends the one before: "BS" for the deco, "de" for its end, and
    // "BS" for the field.
    EXPECT_EQ(told, "BSdeBS");
    play.use<InputModeProxy>().update(Mode::DEFAULT);
    EXPECT_EQ(told, "BSdeBSde");
    EXPECT_FALSE(selection.existSelectedObject());
    // The last selection can still be asked for after it has ended.
    EXPECT_EQ(selection.getPrevSelectedObject(), FarmObjectKey(FieldKey{1001}));
}

TEST(Farm, WhatIsBeingPlacedCanBeDraggedAndGoesWithItsMode) {
    Play play;
    const auto& farm = play.app.farm();
    common::DecoRecord deco;
    deco.decoTypeId = 41;
    deco.x = 4;
    deco.y = 7;
    play.use<InputModeProxy>().update(Mode::DECO_BUY_POSITION_SELECT, deco);
    // What is being placed stands on the farm under the key GHOST. Its position is read back
    // instead of being taken from the record, and the drag is measured from there.
    const auto placed = farm.getDecoPosition(Lanholm::GHOST);
    ASSERT_TRUE(placed);
    EXPECT_TRUE(farm.isPickUpObjectPlaceable());

    play.wait(0.1);
    const engine::Point screen{240, 160}; // the camera has gone to it
    // One tile along y is 25 to the right and 12.5 down on the map. Twice that, scaled as the view
    // is, moves the object two tiles, so only y grows by 2.
    play.driver.drag(screen, screen + engine::Point{25, -12.5f} * farm.getGameViewScaleFactor() * 2);
    EXPECT_EQ(farm.getDecoPosition(Lanholm::GHOST), Lanholm::TilePosition(placed->x, placed->y + 2));

    play.use<InputModeProxy>().update(Mode::DEFAULT);
    EXPECT_FALSE(farm.getDeco(Lanholm::GHOST));
}

TEST(Farm, ALongPressEndsWhenAStoryBeginsAndAChoiceWithTheFarm) {
    Farmer play(R"({"level": 20, "fields": [], "pets": [], "decos": [{"decoTypeId": 41, "x": 4, "y": 4}]})");
    play.engine.touches().down(play.at(4, 4));
    // Too short for a long press, which would turn on EDIT_MODE. The finger is still down when the
    // mode changes, and the second that follows would complete it.
    play.wait(0.3);
    play.use<InputModeProxy>().update(Mode::HIDE_UI);
    play.wait(1);
    EXPECT_EQ(play.mode(), Mode::HIDE_UI);
    // Ends the touch without a tap, so that nothing on the farm takes it.
    play.engine.touches().cancel();

    play.run("visit koharu", "wait 6");
    // The chosen object belongs to the visited farm, so the choice must not live on once login has
    // brought another.
    play.use<SelectedObjectProxy>().setSelectedObject(DecoKey{1});
    play.login();
    EXPECT_FALSE(play.use<SelectedObjectProxy>().existSelectedObject());
}

TEST(Farm, ABuildingThatIsReadyOpensWithATap) {
    Play play(R"({"decos": [{"decoTypeId": 1, "x": 1, "y": 7, "state": "building"}]})");
    auto& decos = play.use<CurrentDecoListProxy>();
    const Id id = 1;
    // The record is looked up at each call, so the checks see the state of that moment.
    const auto state = [&] { return decos.find(id)->state; };
    const auto tap = [&] { play.driver.command("tap object deco " + id.text()); };

    tap();
    play.wait(2);
    EXPECT_EQ(state(), common::DecoState::BUILDING);
    // The tap on an unfinished building has opened its card, which must be closed before the
    // building can be tapped again.
    play.run("tap DecoStateInfoPopupUI/touchedLayerForBackground");

    // The building time passes, but that alone changes nothing: the state turns to COMPLETE only
    // with the tap.
    play.driver.moveClock(60);
    play.wait(2);
    EXPECT_EQ(state(), common::DecoState::BUILDING);
    tap();
    play.wait(2);
    EXPECT_EQ(state(), common::DecoState::COMPLETE);
    EXPECT_FALSE(play.app.farm().getDecoBuildingSign(id));
}
