#pragma once
#include "game/features/trade/TradingPetInfoListProxy.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/model/pets/PetStockCommands.h"

namespace game {

struct TradeSellPetCmd : PetCmdAtHome {
    explicit TradeSellPetCmd(const PetRecord& pet)
        : PetCmdAtHome("tradeSellPet.php", pet) {}
};

// Has another ship come at once, for candy. The time until the next one stays as it is.
struct GetTradeLimitPetListCmd : BaseLanholmApiCmd {
    GetTradeLimitPetListCmd()
        : BaseLanholmApiCmd("getTradeLimitPet.php", {{"userId", PLAYER}, {"level", 1}}) {
        beforeDispatch = [](Game& game, const Answer& answer) {
            game.use<TradingPetInfoListProxy>().setSellPetInfo(answer["updatedTradingPetList"]);
        };
    }
};

// The next ship, when the time is up.
struct RefreshTradePetListCmd : BaseLanholmApiCmd {
    RefreshTradePetListCmd()
        : BaseLanholmApiCmd("refreshTradePetList.php", {{"userId", PLAYER}, {"level", 1}}) {
        beforeDispatch = [](Game& game, const Answer& answer) {
            game.use<TradingPetInfoListProxy>().update(answer["updatedTradingPetList"]);
        };
    }
};

// The ship stays a day longer, for candy.
struct AddTradePetTimeCmd : BaseLanholmApiCmd {
    AddTradePetTimeCmd()
        : BaseLanholmApiCmd("addTradePetTime.php", {{"userId", PLAYER}}) {
        appliesAnswer = false;
        beforeDispatch = [](Game& game, const Answer& answer) {
            game.use<DispatchResponseCmd>().applyMember(answer, "updatedItems");
            game.use<TradingPetInfoListProxy>().setRemainTime(answer["nextRefreshTime"]);
        };
    }
};

}
