/*
 * Drives a small farm through its facade, on an engine without a window where time passes as a
 * test asks for frames. Touches go in at screen points, worked out from tiles by way of the view's
 * position and scale, and what the farm reports comes back through the shared script proxy into
 * one list of strings. Two further tests check the landscape around a farm and need no farm
 * themselves. Some changes take effect at once and others with the next frame or draw, so the
 * place of each engine call matters.
 */
#include "common/Log.h"
#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Pictures.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"
#include "lanholm/FarmScriptProxy.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/farm/FarmGeometry.h"
#include "lanholm/farm/Landscape.h"
#include "lanholm/farm/Looks.h"
#include "lanholm/pim/PimObject.h"

#include <gtest/gtest.h>

using namespace Lanholm;
using engine::Point;

namespace {

const PetKey SHEEP("7_1_3");

// A farm of 10 x 10 tiles, seen without art: what stands on it is as high as its tiles.
struct Farm : testing::Test {
    explicit Farm(const char* assets = "")
        : engine({.headless = true, .assets = assets, .seed = 1}) {
        common::setLogSink([](std::string_view) {});
        farm->setCitySize(10);
        // The proxy is shared by the whole process and this callback holds the fixture's address,
        // so the destructor must take it back before the next fixture comes. A notification with a
        // text is noted as that text, one without by its name; tile selections are left out.
        FarmScriptProxy::shared().setScriptNotificationCallback([this](const auto& name, const auto& value) {
            if (name == FarmScriptProxy::SELECT_FARM_TILE) return;
            const auto* text = std::get_if<std::string>(&value);
            told.push_back(text ? *text : name);
        });
        engine.frame(0.01);
    }
    ~Farm() override {
        FarmScriptProxy::shared().setScriptNotificationCallback(nullptr);
        common::setLogSink(nullptr);
    }

    Point onScreen(float tileX, float tileY) const {
        // Map points count from the farm's far corner, whose place on the screen is the view
        // position. Tile point (3, 3) lies 75 below that corner at scale 1, and 22.5 below it at
        // 0.3.
        return farm->getGameViewPosition() + mapPoint(tileX, tileY) * farm->getGameViewScaleFactor();
    }
    // Waits until a touch at this point counts again and clears the list after that, so what is
    // returned comes from this tap and not from the frames before it.
    std::vector<std::string> tap(Point at) {
        while (engine.touches().ignores(at)) engine.frame(0.1);
        told.clear();
        engine.touches().down(at);
        engine.touches().up(at);
        return told;
    }
    void drag(Point from, Point to) {
        engine.touches().down(from);
        engine.touches().move(from + (to - from) / 2);
        engine.touches().move(to);
        engine.touches().up(to);
    }
    void addHouse(DecoId id, int x, int y, int size = 1, DecoAttribute attribute = FARM_DECO_ATTRIBUTE_NONE) {
        farm->addDeco({id, 1, size, size, TilePosition(x, y), false, attribute});
    }

    // Must stand before the farm, whose initialiser adds it to this engine's root.
    engine::Engine engine;
    std::shared_ptr<FarmFacade> farm =
        engine.root().add(engine::make<FarmFacade>(Looks("deco 2 swing.pim", "")));
    std::vector<std::string> told;
};

struct FarmWithArt : Farm {
    FarmWithArt()
        : Farm("assets") {}
};

using Told = std::vector<std::string>;

void expectNear(Point a, Point b) { EXPECT_LT((a - b).length(), 0.01f) << a.x << ", " << a.y; }

}

TEST_F(Farm, TilesMapAndScreenFitTogether) {
    // Going down by 25 crosses one tile in both directions, going left raises x and going right
    // raises y. So {-30, -12.5} is 1.1 in x and -0.1 in y, which is tile (1, -1): fractions round
    // down below zero too, or places just outside would count as row 0.
    const struct {
        Point onMap;
        TilePosition tile;
    } CASES[] = {
        {{0, -1}, {0, 0}},    {{0, -24}, {0, 0}},  {{0, -26}, {1, 1}},    {{-30, -12.5f}, {1, -1}},
        {{-26, -26}, {1, 0}}, {{26, -26}, {0, 1}}, {{249, -125}, {0, 9}}, {{-249, -125}, {9, 0}},
        {{0, -249}, {9, 9}},  {{0, 1}, {-1, -1}},
    };
    for (const auto& [onMap, tile] : CASES) {
        EXPECT_EQ(tileAt(onMap), tile) << onMap.x << ", " << onMap.y;
        EXPECT_EQ(farm->getTilePosition(onMap + Point{250, 250}), tile);
    }
    EXPECT_EQ(TilePosition(2.9, -0.1), TilePosition(2, -1));
    farm->getGameZoomLayer()->setScale(1.2f);
    // Puts map point {30, -80} at {240, 160}. The far corner is at {250, 250} in this layer and
    // the scale applies to everything in it, so the target is divided by 1.2 before the other two
    // are taken off.
    farm->getGameObjectLayer()->setPosition(Point{240, 160} / 1.2f - Point{250, 250} - Point{30, -80});
    expectNear(farm->getGameViewPosition() + Point{30, -80} * farm->getGameViewScaleFactor(), {240, 160});
}

// Lower on the screen is in front, measured in the middle of what covers several tiles.
TEST_F(Farm, DrawsFromTheBackToTheFront) {
    const auto order = [&] {
        engine.draw();
        std::string names;
        for (const auto& node : farm->getDeco(1)->parent()->children()) names += node->id();
        return names;
    };
    addHouse(1, 2, 2, 3);
    // Depth grows with the sum of both tile coordinates. The house's 3 x 3 tiles have their middle
    // at (3.5, 3.5), which gives 7; the field's 2 x 2 have it at (6, 2), which gives 8. The sheep
    // has 6 at first and is drawn before both, then 7.6 and comes between them. Moved to the far
    // corner, the field has 2.
    farm->addSlot(1, {5, 1}, FIELD_GOLD);
    farm->addPet(SHEEP, 1);
    farm->setAllPetNormalAIUpdateEnable(false);
    farm->getDeco(1)->setId("H");
    farm->getSlot(1)->setId("F");
    farm->getPet(SHEEP)->setId("s");
    const auto effect = engine::make<engine::Node>(engine::Node::Placing::ORIGIN);
    effect->setId("e"); // a node of the game's own, among the objects
    effect->setPosition(mapPoint(9.5f, 9.5f));
    farm->getPet(SHEEP)->setPosition(mapPoint(3, 3));
    farm->getDeco(1)->parent()->add(effect);
    EXPECT_EQ(order(), "sHFe"); // the sheep is behind the middle of house and field
    farm->setPetPosition(SHEEP, mapPoint(3.8f, 3.8f));
    EXPECT_EQ(order(), "HsFe");
    farm->setPlantPosition(1, {0, 0});
    EXPECT_EQ(order(), "FHse");
    farm->getDeco(1)->setZ(1);
    EXPECT_EQ(order(), "FseH");
}

TEST_F(FarmWithArt, ARiderSwingsInFrontOfItsRideAndTurnsWithIt) {
    farm->addDeco({1, 2, 2, 2, TilePosition(2, 2), false, FARM_DECO_ATTRIBUTE_NONE});
    farm->addPet(SHEEP, 1);
    farm->setPetPosition(SHEEP, mapPoint(6, 4));
    const auto ride = farm->getDeco(1), sheep = farm->getPet(SHEEP);
    farm->petMoveToTarget(SHEEP, ride);
    // Five seconds for the walk to the ride; the four after them are enough to see it swing to
    // both sides.
    for (int frame = 0; frame < 100; ++frame) engine.frame(0.05);
    float left = 0, right = 0;
    for (int frame = 0; frame < 80; ++frame) {
        engine.frame(0.05);
        const Point seat = sheep->position() - ride->position();
        EXPECT_NEAR(seat.y, -14, 2);
        left = std::min(left, seat.x);
        right = std::max(right, seat.x);
    }
    EXPECT_LT(left, -5);
    EXPECT_GT(right, 5);
    for (const bool turned : {false, true}) {
        farm->setDecoRotate(1, turned);
        engine.frame(0.05);
        engine.draw();
        EXPECT_EQ(ride->parent()->children().back(), sheep);
        EXPECT_EQ(sheep->getPimObject()->scaleX(), turned ? -1 : 1);
    }
}

TEST_F(Farm, PlacingMindsOnlyWhatMayNotShareThePlace) {
    // A house that blocks, a floor tile that blocks other floor tiles but not a field, and a ghost
    // that blocks nothing.
    addHouse(1, 0, 0, 2);
    addHouse(2, 4, 4, 1, FARM_DECO_ATTRIBUTE_TILE);
    addHouse(GHOST, 6, 6, 2);
    EXPECT_EQ(farm->getEmptyArea({0, 0}, 2, 2, FARM_PLACE_TYPE_SLOT), TilePosition(0, 2));
    EXPECT_EQ(farm->getEmptyArea({4, 4}, 2, 2, FARM_PLACE_TYPE_SLOT),
              TilePosition(4, 4)); // a field on floor tiles
    EXPECT_EQ(farm->getEmptyArea({4, 4}, 1, 1, FARM_PLACE_TYPE_TILE), TilePosition(4, 5));
    EXPECT_EQ(farm->getEmptyArea({6, 6}, 2, 2, FARM_PLACE_TYPE_GENERAL),
              TilePosition(6, 6)); // under the ghost
    EXPECT_EQ(farm->getEmptyArea({99, -5}, 1, 1, FARM_PLACE_TYPE_GENERAL), TilePosition(9, 0));

    EXPECT_TRUE(farm->isPickUpObjectPlaceable()) << "with nothing picked up";
    farm->pickUpObject(farm->getDeco(GHOST));
    farm->setDecoPosition(GHOST, {1, 1});
    EXPECT_FALSE(farm->isPickUpObjectPlaceable());
    farm->pickUpObject(farm->getDeco(1)); // puts the ghost down, which blocks nothing
    EXPECT_TRUE(farm->isPickUpObjectPlaceable());
    farm->setDecoPosition(1, {9, 9});
    EXPECT_FALSE(farm->isPickUpObjectPlaceable()) << "beyond the border";
    // Removing the object in hand also ends the pick-up, so the answer is again that of an empty
    // hand.
    farm->removeDeco(1);
    EXPECT_TRUE(farm->isPickUpObjectPlaceable());
}

TEST_F(Farm, ATapSelectsWhatIsInFront) {
    addHouse(17, 2, 2, 2);
    farm->addSlot(4, {2, 2}, FIELD_GOLD);
    farm->addSlot(GHOST, {6, 6}, FIELD_GOLD);
    farm->getDeco(17)->setOpacity(128);
    // The text is the kind, 0 for a pet, 1 for a deco and 2 for a field, followed by the id.
    EXPECT_EQ(tap(onScreen(3, 3)), Told{"2_4"});
    farm->setPlantTouchable(4, false);
    EXPECT_EQ(tap(onScreen(3, 3)), Told{"1_17"});
    farm->setDecoVisible(17, false);
    EXPECT_EQ(tap(onScreen(3, 3)), Told{});
    EXPECT_EQ(tap(onScreen(7, 7)), Told{}) << "the ghost";

    farm->addPet(SHEEP, 1);
    farm->setAllPetNormalAIUpdateEnable(false);
    farm->setPetPosition(SHEEP, mapPoint(3, 3));
    EXPECT_EQ(tap(onScreen(3, 3) + Point{0, 5}), Told{"0_7_1_3"});
    farm->setPlantTouchable(4, true);
    farm->setPetPosition(SHEEP, mapPoint(5, 1.5f));
    // The next tap misses the sheep's position by 30 to the left and 10 up on the map, but at this
    // scale that is 9 and 3 on the screen, near enough to mean the sheep.
    farm->getGameZoomLayer()->setScale(0.3f);
    EXPECT_EQ(tap(onScreen(5.2f, 0.5f)), Told{"0_7_1_3"}) << "beside a sheep that is far away";
    // A finger on a field counts for more than a near miss of the sheep, although the sheep stands
    // further in front.
    EXPECT_EQ(tap(onScreen(3.6f, 2.1f)), Told{"2_4"}) << "beside it, on a field";
    farm->setPetPosition(SHEEP, mapPoint(3, 3));
    auto outer = farm->setZoomLayerUntouchable();
    farm->setZoomLayerUntouchable().reset();
    EXPECT_EQ(tap(onScreen(3, 3) + Point{0, 5}), Told{}) << "one of two tokens has ended";
    outer.reset();
    EXPECT_EQ(tap(onScreen(3, 3) + Point{0, 5}), Told{"0_7_1_3"});

    farm->setPetPosition(SHEEP, mapPoint(5, 1.5f));
    farm->setPlantTouchable(4, false);
    farm->setDecoVisible(17, true);
    // The middle of the house has depth 6. The sheep at (5, 1.5) has 6.5, so it is in front and a
    // near miss is enough; at (4.5, 1) it has 5.5 and the house gets the tap.
    EXPECT_EQ(tap(onScreen(3.6f, 2.1f)), Told{"0_7_1_3"}) << "beside it, on the house behind it";
    farm->setPetPosition(SHEEP, mapPoint(4.5f, 1));
    EXPECT_EQ(tap(onScreen(3.6f, 2.1f)), Told{"1_17"}) << "on a house in front of it";
    const auto arrow = engine::make<engine::ColorLayer>(engine::Color{}, engine::Size{180, 20});
    arrow->setPosition({-90, -10});
    farm->setPointer(farm->getPet(SHEEP), arrow);
    EXPECT_EQ(tap(onScreen(3.6f, 2.1f)), Told{"0_7_1_3"}) << "on the arrow that leads to it";
    EXPECT_EQ(tap(onScreen(3.6f, 2.1f)), Told{"1_17"}) << "the arrow was followed";
}

TEST_F(Farm, ALongPressThatPicksUpIsNoTap) {
    addHouse(1, 2, 2, 2);
    const FarmObjectPtr house = farm->getDeco(1);
    std::string story;
    // The handler is given a map point, not a screen point, which is why tileAt() can read it.
    house->setTouchBeginHandler([&](Point at) {
        story += tileAt(at) == TilePosition(2, 2) ? "begin " : "elsewhere ";
        farm->pickUpObject(house);
        farm->setPickUpObjectDragable(true);
    });
    house->setTouchMoveHandler([&](Point) { story += "move "; });
    house->setTouchEndHandler([&](Point) { story += "end "; });
    EXPECT_EQ(tap(onScreen(2.5f, 2.5f)), Told{});
    // The same finger can go on to drag the house.
    drag(onScreen(2.5f, 2.5f), onScreen(5.5f, 3.5f));
    EXPECT_EQ(farm->getDecoPosition(1), TilePosition(5, 3));
    EXPECT_EQ(story, "begin end begin move end ");
}

TEST_F(Farm, DragsFromTileToTileInsideTheFarm) {
    addHouse(1, 2, 2, 2);
    farm->pickUpObject(farm->getDeco(1));
    farm->setPickUpObjectDragable(true);
    const Point before = farm->getGameViewPosition();
    // The finger holds tile (3, 3), one past the house's own (2, 2), and that distance is kept.
    // Column 30 asks for 29, which the border cuts to 8 because two tiles must fit into ten; row 5
    // gives 4.
    drag(onScreen(3.5f, 3.5f), onScreen(30, 5.5f)); // held by its lower tile
    EXPECT_EQ(farm->getDecoPosition(1), TilePosition(8, 4));
    expectNear(farm->getGameViewPosition(), before);

    // The game puts the house elsewhere during the drag, which goes on from there.
    engine.touches().down(onScreen(8.5f, 4.5f));
    engine.touches().move(onScreen(6.5f, 4.5f));
    EXPECT_EQ(farm->getDecoPosition(1), TilePosition(6, 4));
    farm->setDecoPosition(1, {1, 1});
    // The first move after the change takes a new hold and shifts nothing, the second carries the
    // house on by one tile. With the old hold it would jump back to the finger.
    engine.touches().move(onScreen(6.5f, 5.5f));
    engine.touches().move(onScreen(6.5f, 6.5f));
    EXPECT_EQ(farm->getDecoPosition(1), TilePosition(1, 2));
    engine.touches().cancel();

    drag({100, 100}, {130, 100}); // beside the house
    expectNear(farm->getGameViewPosition(), before + Point{30, 0});
}

TEST_F(Farm, TheCameraFollowsUntilItIsLetGo) {
    farm->addPet(SHEEP, 1);
    farm->setAllPetNormalAIUpdateEnable(false);
    const auto seen = [&] {
        return farm->getGameViewPosition() + *farm->getPetPosition(SHEEP) * farm->getGameViewScaleFactor();
    };
    farm->getGameObjectLayer()->setPosition({3000, 3000}); // parked behind a window
    // Focusing moves the view within the call; a later change of position or scale is followed in
    // the next frame.
    farm->setCameraFocusOnObject(farm->getPet(SHEEP));
    expectNear(seen(), {240, 160});
    farm->setPetPosition(SHEEP, {50, -100});
    farm->getGameZoomLayer()->setScale(1);
    engine.frame(0.02);
    expectNear(seen(), {240, 160});

    // A cut scene has begun under a finger that drags the farm.
    engine.touches().down({100, 100});
    auto scene = farm->setZoomLayerUntouchable();
    engine.touches().move({130, 100});
    engine.frame(0.02);
    expectNear(seen(), {240, 160});
    scene.reset();
    engine.touches().cancel();

    // Shown elsewhere for a while, the pet does not take the camera along.
    const Point before = farm->getGameViewPosition();
    // The layer is remembered so that the sheep can be put back, and the second pointer keeps the
    // sheep alive past removePet(). The camera must therefore let go because the sheep has left
    // the farm, not because it was destroyed.
    const engine::NodePtr layer = farm->getPet(SHEEP)->parent()->shared_from_this();
    const engine::NodePtr pet = farm->getPet(SHEEP);
    engine.root().add(pet)->setPosition({1, 2});
    engine.frame(0.02);
    expectNear(farm->getGameViewPosition(), before);
    expectNear(pet->position(), {1, 2});
    layer->add(pet);
    farm->removePet(SHEEP);
    engine.frame(0.02);
    expectNear(farm->getGameViewPosition(), before);
}

TEST_F(Farm, TellsOfANewZoomOnceAFrame) {
    farm->getGameZoomLayer()->setScale(1.4f);
    farm->getGameZoomLayer()->setScale(1.2f);
    EXPECT_EQ(told, Told{});
    engine.frame(0.02);
    engine.frame(0.02);
    const Point finger{300, 100};
    // The map point under the finger, which has to stay there. The pinch asks for far less than
    // the smallest scale of 0.3, so the view must be moved by the scale it got, not by the one
    // asked for.
    const Point under = (finger - farm->getGameViewPosition()) / 1.2f;
    engine.touches().pinch(finger, 0.01f);
    engine.frame(0.02);
    EXPECT_EQ(told, (Told{"APPLICATION_ZOOM_IN", "APPLICATION_ZOOM_OUT"}));
    EXPECT_FLOAT_EQ(farm->getGameViewScaleFactor(), 0.3f);
    expectNear(farm->getGameViewPosition() + under * farm->getGameViewScaleFactor(), finger);
}

// What waits for a bar stays locked until it ends.
TEST_F(Farm, ABarEndsOnTimeWhateverBecomesOfIt) {
    int ended = 0;
    const auto end = [&] { ++ended; };
    farm->addPet(SHEEP, 1);
    // Three bars share one callback: one left to run, one removed at once, and one with neither
    // object nor length, which the first frame ends. The other two still end when their second is
    // over, though the city is cleared and the farm has left the engine by then.
    farm->attachProgressUI(farm->getPet(SHEEP), 1, "", end);
    farm->removeProgressUI(farm->attachProgressUI(farm->getPet(SHEEP), 1, "", end));
    farm->attachProgressUI(nullptr, 0, "", end);
    EXPECT_EQ(ended, 0) << "never within the call";
    engine.frame(0.05);
    EXPECT_EQ(ended, 1);
    farm->clearCity();
    farm->removeFromParent();
    for (int i = 0; i < 25; ++i) engine.frame(0.05);
    EXPECT_EQ(ended, 3);
}

TEST_F(Farm, ClearingLeavesWhatIsNoObject) {
    const engine::NodePtr overlay = farm->getOuterTileOverLayer(5, 4.5f);
    overlay->add(engine::make<engine::Layer>());
    addHouse(1, 1, 1);
    farm->setDecoBuildState(1, DECO_BUILD_STATE_BUILDING);
    EXPECT_TRUE(farm->getDecoBuildingSign(1));
    farm->pickUpObject(farm->getDeco(1));
    // Shows whether anything still owns the house after clearing: the pick-up and the building
    // sign have to let go of it too.
    const std::weak_ptr<FarmObject> remembered = farm->getDeco(1);
    farm->clearCity();
    EXPECT_TRUE(remembered.expired());
    EXPECT_FALSE(farm->getDeco(1));
    EXPECT_FALSE(farm->getDecoPosition(1));
    farm->setDecoPosition(1, {2, 2}); // nothing there, nothing happens
    farm->releasePickUpObject();
    EXPECT_EQ(farm->getOuterTileOverLayer(5, 4.5f), overlay);
    EXPECT_EQ(overlay->children().size(), 1u);
    EXPECT_EQ(farm->getCitySize(), 10);
}

TEST_F(Farm, ALambStandsStillToDrinkAndItsBarTakesThePlaceOfItsName) {
    farm->addPet(SHEEP, 1);
    const auto lamb = farm->getPet(SHEEP);
    const auto name = lamb->add(engine::make<engine::Node>());
    name->setTag(PET_NAME_TAG);
    const auto moves = [&] {
        const Point before = lamb->position();
        for (int i = 0; i < 600 && lamb->position() == before; ++i) engine.frame(0.1);
        return lamb->position() != before;
    };
    ASSERT_TRUE(moves()); // the bottle comes in the middle of a stroll

    farm->setPetEffectAnimationType(SHEEP, PET_EFFECT_ANIMATION_JJUJJU);
    const auto bar = farm->attachProgressUI(lamb, 2, "", nullptr);
    // This waits the whole minute of 600 frames, long past the bar's two seconds, and the name is
    // still hidden afterwards. It takes the bar's removal, not the end of its time, to bring the
    // name back.
    EXPECT_FALSE(moves());
    EXPECT_FALSE(name->visible());

    farm->removeProgressUI(bar);
    farm->setPetEffectAnimationType(SHEEP, PET_EFFECT_ANIMATION_NONE);
    EXPECT_TRUE(moves());
    EXPECT_TRUE(name->visible());
}

TEST(Landscape, ASlipInANumberPlantsNothing) {
    // A slip must not be followed literally: a step of 0.00001 over nine tiles would plant about a
    // million trees. The line gives nothing at all instead of a part.
    for (const char* line : {"rows apple every 2   -8 -799999999999  -3 9",
                             "rows apple every 0.00001   0 0  9 9", "way lane 99999   0 0  9 9"})
        EXPECT_TRUE(Landscape(line, 10).things(Landscape::GRASS).empty()) << line;
}

TEST(Landscape, LeavesTheFarmAndItsFrontCornerFreeAtEverySize) {
    engine::Engine engine{{.headless = true, .assets = "assets"}};
    for (int size = 10; size <= common::Placement::MAX_SIZE; size += 2) {
        const Landscape landscape = Landscape::shipped(size);
        ASSERT_FALSE(landscape.things(Landscape::STANDING).empty());
        // The second area is 4 x 4 tiles from the farm's last tile outwards, at size 10 the tiles
        // 9 to 12. Fences may stand in it.
        const common::Footprint plot{0, 0, size, size}, wolfAndTicket{size - 1, size - 1, 4, 4};
        for (const auto& [picture, at] : landscape.things(Landscape::STANDING)) {
            SCOPED_TRACE(picture + " at size " + std::to_string(size));
            ASSERT_TRUE(engine.pictures().exists(picture));
            if (picture.find("fence") == picture.npos) {
                ASSERT_FALSE(contains(wolfAndTicket, tileAt(at)));
            }
            // The ground is drawn first: a tree that reached into the farm would stand behind its sheep.
            const float height = engine.pictures().get(picture)->size().height;
            // Up the screen is back on the map, so a tall picture in front of the farm can reach
            // over it. One 115 high is also tested 100 above its foot, which is four tiles back
            // along both x and y.
            const float crown = height > 50 ? height - 15 : 0; // its shadow takes the rest
            ASSERT_FALSE(contains(plot, tileAt(at)) || contains(plot, tileAt(at + Point{0, crown})));
        }
    }
}
