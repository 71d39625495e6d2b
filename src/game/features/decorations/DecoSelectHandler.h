#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

namespace game {

// What a tap on a decoration does: it is selected, a building is opened, or a sheep comes to play with it.
class DecoSelectHandler : public Module {
public:
    // A building in which pets live, on any farm.
    static constexpr Notice<common::Id> SHEEPART_TAPPED{"DecoSelectHandler/sheepartTapped"};

    explicit DecoSelectHandler(Game& game);

private:
    void run(const common::Id& decoId) const;
    void callNearestPet(const common::Id& decoId) const;
};

}
