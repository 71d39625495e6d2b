/*
 * Teaches the driver the commands that need knowledge of the game: tapping farm objects, scrolling
 * lists, opening menu entries, and steering the network and the server. addCommands registers them
 * once, and each looks up the app, the game or the server through the session when it runs, so it
 * acts on the current run. A command that can't be carried out throws Driver::Failure. The helpers
 * that wait do so through the driver, which lets the game move on meanwhile.
 */
#include "app/Script.h"

#include "app/FarmCommand.h"
#include "app/Session.h"
#include "common/TextReader.h"
#include "engine/Driver.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/hud/MainUIMediator.h"
#include "game/ui/ScreenLinks.h"
#include "lanholm/LhTwitter.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/network/AsyncURL.h"
#include "lanholm/widgets/UIFlowScrollList.h"
#include "server/Server.h"

namespace app {

using engine::Driver;
using engine::Engine;
using engine::Point;

namespace {

// The tappable points of each visible farm object, by its kind and key: "1_17".
std::map<std::string, std::vector<Point>> thingsInSight(const Lanholm::FarmFacade& farm) {
    // The screen is probed in steps of 5, so an object that shows less than that may be missed.
    // Smaller steps cost quadratically more probes.
    constexpr float STEP = 5;
    std::map<std::string, std::vector<Point>> things;
    const engine::Rect screen = Engine::get().visible();
    for (float y = screen.bottom() + STEP; y < screen.top(); y += STEP) {
        for (float x = screen.left() + STEP; x < screen.right(); x += STEP) {
            // Only points where the farm itself would take the touch count; whatever lies over it
            // hides the objects below.
            if (Engine::get().touches().takerAt({x, y}).get() == &farm)
                things[farm.getTapTextAt({x, y})].push_back({x, y});
        }
    }
    return things;
}

// `what` is a kind with a key or "first": "pet 1001_1_0", "field first".
void tapObject(Driver& driver, const Lanholm::FarmFacade& farm, const std::string& what) {
    static const std::map<std::string, Lanholm::FarmObjectKind> KINDS = {{"pet", Lanholm::FARM_OBJECT_PET},
                                                                         {"field", Lanholm::FARM_OBJECT_SLOT},
                                                                         {"deco", Lanholm::FARM_OBJECT_DECO}};
    const std::vector<std::string> words = common::Words(what).rest();
    if (words.size() != 2 || !KINDS.contains(words[0]))
        throw Driver::Failure("is written \"tap object pet KEY\"");
    const std::string& key = words[1];
    // For "first" the text is only the kind's prefix, such as "1_"; otherwise it is the full name,
    // such as "1_17".
    const std::string text = std::to_string(KINDS.at(words[0])) + '_' + (key == "first" ? "" : key);
    // Twenty looks with waits of 0.5 between them give the object about 10 in all to come into
    // sight.
    for (int attempt = 0; attempt < 20; ++attempt) {
        const auto things = thingsInSight(farm);
        // lower_bound finds the exact name or, for a prefix, the first name that begins with it.
        // The order is that of text, so "1_10" comes before "1_9".
        const auto found = things.lower_bound(text);
        if (found != things.end() && (key == "first" ? found->first.starts_with(text) : found->first == text))
            return driver.tap(found->second[found->second.size() / 2]);
        driver.wait(0.5); // sheep walk about, behind houses too
    }
    std::string seen;
    for (const auto& [thing, places] : thingsInSight(farm)) seen += ' ' + thing;
    throw Driver::Failure(seen.empty() ? "the farm is covered" : "it isn't in sight; there are:" + seen);
}

// The index is the list's own, which runs from the left or from the bottom; -1 is the last, or the top row.
engine::Node& scrollToRow(Driver& driver, engine::Node& node, int index) {
    const auto list = std::dynamic_pointer_cast<Lanholm::UIFlowScrollList>(node.shared_from_this());
    if (!list) throw Driver::Failure("that is no list");
    const int count = list->getMaxSlotNum();
    // With 5 rows the range is -5 to 4, and -1 becomes 4. An empty list refuses any index.
    if (index < -count || index >= count) throw Driver::Failure("it has " + std::to_string(count) + " rows");
    if (index < 0) index += count;
    list->setScrollIndex(index);
    // A frame passes between scrolling and asking for the slot. The list may have left the stage
    // in that time, hence the check below.
    driver.wait(Engine::FRAME);
    const engine::NodePtr slot = list->onStage() ? list->getSlot(index) : nullptr;
    if (!slot) throw Driver::Failure("that row didn't come into view");
    return *slot;
}

void tapMenuEntry(Driver& driver, Session& session, const std::string& id) {
    constexpr double SLIDE = 0.5;
    driver.until("MainUI/default");
    // Lets the slide end before the menu's state is read and anything is tapped. Opening the menu
    // needs the same wait again.
    driver.wait(SLIDE);
    if (!session.game().use<game::MainUIMediator>().isOpen()) {
        driver.tap("MainUI/btn_UI_On");
        driver.wait(SLIDE);
    }
    // The entry's slot is looked up by id, so a script doesn't depend on the order of the menu.
    const auto slot = session.game().use<game::MainUIMediator>().slotOf(id);
    if (!slot) throw Driver::Failure("the menu has no such entry here");
    driver.tap("MainUI/cmdlist#" + std::to_string(*slot));
}

}

void addCommands(Driver& driver, Session& session) {
    // The driver and the session are held by reference here and in the commands below, so both
    // must outlive the last command.
    driver.setRowFinder(std::bind_front(scrollToRow, std::ref(driver)));
    driver.add("menu", [&](const std::string& id) { tapMenuEntry(driver, session, id); });
    driver.add("link", [&](const std::string& link) {
        session.game().use<game::ScreenLinks>().questGotoUrlParser(link);
    });
    // Only notes the address; the visit doesn't take place in this command.
    driver.add("visit", [&](const std::string& address) { session.app().visitExternalFarm = address; });
    driver.add("farm", [&](const std::string&) { comeToFarm(driver, session); });
    driver.add("farm until", [&](const std::string& name) { comeToScreen(driver, session, name); });
    driver.add("tap object", [&](const std::string& what) { tapObject(driver, session.app().farm(), what); });
    driver.add("network", [&](const std::string& state) {
        if (state != "on" && state != "off") throw Driver::Failure("is \"on\" or \"off\"");
        session.app().network().setOnline(state == "on");
    });
    driver.add("network late", [&](const std::string& seconds) {
        // Text that isn't a number counts as 0, here and for the retweets.
        session.app().network().setLatency(std::strtof(seconds.c_str(), nullptr));
    });
    driver.add("social retweets", [&](const std::string& count) {
        if (!session.app().twitter().setRetweets(std::atoi(count.c_str())))
            throw Driver::Failure("nothing was tweeted yet");
    });
    driver.add("server", [&](const std::string& order) {
        // With a standalone server the pointer is null, and the same failure is reported as for an
        // order that the embedded one refuses.
        if (!session.server() || !session.server()->command(order))
            throw Driver::Failure("no server here understands that");
    });
}

}
