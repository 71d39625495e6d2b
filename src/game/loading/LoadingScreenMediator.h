#pragma once
#include "game/lib/Module.h"
#include "game/ui/layout/Layout.h"

namespace game {

// Covers the game while a farm loads: with the title at the start, with a flock on the road for
// visits and the way home.
class LoadingScreenMediator : public Module {
public:
    explicit LoadingScreenMediator(Game& game);

    // Follows the farm loaders by itself; whoever changes the map in another way calls these.
    void open();
    void close();
    // Seconds for which a closing screen still covers the game; 0 while none closes.
    float secondsLeft() const;

private:
    void fill();
    void fadeOut();

    std::unique_ptr<Layout> screen_;
    Token noPopups_; // none opens by itself while the game is covered
    bool closing_ = false;
    double goneAt_ = 0;
};

}
