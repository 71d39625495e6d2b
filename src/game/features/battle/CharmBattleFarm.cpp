/*
 * Turns the borrowed farm view into the battle stage: size, position, zoom and decorations come
 * from a stage table. The view has to be borrowed first, and the size set before centring, which
 * is computed from it.
 */
#include "game/features/battle/CharmBattleFarm.h"

#include "game/farm/CurrentFarmMediator.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/features/decorations/DecoListMediator.h"
#include "game/lib/Answer.h"
#include "game/lib/GameJSON.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/ui/BgmMediator.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

void CharmBattleFarm::createFarm() {
    farmView_ = use<FarmViewProxy>().lend();
    const Answer stage1 = use<GameJSON>().loadStageTable("effect/battle/battleStage1.dat");
    if (stage1["farmSize"]) farm().setCitySize(stage1.get<int>("farmSize"));
    center();
    if (const auto zoom = stage1.get<double>("zoomScale"); zoom > 0)
        use<ZoomLayerControl>().controlViewScale(static_cast<float>(zoom));
    // Decorations whose type the environment data doesn't know are left out.
    for (const auto& deco : stage1.list<common::DecoRecord>("decos"))
        if (use<EnvironmentData>().typeOf(deco)) use<DecoListMediator>().place(deco);
    send(BgmMediator::BATTLE_START);
}

// The map still lies where the player last looked at the farm.
void CharmBattleFarm::center() const {
    const engine::Point middle{0, -12.5f * static_cast<float>(farm().getCitySize())};
    const engine::NodePtr map = farm().getGameObjectLayer();
    const engine::Point seenAt = farm().getGameViewPosition() + middle * farm().getGameViewScaleFactor();
    // Shifts the map by the distance between the stage's middle and the view's centre, both in the
    // map's own coordinates. For size 20 that middle is at y = -250.
    send(CurrentFarmMediator::SET_FARM_POSITION,
         map->position() + use<ZoomLayerControl>().getViewCenter() - map->toLocal(seenAt));
}

}
