/*
 * Watches for the moment when the experience suffices for the next level, asks the server for it
 * and passes the result on to the level-up window. Checks follow server answers, the loading of
 * the owner's data and, if one was put off, the global timer.
 */
#include "game/features/levels/LevelUpChecker.h"

#include "common/rules/Levels.h"
#include "game/features/levels/LevelUpCmd.h"
#include "game/features/levels/LevelUpWindowMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

LevelUpChecker::LevelUpChecker(Game& game)
    : Module(game) {
    observe(DispatchResponseCmd::CHECK_LEVEL_UP, [this] { checkLevelUp(); });
    observe(LoadOwnerDataCmd::COMPLETE, [this] { checkLevelUp(); }); // visits bring experience, too
    observe(GameTimer::GLOBAL_TIMER, [this](int) {
        // The flag is cleared first, since checkLevelUp() may set it again.
        if (std::exchange(isPutOff_, false)) checkLevelUp();
    });
}

// The request for the next level waits while another command is under way.
void LevelUpChecker::checkLevelUp() {
    const int span = common::getLevelSpan(use<OwnerInfoProxy>()->level, use<EnvironmentData>().settings);
    // With a span of 0 or less, no level is asked for.
    const bool isReady = span > 0 && use<ItemListProxy>().getEXP() >= span;
    const bool isHome = use<CurrentFarmInfoProxy>().isMyFarm() && use<CurrentPetListProxy>().getListN() > 0;
    if (!isReady || !isHome) return;
    isPutOff_ = use<CommandLauncher>().workingCount() > 0;
    if (isPutOff_) return;
    runCmd(LevelUpCmd(), [this](const Answer& answer) {
        if (answer.ok() && answer["updatedItems"] && answer.get<bool>("levelUp")) onLevelUp(answer);
    });
}

void LevelUpChecker::onLevelUp(const Answer& answer) const {
    const auto gains = answer.list<common::ItemRecord>("updatedItems");
    // LevelUpCmd isn't dispatched, so the items have to be applied here.
    use<DispatchResponseCmd>().applyMember(answer, "updatedItems");
    // Set before the reservation, whose notice brings up the window that hands them out.
    if (!gains.empty()) use<LevelUpWindowMediator>().levelUpUpdateItems = gains;
    use<EffectStateProxy>().reserveEffect(
        {.type = EffectStateProxy::LEVEL_UP, .level = use<OwnerInfoProxy>()->level});
}

}
