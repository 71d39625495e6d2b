/*
 * Runs side activities of the game, each as one named deed made of a fixed chain of taps. The deed
 * settles the farm before and after, so a chain can begin from the bare map. A step whose target
 * doesn't turn up throws and ends its deed there.
 */
#include "game/features/decorations/SheepartPopupUIMediaor.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "journey/Chores.h"
#include "lanholm/farm/FarmFacade.h"

namespace journey {

using namespace game;
using Failure = engine::Driver::Failure;

void Chores::moveSheepInto(const common::DecoRecord& building) {
    deed("moving a sheep in", [&] {
        if (!touch(building)) throw Failure("the building is hidden");
        tap("SheepartPopupUI/sheepart_moveTo_Btn");
        // tapMiddleOf doesn't wait for its target, so the list gets its time here.
        wait(1);
        // Sheep of the battle team stay on the farm.
        const auto candidates = use<OwnerPetListProxy>().getNotInvenAndMyFarmPetList();
        // The first sheep without a battle slot. Its place in the unfiltered list counts, and
        // slots are numbered from 1: index 2 is "fwDqFeedSheepSlot3".
        const auto free = std::ranges::find_if(candidates, [this](const PetRecord& pet) {
            return !use<CharmBattlePetInfoListProxy>().getBattleSlotNum(pet.petId);
        });
        tapMiddleOf(use<SheepartPopupUIMediaor>().layout(),
                    "fwDqFeedSheepSlot" + std::to_string(free - candidates.begin() + 1));
    });
}

void Chores::storeDecorations() {
    deed("clearing the farm", [&] {
        openMenu("edit");
        tap("MainUI/AllInInvenDeco_btn");
        agree();
    });
}

void Chores::buyBox() {
    deed("buying a box", [&] {
        openMenu("shop");
        tap("MainUI/fw_QVNButton6");
        tapRow("MainUI/FW_shopListBase", 0);
        payAndName();
    });
}

void Chores::declineCandy() {
    deed("looking at the candy", [&] {
        openMenu("shop");
        tap("MainUI/fw_shopCandyBtn");
        tapRow("MainUI/FW_shopListBase", 0);
        tap("CandyPopupUI/okButton");
        // The purchase is broken off in the store, so the journey can check that no candy was
        // bought.
        tap("store_cancel");
    });
}

void Chores::watchVideo() {
    const auto ticket = [this] { return app.farm().findChild("adTicket"); };
    // Outside the deed, because idle settles the farm itself; a ticket may turn up within the
    // minute.
    if (!ticket()) idle(60);
    deed("watching a video", [&] {
        if (!ticket()) throw Failure("there is no ticket");
        lookAt(*ticket());
        tap("adTicket");
        tap("AdsUI/viewads_btn");
        agree();
        driver.until("MessageBoxUI/typeAdPresent");
    });
}

void Chores::linkAccount() {
    deed("linking the account", [&] {
        openMenu("option");
        tap("OptionWindowUI/btn_login");
        tap("social_login");
    });
}

void Chores::shareRecording() {
    deed("sharing a recording", [&] {
        openMenu("record");
        tap("GifRecordPopupUI/start_btn");
        // Gives the recording something to hold before it is stopped.
        wait(5);
        tap("GifRecordPopupUI/stop_btn");
        tap("WriteTweetPopupUI/upload_btn");
        wait(3);
    });
}

}
