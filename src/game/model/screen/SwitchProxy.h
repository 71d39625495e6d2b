#pragma once
#include "game/lib/GameJSON.h"

namespace game {

// Switches that the player sets for this device, a record of bools in a file of its own.
//
//     class OptionProxy : public SwitchProxy<OptionProxy, Options> { .. }; // names FILE_NAME and UPDATE
template <class Self, class Switches> class SwitchProxy : public Module {
public:
    explicit SwitchProxy(Game& game)
        : Module(game)
        , switches_(use<GameJSON>().template loadTable<Switches>(Self::FILE_NAME).value_or(Switches{})) {}

    const Switches* operator->() const { return &switches_; }

    void setOption(bool Switches::* option, bool on) {
        switches_.*option = on;
        use<GameJSON>().updateTable(Self::FILE_NAME, switches_);
        send(Self::UPDATE);
    }
    void toggleOption(bool Switches::* option) { setOption(option, !(switches_.*option)); }

private:
    Switches switches_;
};

}
