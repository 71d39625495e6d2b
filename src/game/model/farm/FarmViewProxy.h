#pragma once
#include "game/lib/Module.h"

namespace game {

// Lends the farm view to the charm battle. Meanwhile the farm's fields, decorations and pets rest and nothing
// of them is drawn; their records stay as they are.
class FarmViewProxy : public Module {
public:
    // The map was cleared: time to take away what hangs on the land around it.
    static constexpr Notice<> LENT{"FarmViewProxy/lent"};
    // Farm, fields, decorations and pets have sent their UPDATE again: time to draw the rest.
    static constexpr Notice<> RETURNED{"FarmViewProxy/returned"};

    using Module::Module;

    // Clears the map, which takes no touches until the token's end draws the farm again.
    [[nodiscard]] Token lend();
    bool isGamePlaying() const { return !loan_.expired(); }

private:
    void giveBack();

    std::weak_ptr<void> loan_;
    Token untouchable_;
};

}
