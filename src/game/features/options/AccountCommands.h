#pragma once
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

// Asks how many of the player's candies were bought with money.
struct GetUserCashCandyCmd : BaseLanholmApiCmd {
    GetUserCashCandyCmd()
        : BaseLanholmApiCmd("getUserCashCandy.php", {{"userId", PLAYER}}) {
        appliesAnswer = false;
        beforeDispatch = [](Game& game, const Answer& answer) {
            game.use<OwnerInfoProxy>().cashValue = answer.get<int>("value");
            game.use<OwnerInfoProxy>().cashCandyNum = answer.get<int>("cashCandyNum");
        };
    }
};

// What the player changes about their account. The answer brings the player's record.

struct UpdateExternalIdCmd : BaseLanholmApiCmd { // the farm's address
    explicit UpdateExternalIdCmd(const std::string& externalId)
        : BaseLanholmApiCmd("updateExternalId.php", {{"userId", PLAYER}, {"externalId", externalId}}) {}
};
struct UpdateOwnerStateCmd : BaseLanholmApiCmd { // the welcome text; "isAvailableName" says if it is accepted
    explicit UpdateOwnerStateCmd(const std::string& state)
        : BaseLanholmApiCmd("updateStatement.php", {{"userId", PLAYER}, {"state", state}}) {}
};
struct UpdateOwnerOptionCmd : BaseLanholmApiCmd { // push notifications about wolves
    explicit UpdateOwnerOptionCmd(bool pushOn)
        : BaseLanholmApiCmd("updateUserOption.php",
                            {{"userId", PLAYER}, {"completePushOn", 0}, {"pushOn", pushOn ? 1 : 0}}) {
        reportsErrors = false;
    }
};

}
