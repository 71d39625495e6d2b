#include "game/hud/LeftTopUIMediator.h"

#include "common/rules/Levels.h"
#include "engine/Action.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/DecoLists.h"
#include "game/model/EnvironmentData.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/HappyPointCalculator.h"
#include "game/model/InputModeProxy.h"
#include "game/model/ItemListProxy.h"
#include "game/model/OwnerInfoProxy.h"
#include "game/model/PetLists.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

using Mediator = LeftTopUIMediator;
constexpr const char* LEVEL = "expDescBtn";

}

LeftTopUIMediator::LeftTopUIMediator(Game& game)
    : TopBar(game, "LeftTopUI", Corner::LEFT, 1)
    , home_(bar().root()->position()) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"LeftTopUI", "mainUI", LEVEL, TOUCH_END, &Mediator::onTouchExpDescBtn},
        {"LeftTopUI", "mainUI", "population_desc_btn", TOUCH_END, &Mediator::onTouchPopulationDescBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    const auto refresh = [this] { update(); };
    observe(OwnerInfoProxy::UPDATE, refresh);
    observe(ItemListProxy::UPDATE, refresh);
    observe(ItemListProxy::UPDATE_LIST, refresh);
    observe(CurrentPetListProxy::UPDATE, refresh);
    observe(CurrentPetListProxy::UPDATE_LIST, refresh);
    observe(CurrentPetListProxy::REMOVE_LIST, refresh);
    observe(CurrentDecoListProxy::UPDATE, refresh);
    observe(CurrentDecoListProxy::UPDATE_LIST, refresh);
    observe(CurrentDecoListProxy::REMOVE_LIST, refresh);
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    onInputModeUpdate();
}

bool LeftTopUIMediator::hasPlace() const { return use<InputModeProxy>().shows(InputModeProxy::LEFT_BAR); }

// Whoever chooses a place on the farm sees as much of it as before.
void LeftTopUIMediator::onInputModeUpdate() {
    const auto& mode = use<InputModeProxy>();
    if (mode.isChoosingPlace() || mode.isTidyingFields()) return;
    bar().setState(use<CurrentFarmInfoProxy>().isMyFarm() ? "mainUI" : "friendUI");
    update();
    show();
}

void LeftTopUIMediator::update() {
    if (bar().currentState() == "friendUI") return updateHost();
    updateLevel();
    updatePopulation();
}

void LeftTopUIMediator::updateHost() {
    const std::string& greeting = use<CurrentUserInfoProxy>()->state;
    bar().setText("FW_QVN_FriendFarm_state_txt",
                  greeting.empty() ? use<LocalizeManager>().getString("TXT_DEFAULT_FARM_STATE") : greeting);
}

void LeftTopUIMediator::updateLevel() {
    const int level = use<OwnerInfoProxy>()->level;
    const int span = common::getLevelSpan(level, use<EnvironmentData>().settings); // 0 at the highest
    const auto exp = static_cast<float>(use<ItemListProxy>().getItemNum(common::ItemType::EXP));
    bar().setText("fwDq_mainUI_Exp_txt", "Lv." + std::to_string(level));
    bar()
        .getComponent<Lanholm::PimObject>("ownerExpBar")
        ->gotoRatio(span > 0 ? exp / static_cast<float>(span) : 1);
}

// The sheep's head sweats when nobody else fits in.
void LeftTopUIMediator::updatePopulation() {
    const auto pets = static_cast<int>(use<CurrentPetListProxy>().getListN());
    const int room = use<HappyPointCalculator>().getHappyPoint();
    bar().setText("fw__SheepCount_txt", std::to_string(pets) + "/" + std::to_string(room));
    bar().getComponent<Lanholm::PimObject>("fw_sheephead_pim")->gotoRatio(pets < room ? 1 : 0);
}

void LeftTopUIMediator::slide(float way) {
    engine::Node& root = *bar().root();
    root.stopAllActions();
    root.run(action::moveTo(home_ + engine::Point{way, 0}, 0.4f));
}

void LeftTopUIMediator::updateExp(int64_t gained) {
    showGain(LEVEL, "+ " + std::to_string(gained) + "XP", {154, 226, 113}, {58, 89, 62});
}

engine::Point LeftTopUIMediator::getExpGoalPoint() const { return middleOf(LEVEL); }

void LeftTopUIMediator::onTouchExpDescBtn(const UiEvent& tap) {
    const int level = use<OwnerInfoProxy>()->level;
    const auto& settings = use<EnvironmentData>().settings;
    const int64_t gathered =
        common::getExp(level, settings) + use<ItemListProxy>().getItemNum(common::ItemType::EXP);
    showHint(tap, "UF_EXP_DESC",
             "\n(" + std::to_string(gathered) + "/" + std::to_string(common::getExp(level + 1, settings)) +
                 ")");
}

void LeftTopUIMediator::onTouchPopulationDescBtn(const UiEvent& tap) { showHint(tap, "UF_POPULATION_DESC"); }

}
