#pragma once
#include "game/lib/Module.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// Which full-screen cut scene is playing. While one plays, much of the game pauses.
//
// The code that detects a milestone reserves its cut scene. That queues as a popup, sets the state when its
// turn comes, and sends its finish notice when it closes, which sets the state to NONE again.
class EffectStateProxy : public Module {
public:
    enum Type { NONE, LEVEL_UP, PET_GROW_UP, PET_QUAILTY_UP, PET_QUAILTY_FULL_UP, PET_UPGRADE };
    struct Reservation {
        Type type = NONE;
        Lanholm::PetKey pet{""};
        int grade = 0; // of PET_QUAILTY_UP: the new one
        int level = 0; // of LEVEL_UP
    };

    static constexpr Notice<> UPDATED{"EffectStateProxy/update"};
    static constexpr Notice<Reservation> RESERVED{"EffectStateProxy/reservee"};

    using Module::Module;

    void reserveEffect(const Reservation& reservation) const { send(RESERVED, reservation); }
    void setEffect(const Reservation& effect);

    bool isRunning() const { return effect_.type != NONE; }
    Type getEffectType() const { return effect_.type; }
    const Reservation& getParam() const { return effect_; } // whom or what it celebrates

private:
    Reservation effect_;
};

// Ends the running cut scene when one of them reports its finish.
class EffectEventHandler : public Module {
public:
    explicit EffectEventHandler(Game& game);

    static const Notice<>& finishOf(EffectStateProxy::Type type); // not of NONE
};

}
