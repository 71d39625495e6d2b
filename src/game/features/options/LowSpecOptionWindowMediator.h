#pragma once
#include "game/lib/Module.h"

#include <memory>

namespace game {

class Layout;

// The switches for slow phones: their window, and the farm view that obeys them.
class LowSpecOptionWindowMediator : public Module {
public:
    explicit LowSpecOptionWindowMediator(Game& game);
    ~LowSpecOptionWindowMediator() override;

private:
    void togglePopUpWindow();
    template <auto OPTION> void toggle();
    void refresh() const;
    void applyToFarm() const;

    std::unique_ptr<Layout> window_; // while it is open
};

}
