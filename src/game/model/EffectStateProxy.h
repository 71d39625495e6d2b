#pragma once
#include "game/lib/Module.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// Which full-screen cut scene is playing. While one plays, much of the game pauses.
//
// The code that detects a pet's milestone reserves its cut scene. That queues as a popup, sets the state when
// its turn comes, and closes after `finish`.
class EffectStateProxy : public Module {
public:
    enum Type { NONE, LEVEL_UP, PET_GROW_UP, PET_QUAILTY_UP, PET_QUAILTY_FULL_UP };
    struct Reservation {
        Type type;
        Lanholm::PetKey pet;
        int grade = 0; // of PET_QUAILTY_UP: the new one
    };

    static constexpr Notice<> UPDATED{"EffectStateProxy/update"};
    static constexpr Notice<Reservation> RESERVED{"EffectStateProxy/reservee"};

    using Module::Module;

    void reserveEffect(const Reservation& reservation) const { send(RESERVED, reservation); }
    void setEffect(Type type);
    void finish() { setEffect(NONE); }

    bool isRunning() const { return type_ != NONE; }
    Type getEffectType() const { return type_; }

private:
    Type type_ = NONE;
};

}
