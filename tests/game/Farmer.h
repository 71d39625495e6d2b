/*
 * Gives tests the farm, the input mode and the item counts as the game itself has them, and
 * touches on tiles. at() turns a tile into a point on the screen, and press() holds a finger
 * there.
 */
#pragma once
#include "Play.h"
#include "engine/Touch.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "lanholm/farm/FarmFacade.h"

// A player who moves things about on their farm.
struct Farmer : Play {
    using Play::Play;

    Lanholm::FarmFacade& farm() { return app.farm(); }
    game::InputModeProxy::Mode mode() { return use<game::InputModeProxy>().currentInputMode(); }
    std::int64_t items(const common::Id& itemTypeId) {
        return use<game::ItemListProxy>().getItemNum(itemTypeId);
    }

    void answerYes() { run("wait 0.5", "tap MessageBoxUI/FW_MessageBox_ok"); }

    // The middle of a tile on the screen.
    engine::Point at(int x, int y) {
        // A step in x goes 25 left and 12.5 down, one in y 25 right and 12.5 down: tile (2, 3) is
        // at (25, -75).
        const engine::Point onMap{static_cast<float>(y - x) * 25, static_cast<float>(x + y + 1) * -12.5f};
        return farm().getGameViewPosition() + onMap * farm().getGameViewScaleFactor();
    }
    void press(engine::Point point, double seconds) {
        engine.touches().down(point);
        wait(seconds);
        engine.touches().up(point);
        // Lets frames pass in which the lifted finger is handled.
        wait(0.1);
    }
};
