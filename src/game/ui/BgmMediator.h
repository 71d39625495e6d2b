#pragma once
#include "game/lib/NativeNotices.h"

#include <list>
#include <string>

namespace game {

// The music. Beneath all lies the farm's own, which follows the time of day; whoever wants other music, or
// silence, lays it on top for a while.
class BgmMediator : public Module {
public:
    explicit BgmMediator(Game& game);
    ~BgmMediator() override;

    static constexpr const char* SILENCE = "";
    static constexpr const char* FARM = "farm"; // a theme for each time of day

    void playFarmMusic();

    // Plays again and again, until the token is gone or something else lies on top.
    //
    //     music_ = use<BgmMediator>().push(BgmMediator::SILENCE);
    [[nodiscard]] Token push(std::string file);

private:
    void applyTop();
    void start() const;
    void ride(const NativeNotices::Value& deco, const char* file, bool inItsRhythm);

    std::list<std::string> stack_;
    std::string current_; // SILENCE while nothing plays
    Token ride_;
};

}
