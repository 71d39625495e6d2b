/*
 * Plays the dealings with neighbours through the game's own interface: menus are opened and named
 * nodes tapped, while the proxies tell what there is to do and whether it worked. Nearly all of it
 * runs inside `deed`, with a label that says what was being tried; `openFriendSearch` and
 * `tapWolf` are mere steps of such deeds. The lists of the current farm are what ties the methods
 * together: after `visit` they are the host's, so `helpHost` and `stealFrom` belong between it and
 * `goHome`. A `Failure` is thrown where going on makes no sense, whereas a plain return means that
 * there was nothing to do.
 */
#include "game/features/battle/CharmBattlePopupUIMediator.h"
#include "game/features/friends/FriendListUIHandler.h"
#include "game/hud/MainUI.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/SocialFriendInfoProxy.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "journey/Chores.h"
#include "lanholm/farm/FarmFacade.h"

namespace journey {

using namespace game;
using Failure = engine::Driver::Failure;

namespace {

// The wolf's entry is a whole path, tapped both to attack and to call for help. The thief's is
// only a stem: `reportThieves` appends "OkBtn" and `kickThieves` "NoBtn", two buttons of one
// popup. `FRIENDS` is the prefix of the lists in the friend window.
const std::string WOLF_POPUP = "KickWolfPopupUI/UF_KW_Popup_callSOS_btn",
                  THIEF_POPUP = "VuverirozuvPopupUI/VuverirozuvPopup", FRIENDS = "SocialFriendWindow/";

}

// --- Friends

void Chores::openFriendSearch() {
    openMenu("friend");
    tap("FriendListUI/friendList_search_btn");
}

// Requests stand on top.
void Chores::answerFriendRequests() {
    deed("accepting friends", [&] {
        openFriendSearch();
        // The number is read once, before the first tap, so a request that stays in the list costs
        // one tap and can't keep the loop going.
        for (auto left = use<SocialFriendInfoProxy>().getListByState(FriendState::REQUEST_RECV).size();
             left > 0; --left) {
            tapRow(FRIENDS + "flScrollList1", -1, "AcceptSocialFriend_Btn");
            waitForWork();
        }
    });
}

void Chores::askForFriendship() {
    deed("asking for friendship", [&] {
        openFriendSearch();
        tapRow(FRIENDS + "flScrollList3", -1, "request");
    });
}

// --- Visits

void Chores::visit(int slot) {
    constexpr int SLOTS_A_PAGE = 8;
    deed("going visiting", [&] {
        openMenu("friend");
        // Slots count from 0 through all pages. Slot 19, for example, takes 19 / 8 = 2 taps to
        // turn the pages, and then `tagOfSlot` gets the whole 19, not the remainder. This counts
        // on the list opening at its first page.
        for (int page = 0; page < slot / SLOTS_A_PAGE; ++page) tap("FriendListUI/nextFriendBtn");
        tapButton("friendFarm_enter_btn", FriendSlotUIHandler::tagOfSlot(slot));
        comeToFarm();
        // Having come to a farm doesn't tell whose it is, so the proxy is asked, here and in
        // `goHome`.
        if (use<CurrentFarmInfoProxy>().isMyFarm()) throw Failure("still at home");
    });
}

void Chores::goHome() {
    deed("going home", [&] {
        openMenu("home");
        comeToFarm();
        if (!use<CurrentFarmInfoProxy>().isMyFarm()) throw Failure("still away");
    });
}

void Chores::helpHost() {
    // Asked anew before each touch, because the points may run out on the way; the rest of the
    // fields and pets are then passed over.
    const auto mayHelp = [this] { return use<FriendApProxy>()->help > 0; };
    for (const FieldRecord& field : fields(FieldState::WITHERED))
        if (mayHelp()) deed("reviving a crop", [&] { touch(field); });
    // A copy is walked through, so that a change to the proxy's list during a touch can't upset
    // the loop. The wishes are therefore those from before the first touch.
    for (const PetInstanceInfo& pet : std::list(use<CurrentPetListProxy>().getList()))
        if (mayHelp() && (pet.wish == PetWishType::BATH || pet.wish == PetWishType::JJUJJU))
            deed("helping " + pet.name, [&] { touch(pet); });
}

// With the first hungry sheep.
void Chores::stealFrom(const FieldRecord& field) {
    deed("stealing", [&] {
        // A field that can't be touched ends the deed without a failure, and the buttons of the
        // popup are left alone.
        if (!touch(field)) return;
        tap("FriendFarmPopupUI/fwDqShopinst371");
        tap("FriendFarmPopupUI/fwDqinst406");
    });
}

void Chores::sendPresent() {
    deed("sending a present", [&] {
        openMenu("present");
        wait(1);
        if (!driver.sees("PresentPopupUI")) return; // today's is sent
        tap("PresentPopupUI/presentList_btn1");
        tap("PresentPopupUI/sendBtn_msg1");
    });
}

void Chores::signGuestbook() {
    deed("signing the guestbook", [&] {
        openMenu("guest");
        tap("GuestbookSlots/edit");
        driver.type("こんにちは！");
        tap("GuestbookSlots/guestbook_write_btn");
    });
}

// --- Wolves and thieves

void Chores::tapWolf() {
    // Looked for first, so that a missing wolf is reported as such. The farm has to be moved to it
    // before the tap, as it may stand outside the view.
    engine::Node* wolf = app.farm().findChild("wolf");
    if (!wolf) throw Failure("there is no wolf");
    lookAt(*wolf);
    tap("wolf");
}

void Chores::attackWolf() {
    deed("attacking a wolf", [&] {
        tapWolf();
        tap(WOLF_POPUP);
        wait(4);
    });
}

// As many friends as it takes are chosen already.
void Chores::callForHelp() {
    deed("calling for help", [&] {
        tapWolf();
        tap(WOLF_POPUP);
        tap("MainUI/UF_KickWolf_CallSOS_sendBtn");
    });
}

void Chores::reportThieves() {
    for (const PetRecord& pet : use<CurrentPetListProxy>().getFriendPetList())
        if (pet.state == common::PetState::EAT)
            deed("reporting " + pet.name, [&] {
                // The pet is looked up again, because the loop's record may be out of date once
                // the deed begins: it may have left or wish for something else. The button is
                // tapped only if the touch succeeded.
                if (find(pet) && find(pet)->wish == PetWishType::ALERT && touch(pet))
                    tap(THIEF_POPUP + "OkBtn");
            });
}

// Those that a neighbour has reported.
void Chores::kickThieves() {
    for (const PetRecord& thief : use<CurrentPetListProxy>().getFriendPetList())
        deed("kicking " + thief.name, [&] {
            // Leaves only this deed; the loop goes on to the next thief.
            if (!find(thief) || find(thief)->wish != PetWishType::ALERT) return;
            // Here the field that the thief is on gets the touch, while `reportThieves` touches
            // the pet itself.
            if (touch(*use<CurrentFieldListProxy>().getField(thief.currentFieldId)))
                tap(THIEF_POPUP + "NoBtn");
        });
}

// --- Post, battles, treasures

void Chores::takeLetter() {
    deed("taking a letter", [&] {
        openMenu("mail");
        tapRow("RequestWindowUI/FW_GiftList", -1, "flButton1");
    });
}

// The last three of the picker's first page.
void Chores::chooseTeam() {
    deed("choosing a team", [&] {
        openMenu("battle");
        wait(1);
        tapMiddleOf(use<MainUI>(), "battleSheep_Layer1");
        // These cells belong to the picker that the tap on the layer brings up, hence the order.
        for (const char* cell : {"fwDqinst407", "fwDqinst408", "fwDqinst409"})
            tapMiddleOf(use<CharmBattlePopupUIMediator>().layout(), cell);
    });
}

void Chores::train() {
    deed("training", [&] {
        openMenu("battle");
        tap("MainUI/cb_training_btn1");
        tap("CharmBattlePopupUI/ct_startTraining_btn");
    });
}

void Chores::battle() {
    deed("a battle", [&] {
        openMenu("battle");
        tap("MainUI/battleStart_btn");
        driver.until("CharmBattleInGameUI");
        // Looks once a second. The popup is checked before the limit, so an end that shows after
        // exactly 300 waits still counts.
        for (int second = 0; !driver.sees("CharmBattleInGameUI/endCharmBattlePopup"); ++second) {
            if (second == 300) throw Failure("it doesn't end");
            wait(1);
        }
    });
}

// A sign comes within half a minute, if a decoration hides something.
void Chores::takeTreasure() {
    deed("taking a treasure", [&] {
        // Makes up to 31 looks a second apart. If no sign turns up, the deed ends quietly, since
        // there may be nothing hidden.
        for (int second = 0; second <= 30; ++second, wait(1)) {
            engine::Node* sign = app.farm().findChild("signPimBtn");
            if (!sign) continue;
            lookAt(*sign->parent());
            return tap("signPimBtn");
        }
    });
}

}
