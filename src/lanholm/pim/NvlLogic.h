#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Lanholm {

class PimObject;

// The behaviour of an animation: sections of steps that show its frames, wait and send notices to the game.
//
//     section normal
//     play 0 23            # frames from .. to, once
//     loop 24 47 3         # so many times; without a number for ever
//     wait 2.5
//     send ride orgol      # a notice of that name, with the animation
//     go normal
class NvlLogic {
public:
    struct Step {
        enum { PLAY, WAIT, SEND, GO } kind;
        int from = 0, to = 0, times = 1;
        float seconds = 0;
        std::string name;
    };

    // Null when there is no such file: the animation then just loops.
    static std::unique_ptr<NvlLogic> load(std::string_view path, PimObject& owner);

    void play(std::string_view section); // an unknown section changes nothing
    void stop();
    void advance(float seconds);

private:
    explicit NvlLogic(PimObject& owner)
        : owner_(owner) {}
    void next();

    PimObject& owner_;
    std::map<std::string, std::vector<Step>, std::less<>> sections_;
    const std::vector<Step>* steps_ = nullptr;
    size_t place_ = 0;
    float wait_ = 0;
};

}
