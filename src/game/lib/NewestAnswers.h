#pragma once
#include "game/lib/Answer.h"

#include <map>

namespace game {

// Remembers which answer last wrote each record. Answers are not applied in the order in which the server
// gave them (one may wait for a longer progress bar), and an earlier one must not set a record back.
template <class Key> class NewestAnswers {
public:
    // False when a later answer has already written the record.
    bool accept(const Key& key, const Answer& answer) {
        Answer::Order& newest = byKey_.try_emplace(key, all_).first->second;
        if (answer.order() == Answer::Order()) return true; // not from the server
        if (answer.order() < newest) return false;
        newest = answer.order();
        return true;
    }
    // This answer has replaced all records.
    void reset(const Answer& answer) {
        byKey_.clear();
        all_ = answer.order();
    }

private:
    std::map<Key, Answer::Order> byKey_;
    Answer::Order all_;
};

}
