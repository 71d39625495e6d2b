#pragma once
#include "game/lib/Module.h"

namespace game {

// Brings the game's data up to date: a digest tells whether the copy from the last time still holds.
class LoadEnvironmentDataCmd : public Module {
public:
    using Module::Module;

    static constexpr Notice<> COMPLETE{"_M_Complete"};

    // Fills EnvironmentData, then calls and tells. What goes wrong is told as a network error, after which it
    // can be run again.
    void run(std::function<void()> done);
    bool loadComplete() const { return loadComplete_; }

private:
    std::string fileName(const char* ending) const;
    std::string urlOf(const char* ending) const;
    void download(const std::string& digest);
    void fill(const std::string& packed);
    void fail(int status);

    std::function<void()> done_;
    bool loadComplete_ = false;
};

}
