#pragma once
#include "game/lib/Module.h"
#include "game/ui/layout/Layout.h"

namespace game {

// The publisher's logo at program start. When it has faded out, the updater runs.
class Splash : public Module {
public:
    explicit Splash(Game& game);

private:
    void onLogoShown();
    void onLogoGone();

    Layout screen_;
};

}
