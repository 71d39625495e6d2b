/*
 * Shows a reached level in a chain of timed layout states. A reservation in EffectStateProxy is
 * saved as due and queued; onOpen() takes the farm, the cover fades, and the state LevelUpWindow
 * makes the confirm button work. The button clears the due level, starts the party and closes the
 * window after it. If the game ended before that, celebrateLost() makes the reservation again once
 * the owner's data are loaded.
 */
#include "game/features/levels/LevelUpWindowMediator.h"

#include "common/records/types/Pet.h"
#include "engine/Action.h"
#include "game/features/levels/LevelUpCelebration.h"
#include "game/lib/GameJSON.h"
#include "game/lib/chance.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/BombEffect.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

using Mediator = LevelUpWindowMediator;
constexpr const char* LAYOUT = "LevelupWindowUI";
constexpr const char* FILE_NAME = "levelup.dat";
constexpr int PRIORITY = 1;

// Back and forth along a diagonal, less and less.
engine::Action shake() {
    const float x = chance::side(), y = chance::side();
    std::vector<engine::Action> steps;
    // Each step starts where the last one ended: the board stands at 10, -8, 7, -5, 3, -2, 2 and 1
    // times (x, y) from its place, all within 0.4 seconds.
    for (const float way : {10, -18, 15, -12, 8, -5, 4, -1})
        steps.push_back(action::moveBy({way * x, way * y}, 0.05f));
    return action::sequence(steps);
}

}

LevelUpWindowMediator::LevelUpWindowMediator(Game& game)
    : Popup(game, {.layout = LAYOUT, .fillsScreen = true}, PRIORITY)
    , due_(use<GameJSON>().loadTable<Due>(FILE_NAME).value_or(Due())) {
    using enum UiEventKind;
    constexpr const char* BOARD = "LevelUpUnLockWindow LevelUpWindow";
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, BOARD, "fwQVN_LevelupBG", STATE_ENTER, &Mediator::showLevel},
        {LAYOUT, BOARD, "FW_LevelupItemList", STATE_ENTER, &Mediator::showUnlockItems},
        {LAYOUT, BOARD, "fwQVN_Levelup_confirm", TOUCH_END, &Mediator::onLvUpPopCloseBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(EffectStateProxy::RESERVED, [this](const EffectStateProxy::Reservation& moment) {
        if (moment.type != EffectStateProxy::LEVEL_UP) return;
        // Saved before the window is queued, so that a game that ends while it waits still has the
        // level on file.
        remember(moment.level);
        announce(moment);
    });
    observe(LoadOwnerDataCmd::COMPLETE, [this] { celebrateLost(); });
}

void LevelUpWindowMediator::remember(int level) {
    due_ = {use<OwnerInfoProxy>()->userId, level};
    use<GameJSON>().saveTable(FILE_NAME, due_);
}

void LevelUpWindowMediator::celebrateLost() {
    const auto& owner = use<OwnerInfoProxy>();
    // A record of another user or of a level since left behind is passed over, as is one whose
    // window is already queued.
    if (due_.userId == owner->userId && due_.level == owner->level && !isExistInQueue())
        use<EffectStateProxy>().reserveEffect({.type = EffectStateProxy::LEVEL_UP, .level = due_.level});
}

bool LevelUpWindowMediator::okButtonFlag() const {
    return isOpen() && layout().currentState() == "LevelUpWindow";
}

void LevelUpWindowMediator::onOpen() {
    // The window holds the token while it is open, so closing it gives the farm back.
    keepWhileOpen(use<LevelUpCelebration>().begin(param()));
    layout().setState("LevelUpUnLockWindow");
    send(SoundMediator::PLAY_EFFECT, SoundMediator::LEVEL_UP_1);
    after(0.5f, [this] { levelUpUnlockEffect(); });
}

// Each level has a guest of its own, who hops up from behind the board.
void LevelUpWindowMediator::showLevel() {
    layout().setText("fwQVN_LevelupLV", std::to_string(param().level));
    const auto guest = layout().getComponent("fwQVN_Levelup_wowSheep");
    const auto breeds = use<EnvironmentData>().petTypeList.where(&common::PetType::diary);
    if (!guest || breeds.empty()) return;
    // Levels count from 1 and wrap around: with 10 breeds, level 12 gives 11 % 10 = 1, the second
    // breed. Levels below 1 count as 1, which keeps the index from going negative.
    const auto nth = static_cast<std::size_t>(std::max(param().level, 1) - 1) % breeds.size();
    attachThumbnail(game(), *guest, Thumbnail::PET, breeds[nth]->id, 1.25f);
}

void LevelUpWindowMediator::showUnlockItems() {
    unlockItemList_.show(layout(), use<LockConditions>().getUnlockItemListByLv(param().level));
}

void LevelUpWindowMediator::levelUpUnlockEffect() {
    farm().setPetVisible(true);
    engine::Node& light = layout().at("fwQVN_Levelup_BackLight");
    light.setVisible(true);
    light.run(action::scaleTo(1, 1, 0.5f));
    layout().at("fwQVN_Levelup_UnlockCover").run(action::fadeOut(0.5f));
    after(0.5f, [this] { levelUpUnlockEffectEnd(); });
}

void LevelUpWindowMediator::levelUpUnlockEffectEnd() {
    layout().setState("LevelUpWindow");
    layout().at("fwQVN_LevelupBG").run(shake());
    const engine::Point middle = layout().root()->box().center() - engine::Point{0, 10};
    BombEffect{
        .fileName = "effect/animation/pet/star_fly.pim", .position = middle, .objCount = 13, .zOrder = -1}
        .play(*layout().root());
    BombEffect{.fileName = "effect/animation/pet/light.pim", .position = middle, .scale = 1.7f, .zOrder = -1}
        .play(*layout().root());
    after(2.5f, [this, middle] {
        if (const auto sheep = layout().getComponent("fwQVN_Levelup_wowSheep"))
            sheep->run(action::moveTo(middle, 0.2f));
    });
}

void LevelUpWindowMediator::onLvUpPopCloseBtn() {
    // The state changes below, so a second touch can't start another party.
    if (!okButtonFlag()) return;
    // If another level came due meanwhile, its record stays.
    if (param().level == due_.level) remember(0);
    layout().setState("LevelUpHappyHide"); // the guests come in from where they stand in this state
    layout().setState("LevelUpHappy");
    // Emptied as they are handed over, so the next party can't show them again.
    use<LevelUpCelebration>().party(std::exchange(levelUpUpdateItems, {}), layout().root());
    // party() starts its rewards after 2 seconds and the last share of gold after 3, so the stage
    // must last beyond that.
    after(4, [this] { layout().setState("LevelUpHappyEnd"); });
    after(4.5f, [this] { close(); });
}

}
