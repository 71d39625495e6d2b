/*
 * Turns analytics calls into rows of words and hands each row to one shared event file. The two
 * trackers differ in the columns they write, and both keep a reference to the file, so it must
 * outlive them.
 */
#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

namespace engine {
class Files;
}

namespace Lanholm {

// Analytics events, written to a local file that is never uploaded.
class EventFile {
public:
    explicit EventFile(const engine::Files& files)
        : files_(files) {}
    void add(std::initializer_list<std::string_view> words) const;

private:
    const engine::Files& files_;
};

class AnalyTracker {
public:
    explicit AnalyTracker(const EventFile& events)
        : events_(events) {}
    void trackEvent(std::string_view category, std::string_view action, std::string_view label,
                    int value) const {
        // The text made from the number lives until this call returns, so `add` has to use the
        // views at once and not keep them.
        events_.add({category, action, label, std::to_string(value)});
    }

private:
    const EventFile& events_;
};

class AdBrixMediator {
public:
    explicit AdBrixMediator(const EventFile& events)
        : events_(events) {}
    void firstTimeExperience(std::string_view name) const { events_.add({"firstTimeExperience", name}); }
    void retention(std::string_view name) const { events_.add({"retention", name}); }
    void buy(std::string_view what) const { events_.add({"buy", what}); }

private:
    const EventFile& events_;
};

}
