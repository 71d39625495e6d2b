#pragma once
#include "game/ui/Window.h"

namespace game {

// The switches for slow phones: shows their window and applies them to the farm map.
class LowSpecOptionWindowMediator : public Window {
public:
    explicit LowSpecOptionWindowMediator(Game& game);

    void togglePopUpWindow() { isOpen() ? close() : open(); }

private:
    void onOpen() override;
    void onRefresh() override;
    template <auto OPTION> void toggle();
    void applyToFarm() const;
};

}
