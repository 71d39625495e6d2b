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
    static constexpr const char* BATTLE_BGM = "sound/bgm/doomchit.mp3";

    static constexpr Notice<> BATTLE_START{"start battle"};
    static constexpr Notice<> BATTLE_FINISH{"finish battle"};
    // The farm shows its first time of day, whose theme goes to the bottom of the stack.
    static constexpr Notice<> FIRST_DAY_PART{"farmBackgroundTypeUpdated"};

    // Plays again and again while it is on top of the stack, until the token is released.
    //
    //     music_ = use<BgmMediator>().push(BgmMediator::SILENCE);
    [[nodiscard]] Token push(std::string file);

    // Plays once in place of the music, which then starts over.
    void playJingle(std::string_view file) const;

    // Always the full volume: a window lowers the music to a share of it, and later sets it back.
    static float getVolume() { return 1; }
    static void setVolume(float volume);

private:
    Token insert(std::list<std::string>::iterator above, std::string file);
    void playFarmMusic();
    std::string_view top() const;
    void applyTop();
    void replay();
    void ride(const NativeNotices::Value& deco, const char* file, bool syncsAnimation);
    void endRide(const NativeNotices::Value& deco);

    std::list<std::string> stack_;
    std::string current_; // SILENCE while nothing plays
    std::weak_ptr<engine::Node> activeRide_;
    Token ride_, battle_;
};

}
