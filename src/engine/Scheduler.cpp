/*
 * Counts timers down by the seconds given to step and calls those that are due, in the order they
 * were added.
 */
#include "engine/Scheduler.h"

#include "engine/Engine.h"

namespace engine {

Scheduler::Id Scheduler::add(std::function<void(float)> f, float seconds) {
    const float interval = std::max(seconds, 0.f);
    entries_.push_back(std::make_shared<Entry>(Entry{++last_, interval, interval, std::move(f)}));
    return last_;
}

void Scheduler::stop(Id id) {
    const auto entry =
        std::find_if(entries_.begin(), entries_.end(), [id](const auto& e) { return e->id == id; });
    if (entry == entries_.end()) return;
    (*entry)->stopped = true;
    // A step under way still holds the entry in its copy of the list; the flag set above keeps it
    // from firing there.
    entries_.erase(entry);
}

void Scheduler::step(float seconds) {
    const auto entries = entries_; // calls may add and stop others
    for (const auto& entry : entries) {
        entry->passed += seconds;
        entry->wait -= seconds;
        if (entry->stopped || entry->wait > 0) continue;
        // A late call shortens the next wait; missed calls are skipped.
        entry->wait += entry->interval;
        // With an interval of 1, a wait of -0.25 has become 0.75 and stays, but -2.75 has become
        // -1.75 and is set to 1.
        if (entry->wait <= 0) entry->wait = entry->interval;
        const float passed = std::exchange(entry->passed, 0.f);
        Engine::get().guarded([&] { entry->f(passed); });
    }
}

}
