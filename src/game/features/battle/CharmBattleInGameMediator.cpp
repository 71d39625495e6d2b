/*
 * Shows a battle from the line-up of both teams to the result, as one popup layout with three
 * states. StartCharmBattleCmd's completion queues the START screen, which builds the stage,
 * presents the teams and after a few seconds hands over to CharmBattleInGameLogic. While the turns
 * run, the logic asks this class for the gauges, and the buttons set its speed or forfeit. The
 * result is a second showing of the same popup with the parameter RESULT. Everything shown about
 * the battle is read from the logic's record, so that must exist as long as a screen uses it.
 */
#include "game/features/battle/CharmBattleInGameMediator.h"

#include "engine/Sprite.h"
#include "game/features/battle/CharmBattleFarm.h"
#include "game/features/battle/CharmBattleInGameLogic.h"
#include "game/features/battle/CharmBattlePet.h"
#include "game/features/battle/CharmBattleTypeProxy.h"
#include "game/features/battle/FinishCharmBattleCmd.h"
#include "game/features/battle/PetCard.h"
#include "game/features/battle/StartCharmBattleCmd.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoadingScreenMediator.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/BgmMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

using Mediator = CharmBattleInGameMediator;
constexpr const char* LAYOUT = "CharmBattleInGameUI";
constexpr const char* POPUP_STATE_INGAMESTART = "startCharmBattlePopup";
constexpr const char* POPUP_STATE_INGAMEBASE = "CharmBattleInGameBase";
constexpr const char* POPUP_STATE_INGAMEEND = "endCharmBattlePopup";

constexpr float START_SECONDS = 3;
constexpr SoundEffectInfo MARCH_IN{"./sound/event/SE/action/se_action_070.mp3"};

constexpr struct Advantage {
    std::string_view battleState;
    const char* textKey;
    bool showsCharm = false;
} ADVANTAGES[] = {
    {"state1_win", "CHARM_BATTLE_STATE1_WIN"},
    {"state1_lose", "CHARM_BATTLE_STATE1_LOSE"},
    {"state2_win", "CHARM_BATTLE_STATE2_WIN"},
    {"state2_lose", "CHARM_BATTLE_STATE2_LOSE"},
    {"state3_win", "CHARM_BATTLE_STATE3_WIN", true},
    {"state3_lose", "CHARM_BATTLE_STATE3_LOSE", true},
    {"state4", "CHARM_BATTLE_STATE4"},
};

// "135(+15)", "110(-10)"
std::string scoreText(int64_t before, int change) {
    // A loss brings its own minus sign from to_string, so only a gain or zero needs the plus: 120
    // and 15 give "135(+15)", 120 and 0 give "120(+0)".
    return std::to_string(before + change) + (change < 0 ? "(" : "(+") + std::to_string(change) + ")";
}

}

CharmBattleInGameMediator::CharmBattleInGameMediator(Game& game)
    : Popup(game,
            {.layout = LAYOUT, .frame = "startCharmBattle_bg", .popsButtons = true, .fillsScreen = true}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, POPUP_STATE_INGAMEBASE, "fwQVN_exitEditMode_btn2", TOUCH_END, &Mediator::onExit},
        {LAYOUT, POPUP_STATE_INGAMEBASE, "flEmptyButton17", TOUCH_END, &Mediator::onExit},
        {LAYOUT, POPUP_STATE_INGAMEBASE, "nomalInterval_Btn", TOUCH_END, &Mediator::onNormalSpeed},
        {LAYOUT, POPUP_STATE_INGAMEBASE, "Interval_Btn", TOUCH_END, &Mediator::onFastSpeed},
        {LAYOUT, POPUP_STATE_INGAMEEND, "flButton2", TOUCH_END, &Mediator::onConfirm},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(StartCharmBattleCmd::COMPLETE, [this](bool hasBattle) {
        // Without a battle nothing is queued, and the player stays where they were.
        if (hasBattle) show(BattleScreen::START);
    });
}

const Battle& CharmBattleInGameMediator::battle() const {
    return use<CharmBattleInGameLogic>().getGameLogicData();
}

void CharmBattleInGameMediator::onOpen() {
    // Must come before anything that calls battle(), which throws when the logic holds none.
    if (!use<CharmBattleInGameLogic>().hasBattle()) return close(); // abandoned while it waited in the queue
    param() == BattleScreen::RESULT ? updateEndCharmBattlePopup() : openStartPopup();
}

// --- The two teams

void CharmBattleInGameMediator::openStartPopup() {
    // A popup that came first may have left another mode behind.
    auto& mode = use<InputModeProxy>();
    if (!mode.isLoadingFarm()) mode.update(InputModeProxy::CHARMBATTLE_INGAME);
    use<CharmBattleFarm>().createFarm();
    layout().setState(POPUP_STATE_INGAMESTART);
    showAdvantage();
    showTeams(std::to_string(battle().myBattlePoint));
    // The loading screen may still cover the teams, so its remaining time is added: with 1.5
    // seconds left the battle begins after 4.5, and the teams are seen for 3.
    after(use<LoadingScreenMediator>().secondsLeft() + START_SECONDS, [this] { beginBattle(); });
}

void CharmBattleInGameMediator::showAdvantage() const {
    const auto* advantage = std::ranges::find(ADVANTAGES, battle().battleState, &Advantage::battleState);
    // A state that isn't in the table leaves the label as the layout has it.
    if (advantage == std::end(ADVANTAGES)) return;
    layout().setText("battleState_label", use<LocalizeManager>().getString(advantage->textKey));
    if (!advantage->showsCharm) return;
    const auto icon =
        engine::make<engine::Sprite>("UI/battle/" + nameOf(battle().mainCharmClassType) + "__50p.png");
    icon->setPosition({110, 10});
    layout().setParent(icon, "flScale9Sprite3");
}

void CharmBattleInGameMediator::showTeams(const std::string& myScore) const {
    const std::string& enemy = battle().enemyName;
    layout().setText("userName_label", use<OwnerInfoProxy>()->name);
    // The placement team carries a fixed plain name where players have an encrypted one, so the
    // comparison has to come before decrypting.
    layout().setText("friendName_label", enemy == common::DUMMY_NAME
                                             ? use<LocalizeManager>().getString("CHARM_BATTLE_DUMMY_NAME")
                                             : game().app().aesCrypt().decrypt(enemy));
    layout().setText("userRank_label", myScore);
    layout().setText("friendRank_label", std::to_string(battle().enemyBattlePoint));
    for (const auto& pet : use<CharmBattlePet>().getSortList()) showPet(pet);
}

void CharmBattleInGameMediator::showPet(const common::CharmBattleInGamePet& pet) const {
    const std::string place = std::to_string(pet.place);
    const engine::NodePtr card = layout().getComponent("pet_Layer" + place);
    // A place for which the current state has no card is passed over.
    if (!card) return;
    drawPetCard(game(), *card, pet.id, pet.level, param() == BattleScreen::START ? 7 : 8);
    layout().setVisible("todayPet_sprite" + place,
                        use<CharmBattlePetInfoListProxy>().isTodayCharmPet(pet.id));
}

// --- The battle

void CharmBattleInGameMediator::beginBattle() const {
    auto& logic = use<CharmBattleInGameLogic>();
    layout().setState(POPUP_STATE_INGAMEBASE);
    // The pets are brought up to date before gameInit() starts the ticks, which ask CharmBattlePet
    // whether an animation is playing.
    use<CharmBattlePet>().updatePet();
    send(SoundMediator::PLAY_EFFECT, MARCH_IN);
    logic.gameInit();
    // The speed is kept from the battle before, so the button has to be matched to it each time.
    setNormalIntervalBtnVisible(logic.isNormalInterval());
}

engine::NodePtr CharmBattleInGameMediator::getPetPositionNode(int place) const {
    // Null once the popup is closed, so a caller that may come late has to check the result, as it
    // does for getHpNode().
    return isOpen() ? layout().getComponent("PetPosition" + std::to_string(place)) : nullptr;
}

std::shared_ptr<Lanholm::PimObject> CharmBattleInGameMediator::getHpNode(BattleTeam team) const {
    if (!isOpen()) return nullptr;
    return layout().getComponent<Lanholm::PimObject>(team == BattleTeam::MY_TEAM ? "flPim2" : "flPim1");
}

void CharmBattleInGameMediator::setExitVisible(bool on) const {
    if (!isOpen()) return;
    // Both buttons are bound to onExit(), so they have to be hidden together.
    layout().setVisible("fwQVN_exitEditMode_btn2", on);
    layout().setVisible("flEmptyButton17", on);
}

void CharmBattleInGameMediator::setSpeed(bool normal) const {
    use<CharmBattleInGameLogic>().setNormalInterval(normal);
    setNormalIntervalBtnVisible(normal);
}

// The button that shows is the one for the other speed.
void CharmBattleInGameMediator::setNormalIntervalBtnVisible(bool normal) const {
    layout().setVisible("nomalInterval_Btn", !normal);
    layout().setVisible("Interval_Btn", normal);
}

void CharmBattleInGameMediator::onExit() {
    auto& logic = use<CharmBattleInGameLogic>();
    // Ignores the tap before the first tick is scheduled, after the battle has stopped, and once a
    // team is out of hit points, when the ending is about to play or already playing.
    if (!logic.canForfeit()) return;
    // Hits are dealt only from a tick, so the pause also keeps the battle from being decided while
    // the question is open. Any answer but yes lets the turns go on.
    logic.setPause(true);
    use<MessageBox>().show({.text = use<LocalizeManager>().getString("CHARM_BATTLE_ASK_EXIT"),
                            .kind = MessageBox::Kind::QUESTION,
                            .onAnswer = [&logic](MessageBox::Choice answer) {
                                answer == MessageBox::Choice::YES ? logic.gameFinish(true)
                                                                  : logic.setPause(false);
                            }});
}

// --- The result

void CharmBattleInGameMediator::showEndCharmBattlePopup() {
    // The result is requested while the battle screen is still open and has its turn when that has
    // closed. onOpen() then finds the parameter RESULT.
    show(BattleScreen::RESULT);
    close();
}

void CharmBattleInGameMediator::updateEndCharmBattlePopup() const {
    const bool isWon = battle().isWon();
    layout().setState(POPUP_STATE_INGAMEEND);
    // The record holds the points from before the battle, and the change comes from the proxy, so
    // the proxy must have the server's result by now.
    showTeams(scoreText(battle().myBattlePoint, use<CharmBattlePetInfoListProxy>().getBattleLastAddedNum()));
    layout().setText("flLabel7",
                     use<LocalizeManager>().getString(isWon ? "CHARM_BATTLE_WIN" : "CHARM_BATTLE_LOSE"));
    layout().setVisible("winCharmBattle_title", isWon);
    layout().setVisible("loseCharmBattle_title", !isWon);
    use<BgmMediator>().playJingle(isWon ? "./sound/event/SE/musical/se_musical_022.mp3"
                                        : "./sound/event/SE/musical/se_musical_020.mp3");

    const auto& settings = use<CharmBattleTypeProxy>();
    const auto& rewards = isWon ? settings.getBattleRewardWin() : settings.getBattleRewardLose();
    // Rewards are matched to labels by position alone, so the order in the settings matters. With
    // two rewards the third label keeps its text; a fourth reward would not be shown.
    constexpr const char* LABELS[] = {"reward_gold_label", "reward_exp_label", "reward_bill_label"};
    for (std::size_t i = 0; i < std::min(rewards.size(), std::size(LABELS)); ++i)
        layout().setText(LABELS[i], std::to_string(rewards[i].amount));
}

void CharmBattleInGameMediator::onConfirm() {
    use<FinishCharmBattleCmd>().finishCharmBattleBeginNotice();
    close();
}

}
