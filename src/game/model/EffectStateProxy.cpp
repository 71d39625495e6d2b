/*
 * Stores the running effect before sending UPDATED, so observers read the new state.
 */
#include "game/model/EffectStateProxy.h"

namespace game {

void EffectStateProxy::setEffect(Type type) {
    type_ = type;
    send(UPDATED);
}

}
