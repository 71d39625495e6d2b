/*
 * Draws one layout in five states, one for each popup. onOpen takes the state and slot from the
 * parameter, resets the page and ends in update, which picks the draw method for the state; the
 * handler calls update again after a training answer. Team, pets and settings are read from their
 * proxies at each drawing, so what is kept here is the page, the slot number and the reward list.
 * A tap on a picker cell goes to the handler's onPetSelect, which may open the picker again for
 * the next slot.
 */
#include "game/features/battle/CharmBattlePopupUIMediator.h"

#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/rules/Battle.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"
#include "game/features/battle/CharmBattlePopupUIHandler.h"
#include "game/features/battle/PetCard.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/effects/CustomAction.h"

#include <sstream>

namespace game {

namespace {

using enum CharmPopup::State;
using std::to_string;

// Indexed by CharmPopup::State, so the order must stay that of the enum.
constexpr const char* STATE_NAMES[] = {"charmTrainingPopup", "charmBattleRewardPopup", "charmBattleTipPopup",
                                       "todayCharmPetPopup", "selectPetPopup"};

// The first entry belongs to the layout nodes numbered 1, such as fwDqSheepLabel1, and so on. The
// length of this array is also the page size, so another entry needs a matching set of numbered
// nodes.
constexpr const char* PICKER_CELLS[] = {"fwDqinst406", "fwDqinst407", "fwDqinst408", "fwDqinst409"};
constexpr std::size_t PETS_PER_PAGE = std::size(PICKER_CELLS);

// The charm value that fills a bar: 100 fills a quarter of it, 400 or more the whole.
constexpr float FULL_BAR = 400;
// Pairs each charm's member with its bar and label, so that one loop in drawTraining can draw them
// all.
constexpr struct {
    common::CharmValue common::CharmPoint::* charm;
    const char *bar, *label;
} CHARM_BARS[] = {
    {&common::CharmPoint::cute, "flLayer1", "cute_point_label"},
    {&common::CharmPoint::grace, "flLayer2", "grace_point_label"},
    {&common::CharmPoint::chic, "flLayer3", "chic_point_label"},
};

void makeRwardList(Cell& cell, const CharmBattleTypeProxy::RankingTier& tier) {
    cell.setText("rankingInfo_txt", tier.text);
    cell.setText("candyNum_txt", to_string(tier.candy));
}

// A stream leaves out trailing zeros, so 57 reads "57%" and 12.5 reads "12.5%", where
// std::to_string would write 57.000000.
std::string percentText(double percent) {
    std::ostringstream text;
    text << percent << '%';
    return text.str();
}

}

CharmBattlePopupUIMediator::CharmBattlePopupUIMediator(Game& game)
    : Popup(game, {.layout = "CharmBattlePopupUI"})
    , rewards_(game,
               {.cell = "CharmBattleSlots", .state = "RewardSlot", .perPage = 4, .fill = makeRwardList}) {
    observe(GlobalEventHandler::RELOAD, [this] { close(); }); // the main panel closes too
}

void CharmBattlePopupUIMediator::onOpen() {
    const auto [state, petSlotNum] = param();
    layout().setState(STATE_NAMES[state]);
    // The picker also starts at its first page when it opens again for the next slot.
    currentPetListPage = 0;
    // Without a slot in the parameter the last number stays. The first selection relies on this to
    // go from slot 1 to slot 2.
    selectPetSlotNum = petSlotNum.value_or(selectPetSlotNum);
    if (state == STATE_SELECTPETPOPUP) {
        CustomAction::charmBattlePetSelectWindowAction(game(), layout().at("fwDqShopinst370"));
        layout().playButtonCreateAnimation();
        // An incomplete team is filled from the start whichever slot was tapped: a tap on slot 3
        // still begins at 1. The openings that follow carry no slot number, so they are not set
        // back.
        if (petSlotNum && !use<CharmBattlePetInfoListProxy>().isTeamComplete()) selectPetSlotNum = 1;
        // A pet of the picker lies where the team's was tapped.
        engine::Engine::get().touches().openedByTap(layout().root());
    }
    update();
}

void CharmBattlePopupUIMediator::update() {
    if (!isOpen()) return;
    // There is no default case, so a compiler can warn about a state that was added to the enum
    // and not handled here.
    switch (param().state) {
    case STATE_CHARMTRAININGPOPUP: return drawTraining();
    case STATE_CHARMBATTLEREWARDPOPUP: return drawRewards();
    case STATE_CHARMBATTLETIPPOPUP: return;
    case STATE_TODAYCHARMPETPOPUP: return drawTodayCharmPets();
    case STATE_SELECTPETPOPUP: return drawPicker();
    }
}

// --- Training

const PetRecord* CharmBattlePopupUIMediator::trainingPetInfo() const {
    // The picker uses selectPetSlotNum as well, so the number alone does not mean a training.
    // drawTraining and trainWithCandy look the pet up anew instead of keeping the pointer across
    // an answer.
    if (!isOpen() || param().state != STATE_CHARMTRAININGPOPUP) return nullptr;
    return use<CharmBattlePetInfoListProxy>().findBattlePet(selectPetSlotNum);
}

void CharmBattlePopupUIMediator::drawTraining() const {
    const PetRecord* pet = trainingPetInfo();
    const common::PetType* type = pet ? use<EnvironmentData>().typeOf(*pet) : nullptr;
    // An empty slot or an unknown breed leaves the layout as it was.
    if (!type) return;
    const int level = pet->charmBattleLevel;
    drawPetCard(game(), layout().at("battleSheep_Layer2"), type->id, level);
    layout().setVisible("todayPet_sprite", use<CharmBattlePetInfoListProxy>().isTodayCharmPet(type->id));
    layout().setText("level_label", "Lv." + to_string(level));

    const auto skill = use<CharmBattleTypeProxy>().getCharmSkillInfo(type->charmSkill);
    layout().setText("skillName_label", skill.name);
    layout().setText("skillInfo_label", skill.description);
    engine::Node& iconBox = layout().at("battleSheep_Layer1");
    // The same open popup is drawn again after each training, and icons would pile up if the last
    // one stayed.
    iconBox.removeAllChildren();
    iconBox.add(engine::make<engine::Sprite>("batte_skill/" + type->charmSkill + ".png"))
        ->setPosition(iconBox.box().center());

    const common::CharmPoint charm = getCharmPointInfo(*type);
    drawNextTraining(level, charm);
    for (const auto& [kind, barId, label] : CHARM_BARS) {
        // Charm grows evenly with the level: a default of 50 and 8 points a level give 130 at
        // level 10. The product is taken in 64 bits, not in int.
        const int64_t value = (charm.*kind).defaultPoint + int64_t{(charm.*kind).upPoint} * level;
        engine::Node& bar = layout().at(barId);
        // With the anchor on the left edge, scaling moves just the right end of the bar.
        bar.setAnchor({0, 0.5f});
        // A value of 130 gives a scale of 0.325. The cap keeps the bar within its frame, while the
        // label still shows the full value.
        bar.setScale(std::min(static_cast<float>(value) / FULL_BAR, 1.0f), 1);
        layout().setText(label, to_string(value));
    }
}

// Swaps the training controls for the end button at MAX_CHARM_LEVEL. Visibility is set in both
// directions because the layout is reused: a training may reach the top level while the popup
// stays open, and the next pet shown may be below it.
void CharmBattlePopupUIMediator::drawNextTraining(int level, const common::CharmPoint& charm) const {
    const bool canTrain = level < common::MAX_CHARM_LEVEL;
    for (const char* id : {"cost_label", "probability_label", "flLabel4", "flLabel6", "ct_startTraining_btn"})
        layout().setVisible(id, canTrain);
    layout().setVisible("ct_endTraining_btn", !canTrain);
    if (!canTrain) return;

    const auto& settings = use<CharmBattleTypeProxy>();
    layout().setText("cost_label", to_string(settings.getCharmUpgradeCost(level)));
    layout().setText("probability_label", percentText(settings.getCharmUpgradeProbability(level)));
    layout().setText("flLabel6", use<LocalizeManager>().getString("CHARMBATTLE_POINT_TXT", charm.cute.upPoint,
                                                                  charm.grace.upPoint, charm.chic.upPoint));
}

void CharmBattlePopupUIMediator::levelUpEffect(int levels) const {
    // The call comes from a server answer, and the player may have closed the popup by then.
    const engine::NodePtr level = isOpen() ? layout().getComponent("level_label") : nullptr;
    if (!level) return;
    const auto text = level->add(engine::make<engine::Label>("+" + to_string(levels) + " Level",
                                                             engine::Font{.size = 12, .stroke = 2}));
    text->setId("levelUp");
    text->setColor({255, 240, 150});
    const engine::Point middle = level->box().center();
    text->setPosition(middle - engine::Point{0, 20});
    // The text moves from 20 below the label's middle to 15 above it in 1.5 seconds, but has faded
    // out after 1. Removing itself at the end keeps repeated trainings from leaving labels behind.
    text->run(action::sequence(
        {action::spawn({action::moveTo(middle + engine::Point{0, 15}, 1.5f), action::fadeOut(1)}),
         action::removeSelf()}));
}

// --- Rewards and today's charm pets

void CharmBattlePopupUIMediator::drawRewards() {
    const auto& settings = use<CharmBattleTypeProxy>();
    layout().setText("cb_rewardInfo_txt", use<LocalizeManager>().getString("CHARM_BATTLE_REWARD_TXT"));
    rewards_.show(layout(), "cb_rewardList", settings.getRankingTiers());

    const auto drawAmounts = [this](const std::string& column, const std::vector<common::PriceRow>& rewards) {
        // The labels are numbered from 1, so the second amount of a win goes to winReward2.
        for (int row = 1; const common::PriceRow& reward : rewards)
            layout().setText(column + to_string(row++), to_string(reward.amount));
    };
    drawAmounts("winReward", settings.getBattleRewardWin());
    drawAmounts("loseReward", settings.getBattleRewardLose());
}

void CharmBattlePopupUIMediator::drawTodayCharmPets() const {
    for (int place = 1; const Id& breed : use<CharmBattlePetInfoListProxy>().getTodayCharmPetList()) {
        // The number advances before the lookups, so a breed without a known type still uses up
        // its place and the later ones keep their own boxes.
        const std::string number = to_string(place++);
        if (const auto box = layout().getComponent("pet_Layer" + number)) drawPetCard(game(), *box, breed);
        if (const auto* type = use<EnvironmentData>().petTypeList.find(breed))
            layout().setText("pet_name" + number, type->name);
    }
}

// --- The pet picker

void CharmBattlePopupUIMediator::drawPicker() {
    const PetRecords pets = use<OwnerPetListProxy>().getCharmBattleSelectPetList();
    layout().setText("charmBattle_txt", use<LocalizeManager>().getString("CHARM_BATTLE_SELECTNUM_" +
                                                                         to_string(selectPetSlotNum)));
    layout().setVisible("tooFewPets", pets.size() < common::BATTLE_TEAM_SIZE);

    const int maxPetListPage = pageCount(pets.size(), PETS_PER_PAGE);
    showPages(layout(), {"prev_btn", "next_btn", nullptr, currentPetListPage, maxPetListPage},
              [this](int page) {
                  // The page has to be stored before update, since drawPicker reads it from the
                  // field.
                  currentPetListPage = page;
                  update();
              });
    const auto shown = rowsOnPage(pets, currentPetListPage, PETS_PER_PAGE);
    // Cells past the end of the page get null, which clears what the page before left in them:
    // with two pets shown, the third and fourth cells are emptied.
    for (std::size_t cell = 0; cell < PETS_PER_PAGE; ++cell)
        drawCell(static_cast<int>(cell), cell < shown.size() ? &shown[cell] : nullptr);
}

// The cell counts from 0, its layout names from 1. Without a pet, the name is blanked, the team
// and today marks are off and the box is emptied.
void CharmBattlePopupUIMediator::drawCell(int cell, const PetRecord* pet) const {
    const auto& standing = use<CharmBattlePetInfoListProxy>();
    const std::string number = to_string(cell + 1);
    const bool isInTeam = pet && standing.getBattleSlotNum(pet->petId);
    layout().setText("fwDqSheepLabel" + number, pet ? pet->name : "");
    layout().setVisible("selectPetList_" + number, isInTeam);
    layout().setVisible("battlePetList_" + number, !isInTeam);
    layout().setVisible("todayPet_sprite" + number, pet && standing.isTodayCharmPet(pet->petTypeId));

    engine::Node& box = layout().at(PICKER_CELLS[cell]);
    if (!pet) return box.removeAllChildren();
    drawPetCard(game(), box, pet->petTypeId, pet->charmBattleLevel);
    // The tap area must come after the card, as drawPetCard empties the box and would remove it.
    // The lambda copies the id because the pet pointer leads into drawPicker's local list, which
    // is gone when the tap comes.
    addTapArea(box, [this, petId = pet->petId] { use<CharmBattlePopupUIHandler>().onPetSelect(petId); });
}

}
