/*
 * Turns taps on the main panel and its popups into popup changes or server commands. The class
 * declares no fields: the slot being filled or trained is kept by the popup mediator, the team by
 * CharmBattlePetInfoListProxy. A chosen pet is written to the team locally first, and the team is
 * sent once it is complete. Training works the other way round: the command goes out first, and
 * the popup is drawn again when the answer is in. A failed training leads to a dialog that offers
 * a second command, paid in candy.
 */
#include "game/features/battle/CharmBattlePopupUIHandler.h"

#include "common/rules/Battle.h"
#include "game/features/battle/CharmBattlePopupMediator.h"
#include "game/features/battle/TeamCommands.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

using Handler = CharmBattlePopupUIHandler;
using enum CharmPopup::State;

// Must name the same layout states as STATE_NAMES in the popup mediator: the closeBtn binding
// below covers the states listed here.
constexpr const char* ALL_STATES =
    "charmTrainingPopup charmBattleRewardPopup charmBattleTipPopup todayCharmPetPopup selectPetPopup";

}

// SLOT counts from 1. A slot without a pet opens nothing; otherwise the number becomes
// selectPetSlotNum, from which trainingPetInfo finds the pet again later.
template <int SLOT> void CharmBattlePopupUIHandler::openTraining() {
    if (use<CharmBattlePetInfoListProxy>().findBattlePet(SLOT))
        popup().onOpenCharmBattlePopup({STATE_CHARMTRAININGPOPUP, SLOT});
}

CharmBattlePopupUIHandler::CharmBattlePopupUIHandler(Game& game)
    : Module(game) {
    using enum UiEventKind;
    static constexpr const char* PANEL = "CharmBattleMain";
    static constexpr Binding<Handler> BINDINGS[] = {
        {"MainUI", PANEL, "cb_reward_btn", TOUCH_END, &Handler::openPopup<STATE_CHARMBATTLEREWARDPOPUP>},
        {"MainUI", PANEL, "cb_tip_btn", TOUCH_END, &Handler::openPopup<STATE_CHARMBATTLETIPPOPUP>},
        {"MainUI", PANEL, "cb_todayBestCharm_btn", TOUCH_END, &Handler::openPopup<STATE_TODAYCHARMPETPOPUP>},
        {"MainUI", PANEL, "cb_training_btn1", TOUCH_END, &Handler::openTraining<1>},
        {"MainUI", PANEL, "cb_training_btn2", TOUCH_END, &Handler::openTraining<2>},
        {"MainUI", PANEL, "cb_training_btn3", TOUCH_END, &Handler::openTraining<3>},
        {"CharmBattlePopupUI", ALL_STATES, "closeBtn", TOUCH_END, &Handler::closePopup},
        {"CharmBattlePopupUI", "charmTrainingPopup", "ct_startTraining_btn", TOUCH_END,
         &Handler::startTraining},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

// An unfinished first selection is dropped.
void CharmBattlePopupUIHandler::closePopup() {
    auto& standing = use<CharmBattlePetInfoListProxy>();
    // Picks enter the team one at a time before anything is sent, so closing after the first pick
    // would otherwise leave a partial team in memory.
    if (!standing.isTeamComplete()) standing.resetList();
    backToPanel();
}

// The way back for both the close button and a saved team. Both redraws are needed, as
// initCharmBattlePopup leaves the ranking out.
void CharmBattlePopupUIHandler::backToPanel() const {
    popup().close();
    auto& panel = use<CharmBattlePopupMediator>();
    panel.initCharmBattlePopup();
    panel.refreshRanking();
}

// --- Choosing a pet

void CharmBattlePopupUIHandler::onPetSelect(Id petId) const {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    auto& standing = use<CharmBattlePetInfoListProxy>();
    // While getFirstBattleSelectPet holds, a pet that already has a slot is ignored: tapping it
    // neither moves it nor advances selectPetSlotNum.
    if (standing.getFirstBattleSelectPet() && standing.getBattleSlotNum(petId)) return;
    // The slot number advances before the popup closes, so after a pick for slot 1 it is already 2
    // when the picker opens again.
    standing.setBattlePet(popup().selectPetSlotNum++, petId);
    saveAndClosePopup();
    // Opened without a slot number, so that onOpen keeps the advanced one. After the last slot the
    // number is BATTLE_TEAM_SIZE + 1, and no further picker opens.
    if (popup().selectPetSlotNum <= common::BATTLE_TEAM_SIZE && standing.getFirstBattleSelectPet())
        popup().onOpenCharmBattlePopup({STATE_SELECTPETPOPUP});
}

// With slots still empty the popup just closes and nothing is sent. A complete team is sent whole,
// pets and types together, and the popup waits for the answer before it closes.
void CharmBattlePopupUIHandler::saveAndClosePopup() const {
    const auto& standing = use<CharmBattlePetInfoListProxy>();
    if (!standing.isTeamComplete()) return popup().close();
    runAsyncCmd(setCharmBattlePetCmd(standing.getBattlePetList(), standing.getBattlePetTypeList()),
                {.busy = true}, [this](const Answer&) { backToPanel(); });
}

// --- Training

void CharmBattlePopupUIHandler::startTraining() {
    const common::PetRecord* pet = popup().trainingPetInfo();
    if (!pet) return;
    // The exact price is enough: at a cost of 500, a player with 500 gold sends the command and
    // one with 499 gets the message.
    if (use<CharmBattleTypeProxy>().getCharmUpgradeCost(pet->charmBattleLevel) >
        use<OwnerInfoProxy>().getMoney())
        return use<MessageBox>().tell("LACK_MONEY");
    runAsyncCmd(CharmBattleTrainingCmd(*pet, false), {.busy = true}, [this](const Answer& answer) {
        if (answer.ok()) onTrained(answer);
        // Drawn after a failed answer too; if the popup was closed meanwhile, update returns at
        // once.
        popup().update();
    });
}

void CharmBattlePopupUIHandler::onTrained(const Answer& answer) const {
    // An empty optional is not equal to false, so the candy offer appears just for a failure that
    // the answer states, not for an answer without the field.
    if (answer.get<std::optional<bool>>("upgradeSuccess") == false)
        return offerCandyTraining(answer.get<int>("charmBattleLevel"));
    if (answer["useCandy"]) popup().levelUpEffect(1);
}

// Price and promised levels both follow from the level in the answer. The price is captured for
// YES, so the cash check in trainWithCandy uses the figure the box showed.
void CharmBattlePopupUIHandler::offerCandyTraining(int level) const {
    const auto& texts = use<LocalizeManager>();
    const int price = use<CharmBattleTypeProxy>().getCharmUpgradeCandy(level);
    const auto onAnswer = [this, price](MessageBox::Choice answer) {
        if (answer == MessageBox::Choice::YES) trainWithCandy(price);
    };
    const auto fill = [&texts, price, level](Layout& box) {
        box.setText("trainingLevel_label",
                    texts.getString("CHARM_BATTLE_TRAINING_FAIL_POPUP1", common::levelsForCandy(level)));
        box.setText("trainingCash_label", std::to_string(price));
    };
    use<MessageBox>().show({.text = texts.getString("CHARM_BATTLE_TRAINING_FAIL"),
                            .kind = MessageBox::Kind::CHARM_BATTLE,
                            .onAnswer = onAnswer,
                            .fill = fill});
}

void CharmBattlePopupUIHandler::trainWithCandy(int price) const {
    const common::PetRecord* pet = popup().trainingPetInfo();
    // The dialog may be answered after the training popup has closed; there is no pet then, and
    // nothing is sent.
    if (!pet) return;
    if (price > use<OwnerInfoProxy>().getCash()) return use<MessageBox>().tell("LACK_CASH");
    // The number of levels is worked out before sending, because the pet's own level may have
    // risen by the time the answer arrives and would then give another result.
    runAsyncCmd(CharmBattleTrainingCmd(*pet, true), {.busy = true},
                [this, levels = common::levelsForCandy(pet->charmBattleLevel)](const Answer& answer) {
                    if (answer.ok()) popup().levelUpEffect(levels);
                    popup().update();
                });
}

}
