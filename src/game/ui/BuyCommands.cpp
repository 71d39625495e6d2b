/*
 * Sends the purchases to the server and tells the player how they went. Each run() builds its
 * command with request(), adjusts the hooks where it needs to, and hands it to buy(), which covers
 * the screen, waits for the answer and calls the callbacks in order. Items and gold end in
 * completeItemPurchase(), pets in welcome(), while the two slot purchases tell their success from
 * beforeDispatch and pass no success callback.
 */
#include "game/ui/BuyCommands.h"

#include "common/Refusals.h"
#include "common/records/Pet.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/refusedFor.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/model/screen/ShopStateProxy.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"
#include "lanholm/Analytics.h"
#include "lanholm/App.h"

namespace game {

namespace {

BaseLanholmApiCmd request(const char* endpoint, const std::vector<BaseLanholmApiCmd::Parameter>& what) {
    BaseLanholmApiCmd command(endpoint, {{"lang", LANGUAGE}, {"userId", PLAYER}}, what);
    command.onRefusal = [](Game& game, const Answer& answer) {
        return game.use<Prices>().showShortage(answer);
    };
    return command;
}

void showSlotsAdded(Game& game, const char* key, int num) {
    const auto& texts = game.use<LocalizeManager>();
    game.use<MessageBox>().show(
        {.text = texts.getString(key, num), .title = texts.getString("COMPLETE_BUY_TXT")});
}

}

void BuyCmd::buy(BaseLanholmApiCmd command, Done onSuccess, Callback done) const {
    // Kept behind a shared pointer so that resetting it once releases the token for every copy of
    // the callback. Should the callback be dropped uncalled, the token goes with it.
    const auto busy = std::make_shared<Token>(use<BusyIndicatorMediator>().show());
    runCmd(command, [busy, onSuccess, done](const Answer& answer) {
        // Uncovers the screen before the callbacks, which may show a message box.
        busy->reset();
        if (answer.ok() && onSuccess) onSuccess(answer);
        if (done) done();
    });
}

void BuyCmd::completeItemPurchase(const Answer& answer) const {
    use<DispatchResponseCmd>().applyMember(answer, "updatedItems");
    use<MessageBox>().tell("SHOP_BUY_COMPLETE");
}

void BuyItemCmd::run(const Id& itemTypeId, int buyNum, Callback done) const {
    buy(
        request("buyItem.php", {{"itemTypeId", itemTypeId}, {"amount", std::max(buyNum, 1)}}),
        [this](const Answer& answer) { completeItemPurchase(answer); }, std::move(done));
}

void BuyGoldCmd::run(const Id& goldInfoId, Callback done) const {
    buy(
        request("buyGold.php", {{"goldInfoId", goldInfoId}}),
        [this](const Answer& answer) { completeItemPurchase(answer); }, std::move(done));
}

void BuyPetCmd::run(const Id& petTypeId, const std::string& name, Callback done) const {
    auto command =
        request("buyPet.php",
                {{"farmId", use<CurrentFarmInfoProxy>()->farmId}, {"petTypeId", petTypeId}, {"name", name}});
    const auto onAnswer = [this](const Answer& answer) {
        if (answer.get<bool>("isAvailableName")) return welcome(answer);
        // An answer can be ok and yet bring no pet. The shortage is checked first, since otherwise
        // a player short of money would be asked for another name.
        if (use<Prices>().showShortage(answer)) return;
        use<MessageBox>().tell("ASK_MOM_PETNAME_CHANGE_TXT");
    };
    buy(std::move(command), onAnswer, std::move(done));
}

void BuyPetCmd::welcome(const Answer& answer) const {
    const auto pets = answer.list<common::PetRecord>("updatedPets");
    // Without a pet in the answer nothing is tracked or told, and front() below needs one.
    if (pets.empty()) return;
    game().app().tracker().trackEvent("Pet", "buy", pets.front().petTypeId.text(), 1);
    // Set before the shop is entered again, so that the category is already PET by then.
    use<ShopStateProxy>().setShopCategory(ShopStateProxy::PET);
    use<InputModeProxy>().reenter(InputModeProxy::SHOP_PET_WINDOW);
    use<MessageBox>().tell("TXT_SUCCESS_BUY_PET");
}

void BuyInventorySlotCmd::run(common::InvenType invenType, int buyNum, Callback done) const {
    // Worked out once, so that request and message agree: a buyNum of 0 sends 1 and tells of 1.
    const int num = std::max(buyNum, 1);
    auto command = request("buyInventorySlot.php", {{"invenType", nameOf(invenType)}, {"num", num}});
    command.beforeDispatch = [num](Game& game, const Answer&) {
        showSlotsAdded(game, "ADD_INVENTORY_SLOT_TXT", num);
    };
    // Replaces the hook from request(). A shortage is told first, then an ARGUMENT refusal with
    // the server's own text; any other returns false, as not dealt with here.
    command.onRefusal = [](Game& game, const Answer& answer) {
        if (game.use<Prices>().showShortage(answer)) return true;
        if (!refusedFor(answer, common::ARGUMENT)) return false;
        game.use<MessageBox>().showMessage(answer.error());
        return true;
    };
    buy(std::move(command), nullptr, std::move(done));
}

void BuyStockSlotCmd::run(Callback done) const {
    auto command = request("buyStockSlot.php", {});
    command.beforeDispatch = [](Game& game, const Answer&) {
        showSlotsAdded(game, "ADD_PETINVENTORY_1SLOT_TXT", 1);
    };
    buy(std::move(command), nullptr, std::move(done));
}

}
