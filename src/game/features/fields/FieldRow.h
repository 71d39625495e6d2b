#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

namespace game {

// The player works one field after the other: they harvest, sweep, sow or lay traps, each in an input mode of
// its own. A row may end before the player notices it: quick taps on more bare or sown fields still count as
// part of it, and do nothing.
class FieldRow : public Module {
public:
    explicit FieldRow(Game& game);

    void end();      // the row is over, which the player may not notice
    void breakOff(); // a tap that has missed the row's next field ends it
    // Whether a tap on a bare or sown field still belongs to a row that has ended. Whoever wants the shop or
    // the field's card taps it again.
    bool stillTakes(const common::Id& fieldId);

private:
    void onMode();
    void onTouch();
    void tick();

    bool isGoingOn_ = false;
    int idleTicks_ = 0;
    double touchedAt_ = 0;
    int emptyFields_ = 0;            // when the row began
    std::weak_ptr<void> untilPause_; // lives from the row's end until the player pauses
    common::Id tappedField_ = -1;    // the field tapped last; forgotten when an answer ends the row
};

}
