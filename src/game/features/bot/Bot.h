#pragma once
#include "common/records/Field.h"
#include "game/lib/Module.h"

namespace game {

// Plays the game by itself while "aiModeEnable" is set in the options file: it does the chores, and visits
// somebody when there are none. It calls what the player's taps call, so it meets the same checks.
class Bot : public Module {
public:
    static constexpr Notice<float> TIMER{"aiTimer"}; // seconds since the last tick

    explicit Bot(Game& game);

private:
    void step();
    // Each of these returns false if the step has been idle so far.
    bool clearTheWay() const;
    bool act();
    bool actAtHome();
    bool actOnVisit();
    bool grantWish() const;
    bool feedFromCard() const;
    bool tendFields() const;
    bool bathFriendsPet() const;
    bool tapField(common::FieldState state) const; // the first such field that isn't being worked on

    void leave();
    void visitAnybody();
    void goHome();
    void endStay();

    bool canPlant() const;
    const common::FieldRecord* firstUnlocked(common::FieldState state) const;

    // Since the last change of farm:
    int idleCount_ = 0; // steps without an action
    int stay_ = 0;      // all steps
};

}
