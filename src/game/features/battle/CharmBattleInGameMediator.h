#pragma once
#include "game/features/battle/Battle.h"
#include "game/ui/Popup.h"

namespace game {

enum class BattleScreen { START, RESULT };

// What lies over the stage: first the two teams, then their gauges with the buttons for speed and giving up,
// and in a second opening the result.
class CharmBattleInGameMediator : public Popup<BattleScreen> {
public:
    explicit CharmBattleInGameMediator(Game& game);

    void showEndCharmBattlePopup();

    // Null, or without effect, unless the battle itself shows.
    engine::NodePtr getPetPositionNode(int place) const;
    std::shared_ptr<Lanholm::PimObject> getHpNode(BattleTeam team) const;
    void setExitVisible(bool on) const;

private:
    void onOpen() override;
    void openStartPopup();
    void showAdvantage() const;
    void showTeams(const std::string& myScore) const;
    void showPet(const common::CharmBattleInGamePet& pet) const;
    void beginBattle() const;
    void updateEndCharmBattlePopup() const;
    void setNormalIntervalBtnVisible(bool normal) const;
    const Battle& battle() const;

    void onNormalSpeed() { setSpeed(true); }
    void onFastSpeed() { setSpeed(false); }
    void setSpeed(bool normal) const;
    void onExit();
    void onConfirm();
};

}
