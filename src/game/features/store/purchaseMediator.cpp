/*
 * Takes a candy purchase from the tap through the phone's store to the server's verification. The
 * constructor picks the handler that fits the store; purchase sends the request and holds
 * chargeProcess_ until that handler reports back. A successful result goes to verify with the
 * store's proof, and purchaseCallback then closes the order and turns the candy popup to the
 * outcome. Orders left open enter by the same handler once the owner's data has loaded.
 */
#include "game/features/store/purchaseMediator.h"

#include "common/records/types/Shop.h"
#include "game/features/store/CandyPopupMediator.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerPostBoxListProxy.h"
#include "game/model/screen/AppStateProxy.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/Analytics.h"
#include "lanholm/App.h"
#include "lanholm/DeviceData.h"
#include "lanholm/InappManager.h"

namespace game {

using Lanholm::InappManager;

namespace {

constexpr const char* NOT_INITIALIZED = "BILLING_MODULE_IS_NOT_INITIALIZED_MESSAGE";

// A refusal is told by the candy popup, not by an error box.
struct VerifyPurchaseCmd : BaseLanholmApiCmd {
    VerifyPurchaseCmd(const char* endpoint, const std::vector<Parameter>& proof)
        : BaseLanholmApiCmd(endpoint, {{"userId", PLAYER}}, proof) {
        reportsErrors = false;
        beforeDispatch = applyPostboxes;
    }
};

struct VerifyPurchaseCmd_android : VerifyPurchaseCmd {
    VerifyPurchaseCmd_android(const std::string& signedData, const std::string& signature)
        : VerifyPurchaseCmd("purchaseVerification_android_google.php",
                            {{"signed_data", signedData}, {"signature", signature}}) {}
};

struct VerifyPurchaseCmd_ios : VerifyPurchaseCmd {
    explicit VerifyPurchaseCmd_ios(const std::string& receipt)
        : VerifyPurchaseCmd("purchaseVerification_ios.php", {{"receipt", receipt}}) {}
};

// The desktop has no store of its own, and takes the same road as the default market.
std::string storeOf(const Lanholm::DeviceData& device) {
    // An android device without a market name gives "google", one with a name gives that name. A
    // market other than "google" then gets no handler in the constructor, and purchase answers
    // that the store is not available.
    const std::string platform = device.getMeta("platform"), market = device.getMeta("marketName");
    if (platform == "android") return market == "No Meta Data" ? "google" : market;
    return platform == "win32" ? "google" : platform;
}

}

purchaseMediator::purchaseMediator(Game& game)
    : Module(game) {
    InappManager& store = game.app().inapp();
    const std::string name = storeOf(game.app().device());
    if (name == "google")
        store.registScriptHandler([this](const std::string& json) { googlePurchaseHandler(json); });
    else if (name == "ios")
        store.registScriptHandler(
            [this](int state, const std::string& receipt) { iosPurchaseHandler(state, receipt); });
    else
        hasHandler_ = false;
    // Comes after the registration, so that a setup result finds its handler in place.
    store.init();

    observe(LoadOwnerDataCmd::COMPLETE, [this, &store] {
        if (use<OwnerInfoProxy>()->tutorialDone) store.deliverOpen(); // COMPLETE precedes the prologue, too
    });
}

void purchaseMediator::purchase(const common::CandyInfo& pack) {
    // A filled chargeProcess_ means that the store still owes a result, so a second tap starts
    // nothing.
    if (!chargeProcess_.empty()) return;
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    // billingModule_isInitialized_ starts as true and changes only in onSetup, so purchases are
    // let through until a setup has reported failure.
    if (!hasHandler_ || !billingModule_isInitialized_)
        return use<MessageBox>().tell(hasHandler_ ? NOT_INITIALIZED : "STORE_NOT_AVAILABLE");

    // Both tokens last until leaveStore. A result that failed to clear them would leave the busy
    // indicator up and block every later purchase.
    chargeProcess_ = {use<AppStateProxy>().stayOnReturn(), use<BusyIndicatorMediator>().show()};
    // The store is given the same words as the question: "Name(13)", "￥" and "120" become
    // "Name(13)  ￥120".
    const auto offer = use<CandyPopupMediator>().offerOf(pack);
    game().app().inapp().callInappEvent(std::string(common::CANDY_PRODUCT) + pack.id.text(),
                                        offer.what + "  " + offer.currency + offer.price);
}

// --- The store's result

void purchaseMediator::leaveStore() { chargeProcess_.clear(); }

void purchaseMediator::googlePurchaseHandler(const std::string& json) {
    const auto event = Answer::decode(json);
    // An unreadable event can't be told apart from a result, so it ends the waiting too.
    if (!event) return leaveStore();
    const auto type = event->get<std::string>("eventType");
    // An event without a response code counts as FAILED.
    const Id response = (*event)["response"] ? event->get<Id>("response") : Id(int{InappManager::FAILED});
    const bool succeeded = response == int{InappManager::OK};
    if (type == "INAPP_MODULE_SETUP") return onSetup(succeeded, response.text());
    // Other events leave a running purchase as it is, with its tokens held.
    if (type != "INAPP_PURCHASE_REQUEST") return;

    leaveStore();
    // ALREADY_OWNED points to an earlier order that is still open, so the store is asked to hand
    // that one over for verification. After any other failure the popup remains on its question,
    // and the player may try again or decline.
    if (succeeded)
        verify(VerifyPurchaseCmd_android(event->get<std::string>("originalJson"),
                                         event->get<std::string>("signature")));
    else if (response == int{InappManager::ALREADY_OWNED})
        game().app().inapp().deliverOpen();
}

void purchaseMediator::onSetup(bool succeeded, const std::string& code) {
    billingModule_isInitialized_ = succeeded;
    if (succeeded) return;
    const auto& texts = use<LocalizeManager>();
    use<MessageBox>().showMessage(texts.getString(NOT_INITIALIZED) + "\n" +
                                  texts.getString("DISPLAY_ERROR_CODE", code));
}

void purchaseMediator::iosPurchaseHandler(int state, const std::string& receipt) {
    leaveStore();
    // Any state but BOUGHT just ends the waiting; there is no receipt to verify.
    if (state == InappManager::BOUGHT) verify(VerifyPurchaseCmd_ios(receipt));
}

// --- The server's answer

void purchaseMediator::verify(const BaseLanholmApiCmd& command) {
    runAsyncCmd(command, {.busy = true}, [this](const Answer& answer) { purchaseCallback(answer); });
}

void purchaseMediator::purchaseCallback(const Answer& answer) const {
    auto& popup = use<CandyPopupMediator>();
    // The order is finished only after the server's ok. The pack may be null, as when an open
    // order is delivered before any pack was offered in this session; then nothing is reported to
    // adBrix.
    if (answer.ok()) {
        game().app().inapp().finish(answer.get<std::string>("orderId"));
        if (const auto* pack = popup.candyInfo())
            game().app().adBrix().buy(std::to_string(pack->candyNum) + " candy");
    }
    // An order delivered after a login usually finds no question open, and its result is then not
    // shown.
    if (popup.isAskingToBuy())
        popup.turnTo(answer.ok() ? CandyOpening::POPUP_STATE_SUCCESSPURCHASE
                                 : CandyOpening::POPUP_STATE_FAILPURCHASE);
}

}
