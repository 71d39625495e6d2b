#pragma once
#include "game/hud/HudScreen.h"
#include "game/ui/ListView.h"

#include <array>

namespace game {

// The world map: pages with two sites each, which all lead to the first NPC farm. Nothing in the game opens
// it.
class WorldMap : public HudScreen {
public:
    struct Site {
        const char* picture;
        int npcIndex; // for NpcFarmVisitCmd
    };
    using Page = std::array<Site, 2>;

    explicit WorldMap(Game& game);

private:
    void onOpen() override;
    void showSite(Cell& page, const char* holder, const char* button, const Site& site) const;

    ListView<Page> pages_;
};

}
