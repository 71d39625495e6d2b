#pragma once
#include "common/records/types/Shop.h"
#include "game/lib/Module.h"

namespace game {

// Buys a candy pack in the phone's store and has the server verify the receipt. Only the server's answer adds
// candy, and only its "ok" closes the order: until then the store hands it over again after every login.
class purchaseMediator : public Module {
public:
    explicit purchaseMediator(Game& game);

    void purchase(const common::CandyInfo& pack);

    // Called with what the store reports, in the form of Android's store or of iOS's.
    void googlePurchaseHandler(const std::string& json);
    void iosPurchaseHandler(int state, const std::string& receipt);

private:
    void onSetup(bool succeeded, const std::string& code);
    void leaveStore();
    void verify(const BaseLanholmApiCmd& command);
    void purchaseCallback(const Answer& answer) const;

    bool hasHandler_ = true, billingModule_isInitialized_ = true;
    std::vector<Token> chargeProcess_; // from the request until the store's result
};

}
