/*
 * Runs the farm's side of a level-up in two parts. begin() takes the farm for the window and
 * returns the token of that loan; party() plays the sound, makes the pets jump and sets off the
 * fireworks, and two seconds later reward() sends the gains off from the pets. Delays run as
 * actions on the stage passed in, so they depend on that node.
 */
#include "game/features/levels/LevelUpCelebration.h"

#include "engine/Action.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/features/pets/CutSceneLoan.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/player/ItemListProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/EffectManager.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace ItemType = common::ItemType;

namespace {

void after(engine::Node& stage, float seconds, std::function<void()> f) {
    stage.run(action::sequence({action::delay(seconds), action::callback(std::move(f))}));
}

}

Token LevelUpCelebration::begin(const EffectStateProxy::Reservation& levelUp) {
    Token loan = use<CutSceneLoan>().take(levelUp, InputModeProxy::LEVEL_UP);
    use<ZoomLayerControl>().showWholeFarm();
    return loan;
}

void LevelUpCelebration::party(const ItemListProxy::Items& gains, const engine::NodePtr& stage) const {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::LEVEL_UP_2);
    letPetsJump();
    const auto sky = stage->add(engine::make<engine::Layer>()); // in the middle, however wide the screen is
    sky->setPosition(stage->box().center() - sky->box().center());
    use<EffectManager>().fireBombEffect(sky);
    // The stage runs this callback itself, so a shared pointer in it would form a cycle and could
    // keep the stage alive.
    after(*stage, 2, [this, gains, weak = std::weak_ptr(stage)] { reward(gains, *weak.lock()); });
}

// The sheep jump in front of everything, so that those behind a house are seen too.
void LevelUpCelebration::letPetsJump() const {
    for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList()) {
        if (use<PetRules>().isBaby(pet) || pet.state == common::PetState::EAT) continue;
        const Lanholm::PetKey key = makePetId(pet);
        farm().leavePetFromRidableDeco(key);
        farm().setPetAction(key, Lanholm::PET_ACTION_STATE_LEVEL_UP_JUMP);
        farm().setPetStateEffectAnimation(key, Lanholm::PET_STATE_EFFECT_ANIMATION_FLY, false);
        farm().setPetEffectIconType(key, Lanholm::PET_EFFECT_ICON_NONE);
        if (const auto figure = farm().getPet(key)) figure->setZ(1);
    }
}

// The candies fly from the first pet, the gold in equal shares from all of them, one after the other.
void LevelUpCelebration::reward(const ItemListProxy::Items& gains, engine::Node& stage) const {
    std::vector<Lanholm::PetKey> pets;
    for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList()) pets.push_back(makePetId(pet));
    if (pets.empty()) return;
    // Looks the figure up when it is called, as the pet may have left the farm during the delay;
    // then, or with nothing to give, no notice goes out.
    const auto fly = [this](const Lanholm::PetKey& pet, const common::Id& item, int64_t num) {
        const auto figure = farm().getPet(pet);
        if (figure && num > 0)
            send(ItemListProxy::ITEM_GET, {{.itemTypeId = item, .lastAddedNum = num}}, figure);
    };
    use<GameSceneMediator>().itemLayer->setVisible(true);
    for (const common::ItemRecord& gain : gains) {
        if (gain.itemTypeId == ItemType::CASH) fly(pets.front(), gain.itemTypeId, gain.lastAddedNum);
        if (gain.itemTypeId != ItemType::MONEY) continue;
        const auto count = static_cast<int64_t>(pets.size());
        // With 100 gold and 3 pets, each sends 33, after 1/3, 2/3 and 1 second; the remainder
        // isn't sent. With less gold than pets the share is 0 and fly() drops it.
        for (int64_t i = 0; i < count; ++i)
            after(stage, static_cast<float>(i + 1) / static_cast<float>(count),
                  [=, this, pet = pets[static_cast<size_t>(i)]] {
                      // letPetsJump() passed over babies and eating pets, so they may still be on
                      // a deco.
                      farm().leavePetFromRidableDeco(pet);
                      fly(pet, ItemType::MONEY, gain.lastAddedNum / count);
                  });
    }
}

}
