#pragma once
#include "game/lib/Module.h"

namespace game {

// Updates the static game data; a digest decides whether the cached copy is still valid.
class LoadEnvironmentDataCmd : public Module {
public:
    using Module::Module;

    static constexpr Notice<> COMPLETE{"_M_Complete"};

    // Fills EnvironmentData, then calls `done` and sends a notice. A failure is sent as a network error,
    // after which it can be run again; a document that is no JSON as a decode error.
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
