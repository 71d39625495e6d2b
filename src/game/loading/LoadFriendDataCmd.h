#pragma once
#include "common/Id.h"
#include "game/lib/Answer.h"
#include "game/lib/Module.h"
#include "game/loading/FarmLoad.h"

namespace game {

// Brings another player's farm on screen. What the player owns stays as it is.
class LoadFriendDataCmd : public Module {
public:
    static constexpr Notice<> BEGIN{"LoadFriendDataCmd/begin"};
    static constexpr Notice<> COMPLETE{"LoadFriendDataCmd/complete"};
    static constexpr Notice<Answer> FAIL{"LoadFriendDataCmd/Failure"}; // the server refused

    using Module::Module;

    // While one loads, another is refused.
    void run(const Id& userId);
    void runByAddress(const std::string& word); // the one that the farm's owner has given it
    void giveUp() { load_.end(); }
    bool running() const { return load_.running(); }

private:
    void ask(const char* by, const std::string& whom);
    void arrived(const Answer& answer);

    FarmLoad load_;
};

}
