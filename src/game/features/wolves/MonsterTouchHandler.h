#pragma once
#include "game/model/farm/MonsterLists.h"

namespace game {

struct UiEvent;

// What a touch on a wolf leads to: its owner calls friends for help, a visitor picks a weapon and attacks.
class MonsterTouchHandler : public Module {
public:
    explicit MonsterTouchHandler(Game& game);

private:
    static constexpr int FIRST_WEAPON = -1, NO_WEAPON = -99; // only the first of four slots has one

    void run() const;
    void showWeaponChoice(const UiEvent& event);
    void onTouchWeaponSelectBtn(const UiEvent& event);
    void onTouchSelectWeaponCompleteBtn();
    void attackMonster(const MonsterInstanceInfo& wolf) const;
    void attackOnNpcFarm(MonsterInstanceInfo wolf) const;
    void showHit(const Answer& answer, int weapon) const;
    void onTouchKickWolfLateBtn();

    int selectedWeaponId_ = FIRST_WEAPON;
};

}
