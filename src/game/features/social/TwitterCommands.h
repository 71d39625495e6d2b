#pragma once
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/Game.h"
#include "lanholm/App.h"
#include "lanholm/DeviceData.h"
#include "lanholm/LhTwitter.h"

namespace game {

// Token and secret go from LhTwitter straight into the request. No answer here changes a list.
struct TwitterCmd : BaseLanholmApiCmd {
    TwitterCmd(const char* endpoint, std::vector<Parameter> parameters,
               const std::vector<Parameter>& more = {})
        : BaseLanholmApiCmd(endpoint, std::move(parameters), more) {
        appliesAnswer = false;
    }

    static std::vector<Parameter> loginOf(Lanholm::App& app) {
        return {{"twitterId", app.twitter().uid()},
                {"token", app.twitter().token()},
                {"secret", app.twitter().secret()},
                {"platform", app.device().getMeta("platform")}};
    }
};

struct RegisterTwitterCmd : TwitterCmd { // "result": "success" or "already exists"
    explicit RegisterTwitterCmd(Lanholm::App& app)
        : TwitterCmd("registerTwitter.php", {{"userId", PLAYER}}, loginOf(app)) {}
};
struct UnregisterTwitterCmd : TwitterCmd {
    UnregisterTwitterCmd()
        : TwitterCmd("unregisterTwitter.php", {{"userId", PLAYER}}) {}
};
struct ConnectAccountByTwitterIdCmd : TwitterCmd { // "userId" and "key" of the account that is linked
    explicit ConnectAccountByTwitterIdCmd(Lanholm::App& app)
        : TwitterCmd("connectAccountByTwitterId.php", loginOf(app)) {}
};
struct RewardRetweetCmd : TwitterCmd { // rewards come by post
    RewardRetweetCmd(const Lanholm::LhTwitter& twitter, int count)
        : TwitterCmd("rewardRetweet.php", {{"userId", PLAYER},
                                           {"mentionId", 0},
                                           {"token", twitter.token()},
                                           {"secret", twitter.secret()},
                                           {"count", count}}) {}
};

}
