/*
 * Stores the running cut scene and announces each change; any of the five finish notices sets the
 * state back to NONE, whichever scene was running.
 */
#include "game/model/screen/EffectStateProxy.h"

namespace game {

// In the order of the types, from LEVEL_UP.
static constexpr Notice<> FINISHES[] = {
    Notice<>{"levelUpEffectFinish"},     Notice<>{"ChangeLambEffectFinish"},
    Notice<>{"qualityUpEffectFinish"},   Notice<>{"qualityFullUpEffectFinish"},
    Notice<>{"lambUpgradeEffectFinish"},
};

void EffectStateProxy::setEffect(const Reservation& effect) {
    effect_ = effect;
    send(UPDATED);
}

EffectEventHandler::EffectEventHandler(Game& game)
    : Module(game) {
    for (const auto& finish : FINISHES) observe(finish, [this] { use<EffectStateProxy>().setEffect({}); });
}

const Notice<>& EffectEventHandler::finishOf(EffectStateProxy::Type type) {
    // LEVEL_UP is 1 and maps to index 0, PET_UPGRADE is 5 and maps to 4.
    return FINISHES[type - EffectStateProxy::LEVEL_UP];
}

}
