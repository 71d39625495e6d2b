/*
 * A tap on a pet or field arrives as a notice, and is dropped unless the target needs help and
 * mayHelp agrees. The path then splits by host. On a friend's farm a help command goes to the
 * server, and currentHelpingFriendActionCnt_ holds its point until the answer. On an NPC's farm
 * only a user action is reported, and the callback changes the local record and saves the farm.
 */
#include "game/features/help/FriendFarmHelpHandler.h"

#include "common/Constants.h"
#include "common/rules/Levels.h"
#include "game/features/fields/SlotSelectHandler.h"
#include "game/features/help/HelpCommands.h"
#include "game/features/pets/PetCare.h"
#include "game/features/pets/PetSelectHandler.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/ServerConnection.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/CurrentFarmGuestListProxy.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/FriendFarmPopupProxy.h"
#include "game/model/farm/NpcFarmListProxy.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/UserActionProxy.h"

namespace game {

using namespace common::ACTION_TYPE;
using Lanholm::PetKey;

FriendFarmHelpHandler::FriendFarmHelpHandler(Game& game)
    : Module(game) {
    observe(PetSelectHandler::ON_OTHER_FARM, [this](const PetKey& key) { onPetTap(key); });
    observe(SlotSelectHandler::ON_OTHER_FARM, [this](const Id& fieldId) { onFieldTap(fieldId); });
    // After a network error an answer may never come, and its help would hold a point for good.
    observe(ServerConnection::NETWORK_ERROR, [this] { currentHelpingFriendActionCnt_ = 0; });
}

void FriendFarmHelpHandler::onPetTap(const PetKey& key) {
    const PetInstanceInfo* pet = use<CurrentPetListProxy>().find(key);
    if (!pet || (pet->wish != PetWishType::BATH && pet->wish != PetWishType::JJUJJU)) return;
    // This also comes before mayHelp, so a tap on a busy pet brings up no refusal.
    if (use<CommandLauncher>().isLocked(lockKey(*pet))) return; // a dropped command would stay in the count
    if (!mayHelp()) return;
    use<CurrentUserInfoProxy>().isNpc() ? helpNpcPet(*pet) : helpFriendPet(*pet);
}

void FriendFarmHelpHandler::onFieldTap(const Id& fieldId) {
    const FieldRecord* field = use<CurrentFieldListProxy>().find(fieldId);
    // mayHelp comes last because it can open a popup: a tap on a field that isn't withered stays
    // silent.
    if (!field || field->state != common::FieldState::WITHERED || !mayHelp()) return;
    use<CurrentUserInfoProxy>().isNpc() ? recoverNpcCrop(*field) : recoverFriendCrop(*field);
}

bool FriendFarmHelpHandler::mayHelp() const {
    const auto refuse = [this](const char* state) {
        use<FriendFarmPopupProxy>().show(state);
        return false;
    };
    const auto& host = use<CurrentUserInfoProxy>();
    if (isProtected(host->level, &common::NewbieAdvantage::N4, use<EnvironmentData>().settings))
        return refuse(FriendFarmPopupProxy::POPUP_STATE_FRIENDFARM_NO_MORE_STEAL_OR_HELP);
    // The points known here don't yet include helps under way. With 3 points and 2 helps
    // unanswered, 3 > 2 allows another; with 3 unanswered it is refused. Helps for an NPC aren't
    // counted, so 1 is enough there while no friend's help is pending.
    const int points = host.isNpc() ? 1 : use<FriendApProxy>()->help;
    return points > currentHelpingFriendActionCnt_ ||
           refuse(FriendFarmPopupProxy::POPUP_STATE_FRIENDFARM_NO_MORE_HELP);
}

Module::Done FriendFarmHelpHandler::countUntilAnswered() {
    // Counted before the command is sent, so that a quick second tap already finds the point
    // taken.
    ++currentHelpingFriendActionCnt_;
    return [this](const Answer& answer) {
        // A network error may have set the count to 0 while this answer was under way, so it is
        // kept from going negative.
        currentHelpingFriendActionCnt_ = std::max(currentHelpingFriendActionCnt_ - 1, 0);
        if (answer.ok()) use<CurrentFarmGuestListProxy>().refresh();
    };
}

void FriendFarmHelpHandler::helpFriendPet(const PetInstanceInfo& pet) {
    const auto done = countUntilAnswered();
    if (pet.wish == PetWishType::BATH)
        use<PetCare>().give(pet, HelpBathFriendPetCmd(pet), done);
    else
        use<PetCare>().give(pet, HelpJJujjuFriendPetCmd(pet), done);
}

void FriendFarmHelpHandler::helpNpcPet(const PetInstanceInfo& pet) const {
    const bool isBath = pet.wish == PetWishType::BATH;
    const AddUserActionCmd command(isBath ? ACTION_BATH_FRIEND_PET : ACTION_JJUJJU_FRIEND_PET);
    // The wish and the key are copied, since the pet's record may have changed or gone by the time
    // the answer comes.
    use<PetCare>().give(pet, command, [this, isBath, key = makePetId(pet)](const Answer&) {
        // Looked up afresh, so that the change is made to the pet's present record. If the pet is
        // no longer in the list, nothing is changed or saved.
        const PetRecord* now = use<CurrentPetListProxy>().find(key);
        if (!now) return;
        PetRecord helped = *now;
        (isBath ? helped.passBath : helped.passFeedComplete) = 0;
        // The list is updated before the farm is saved, so that the save can include the change.
        use<CurrentPetListProxy>().updateList({helped});
        use<NpcFarmListProxy>().saveCurrentNpcFarm();
    });
}

void FriendFarmHelpHandler::recoverFriendCrop(const FieldRecord& field) {
    const RecoverCropCmd command(field, use<OwnerInfoProxy>()->name);
    use<SlotSelectHandler>().castMagic(field, command, countUntilAnswered());
}

void FriendFarmHelpHandler::recoverNpcCrop(const FieldRecord& field) const {
    use<SlotSelectHandler>().castMagic(field, AddUserActionCmd(ACTION_CARE_FRIEND_CROP),
                                       [this, field](const Answer&) {
                                           const auto& shown = use<CurrentFarmInfoProxy>();
                                           // The player may have moved on to another farm before
                                           // the answer, and this field must not end up in that
                                           // farm's list.
                                           if (shown->userId != field.userId || shown->farmId != field.farmId)
                                               return;
                                           // Starts from the copy taken at the tap, so the other
                                           // values are those of that moment.
                                           FieldRecord revived = field;
                                           revived.state = common::FieldState::BEARED;
                                           revived.passUpdatedAt = 0;
                                           use<CurrentFieldListProxy>().updateList({revived});
                                           use<NpcFarmListProxy>().saveCurrentNpcFarm();
                                       });
}

}
