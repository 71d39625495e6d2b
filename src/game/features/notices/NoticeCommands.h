/*
 * Requests to list the notices of a market and to claim the daily gift.
 */
#pragma once
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

struct LoadNoticeListCmd : BaseLanholmApiCmd {
    explicit LoadNoticeListCmd(const std::string& marketName)
        : BaseLanholmApiCmd("getNoticeList.php", {{"marketName", marketName}, {"lang", LANGUAGE}}) {
        // The answer isn't applied to the game's data, so the caller has to read the notices from
        // it.
        sendsLoginKey = appliesAnswer = reportsErrors = false;
    }
};

// Claims today's gift.
struct LoginRewardCmd : BaseLanholmApiCmd {
    LoginRewardCmd()
        : BaseLanholmApiCmd("loginReward.php", {{"userId", PLAYER}}) {}
};

}
