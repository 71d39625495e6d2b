/*
 * Carries out what the diary's rows ask for a pet: a trip to see it, a move into or out of the
 * stock, a sale, a new name. The changes share one path: checks, a question to the player, then a
 * command whose answer brings a message and, for stock moves and sales, a rebuilt list. The
 * callbacks hold a copy of the pet record, so they do not depend on the row that was touched. The
 * only state is the pet to select after a trip, which goToSee sets and gotoPetState uses up.
 */
#include "game/features/diary/DiaryPetActions.h"

#include "common/Refusals.h"
#include "common/records/types/Pet.h"
#include "common/rules/Prices.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/diary/DiaryMediator.h"
#include "game/features/friends/FriendListUIHandler.h"
#include "game/features/friends/ReturnHome.h"
#include "game/features/shop/PetFarewell.h"
#include "game/hud/MainUI.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetStockCommands.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/BuyCommands.h"
#include "game/ui/BuyPriceListUIHandler.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SoundMediator.h"

namespace game {

using Mode = InputModeProxy;

DiaryPetActions::DiaryPetActions(Game& game)
    : Module(game) {
    // The notice is not tied to a trip begun here; gotoPetState ignores it when no pet is waiting.
    observe(LoadFriendDataCmd::COMPLETE, [this] { gotoPetState(); });
}

// --- Going to see

void DiaryPetActions::goToSee(const PetRecord& pet) {
    // The pet's farm is already on screen, so nothing has to load and the pet is selected at once.
    if (pet.currentUserId == use<CurrentFarmInfoProxy>()->userId) return select(makePetId(pet));
    // Reached only when the farm on screen is not the pet's; a pet that is not away is then at
    // home.
    if (!isAway(pet)) return use<ReturnHome>().run();
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC2);
    // Must be noted before the trip starts, because gotoPetState reads it when the load is
    // complete. A second trip replaces the pet of the first.
    DiarySelectedPetInfo_ = pet;
    use<FriendListUIHandler>().gotoFriendFarmByUserId(pet.currentUserId);
}

void DiaryPetActions::gotoPetState() {
    // Reading also empties the field, so a later visit to some other farm does not select this pet
    // again.
    const auto pet = std::exchange(DiarySelectedPetInfo_, std::nullopt);
    if (!pet) return;
    // Runs even if the visit failed: select copes with a pet that is not on this farm by clearing
    // the selection.
    select(makePetId(*pet));
    // After a visit that failed, this is another farm.
    const bool isItsHost = use<CurrentFarmInfoProxy>()->userId == pet->currentUserId;
    // If the pet was noted at user 7 and farm 7 is on screen without it, the player is told. If
    // the visit failed and farm 3 is still shown, its absence proves nothing and no message
    // appears.
    if (isItsHost && !use<CurrentPetListProxy>().find(makePetId(*pet))) // it was sent home meanwhile
        use<MessageBox>().showMessage(use<LocalizeManager>().getErrorString(common::PET_WENT_HOME));
}

void DiaryPetActions::select(const Lanholm::PetKey& key) const {
    use<InputModeProxy>().update(Mode::DEFAULT);
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC2);
    const bool isHere = use<CurrentPetListProxy>().find(key) != nullptr;
    // The key is used only if the current list holds the pet; otherwise the selection is emptied
    // rather than left on a pet that is not here.
    use<SelectedObjectProxy>().setSelectedObject(isHere ? std::optional<FarmObjectKey>(key) : std::nullopt);
}

// --- Into the stock and out of it

void DiaryPetActions::askToStock(const PetRecord& pet) const {
    // Two different refusals: here the pet is on another farm, on the next line the player is.
    if (isAway(pet)) return use<MessageBox>().tell("ADD_PET_NOT_IN_MY_FARM_PETINVENTORY_TXT");
    if (!isAtHome()) return use<MessageBox>().tell("ADD_PET_NOT_AT_MY_FARM_PETINVENTORY_TXT");
    ask("ASK_ADD_PET_MOM_TXT", pet.name, [this, pet] { stock(pet); });
}

// Gives the first reason that applies, so the order decides which text is shown. It is asked after
// the player's yes, because the answer may have changed while the question was open.
const char* DiaryPetActions::whyNotToStock(const PetRecord& pet) const {
    const PetRecord* now = use<OwnerPetListProxy>().getPet(pet.petId); // it may have begun to eat since
    if (now && now->state == common::PetState::EAT) return "ADD_BUSYPET_PETINVENTORY_TXT";
    // The count is not narrowed to this pet: one command under way anywhere is enough to refuse.
    if (use<CommandLauncher>().workingCount() > 0) return "CANNOT_GO_UNTIL_FINISH_WORK";
    // With 5 places and 5 pets in stock, 5 <= 5 refuses; with 4 in stock the pet still fits.
    if (use<OwnerInfoProxy>()->petInvenNum <= use<OwnerStockPetListProxy>().getTotalPetCount())
        return "PETINVENTORY_FULL_TXT";
    if (use<HappyPointCalculator>().getConsumptionHappyPoint() <= 1) return "CANNOT_SELL_LAST_PET";
    return nullptr;
}

void DiaryPetActions::stock(const PetRecord& pet) const {
    if (const char* reason = whyNotToStock(pet)) return use<MessageBox>().tell(reason);
    // While an effect runs the request is dropped without a message.
    if (use<EffectStateProxy>().isRunning()) return;
    // The list is rebuilt after a refusal as well; only the message depends on success.
    runAsyncCmd(StockPetCmd(pet), {.busy = true}, [this, pet](const Answer& answer) {
        use<DiaryMediator>().reenterAtSamePlace(Mode::SHEPHERD_DIARY_SHEEP);
        if (answer.ok()) use<MessageBox>().tell("ADD_PETINVENTORY_TXT", pet.name);
    });
}

void DiaryPetActions::askToTake(const PetRecord& pet) const {
    if (!isAtHome()) return use<MessageBox>().tell("TXT_TAKE_PET_MSG");
    ask("ASK_PETINVENTORY_RETURNPET_TXT", pet.name, [this, pet] { take(pet); });
}

void DiaryPetActions::take(const PetRecord& pet) const {
    // Tested for one more pet, the one about to come out. If there is no room, the house shop is
    // offered and no command is sent, so the pet stays in stock.
    if (use<HappyPointCalculator>().isOverPopulation(1))
        return offerHouseShop(game(), use<LocalizeManager>().getString("OVER_POPULATION_WARNNING"),
                              MessageBox::Kind::QUESTION);
    runAsyncCmd(TakePetCmd(pet), {.busy = true}, [this, pet](const Answer& answer) {
        if (answer.ok()) use<MessageBox>().tell("PETINVENROTY_RETURNPET_TXT", pet.name);
        use<DiaryMediator>().reenterAtSamePlace(Mode::SHEPHERD_DIARY_STOCK);
    });
}

void DiaryPetActions::askToBuySlot() const {
    ask("ASK_PETINVENTORY_BUY_SLOT_TXT", "", [this] { use<BuyStockSlotCmd>().run(); });
}

// --- Selling

void DiaryPetActions::offerToSell(const PetRecord& pet) const {
    if (!isAtHome()) return use<MessageBox>().tell("ASK_FRIENDFARM_SELLPET_TXT");
    if (use<PetFarewell>().isKeptByTeam(pet)) return;
    const common::PetType* type = use<EnvironmentData>().typeOf(pet);
    // The price comes from the breed, so without a known breed there is nothing to offer.
    if (!type) return;
    // Selling takes two consents: confirming the price puts the question, and only a yes to that
    // starts the sale.
    const auto onConfirm = [this, pet] {
        ask("ASK_PETINVENTORY_SELLPET_TXT", pet.name, [this, pet] { onTouchSellSheepBtn(pet); });
        use<BuyPriceListUIHandler>().BuyPriceClose();
    };
    engine::Node& screen = *use<MainUI>().root();
    // On a screen 960 wide, x is 480 - 120 = 360.
    const engine::Point centred{screen.size().width / 2 - 120, 120};
    use<BuyPriceListUIHandler>().SellPriceShow(centred, type->sellPrice, onConfirm, screen, true);
}

void DiaryPetActions::onTouchSellSheepBtn(const PetRecord& pet) const {
    // The command is handed to PetFarewell instead of being run here. Whatever the answer, the
    // stock tab is built again.
    use<PetFarewell>().begin(pet, offer::POPUP_STATE_sellPetConfirmWindow, SellPetCmd(pet),
                             [this](const Answer& answer) {
                                 if (answer.ok()) use<MessageBox>().tell("PETINVENROTY_SELLPET_COMPLETE");
                                 use<DiaryMediator>().reenterAtSamePlace(Mode::SHEPHERD_DIARY_STOCK);
                             });
}

// --- Renaming

void DiaryPetActions::onTouchRenamePetBtn(const PetRecord& pet) const {
    const bool isFree = pet.renameFree == 1;
    // Only a paid change needs candies; a free one goes on with an empty purse.
    if (!isFree && use<ItemListProxy>().getCash() < common::RENAME_CANDIES) return use<Prices>().offerCandy();
    const std::string price = std::to_string(common::RENAME_CANDIES);
    ask(isFree ? "ASK_PET_NAME_CHANGE_FREE" : "ASK_PET_NAME_CHANGE", price, [this, pet] {
        use<ShopPopupWindowMediator>().show(
            offer::Rename{pet, [this, pet](const std::string& name) { rename(pet, name); }});
    });
}

// The label on the map follows the list by itself.
void DiaryPetActions::rename(const PetRecord& pet, const std::string& name) const {
    runAsyncCmd(RenamePetCmd(pet, name), {.busy = true}, [this](const Answer& answer) {
        // Only an explicit false brings the message. An answer without this value gives an empty
        // optional, which does not equal false.
        if (answer.get<std::optional<bool>>("isAvailableName") == false)
            use<MessageBox>().tell("ASK_MOM_PETNAME_CHANGE_TXT");
    });
}

// --- What they share

bool DiaryPetActions::isAtHome() const { return use<CurrentFarmInfoProxy>().isMyFarm(); }

void DiaryPetActions::ask(const char* key, const std::string& value, std::function<void()> onYes) const {
    use<MessageBox>().ask(use<LocalizeManager>().getString(key, value), std::move(onYes));
}

}
