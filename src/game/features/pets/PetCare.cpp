/*
 * Grants a sheep's wish by way of a table: the row found by wish gives the command, sound,
 * animation and waiting time, and `serve` sends the command under the pet's lock. When the answer
 * comes, the pet is redrawn first and the caller's callback runs last; for accepted milk, that
 * callback shows the lamb's growth. Feeding goes its own way without a lock. Ending a meal takes
 * two steps, the question about the price and then the command. Callbacks hold keys or copies,
 * never pointers to records, since the lists may change before an answer comes.
 */
#include "game/features/pets/PetCare.h"

#include "common/records/types/Pet.h"
#include "common/rules/Farms.h"
#include "common/rules/Prices.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "game/features/pets/CurrentPetListMediator.h"
#include "game/lib/Answer.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/CandyQuestion.h"
#include "game/ui/Prices.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"

#include <cstdio>

namespace game {

using Lanholm::PetKey;

namespace {

// One row for a wish that a single command can grant. The function pointer lets rows name
// different command classes while the table stays constexpr; the command itself is built only when
// the care is given.
struct Care {
    PetWishType wish;
    PetCmd (*command)(const PetRecord&);
    float seconds;
    Lanholm::PetEffect effect;
    SoundEffectInfo sound;
    bool isFun; // the pet hops for joy
};

// Returns the command by value as a PetCmd, so a class derived from it must keep all that it needs
// in that base: its own fields and overrides do not survive the return.
template <class Cmd> PetCmd order(const PetRecord& pet) { return Cmd(pet); }

using Wish = PetWishType;
using Sound = SoundMediator;
// Searched from the top, so a second row for the same wish would never be reached. FEED, HELP,
// KICK, RETURN and NONE have no row, and both `give` methods do nothing for them.
constexpr Care CARES[] = {
    {Wish::TOUCH, order<TouchPetCmd>, EffectTime::ETC, Lanholm::PET_EFFECT_ANIMATION_TOUCH, Sound::PET_TOUCH,
     true},
    {Wish::BATH, order<BathPetCmd>, EffectTime::ETC, Lanholm::PET_EFFECT_ANIMATION_BATH, Sound::PET_BATH,
     true},
    {Wish::JJUJJU, order<JjujjuPetCmd>, EffectTime::JJUJJU, Lanholm::PET_EFFECT_ANIMATION_JJUJJU,
     Sound::PET_JJUJJU, false},
    {Wish::HARVEST, order<ExtractPetOutputCmd>, EffectTime::HARVEST, Lanholm::PET_EFFECT_ANIMATION_HARVEST,
     Sound::HARVEST_PET, true},
    {Wish::HEAL, order<HealPetCmd>, EffectTime::HEAL, Lanholm::PET_EFFECT_ANIMATION_HEAL, Sound::PET_HEAL,
     false},
};

// Null means that the wish has no row, which callers must test before they read the care.
const Care* careOf(Wish wish) {
    const auto care = std::ranges::find(CARES, wish, &Care::wish);
    return care == std::end(CARES) ? nullptr : care;
}

}

// The overload below looks the row up again and tests the lock. The callback keeps the wish as it
// was at the call, because the answer may have changed it on the pet.
void PetCare::give(const PetInstanceInfo& pet) const {
    const Care* care = careOf(pet.wish);
    if (!care) return;
    give(pet, care->command(pet), [this, key = makePetId(pet), wish = pet.wish](const Answer& answer) {
        if (wish == Wish::JJUJJU && answer.ok()) lambDrank(key);
    });
}

// While a command holds the pet's lock, a further call ends before any sound or animation. The
// pet's wish picks the row even if the caller brings another command. `done` must not be empty, as
// `serve` calls it without a test.
void PetCare::give(const PetInstanceInfo& pet, const BaseLanholmApiCmd& command, Done done) const {
    const Care* care = careOf(pet.wish);
    if (!care || use<CommandLauncher>().isLocked(lockKey(pet))) return;
    const PetKey key = makePetId(pet);
    send(SoundMediator::PLAY_EFFECT, care->sound);
    farm().setPetEffectAnimationType(key, care->effect);
    if (care->isFun) jumpForJoy(key);
    serve(pet, command, care->seconds, std::move(done));
}

// The helper's picture goes when the answer has taken their mark off the pet.
void PetCare::thank(const PetRecord& pet) const {
    if (use<CommandLauncher>().isLocked(lockKey(pet))) return;
    jumpForJoy(makePetId(pet));
    // Thanking has no row in the table and nothing left to do after the redraw, but `serve` needs
    // a callable `done`.
    serve(pet, CheckHelpFriendPet(pet), EffectTime::ETC, [](const Answer&) {});
}

// Nothing here checks that the player has the item, so the caller must.
void PetCare::feed(const PetRecord& pet, const common::Id& itemTypeId, Done done) const {
    const PetKey key = makePetId(pet);
    use<ItemListProxy>().setItemNum(itemTypeId, -1);
    use<CurrentPetListMediator>().setEatNow(key, true);
    jumpForJoy(key);
    farm().setPetStateEffectAnimation(key, Lanholm::PET_STATE_EFFECT_ANIMATION_LIKE,
                                      PetRules::isFavourite(itemTypeId));
    runAsyncCmd(FeedItemCmd(pet, itemTypeId), {.node = farm().getPet(key), .seconds = EffectTime::HEAL},
                [this, key, done = std::move(done)](const Answer& answer) {
                    // The mark is cleared before `updatePet`, so that the redraw no longer finds
                    // the pet eating.
                    use<CurrentPetListMediator>().setEatNow(key, false);
                    use<CurrentPetListMediator>().updatePet(key);
                    if (done) done(answer);
                });
}

void PetCare::jumpForJoy(const PetKey& key) const {
    farm().setPetAction(key, Lanholm::PET_ACTION_STATE_FUN);
    farm().setPetFace(key, Lanholm::PET_FACE_STATE_HAPPY);
}

// The pet is redrawn afterwards, whether or not the command succeeded.
void PetCare::serve(const PetRecord& pet, const BaseLanholmApiCmd& command, float seconds, Done done) const {
    const PetKey key = makePetId(pet);
    farm().setPetEffectIconType(key, Lanholm::PET_EFFECT_ICON_NONE);
    // `give` and `thank` test this same lock key before they start; a different key here would let
    // a second command through.
    runAsyncCmd(command, {.lock = lockKey(pet), .node = farm().getPet(key), .seconds = seconds},
                [this, key, done = std::move(done)](const Answer& answer) {
                    farm().setPetEffectAnimationType(key, Lanholm::PET_EFFECT_ANIMATION_NONE);
                    use<CurrentPetListMediator>().updatePet(key);
                    done(answer);
                });
}

// Milk makes a lamb grow, and at last grow up.
void PetCare::lambDrank(const PetKey& key) const {
    // Looked up afresh, since the record may have changed with the answer or the lamb may be gone
    // from the list.
    const PetRecord* lamb = use<CurrentPetListProxy>().find(key);
    if (!lamb) return;
    showGrowth(*lamb);
    if (use<PetRules>().isBaby(*lamb)) return;
    // Reached only when this drink has ended the lamb's childhood. The mark is set before the
    // redraw, so that the pet is drawn with it while its scene is still to come.
    use<CurrentPetListMediator>().setGrowingUp(key, true);
    use<CurrentPetListMediator>().updatePet(key);
    use<EffectStateProxy>().reserveEffect({EffectStateProxy::PET_GROW_UP, key});
}

void PetCare::showGrowth(const PetRecord& lamb) const {
    const common::PetType* type = use<EnvironmentData>().typeOf(lamb);
    const auto figure = farm().getPet(makePetId(lamb));
    if (!type || !figure) return;
    char percent[16];
    // With 45 points of 120 the label reads 37.5%; 130 of 120 is held at 100.0%. A maximum of 0
    // counts as 1, which avoids a division by zero.
    std::snprintf(percent, sizeof percent, "%.1f%%",
                  std::min(100.0 * lamb.growPoint / std::max(type->maxGrowPoint, 1), 100.0));
    const auto label =
        figure->add(engine::make<engine::Label>(percent, engine::Font{.size = 20, .stroke = 2}), 10);
    // As a child of the label, the arrow moves and goes with it. Its place follows from the
    // label's width, so it fits a number of any length.
    const auto arrow = label->add(engine::make<engine::Sprite>("UI/increase_icon__50p.png"));
    arrow->setPosition({label->size().width + 8, label->size().height / 2});
    label->setOpacityDown(true);
    label->setPosition({0, 74}); // above its name
    // The label rises for one second, fades for half a second and removes itself, so repeated
    // drinks leave no old labels behind.
    label->run(action::sequence({action::spawn({action::moveBy({0, 30}, 1), action::fadeIn(1)}),
                                 action::fadeOut(0.5f), action::removeSelf()}));
}

void PetCare::passEat(const PetRecord& pet) const {
    const FieldRecord* field = use<CurrentFieldListProxy>().find(pet.currentFieldId);
    if (!field || field->state != common::FieldState::INTERRUPTED) return;
    const auto duration = stateDuration(*field, use<EnvironmentData>());
    if (!duration || use<CommandLauncher>().isLocked(lockKey(*field))) return;
    // The price depends on what is left of the meal: a duration of 600 with 450 passed is priced
    // for 150.
    const int price = common::getRequireMagicNum(*duration - field->passUpdatedAt);
    use<CandyQuestion>().ask(price,
                             [this, field = *field](const Token& payment) { endMeal(field, payment); });
}

void PetCare::endMeal(const FieldRecord& field, const Token& payment) const {
    // Tested again, because another command may have locked the field while the question was open.
    if (use<CommandLauncher>().isLocked(lockKey(field))) return;
    send(SoundMediator::PLAY_EFFECT, SoundMediator::USE_MAGIC);
    farm().setPlantEffectAnimationType(field.fieldId, Lanholm::PLANT_SLOT_EFFECT_ANIMATION_MAGIC);
    UseMagicToEatCmd command(field);
    command.onRefusal = reactToLackOfCandy;
    // The callback holds `payment` without using it, so the token lives as long as the callback
    // does. The animation ends whatever the answer; a refusal is left to `onRefusal`.
    runAsyncCmd(command,
                {.lock = lockKey(field), .node = farm().getSlot(field.fieldId), .seconds = EffectTime::MAGIC},
                [this, id = field.fieldId, payment](const Answer&) {
                    farm().setPlantEffectAnimationType(id, Lanholm::PLANT_SLOT_EFFECT_ANIMATION_NONE);
                });
}

}
