#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

#include <optional>

namespace game {

// The way of a player who is short of gold or candy: to the tab of the shop that sells it, and back to what
// they wanted to buy once they have enough.
class MoneyDetour : public Module {
public:
    using Step = std::function<void()>;

    explicit MoneyDetour(Game& game);

    // While the token lives, a purchase is on the screen; `reopen` shows it again.
    [[nodiscard]] Token setPurchase(Step reopen);

    // Remembers where the player is now, and how much they need.
    void plan(const common::Id& money, int64_t needed);
    void begin();    // the tab has just opened
    void comeBack(); // they have bought some; without effect while it isn't enough
    void forget();   // they look at something else

private:
    struct Leg {
        common::Id money;
        int64_t needed;
        Step back;
    };
    Step wayBack() const;

    std::weak_ptr<Step> purchase_;
    std::optional<Leg> planned_;
    std::vector<Leg> legs_; // who lacks gold may also lack the candy for it
};

}
