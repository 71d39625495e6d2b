#pragma once
#include "common/Clock.h"
#include "common/Receipts.h"

#include <functional>
#include <variant>

namespace engine {
class Files;
}

namespace Lanholm {

// Stands in for the phone's store: it asks on a screen of its own, takes no money, and signs the order. An
// order is kept in a file from before the game hears of it until `finish`.
class InappManager {
public:
    // A handler gets the result as a JSON object, or as the store of "ios" gives it: a state and a receipt.
    using EventHandler = std::function<void(const std::string& json)>;
    using ReceiptHandler = std::function<void(int state, const std::string& receipt)>;
    static constexpr int BOUGHT = -1; // the `state` of a purchase; any other is a Response

    // The member "response" of the JSON object.
    enum Response { OK = 0, CANCELLED = 1, FAILED = 6, ALREADY_OWNED = 7 };

    InappManager(const engine::Files& files, const common::Clock& clock, const common::CipherKeys& keys)
        : files_(files)
        , clock_(clock)
        , keys_(keys) {}

    void registScriptHandler(std::variant<std::monostate, EventHandler, ReceiptHandler> handler) {
        handler_ = std::move(handler);
    }
    void init();
    void endRun();

    // Opens the store, which shows `offer`. One result follows, in a later frame. While an order of this
    // product is open, that is delivered in place of a second payment.
    void callInappEvent(const std::string& product, const std::string& offer);
    void deliverOpen();
    void finish(const std::string& orderId);

private:
    std::vector<common::StoreOrder> openOrders() const;
    void pay(const std::string& product);
    void deliver(const common::StoreOrder& order);
    void report(const char* eventType, Response response, const common::Receipt& receipt = {});

    const engine::Files& files_;
    const common::Clock& clock_;
    const common::CipherKeys keys_;
    std::variant<std::monostate, EventHandler, ReceiptHandler> handler_;
    std::shared_ptr<bool> run_ = std::make_shared<bool>(); // a result is for the run that asked
};

}
