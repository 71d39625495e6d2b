#pragma once
#include "common/Id.h"
#include "common/records/Item.h"
#include "game/lib/Module.h"

namespace game {

// What all purchases share: the busy indicator covers the screen until the answer, and a refusal for lack of
// gold or candy is told as such. `done` is called last, whatever the answer says.
//
//     use<BuyItemCmd>().run(itemTypeId, 3, [this] { close(); });
class BuyCmd : public Module {
public:
    using Module::Module;
    using Callback = std::function<void()>;

protected:
    void buy(BaseLanholmApiCmd command, Done onSuccess, Callback done) const;
    void completeItemPurchase(const Answer& answer) const;
};

// A count below 1 buys one.
class BuyItemCmd : public BuyCmd {
public:
    using BuyCmd::BuyCmd;
    void run(const common::Id& itemTypeId, int buyNum, Callback done = {}) const;
};

class BuyGoldCmd : public BuyCmd {
public:
    using BuyCmd::BuyCmd;
    void run(const common::Id& goldInfoId, Callback done = {}) const;
};

// Ends on the shop's pet tab.
class BuyPetCmd : public BuyCmd {
public:
    using BuyCmd::BuyCmd;
    void run(const common::Id& petTypeId, const std::string& name, Callback done = {}) const;

private:
    void welcome(const Answer& answer) const;
};

// A count below 1 buys one.
class BuyInventorySlotCmd : public BuyCmd {
public:
    using BuyCmd::BuyCmd;
    void run(common::InvenType invenType, int buyNum, Callback done = {}) const;
};

// One more place in the pet stock.
class BuyStockSlotCmd : public BuyCmd {
public:
    using BuyCmd::BuyCmd;
    void run(Callback done = {}) const;
};

}
