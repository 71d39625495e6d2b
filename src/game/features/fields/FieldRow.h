#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

namespace game {

// The player works one field after the other: they harvest, sweep, sow or lay traps, each in an input mode of
// its own. Who taps on quickly when a row has ended means the row.
class FieldRow : public Module {
public:
    explicit FieldRow(Game& game);

    void end();      // by one of its fields, which the player may not see
    void breakOff(); // by a tap that was meant for its next field
    // Whether a tap on a field that is bare or sown is one of those that go on after the end. Whoever wants
    // the shop or the card taps it again.
    bool isMeantBy(const common::Id& fieldId);

private:
    void onMode();
    void onTouch();
    void tick();

    bool isGoingOn_ = false;
    int idleTicks_ = 0;
    double touchedAt_ = 0;
    int emptyFields_ = 0;          // when it began
    std::weak_ptr<void> tappedOn_; // after its end, until the player pauses
    common::Id tappedField_ = -1;  // the last one since then
};

}
