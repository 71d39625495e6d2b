#pragma once
#include "common/Id.h"
#include "game/lib/Answer.h"
#include "game/lib/Module.h"
#include "game/loading/FarmLoad.h"

namespace game {

// Loads and shows another player's farm. What the player owns stays as it is.
class LoadFriendDataCmd : public Module {
public:
    // Whose farm: the user's id, or else the address word that they gave it.
    struct FriendInfo {
        std::optional<Id> userId = {};
        std::optional<std::string> externalId = {};
    };

    static constexpr Notice<FriendInfo> BEGIN{"LoadFriendDataCmd/begin"};
    static constexpr Notice<> COMPLETE{"LoadFriendDataCmd/complete"};
    static constexpr Notice<Answer> FAIL{"LoadFriendDataCmd/Failure"}; // the server refused

    using Module::Module;

    // A feature's step; it runs when the lists are filled, while the loading screen still shows.
    void addStep(SequenceStep step) { steps_.push_back(std::move(step)); }

    // Ignored while a load is running.
    void run(const Id& userId) { visit({.userId = userId}); }
    void runByAddress(const std::string& externalId) { visit({.externalId = externalId}); }
    const FriendInfo& friendInfo() const { return friendInfo_; } // of the last visit
    void giveUp() { load_.end(); }
    bool running() const { return load_.running(); }

private:
    void visit(const FriendInfo& info);
    void loadFarm(const FarmLoad::Ticket& load, const Answer& answer);
    void fail(const Answer& answer);

    FarmLoad load_;
    FriendInfo friendInfo_;
    std::vector<SequenceStep> steps_;
};

}
