#pragma once
#include "game/lib/Answer.h"
#include "game/lib/Module.h"

namespace game {

// Keeps track of what others do on the farm on screen: fetches its guests when it loads, and what has
// happened there while the app was in the background.
class GuestWatcher : public Module {
public:
    explicit GuestWatcher(Game& game);

    void askWhatFriendsDid();

private:
    void applyNews();
    void meetNewHelpers(const Answer& changes) const;
    template <class Record> bool hasNewHelper(const std::vector<Record>& changed) const;

    std::vector<Answer> news_; // what friends did, kept back while a cut scene plays
};

}
