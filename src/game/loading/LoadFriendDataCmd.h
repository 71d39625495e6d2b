#pragma once
#include "common/Id.h"
#include "game/lib/Answer.h"
#include "game/lib/Module.h"
#include "game/loading/FarmLoad.h"

namespace game {

// Loads and shows another player's farm. What the player owns stays as it is.
class LoadFriendDataCmd : public Module {
public:
    static constexpr Notice<> BEGIN{"LoadFriendDataCmd/begin"};
    static constexpr Notice<> COMPLETE{"LoadFriendDataCmd/complete"};
    static constexpr Notice<Answer> FAIL{"LoadFriendDataCmd/Failure"}; // the server refused

    using Module::Module;

    // Ignored while a load is running.
    void run(const Id& userId);
    void runByAddress(const std::string& word); // the one that the farm's owner has given it
    void giveUp() { load_.end(); }
    bool running() const { return load_.running(); }

private:
    void request(const char* by, const std::string& value);
    void onAnswer(const Answer& answer);

    FarmLoad load_;
};

}
