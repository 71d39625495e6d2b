#pragma once
#include "game/lib/Module.h"
#include "game/ui/layout/Layout.h"

namespace game {

// The publisher's picture with which the program begins. When it has come and gone, the updater's turn comes.
class Splash : public Module {
public:
    explicit Splash(Game& game);

private:
    void onLogoShown();
    void onLogoGone();

    Layout screen_;
};

}
