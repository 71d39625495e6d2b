#include "game/scene/EffectStateProxy.h"

namespace game {

void EffectStateProxy::setEffect(Type type, Param param) {
    type_ = type;
    param_ = std::move(param);
    send(UPDATED);
}

}
