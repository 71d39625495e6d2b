#include "game/features/levels/LevelUpWindowMediator.h"

#include "common/rules/Levels.h"
#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Sprite.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/features/levels/LevelUpCmd.h"
#include "game/features/pets/CurrentPetListMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/chance.h"
#include "game/lib/insertComma.h"
#include "game/model/EffectStateProxy.h"
#include "game/model/EnvironmentData.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/InputModeProxy.h"
#include "game/model/ItemListProxy.h"
#include "game/model/OwnerInfoProxy.h"
#include "game/model/PetLists.h"
#include "game/model/PetRules.h"
#include "game/ui/BgmMediator.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/BombEffect.h"
#include "game/ui/effects/EffectManager.h"
#include "game/ui/layout/Layout.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

namespace ItemType = common::ItemType;

namespace {

using Mediator = LevelUpWindowMediator;

// Not every level opens something, but each pays.
std::vector<LockConditions::UnlockItem> gainsOf(const std::vector<common::ItemRecord>& gains) {
    std::vector<LockConditions::UnlockItem> items;
    for (const common::ItemRecord& gain : gains) {
        const std::string num = insertComma(gain.lastAddedNum);
        if (gain.itemTypeId == ItemType::MONEY) items.push_back({"gold", gain.itemTypeId, num});
        if (gain.itemTypeId == ItemType::CASH) items.push_back({"candy", gain.itemTypeId, num});
    }
    return items;
}

// Back and forth along a diagonal, less and less.
engine::Action shake() {
    const float x = chance::side(), y = chance::side();
    std::vector<engine::Action> steps;
    for (const float way : {10, -18, 15, -12, 8, -5, 4, -2})
        steps.push_back(action::moveBy({way * x, way * y}, 0.05f));
    return action::sequence(steps);
}

}

LevelUpWindowMediator::LevelUpWindowMediator(Game& game)
    : PopupMediator(game) {
    using enum UiEventKind;
    constexpr const char *LAYOUT = "LevelupWindowUI", *BOARD = "LevelUpUnLockWindow LevelUpWindow";
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, BOARD, "fwQVN_LevelupBG", STATE_ENTER, &Mediator::showLevel},
        {LAYOUT, BOARD, "FW_LevelupItemList", STATE_ENTER, &Mediator::showUnlockItems},
        {LAYOUT, BOARD, "FW_LevelupItemList", FACTORY, &Mediator::makeLevelUpListSlot},
        {LAYOUT, BOARD, "fwQVN_Levelup_confirm", TOUCH_END, &Mediator::onLvUpPopCloseBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(DispatchResponseCmd::DISPATCHED, [this] { checkLevelUp(); });
}

LevelUpWindowMediator::~LevelUpWindowMediator() = default;

void LevelUpWindowMediator::checkLevelUp() {
    const int span = common::getLevelSpan(use<OwnerInfoProxy>()->level, use<EnvironmentData>().settings);
    const bool isReady = span > 0 && use<ItemListProxy>().getItemNum(ItemType::EXP) >= span;
    const bool isHome = use<CurrentFarmInfoProxy>().isMyFarm() && use<CurrentPetListProxy>().getListN() > 0;
    if (!isReady || !isHome || use<CommandLauncher>().workingCount() > 0) return;
    runAsyncCmd(LevelUpCmd(), [this](const Answer& answer) {
        if (!answer.ok() || !answer.get<bool>("levelUp") || !use<CurrentFarmInfoProxy>().isMyFarm()) return;
        const Rise rise{use<OwnerInfoProxy>()->level, answer.list<common::ItemRecord>("updatedItems")};
        push([this, rise] { open(rise); }, 1);
    });
}

// --- The window

// As wide as the screen, so that the guests of the party come from its corners.
engine::NodePtr LevelUpWindowMediator::getNode() {
    const engine::Rect screen = engine::Engine::get().visible();
    window_ = std::make_unique<Layout>(game(), "LevelupWindowUI", screen.size);
    window_->root()->setPosition(screen.origin);
    return window_->root();
}

void LevelUpWindowMediator::after(float seconds, std::function<void()> f) const {
    window_->root()->run(action::sequence({action::delay(seconds), action::callback(std::move(f))}));
}

void LevelUpWindowMediator::open(const Rise& rise) {
    rise_ = rise;
    presents_ = use<LockConditions>().getUnlockItemListByLv(rise.level);
    if (presents_.empty()) presents_ = gainsOf(rise.gains);
    use<EffectStateProxy>().setEffect(EffectStateProxy::LEVEL_UP);
    window_->setState("LevelUpUnLockWindow");
    use<InputModeProxy>().update(InputModeProxy::LEVEL_UP);
    silence_ = use<BgmMediator>().push(BgmMediator::SILENCE);
    SoundMediator::allStopEffect();
    send(SoundMediator::PLAY_EFFECT, SoundMediator::LEVEL_UP_1);
    showWholeFarm();
    after(0.5f, [this] { reveal(); });
}

// The camera goes to the middle of the farm, and as far away as needed.
void LevelUpWindowMediator::showWholeFarm() {
    const engine::Rect screen = engine::Engine::get().visible();
    const float zoom = farm().getGameViewScaleFactor();
    const float height = farm().getTileSize().height / 2 * static_cast<float>(farm().getCitySize());
    const auto spot = farm().getCityFrontLayer()->add(engine::make<engine::Node>());
    spot->setPosition((screen.center() - farm().getGameViewPosition()) / zoom);
    spot->run(action::moveTo({0, -height / 2}, 0.4f));
    farm().setCameraFocusOnObject(spot);
    use<ZoomLayerControl>().controlViewScale(
        std::clamp(screen.size.height * 0.7f / height, farm().getGameZoomMinScale(), 1.0f));
    spot_ = spot;
}

void LevelUpWindowMediator::showLevel() { window_->setText("fwQVN_LevelupLV", std::to_string(rise_.level)); }

// A few stand in the middle; more than fit are scrolled.
void LevelUpWindowMediator::showUnlockItems(const UiEvent& event) {
    auto& list = static_cast<Lanholm::UIFlowScrollList&>(*event.component);
    const engine::Size tray = list.parent()->size(), cell = list.getCellSize();
    const float width = std::min(cell.width * static_cast<float>(presents_.size()), list.size().width);
    list.setPosition({(tray.width - width) / 2, list.position().y});
    list.setSize({width, cell.height});
    list.setMaxSlotNum(static_cast<int>(presents_.size()));
}

void LevelUpWindowMediator::makeLevelUpListSlot(const UiEvent& event) {
    const auto& item = presents_.at(event.dataIndex);
    Layout& slot = getSlotUI(game(), *event.slot, "SquareSlotUI");
    slot.setState("SquareSlotBase");
    const auto area = slot.getComponent("FW_SquareSlot_thumb");
    area->removeAllChildren();
    const std::string_view kind = item.unlockType;
    if (kind == "gold" || kind == "candy") slot.setText("FW_SquareSlot_txtNum", item.name);
    std::shared_ptr<engine::Sprite> thumb;
    if (kind == "newSlot" || kind == "expand") {
        thumb = engine::make<engine::Sprite>(kind == "expand" ? "UI/shop/expend_thumb__50p.png"
                                                              : "UI/shop/slot__50p.png");
        thumb->setScale(0.8f);
    } else {
        thumb = farm().getFarmObjectThumbnail(kind, item.id, area->size(), 0.8f);
    }
    thumb->setPosition(area->box().center());
    area->add(thumb);
}

void LevelUpWindowMediator::reveal() {
    const auto light = window_->getComponent("fwQVN_Levelup_BackLight");
    light->setVisible(true);
    light->run(action::scaleTo(1, 1, 0.5f));
    window_->getComponent("fwQVN_Levelup_UnlockCover")->run(action::fadeOut(0.5f));
    after(0.5f, [this] { showWindow(); });
}

void LevelUpWindowMediator::showWindow() {
    window_->setState("LevelUpWindow");
    window_->getComponent("fwQVN_LevelupBG")->run(shake());
    const engine::Point middle = window_->root()->box().center() - engine::Point{0, 10};
    BombEffect{
        .fileName = "effect/animation/pet/star_fly.pim", .position = middle, .objCount = 13, .zOrder = -1}
        .play(*window_->root());
    BombEffect{.fileName = "effect/animation/pet/light.pim", .position = middle, .scale = 1.7f, .zOrder = -1}
        .play(*window_->root());
    after(2.5f, [this, middle] {
        if (const auto sheep = window_->getComponent("fwQVN_Levelup_wowSheep"))
            sheep->run(action::moveTo(middle, 0.2f));
    });
}

// Not before all is revealed.
void LevelUpWindowMediator::onLvUpPopCloseBtn() {
    if (window_->currentState() == "LevelUpWindow") party();
}

// --- The party

void LevelUpWindowMediator::party() {
    window_->setState("LevelUpHappyHide"); // from where the guests come
    window_->setState("LevelUpHappy");
    send(SoundMediator::PLAY_EFFECT, SoundMediator::LEVEL_UP_2);
    letPetsJump();
    use<EffectManager>().fireBombEffect(window_->root());
    after(2, [this] { reward(); });
    after(4, [this] { window_->setState("LevelUpHappyEnd"); });
    after(4.5f, [this] { end(); });
}

// Where everybody sees them, also those behind the house.
void LevelUpWindowMediator::letPetsJump() const {
    for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList()) {
        if (use<PetRules>().isBaby(pet) || pet.state == common::PetState::EAT) continue;
        const Lanholm::PetKey key = makePetId(pet);
        farm().setPetAction(key, Lanholm::PET_ACTION_STATE_LEVEL_UP_JUMP);
        farm().setPetStateEffectAnimation(key, Lanholm::PET_STATE_EFFECT_ANIMATION_FLY, false);
        farm().setPetEffectIconType(key, Lanholm::PET_EFFECT_ICON_NONE);
        if (const auto figure = farm().getPet(key)) figure->setZ(1);
    }
}

// The candies fly from the first pet, the gold in equal shares from all of them, one after the other.
void LevelUpWindowMediator::reward() const {
    std::vector<Lanholm::PetKey> pets;
    for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList()) pets.push_back(makePetId(pet));
    if (pets.empty()) return;
    const auto fly = [this](const Lanholm::PetKey& pet, const common::Id& item, int64_t num) {
        const auto figure = farm().getPet(pet);
        if (figure && num > 0)
            send(ItemListProxy::ITEM_GET, {{.itemTypeId = item, .lastAddedNum = num}}, figure);
    };
    use<GameSceneMediator>().itemLayer->setVisible(true);
    for (const common::ItemRecord& gain : rise_.gains) {
        if (gain.itemTypeId == ItemType::CASH) fly(pets.front(), gain.itemTypeId, gain.lastAddedNum);
        if (gain.itemTypeId != ItemType::MONEY) continue;
        const auto count = static_cast<int64_t>(pets.size());
        for (int64_t i = 0; i < count; ++i)
            after(static_cast<float>(i + 1) / static_cast<float>(count),
                  [=, pet = pets[static_cast<size_t>(i)]] {
                      fly(pet, ItemType::MONEY, gain.lastAddedNum / count);
                  });
    }
}

void LevelUpWindowMediator::end() {
    if (const auto spot = spot_.lock()) spot->removeFromParent();
    silence_.reset();
    use<EffectStateProxy>().finish();
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList())
        if (const auto figure = farm().getPet(makePetId(pet))) figure->setZ(0);
    use<CurrentPetListMediator>().updateAllCurrentPet();
    close();
}

}
