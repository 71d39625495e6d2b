/*
 * Turns what a player means to do into touches on the running game and waits until the game has
 * answered them. A deed starts from a bare farm, zooms in, runs its touches and settles again;
 * settling goes back through comeToFarm as long as something disturbs the farm. Touches on widgets
 * are retried for some seconds, while a touch on a farm object searches once for an uncovered
 * point and answers false if it finds none. Trouble travels upwards as a Driver::Failure, to which
 * tap and deed add the name of what they were doing.
 */
#include "journey/Hands.h"

#include "app/FarmCommand.h"
#include "common/records/types/Deco.h"
#include "engine/Touch.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/pets/PetInstanceInfo.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/layout/Layout.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/farm/FarmGeometry.h"

namespace journey {

using namespace game;
using engine::Point;
using Failure = engine::Driver::Failure;

namespace {

constexpr double PATIENCE = 8, GLANCE = 0.25; // seconds
constexpr double AFTERMATH = 1.2;             // in which an answer may bring a letter, a level or a cut scene

// Points on and around an object, relative to its origin and from there outwards.
const std::vector<Point>& placesToTouch() {
    // Built once: 25 rows of 17 points, 425 in all, with the origin itself first. The stable sort
    // keeps points at the same distance in row order, so the choice among them is repeatable.
    static const std::vector<Point> places = [] {
        std::vector<Point> grid;
        for (float y = -72; y <= 72; y += 6)
            for (float x = -48; x <= 48; x += 6) grid.push_back({x, y});
        std::ranges::stable_sort(grid, {}, &Point::length);
        return grid;
    }();
    return places;
}

// Depth first, a node before its children, so the first match in tree order wins. The pointer
// doesn't own the node and is good only while the tree keeps it.
engine::Node* findTagged(engine::Node& node, const std::string& id, int tag) {
    if (node.id() == id && node.tag() == tag) return &node;
    for (const engine::NodePtr& child : node.children())
        if (engine::Node* found = findTagged(*child, id, tag)) return found;
    return nullptr;
}

// Has to be built just as the farm builds its tap texts, because touchOnMap compares the two as
// whole strings.
std::string tapTextOf(Lanholm::FarmObjectKind kind, const std::string& key) {
    return std::to_string(kind) + "_" + key;
}

}

// --- Coming and going

void Hands::comeToFarm() {
    wait(0.1);
    app::comeToFarm(driver, session, {{"NoticePopup/DailyGift", {"tap NoticePopup/flButton2", "wait 2"}}});
}

void Hands::comeBackAfter(double seconds) {
    app.restartGame("main");
    clock.advance(seconds);
    comeToFarm();
}

// The game keeps running here, unlike in comeBackAfter. Whatever came due meanwhile may have
// opened something, hence the settling, which itself takes at least AFTERMATH more.
void Hands::idle(double seconds) {
    driver.moveClock(seconds);
    settle();
}

void Hands::deed(const std::string& what, const std::function<void()>& act) {
    try {
        if (!isUndisturbed()) settle();
        zoomIn();
        // Noted before the act, because a quest that the act completes may be gone from this list
        // when the sitting ends.
        for (const auto& [id, quest] : use<OwnerQuestInfoProxy>().getDoingQuestList()) questsSeen_.insert(id);
        act();
        settle();
    } catch (const Failure& failure) {
        // If the act throws, the farm isn't settled here; the next deed does that before it
        // begins.
        throw Failure(what + ": " + failure.what());
    }
}

void Hands::settle() {
    constexpr int MOST_DISTURBANCES = 30;
    for (int disturbances = 0; disturbances < MOST_DISTURBANCES; ++disturbances) {
        // The order matters: first the commands finish, then the pause gives their answers time to
        // open something, and only then is the look at the farm worth anything. Thirty rounds are
        // at least 36 seconds of pauses.
        waitForWork();
        wait(AFTERMATH);
        if (isUndisturbed()) return;
        comeToFarm();
    }
    throw Failure("the farm doesn't come to rest");
}

bool Hands::isUndisturbed() {
    return use<InputModeProxy>().is({InputModeProxy::DEFAULT}) && !use<PopupWindowManager>().isOpen() &&
           !use<MessageBox>().isVisible() && !use<EffectStateProxy>().isRunning() &&
           !use<SelectedObjectProxy>().existSelectedObject();
}

void Hands::waitForWork() {
    until([this] { return use<CommandLauncher>().workingCount() == 0; });
}

// --- Screens

void Hands::persist(const std::function<void()>& attempt) {
    // Tries at 0, 0.25, 0.5 and so on up to 8 seconds waited, so up to 33 times, and then lets the
    // last failure through. An attempt must therefore bear being repeated from its start.
    for (double waited = 0;; waited += GLANCE) {
        try {
            return attempt();
        } catch (const Failure&) {
            if (waited >= PATIENCE) throw;
        }
        wait(GLANCE);
    }
}

void Hands::tap(const std::string& name) {
    wait(GLANCE);
    try {
        persist([&] { driver.tap(name); });
    } catch (const Failure& failure) {
        throw Failure(name + ": " + failure.what());
    }
}

void Hands::tapRow(const std::string& list, int index, const std::string& button) {
    // Row 0 of "MainUI/FW_shopListBase" becomes "MainUI/FW_shopListBase#0"; a button is added
    // after a slash.
    tap(list + "#" + std::to_string(index) + (button.empty() ? "" : "/" + button));
}

void Hands::tapMiddleOf(const Layout& layout, const std::string& component) {
    const engine::NodePtr node = layout.getComponent(component);
    if (!node) throw Failure(component + " is not on screen");
    driver.tap(node->toWorld(node->box().center()));
    wait(1);
}

void Hands::tapButton(const std::string& id, int tag) {
    wait(GLANCE);
    persist([&] {
        // Looked up anew in each attempt, since the tree may have changed during the wait.
        const engine::Node* button = findTagged(engine.root(), id, tag);
        const Point middle = button ? button->toWorld(button->box().center()) : Point();
        // The button must itself be the taker of a touch at its middle; if something lies over it,
        // the attempt fails and is repeated.
        if (!button || engine.touches().takerAt(middle).get() != button)
            throw Failure(id + " " + std::to_string(tag) + " can't be touched");
        driver.tap(middle);
    });
}

// --- The map

void Hands::lookAt(engine::Node& onMap) {
    // The node must be owned by a shared_ptr, or shared_from_this throws.
    app.farm().setCameraFocusOnObject(onMap.shared_from_this());
    app.farm().releaseCameraFocusOn();
}

// A larger farm is seen from further away at first.
void Hands::zoomIn() {
    const float zoom = app.farm().getGameViewScaleFactor();
    // At a scale of 0.5 the pinch is by 2, which aims at a scale of 1.
    if (zoom < 0.8f) engine.touches().pinch(engine.visible().center(), 1 / zoom);
}

bool Hands::touchOnMap(const engine::NodePtr& object, const std::string& tapText) {
    if (!object) return false;
    lookAt(*object);
    for (const Point& place : placesToTouch()) {
        const Point at = object->toWorld(place);
        // A point will do if it is on screen, the farm names this very object there, and no widget
        // above the farm would take the touch.
        if (!engine.visible().contains(at) || app.farm().getTapTextAt(at) != tapText) continue;
        if (engine.touches().takerAt(at).get() != &app.farm()) continue;
        driver.tap(at);
        return true;
    }
    return false;
}

bool Hands::touch(const common::FieldRecord& field) {
    return touchOnMap(app.farm().getSlot(field.fieldId),
                      tapTextOf(Lanholm::FARM_OBJECT_SLOT, field.fieldId.text()));
}

bool Hands::touch(const common::PetRecord& pet) {
    return touchOnMap(app.farm().getPet(makePetId(pet)),
                      tapTextOf(Lanholm::FARM_OBJECT_PET, makePetId(pet).text));
}

bool Hands::touch(const common::DecoRecord& deco) {
    return touchOnMap(app.farm().getDeco(deco.decoId),
                      tapTextOf(Lanholm::FARM_OBJECT_DECO, deco.decoId.text()));
}

// To the nearest, a few tiles at a time.
void Hands::dragToFreeGround(const common::DecoType& beingPlaced) {
    constexpr int REACH = 2;
    using namespace Lanholm;
    FarmFacade& farm = app.farm();
    const auto onScreen = [&](int x, int y) {
        // Half a tile is added to reach the middle of the tile; the result is then scaled and
        // shifted with the view.
        return farm.getGameViewPosition() + mapPoint(x + 0.5f, y + 0.5f) * farm.getGameViewScaleFactor();
    };
    const auto layer =
        beingPlaced.type == common::ItemCategory::TILE ? FARM_PLACE_TYPE_TILE : FARM_PLACE_TYPE_GENERAL;
    wait(GLANCE);
    persist([&] {
        const auto from = farm.getDecoPosition(GHOST);
        if (!from) throw Failure("nothing is being placed");
        if (farm.isPickUpObjectPlaceable()) return;
        // Searched again from where the ghost is now, as an earlier attempt may have moved it.
        const TilePosition to = farm.getEmptyArea(*from, beingPlaced.sizeX, beingPlaced.sizeY, layer);
        // Before the drag, as onScreen reads the position of the view that this changes.
        lookAt(*farm.getDeco(GHOST));
        // With the ghost at x = 10 and free ground at x = 17, successive drags aim at 12, 14, 16
        // and 17.
        driver.drag(onScreen(from->x, from->y), onScreen(std::clamp(to.x, from->x - REACH, from->x + REACH),
                                                         std::clamp(to.y, from->y - REACH, from->y + REACH)));
        // Thrown after each drag, also a good one, to make persist come round again; the check
        // above ends the loop once the ghost can be placed.
        throw Failure("there is no room for it");
    });
}

}
