#pragma once
#include "common/records/Deco.h"
#include "common/records/types/Deco.h"
#include "game/lib/Module.h"
#include "lanholm/farm/FarmTypes.h"

namespace Lanholm {
class PimObject;
}

namespace game {

// Draws the decorations and buildings of the farm on screen, dims those that the player can't touch now, and
// celebrates a building that is opened. Also the decoration that the player is just placing.
class DecoListMediator : public Module {
public:
    explicit DecoListMediator(Game& game);

    // Puts a decoration on the map or moves it there, also one that belongs to no farm, as on the stage of a
    // battle.
    void place(const common::DecoRecord& deco) const;

    // Completes a building whose construction time is over.
    void decoBuildCompeleteCallback(const common::DecoRecord& deco) const;
    void playBuildCompleteEffect(const common::Id& decoId) const;

private:
    void onAllDecoUpdate() const;
    void draw(const common::DecoRecord& deco) const;
    bool takesLongPress(const common::Id& decoId) const;
    void drawBuildState(const common::DecoRecord& deco) const;
    void hammer(Lanholm::PimObject& sign) const;

    void onInputModeUpdate();
    void addTempDeco() const;
    Lanholm::TilePosition placeOfTempDeco(const common::DecoRecord& ghost,
                                          const common::DecoType& type) const;
    void setAllCurrentDecoOpacity(bool full); // false during a cut scene
    void refreshLooks() const;
    void refreshLooks(const common::DecoRecord& deco) const;
    void onFarmObjectSelected() const;
    void onFarmObjectDeselected() const;

    const common::DecoType& typeOf(const common::DecoRecord& deco) const;

    bool dimmed_ = false;
};

}
