#include "game/features/levels/LevelUpChecker.h"

#include "common/rules/Levels.h"
#include "game/features/levels/LevelUpCmd.h"
#include "game/features/levels/LevelUpWindowMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/ItemListProxy.h"
#include "game/model/OwnerInfoProxy.h"
#include "game/model/PetLists.h"

namespace game {

LevelUpChecker::LevelUpChecker(Game& game)
    : Module(game) {
    observe(DispatchResponseCmd::CHECK_LEVEL_UP, [this] { checkLevelUp(); });
}

void LevelUpChecker::checkLevelUp() const {
    const int span = common::getLevelSpan(use<OwnerInfoProxy>()->level, use<EnvironmentData>().settings);
    const bool isReady = span > 0 && use<ItemListProxy>().getItemNum(common::ItemType::EXP) >= span;
    const bool isHome = use<CurrentFarmInfoProxy>().isMyFarm() && use<CurrentPetListProxy>().getListN() > 0;
    if (!isReady || !isHome || use<CommandLauncher>().workingCount() > 0) return;
    runAsyncCmd(LevelUpCmd(), [this](const Answer& answer) {
        if (!answer.ok() || !answer.get<bool>("levelUp") || !use<CurrentFarmInfoProxy>().isMyFarm()) return;
        use<LevelUpWindowMediator>().show({.level = use<OwnerInfoProxy>()->level,
                                           .gains = answer.list<common::ItemRecord>("updatedItems")});
    });
}

}
