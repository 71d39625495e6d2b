/*
 * Compares the number of unlocked pet classes with the number last known and announces a popup for
 * new ones. Three notices lead to checkUnlocks(), which may find nothing new; onCreatePopup()
 * blocks further checks until onClose(). When the popup opens, its class id gives the title and
 * the list of breeds, and the layout's events start the fanfare and the effects.
 */
#include "game/features/levels/SheepUnLockPopupMediator.h"

#include "common/records/types/Pet.h"
#include "engine/Action.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/BombEffect.h"
#include "game/ui/layout/UiEvents.h"

#include <utility>

namespace game {

namespace {

using Mediator = SheepUnLockPopupMediator;

constexpr const char *LAYOUT = "SheepUnLockWindow", *POPUP_STATE_DEFAULT = "sheepUnLockWindow";
constexpr engine::Point BEHIND_THE_BOARD{240, 150};

}

SheepUnLockPopupMediator::SheepUnLockPopupMediator(Game& game)
    : Popup(game, {.layout = LAYOUT, .state = POPUP_STATE_DEFAULT})
    , breeds_(game, {.cell = "SquareSlotUI",
                     .state = "SquareSlotBase",
                     .fill = [&game](Cell& cell, const common::PetType* breed) {
                         attachThumbnail(game, cell.at("FW_SquareSlot_thumb"), Thumbnail::PET, breed->id);
                     }}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, POPUP_STATE_DEFAULT, "unLockWindowBase", STATE_ENTER, &Mediator::playFanfare},
        {LAYOUT, POPUP_STATE_DEFAULT, "unLockWindowBase", START_TRANSITION, &Mediator::onEffect},
        {LAYOUT, POPUP_STATE_DEFAULT, "SheepUnLockWindow_btn1", TOUCH_END, &Mediator::close},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(LoadOwnerDataCmd::COMPLETE, [this] { checkUnlocks(); });
    observe(OwnerQuestInfoProxy::UPDATE_LIST, [this] { checkUnlocks(); });
    observe(OwnerInfoProxy::UPDATE, [this] { checkUnlocks(); }); // a new level, for one
}

void SheepUnLockPopupMediator::checkUnlocks() {
    // unlockedNum_ stays as it is here, so classes unlocked in the meantime still count as new at
    // the first notice after closing.
    if (isRunning_) return;
    auto& classes = use<PetClassInfoProxy>();
    // While runCount() is 0 the known number follows the current one, so the comparison below
    // finds nothing new.
    if (use<LoadOwnerDataCmd>().runCount() == 0) unlockedNum_ = classes.getUnlockedNum();
    const int now = classes.getUnlockedNum();
    if (now <= unlockedNum_) return;
    // exchange() stores the new number before anything is announced, so the next notice doesn't
    // announce it again. From 3 to 4, just the latest class is shown; from 3 to 5 the difference
    // is 2, and getSameUnlockedId() supplies the classes.
    const bool areSeveral = now - std::exchange(unlockedNum_, now) > 1;
    const Id latest = classes.getLastUnlockedId();
    for (const Id& id : areSeveral ? classes.getSameUnlockedId(latest) : std::vector{latest})
        onCreatePopup(id);
}

void SheepUnLockPopupMediator::onCreatePopup(const Id& unlockedClass) {
    isRunning_ = true;
    announce(unlockedClass);
}

void SheepUnLockPopupMediator::onOpen() {
    // An id without class info leaves the title untouched.
    if (const auto* family = use<PetClassInfoProxy>().getPetClassInfo(param()))
        layout().setText("SheepUnLockWindow_class_txt", family->name);
    breeds_.show(layout(), "SheepUnLockWindow_sheepList", use<PetTypeInfoProxy>().getPetListByClass(param()));
}

void SheepUnLockPopupMediator::playFanfare() {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::COMPLETE_QUEST);
}

void SheepUnLockPopupMediator::onEffect() {
    if (const auto cover = layout().getComponent("UnlockCover")) cover->run(action::fadeOut(0.5f));
    // The bursts wait until the cover has faded, and their zOrder of -1 puts them behind the
    // board.
    after(0.5f, [this] {
        BombEffect{.fileName = "effect/animation/pet/star_fly.pim",
                   .position = BEHIND_THE_BOARD,
                   .objCount = 13,
                   .zOrder = -1}
            .play(*layout().root());
        BombEffect{.fileName = "effect/animation/pet/light.pim",
                   .position = BEHIND_THE_BOARD,
                   .scale = 1.7f,
                   .zOrder = -1}
            .play(*layout().root());
    });
}

}
