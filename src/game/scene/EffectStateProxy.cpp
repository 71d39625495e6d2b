/*
 * Stores the new type before sending UPDATED, so observers read it.
 */
#include "game/scene/EffectStateProxy.h"

namespace game {

void EffectStateProxy::setEffect(Type type) {
    type_ = type;
    send(UPDATED);
}

}
