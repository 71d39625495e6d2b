/*
 * Turns taps in the popup on another player's farm into paging, closing and the theft itself. A
 * sheep chosen from the list comes back as the notice PET_CHOSEN, and onStealPetSelect feeds it
 * with the crop of the field that the popup holds. Once the server agrees, the room of the sheep's
 * former farm is told and springTrap looks at the item used on the field. Honey brings a message,
 * while a hot trap lets the sheep eat on for a moment before burnMouth makes it jump and kicks it
 * out.
 */
#include "game/features/stealing/FriendFarmPopupUIHandler.h"

#include "common/rules/Traps.h"
#include "engine/Action.h"
#include "engine/Particles.h"
#include "game/features/pets/PetVisits.h"
#include "game/features/stealing/FriendFarmPopupMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmSocket.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/FriendFarmPopupProxy.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/ParticleManager.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

using Lanholm::PetKey;
using Handler = FriendFarmPopupUIHandler;
using Proxy = FriendFarmPopupProxy;

// In seconds, counted from the answer to the theft and not from the tap.
static constexpr float SECONDS_UNTIL_IT_BURNS = 2;

FriendFarmPopupUIHandler::FriendFarmPopupUIHandler(Game& game)
    : Module(game) {
    using enum UiEventKind;
    constexpr const char *LAYOUT = "FriendFarmPopupUI", *CROP = Proxy::POPUP_STATE_FRIENDFARM_STEAL_WINDOW,
                         *LIST = Proxy::POPUP_STATE_FRIENDFARM_SHEEP_LIST;
    // Several states in one string, parted by spaces, share the row of a binding.
    constexpr const char* NOTICES =
        "friendFarmNoMoreSteal friendFarmNoMoreHelp friendFarmGiftSendConfirm friendFarmGiftSendDone";
    constexpr const char* CAUTIONS = "friendFarmCantStealOrHelp friendFarmCantStealNotYetFriend";
    constexpr auto CLOSE = &Handler::onCloseFriendFarmPoup;
    // The state column matters as much as the button's name: fwDqShopinst371 goes on to choosing a
    // sheep in the CROP state but closes the popup in the NOTICES states.
    static constexpr Binding<Handler> BINDINGS[] = {
        {LAYOUT, CROP, "fwDqShopinst371", TOUCH_END, &Handler::onTouchToSelectStealPet},
        {LAYOUT, CROP, "fwDqShopinst376", TOUCH_END, CLOSE},
        {LAYOUT, LIST, "FW_friendList_next_btn", TOUCH_END, &Handler::onTouchNextPetListBtn},
        {LAYOUT, LIST, "FW_friendList_prev_btn", TOUCH_END, &Handler::onTouchPrevPetListBtn},
        {LAYOUT, LIST, "fwQVN_exitEditMode_btn", TOUCH_END, CLOSE},
        {LAYOUT, LIST, "flEmptyButton16", TOUCH_END, CLOSE},
        {LAYOUT, NOTICES, "fwDqShopinst369", TOUCH_END, CLOSE},
        {LAYOUT, NOTICES, "fwDqShopinst371", TOUCH_END, CLOSE},
        {LAYOUT, CAUTIONS, "fwDqShopinst369", TOUCH_END, CLOSE},
        {LAYOUT, CAUTIONS, "cautionPopupButton", TOUCH_END, CLOSE},
        {LAYOUT, Proxy::POPUP_STATE_FRIENDFARM_NO_MORE_PRESENT, "cautionPopupButton", TOUCH_END, CLOSE},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(FriendFarmPopupMediator::PET_CHOSEN, [this](const PetKey& key) { onStealPetSelect(key); });
}

void FriendFarmPopupUIHandler::onTouchToSelectStealPet() { send(Proxy::SELECT_TO_STEAL_PET); }

// Pages count from 1. A step that would leave the range is dropped, not clamped: on page 3 of 3, a
// step of 1 gives 4 and the page stays 3.
void FriendFarmPopupUIHandler::turnPage(int step) const {
    auto& popup = use<Proxy>();
    const int page = popup.getCurrentPetListPage() + step;
    if (page >= 1 && page <= popup.getMaxPetListPage()) popup.setCurrentPetListPage(page);
}

// Closing goes through the input mode: going back to DEFAULT is what ends the popup here.
void FriendFarmPopupUIHandler::onCloseFriendFarmPoup() {
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
}

// --- The theft

void FriendFarmPopupUIHandler::onStealPetSelect(const PetKey& key) {
    // Both lookups can fail, as the lists may have changed since the popup opened. The callback
    // below gets copies of the home farm and the field, because the records behind these pointers
    // may change before the answer comes.
    const PetRecord* pet = use<OwnerPetListProxy>().find(key);
    const FieldRecord* field = use<CurrentFieldListProxy>().getField(use<Proxy>().getSlotInfo().value_or(-1));
    // A lock means that the crop is just withering.
    if (pet && field && !use<CommandLauncher>().isLocked(lockKey(*field)))
        runAsyncCmd(FeedPetCmd(*pet, *field, use<OwnerInfoProxy>()->name), {.lock = THEFT_LOCK},
                    [this, key, home = pet->currentFarmId, robbed = *field](const Answer& answer) {
                        // A refused theft ends here, so it makes no sound, sends nothing to the
                        // room and springs no trap.
                        if (!answer.ok()) return;
                        send(SoundMediator::PLAY_EFFECT, SoundMediator::JUMP_PET);
                        use<FarmSocket>().sendToRoom(home, "removedPets", answer["updatedPets"]);
                        springTrap(key, robbed);
                    });
    // Runs in every case, without waiting for the answer and even if no sheep was sent.
    onCloseFriendFarmPoup();
}

// Nothing happens if the player had gone on to another farm before the answer came.
void FriendFarmPopupUIHandler::springTrap(const PetKey& key, const FieldRecord& robbed) const {
    // The trap is read from the present record, while the copy serves to recognise the field. Its
    // id alone isn't enough, so the owner is compared too.
    const FieldRecord* field = use<CurrentFieldListProxy>().getField(robbed.fieldId);
    if (!field || field->userId != robbed.userId) return;
    switch (common::trapOf(field->useItemId, use<EnvironmentData>())) {
    // Just the key is kept for the delay, as the sheep's record may change or go meanwhile.
    case common::Trap::HOT: return game().after(SECONDS_UNTIL_IT_BURNS, [this, key] { burnMouth(key); });
    case common::Trap::HONEY: return tellOfTrap("TXT_SUFFER_HONEY");
    case common::Trap::NONE: return;
    }
}

// Runs from a timer, so the sheep is looked up again. If it has stopped eating in the meantime, it
// is neither hurt nor kicked. The figure is just for show: without one on the farm, the kick is
// still sent.
void FriendFarmPopupUIHandler::burnMouth(const PetKey& key) const {
    const PetRecord* pet = use<OwnerPetListProxy>().find(key);
    if (!pet || pet->state != common::PetState::EAT) return;
    if (const auto figure = farm().getPet(key)) {
        if (const auto jet = ParticleManager::createParticleFromTableFile("effect/hotSource"))
            figure->add(jet);
        // The two moves cancel each other out, so the sheep lands where it stood, after 0.4 + 0.5
        // + 0.5 = 1.4 seconds.
        figure->run(action::sequence(
            {action::delay(0.4f), action::moveBy({0, 280}, 0.5f), action::moveBy({0, -280}, 0.5f)}));
    }
    // Sent at once, while the jump is still to come. The player is told about the trap only if the
    // kick succeeds.
    use<PetVisits>().kick(*pet, [this](const Answer& answer) {
        if (answer.ok()) tellOfTrap("TXT_SUFFER_HOT");
    });
}

// The traps share one title and differ in the text.
void FriendFarmPopupUIHandler::tellOfTrap(const char* textKey) const {
    const auto& texts = use<LocalizeManager>();
    use<MessageBox>().show({.text = texts.getString(textKey), .title = texts.getString("TITLE_TRAP")});
}

}
