#include "game/features/stealing/TheftTaps.h"

#include "common/rules/Levels.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/fields/SlotSelectHandler.h"
#include "game/features/pets/CurrentPetListMediator.h"
#include "game/features/pets/PetSelectHandler.h"
#include "game/features/stealing/FriendFarmPopupUIHandler.h"
#include "game/features/stealing/VuverirozuvPopupMediator.h"
#include "game/features/stealing/checkStealField.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/FriendFarmPopupProxy.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/friends/SocialFriendInfoProxy.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"

namespace game {

using common::FieldState;
using Lanholm::PetKey;
using ThiefPopup = VuverirozuvPopupMediator;

TheftTaps::TheftTaps(Game& game)
    : Module(game) {
    observe(SlotSelectHandler::ON_OTHER_FARM, [this](const Id& fieldId) { onFriendField(fieldId); });
    observe(PetSelectHandler::ON_OTHER_FARM, [this](const PetKey& key) { onFriendPet(key); });
    observe(SlotSelectHandler::THIEF_TAP, [this](const PetKey& key) { onThiefAtHome(key); });
    observe(GameSceneMediator::MAP_TOUCHED, [this] { holdPopups(); });
}

// --- On another farm

void TheftTaps::onFriendField(const Id& fieldId) const {
    const FieldRecord* field = use<CurrentFieldListProxy>().getField(fieldId);
    if (!field) return;
    if (field->state == FieldState::BEARED) return onRipeField(*field);
    if (field->state == FieldState::INTERRUPTED) onEatenField(*field);
}

void TheftTaps::onRipeField(const FieldRecord& field) const {
    using Proxy = FriendFarmPopupProxy;
    const auto& popup = use<Proxy>();
    const auto& host = use<CurrentUserInfoProxy>();
    const auto tell = [this](const char* key) { use<MessageBox>().tell(key); };
    if (use<SocialFriendInfoProxy>().stateOf(host->userId) != FriendState::ACCEPT)
        return popup.show(Proxy::POPUP_STATE_FRIENDFARM_NO_STEAL_NOTYET_FRIEND);
    if (isProtected(host->level, &common::NewbieAdvantage::N2, use<EnvironmentData>().settings))
        return popup.show(Proxy::POPUP_STATE_FRIENDFARM_NO_MORE_STEAL_OR_HELP);
    if (field.fieldTypeId == common::FIELD_TYPE_CASH) return tell("TXT_DONT_STEAL_SLOT");
    if (use<FriendApProxy>()->feed <= 0) return popup.show(Proxy::POPUP_STATE_FRIENDFARM_NO_MORE_STEAL);
    if (checkStealField(game(), field)) return tell("TXT_WOLFDECO_WARNING");
    // Until the answer to a theft has come, its sheep still seems to be at home, and its point unspent.
    if (use<CommandLauncher>().isLocked(FriendFarmPopupUIHandler::THEFT_LOCK)) return;
    popup.show(Proxy::POPUP_STATE_FRIENDFARM_STEAL_WINDOW, field.fieldId);
}

// On another farm somebody else's thief has the wish ALERT as long as it eats and nobody has reported it.
void TheftTaps::onEatenField(const FieldRecord& field) const {
    const PetInstanceInfo* eater =
        use<CurrentPetListProxy>().getPet(field.attachedPetId, field.attachedUserId);
    if (!eater || use<CommandLauncher>().isLocked(lockKey(*eater))) return; // it is just being reported
    if (use<PetRules>().isMyPet(*eater))
        return use<SelectedObjectProxy>().setSelectedObject(makePetId(*eater));
    if (eater->wish != PetWishType::ALERT) return;
    if (use<CurrentUserInfoProxy>().isNpc() && eater->userId.number() < 0)
        return use<ThiefPopup>().showOnNpcFarm(*eater);
    use<ThiefPopup>().show({ThiefPopup::POPUP_STATE_FindThief, *eater});
}

void TheftTaps::onFriendPet(const PetKey& key) const {
    const PetInstanceInfo* pet = use<CurrentPetListProxy>().find(key);
    if (!pet || pet->wish != PetWishType::ALERT) return;
    if (use<CurrentUserInfoProxy>().isNpc()) return use<ThiefPopup>().showOnNpcFarm(*pet);
    use<ThiefPopup>().show({ThiefPopup::POPUP_STATE_FindThief, *pet});
}

// --- At home, where ALERT means that somebody has reported the thief

void TheftTaps::onThiefAtHome(const PetKey& key) const {
    const PetInstanceInfo* thief = use<CurrentPetListProxy>().find(key);
    if (!thief || use<CommandLauncher>().isLocked(lockKey(*thief))) return; // it is being dealt with
    if (thief->userId.number() > 0) use<CurrentPetListMediator>().addStealFriendThumb(*thief);
    if (thief->wish != PetWishType::ALERT) return use<SelectedObjectProxy>().setSelectedObject(key);
    use<ThiefPopup>().show({ThiefPopup::POPUP_STATE_AcceptReport, *thief});
}

// A thief can be chased away only until its meal is over, so no announced popup comes between while the
// player taps on. One whose meal lasts much longer, as in honey, can wait.
void TheftTaps::holdPopups() const {
    constexpr int SOON = 120;
    constexpr float REST = 3;
    const bool isThiefEating = std::ranges::any_of(use<CurrentPetListProxy>().getList(), [](const auto& pet) {
        return (pet.wish == PetWishType::KICK || pet.wish == PetWishType::ALERT) &&
               pet.eatDuration - pet.passFeedStart < SOON;
    });
    if (isThiefEating && use<CurrentFarmInfoProxy>().isMyFarm())
        game().after(REST, [pause = use<PopupWindowManager>().hold()] {});
}

}
