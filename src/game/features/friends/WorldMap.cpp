/*
 * Shows a fixed table of map pages in a list and starts an NPC visit when a site is tapped.
 * Opening the screen hands over the table, and the list's fill callback draws both sites of a page
 * through showSite().
 */
#include "game/features/friends/WorldMap.h"

#include "engine/Sprite.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

namespace {

constexpr float SITE_MIDDLE = 103.5f;

constexpr WorldMap::Site MISHELL{"UI/map/map_npc_mishell.png", -1}, KATY{"UI/map/map_npc_katy.png", -1},
    KELLY{"UI/map/map_npc_kelly.png", -1}, GRANDFA{"UI/map/map_npc_grandfa.png", -1};
constexpr WorldMap::Page mapPageSites[] = {
    {MISHELL, KATY}, {KELLY, GRANDFA}, {KATY, GRANDFA}, {KATY, GRANDFA}};

}

WorldMap::WorldMap(Game& game)
    : HudScreen(game, {InputModeProxy::MAP_LIST_UI})
    , pages_(game, {.cell = "MapSlotUI", .fill = [this](Cell& cell, const Page& page) {
                        showSite(cell, "site1", "visit1", page[0]);
                        showSite(cell, "site2", "visit2", page[1]);
                    }}) {}

void WorldMap::onOpen() {
    pages_.show(layout(), "mapList", {std::begin(mapPageSites), std::end(mapPageSites)});
    pages_.widget()->setBouncing(false);
}

void WorldMap::showSite(Cell& page, const char* holder, const char* button, const Site& site) const {
    engine::Node& place = page.at(holder);
    // Clears the picture of an earlier filling, which would otherwise stay beneath the new one.
    place.removeAllChildren();
    const auto picture = place.add(engine::make<engine::Sprite>(site.picture));
    // Anchored at half its width, a picture of any width is centred: one 100 wide reaches from
    // 53.5 to 153.5.
    picture->setAnchor({0.5f, 0});
    picture->setPosition({SITE_MIDDLE, 0});
    page.onTap(button, [this, site] { use<NpcFarmVisitCmd>().run(site.npcIndex); });
}

}
