#pragma once

namespace game {

// Minimum display times of commands, in seconds.
namespace EffectTime {
inline constexpr float JJUJJU = 2, HARVEST = 1, MAGIC = 2, KICK = 1, HEAL = 1, SELL = 1, ETC = 1,
                       MOVE_DECO = 0.5f, RETURN = 1;
}

}
