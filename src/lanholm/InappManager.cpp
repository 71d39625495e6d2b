/*
 * Plays the part of a phone's store, from the payment screen to the signed receipt. A purchase is
 * first written to the ledger file, then signed and reported, and it stays there until `finish`
 * removes it; `deliverOpen` can therefore report it again after a crash or restart. Results go
 * through `report`, which posts them to a later turn and drops them if the run has ended.
 */
#include "lanholm/InappManager.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "lanholm/SystemScreen.h"

namespace Lanholm {

using common::Receipt;
using common::StoreOrder;
using engine::Engine;

namespace {

constexpr const char* LEDGER = "open-orders.json";
constexpr const char *SETUP = "INAPP_MODULE_SETUP", *PURCHASE = "INAPP_PURCHASE_REQUEST";

struct Event {
    std::string eventType;
    int response = 0;
    std::string originalJson, signature;

    template <class R>
    static constexpr common::Member MEMBERS[] = {
        common::member<&R::eventType>("eventType"),
        common::member<&R::response>("response"),
        common::member<&R::originalJson>("originalJson"),
        common::member<&R::signature>("signature"),
    };
};

// On a phone the store is another app, so the game is in the background while it is open.
void setGameInForeground(bool foreground) {
    // Calls the same hook that App installs for window changes, so the game gets its usual
    // background and foreground notices.
    if (const auto& notify = Engine::get().onForeground) notify(foreground);
}

}

void InappManager::init() {
    // The receipt form has no setup result; there, OK stands for a purchase.
    if (std::holds_alternative<EventHandler>(handler_)) report(SETUP, OK);
}

void InappManager::endRun() {
    handler_ = {};
    // Replacing the pointer expires the weak copies in results already posted, so they can't reach
    // the next run's handler.
    run_ = std::make_shared<bool>();
}

std::vector<StoreOrder> InappManager::openOrders() const {
    return common::fromText<std::vector<StoreOrder>>(files_.read(LEDGER).value_or("[]"));
}

void InappManager::callInappEvent(const std::string& product, const std::string& offer) {
    // An order that is paid but not finished is reported again, without opening the store.
    for (const StoreOrder& order : openOrders())
        if (order.productId == product) return deliver(order);

    setGameInForeground(false);
    const auto screen = SystemScreen::show("store");
    // Weak, because the buttons of this screen hold the function, and a shared pointer would let
    // the screen keep itself alive.
    const auto leave = [weak = std::weak_ptr(screen)] {
        weak.lock()->removeFromParent();
        setGameInForeground(true);
    };
    screen->addText("おためしストア / Practice store", 13, 270);
    screen->addText(offer, 20, 205);
    screen->addText("本当のお金はかかりません。\n실제 돈은 결제되지 않습니다.\nNo real money is paid.", 13,
                    140);
    screen->addButton("store_cancel", "キャンセル / Cancel", {165, 60}, SystemScreen::GREY, [this, leave] {
        // This only posts the result, so the foreground notice from `leave` goes out before the
        // game hears of it.
        report(PURCHASE, CANCELLED);
        leave();
    });
    screen->addButton("store_buy", "購入 / Buy", {315, 60}, SystemScreen::BLUE, [this, leave, product] {
        pay(product);
        leave();
    });
}

void InappManager::pay(const std::string& product) {
    if (files_.isUnreadable(LEDGER)) return report(PURCHASE, FAILED); // writing would lose what it holds
    std::vector<StoreOrder> orders = openOrders();
    orders.push_back({"order-" + common::randomToken(), product, clock_.seconds()});
    // The order must be in the file before it's delivered. If writing fails, the game is told
    // FAILED and gets no receipt.
    if (!files_.write(LEDGER, common::toText(orders), true)) return report(PURCHASE, FAILED);
    deliver(orders.back());
}

void InappManager::deliverOpen() {
    for (const StoreOrder& order : openOrders()) deliver(order);
}

void InappManager::finish(const std::string& orderId) {
    std::vector<StoreOrder> orders = openOrders();
    // An unknown or already finished id removes nothing, and the file isn't rewritten.
    if (std::erase_if(orders, [&](const StoreOrder& order) { return order.orderId == orderId; }) > 0)
        files_.write(LEDGER, common::toText(orders), true);
}

void InappManager::deliver(const StoreOrder& order) {
    // The signature covers this exact JSON text, which travels along as the receipt's data.
    report(PURCHASE, OK, Receipt::sign(keys_, Receipt::STORE, common::toText(order)));
}

void InappManager::report(const char* eventType, Response response, const Receipt& receipt) {
    // The arguments are copied into the closure, but `eventType` is copied as a pointer and must
    // refer to a string that lasts, such as the constants above.
    Engine::get().post([=, this, run = std::weak_ptr(run_)] {
        if (run.expired()) return;
        // A purchase reaches a receipt handler as state -1 with the joined receipt, a cancelled
        // one as state 1 with an empty text.
        if (const auto* onEvent = std::get_if<EventHandler>(&handler_))
            (*onEvent)(common::toText(Event{eventType, response, receipt.data, receipt.signature}));
        else if (const auto* onReceipt = std::get_if<ReceiptHandler>(&handler_))
            response == OK ? (*onReceipt)(BOUGHT, receipt.joined()) : (*onReceipt)(response, "");
    });
}

}
