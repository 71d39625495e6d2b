#pragma once
#include "game/lib/NativeNotices.h"

#include <list>
#include <string>

namespace game {

// The background music, as a stack: the farm's theme for the time of day is at the bottom, and a screen
// pushes other music or silence on top for a while.
class BgmMediator : public Module {
public:
    explicit BgmMediator(Game& game);
    ~BgmMediator() override;

    static constexpr const char* SILENCE = "";
    static constexpr const char* FARM = "farm"; // a theme for each time of day

    void playFarmMusic();

    // Loops while it is on top of the stack, until the token is released.
    //
    //     music_ = use<BgmMediator>().push(BgmMediator::SILENCE);
    [[nodiscard]] Token push(std::string file);

private:
    void applyTop();
    void start() const;
    void ride(const NativeNotices::Value& deco, const char* file, bool syncsAnimation);

    std::list<std::string> stack_;
    std::string current_; // SILENCE while nothing plays
    Token ride_;
};

}
