/*
 * Turns a tap on a pet, or on its wish balloon, into an action. A tap passes the checks for a lock
 * and a selected object, goes to the handler for the player's own farm or a friend's, and ends
 * with the pet's voice. The balloon goes straight to `petWishHandler`, which therefore looks up
 * the pet and tests its lock itself. Apart from the taps, a new star reserves a cut scene.
 */
#include "game/features/pets/PetSelectHandler.h"

#include "common/records/types/Pet.h"
#include "game/farm/FarmTaps.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/gif/GifRecorderPopupMediator.h"
#include "game/features/pets/PetCare.h"
#include "game/features/pets/PetVisits.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/FriendThumb.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

using Lanholm::PetKey;
using Mode = InputModeProxy;

namespace {

const Id AT_EASE = 98; // a breed that can be cared for even on a crowded farm

}

PetSelectHandler::PetSelectHandler(Game& game)
    : Module(game) {
    observe(FarmTaps::PET, [this](const PetKey& key) { onTap(key); });
    observe(OwnerPetListProxy::NEW_STAR,
            [this](const PetKey& key, int grade) { stateShowPetQualityEffect(key, grade); });
    // False stands for a balloon that is not the player's to answer. While the recorder is on, the
    // result is true although no wish is granted.
    farm().setWishBalloonCallback([this](const PetKey& key) {
        const PetInstanceInfo* pet = use<CurrentPetListProxy>().find(key);
        if (!pet || !use<CurrentFarmInfoProxy>().isMyFarm() || !use<PetRules>().isMyPet(*pet)) return false;
        if (use<GifRecorderPopupMediator>().isOn()) return true;
        petWishHandler(key);
        return true;
    });
}

void PetSelectHandler::onTap(const PetKey& key) const {
    // Read before IN_ROW is sent, since that notice ends the mode and the answer is needed again
    // below. The notice also comes before the other checks, so a tap on a locked pet ends the row
    // as well.
    const bool isInRow = use<Mode>().isTidyingFields();
    if (isInRow) send(IN_ROW);
    const PetInstanceInfo* found = use<CurrentPetListProxy>().find(key);
    if (!found || use<CommandLauncher>().isLocked(lockKey(*found))) return;
    if (use<SelectedObjectProxy>().existSelectedObject()) return;
    const PetInstanceInfo pet = *found; // the tap may change it
    // A thief covers the field that it eats from, so a tap on it counts as one on the field, whose feature
    // knows what can be done. While the player harvests or sweeps field after field, the tap only ends that:
    // the next ones are still meant for the row.
    const bool isThief = use<PetRules>().isMyPet(pet) != use<CurrentFarmInfoProxy>().isMyFarm();
    // A thief is a stranger's pet on the player's farm, or the player's pet on a friend's: in both
    // cases the two flags differ. `void()` gives both branches the same type and sends nothing.
    if (isThief && pet.state == common::PetState::EAT)
        return isInRow ? void() : send(FarmTaps::FIELD, pet.currentFieldId);
    if (use<CurrentFarmInfoProxy>().isMyFarm())
        MyFarmPetHandler(pet);
    else
        FriendFarmPetHandler(pet);
    // Works on the copy, so a pet whose wish has just been dealt with still speaks by the wish it
    // had when tapped.
    playVoice(pet);
}

void PetSelectHandler::MyFarmPetHandler(const PetInstanceInfo& pet) const {
    if (use<GifRecorderPopupMediator>().isOn()) return;
    const PetKey key = makePetId(pet);
    const bool isMine = use<PetRules>().isMyPet(pet);
    // Comes before the tests of mode and wish, so thanking the helper takes precedence over both.
    if (isMine && FriendThumb::find(farm().getPet(key))) return checkHelpedPetFunc(key);
    if (!use<Mode>().is({Mode::DEFAULT})) return;
    if (isMine && pet.wish != PetWishType::NONE) return petWishHandler(key);
    // Without a wish, the player's own pet is selected. A visitor is selected only if it wishes to
    // RETURN; for others, the tap brings no more than the voice.
    if (isMine || pet.wish == PetWishType::RETURN) use<SelectedObjectProxy>().setSelectedObject(key);
}

void PetSelectHandler::FriendFarmPetHandler(const PetInstanceInfo& pet) const {
    // What is not the player's is passed on as a notice. Their own pet can only be sent home from
    // here, and only with the wish to RETURN.
    if (!use<PetRules>().isMyPet(pet)) return send(ON_OTHER_FARM, makePetId(pet));
    if (pet.wish == PetWishType::RETURN) use<PetVisits>().sendHome(pet, true);
}

void PetSelectHandler::petWishHandler(const PetKey& key) const {
    const PetInstanceInfo* pet = use<CurrentPetListProxy>().find(key);
    if (!pet || use<CommandLauncher>().isLocked(lockKey(*pet))) return;
    // KICK and RETURN are dealt with before the test for overpopulation, so a crowded farm does
    // not block them.
    if (pet->wish == PetWishType::KICK) return use<PetVisits>().kick(*pet);
    if (pet->wish == PetWishType::RETURN) return use<PetVisits>().sendHome(*pet, true);
    // On a crowded farm the wishes below, HELP included, lead to the house shop instead. The
    // direct call of `checkHelpedPetFunc` from `MyFarmPetHandler` does not pass this test.
    if (use<HappyPointCalculator>().isOverPopulation() && pet->petTypeId != AT_EASE)
        return offerHouseShop(game(), use<LocalizeManager>().getString("OVER_POPULATION_WARNNING"),
                              MessageBox::Kind::QUESTION);
    // Whatever is neither FEED nor HELP goes to PetCare, which ignores wishes missing from its
    // table, so NONE has no effect.
    if (pet->wish == PetWishType::FEED)
        use<SelectedObjectProxy>().setSelectedObject(key); // its popup offers the food
    else if (pet->wish == PetWishType::HELP)
        checkHelpedPetFunc(key);
    else
        use<PetCare>().give(*pet);
}

void PetSelectHandler::checkHelpedPetFunc(const PetKey& key) const {
    const PetRecord* pet = use<CurrentPetListProxy>().find(key);
    // Callers may come with any key, so the pet's owner and the farm are tested here, even though
    // `MyFarmPetHandler` has done so already.
    if (pet && use<PetRules>().isMyPet(*pet) && use<CurrentFarmInfoProxy>().isMyFarm())
        use<PetCare>().thank(*pet);
}

void PetSelectHandler::playVoice(const PetInstanceInfo& pet) const {
    // Age is tested first, so a hungry lamb still makes the baby's sound. A grown pet of unknown
    // breed is silent unless it is hungry.
    if (use<PetRules>().isBaby(pet)) return send(SoundMediator::PLAY_EFFECT, SoundMediator::CLICK_BABYPET);
    if (pet.wish == PetWishType::FEED) return send(SoundMediator::PLAY_EFFECT, SoundMediator::PET_HUNGRY);
    if (const common::PetType* type = use<EnvironmentData>().typeOf(pet))
        send(SoundMediator::PLAY_SHEEP_SOUND, *type);
}

// The scene of full quality is for breeds that can have three stars or more.
void PetSelectHandler::stateShowPetQualityEffect(const PetKey& key, int grade) const {
    const PetRecord* pet = use<OwnerPetListProxy>().find(key);
    // The list holds the player's pets whatever farm is on screen, while the scene needs the pet's
    // figure on the map; one in the inventory gets no scene.
    if (!pet || pet->inInventory || !use<CurrentFarmInfoProxy>().isMyFarm()) return;
    // A pet that reaches its full quality at grade 2 gets the ordinary star scene; at grade 3 it
    // gets the one for full quality.
    const bool isFull = grade >= 3 && use<PetRules>().isFullQuality(*pet);
    use<EffectStateProxy>().reserveEffect(
        {isFull ? EffectStateProxy::PET_QUAILTY_FULL_UP : EffectStateProxy::PET_QUAILTY_UP, key, grade});
}

}
