#pragma once
#include "game/lib/Module.h"
#include "lanholm/farm/FarmTypes.h"

#include <variant>

namespace game {

// Which of the great moments is being celebrated on the whole screen, and whom or what it is about. While one
// plays, much of the game holds still.
//
// Whoever sees the moment come reserves its cut scene. That queues up as a popup, sets the state when its
// turn comes, and ends it with `finish`, upon which it closes.
class EffectStateProxy : public Module {
public:
    enum Type { NONE, LEVEL_UP, PET_GROW_UP, PET_QUAILTY_UP, PET_QUAILTY_FULL_UP, PET_UPGRADE };
    // The new level, or the pet.
    using Param = std::variant<std::monostate, int, Lanholm::PetKey>;
    struct Reservation {
        Type type;
        Param param;
        int grade = 0; // of PET_QUAILTY_UP: the new one
    };

    static constexpr Notice<> UPDATED{"EffectStateProxy/update"};
    static constexpr Notice<Reservation> RESERVED{"EffectStateProxy/reservee"};

    using Module::Module;

    void reserveEffect(const Reservation& reservation) const { send(RESERVED, reservation); }
    void setEffect(Type type, Param param = {});
    void finish() { setEffect(NONE); }

    bool isRunning() const { return type_ != NONE; }
    Type getEffectType() const { return type_; }
    const Param& getParam() const { return param_; }

private:
    Type type_ = NONE;
    Param param_;
};

}
