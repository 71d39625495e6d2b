#pragma once
#include "common/records/Postbox.h"
#include "game/lib/Answer.h"
#include "game/lib/Module.h"

#include <set>

namespace game {

// The letters that wait for the player, in the server's order. An answer always brings all of them.
class OwnerPostBoxListProxy : public Module {
public:
    using Letters = std::vector<common::PostBoxInfo>;

    // The list was replaced; a removal is not announced.
    static constexpr Notice<> UPDATE{"OwnerPostBoxListProxy.update"};

    explicit OwnerPostBoxListProxy(Game& game);

    void update(Letters all);
    void removeList(const Letters& gone);

    const Letters& getList() const { return letters_; }
    int count() const { return static_cast<int>(letters_.size()); }

private:
    Letters letters_;
    // An answer that waited for its progress bar may be older than a removal, and still list the letter. The
    // server gives no id twice.
    std::set<common::Id> removed_;
};

// For a command's `beforeDispatch`: takes "updatedPostboxes" also when it is empty, which the dispatcher
// skips.
void applyPostboxes(Game& game, const Answer& answer);

}
