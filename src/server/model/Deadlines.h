#pragma once

// Game and server never see a time end at the same moment, and the player must not pay for that.
namespace server {

inline constexpr int EARLY = 2, LATE = 30; // seconds

// What the player waits for is there a little early: their game may offer it already.
constexpr bool isDue(int secondsLeft) { return secondsLeft <= EARLY; }

// A record with its timers moved on by EARLY seconds, to ask what is due: `isDirty(soon(pet), type)`.
template <class Record> Record soon(Record record) {
    passTime(record, EARLY);
    return record;
}

// What the player loses when a time ends, they can still save a little later: their game may not have shown
// them the end yet.
constexpr bool isMissed(int secondsAfter) { return secondsAfter > LATE; }

}
