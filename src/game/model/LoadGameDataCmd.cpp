/*
 * Builds the login request from the player's account and the device's data, and applies its
 * answer. The two halves are separate: the constructor turns off the base class's own treatment of
 * the answer, and applyAnswer, a static method, must be called with it. That checks the answer
 * first, then stores the new login key, and then fills either all lists or just the player's
 * record, depending on the state.
 */
#include "game/model/LoadGameDataCmd.h"

#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "game/lib/ServerConnection.h"
#include "game/model/friends/SnsProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"
#include "lanholm/DeviceData.h"

namespace game {

namespace {

std::vector<BaseLanholmApiCmd::Parameter> describe(const Lanholm::DeviceData& device) {
    return {{"registrationId", device.getMeta("pushId")}, {"platform", device.getMeta("platform")},
            {"marketName", device.getMeta("marketName")}, {"pn", device.getMeta("phoneNumber")},
            {"model", device.getMeta("modelName")},       {"jb", device.getMeta("isJailbreak")}};
}

}

LoadGameDataCmd::LoadGameDataCmd(Game& game, const SnsProxy& player, int friendNum)
    : BaseLanholmApiCmd("getOwnerData.php",
                        {{"userId", player.getUserId()},
                         {"secretKey", player.getSecretKey()},
                         {"hasedUserId", player.getHasedUserId()},
                         {"name", game.app().aesCrypt().encrypt(player.getNickName())},
                         {"thumbnailURL", game.app().aesCrypt().encrypt(player.getThumbnailUrl())},
                         {"friendNum", friendNum},
                         {"accessToken", player.getAccessToken()},
                         {"loginKey", game.use<ServerConnection>().getLoginKey()}, // of the previous login
                         {"lang", LANGUAGE}},
                        describe(game.app().device())) {
    // The previous login key already goes along as a parameter above, and applyAnswer reports an
    // unusable answer by its result.
    sendsLoginKey = appliesAnswer = appliesReloadInfo = reportsErrors = false;
}

bool LoadGameDataCmd::applyAnswer(Game& game, const Answer& answer) {
    const auto loginKey = answer.get<std::string>("loginKey");
    const std::string state = answer.state();
    const bool isKnown = state == "ok" || state == "tutorial" || state == "unregister" || state == "block";
    // All checks come before the first change, which is what lets false mean that nothing was
    // touched. An unknown state, an empty key or a user id of 0 is enough to refuse the answer.
    if (!isKnown || loginKey.empty() || answer["user"].get<Id>("userId") == 0) return false;
    // Stored before the lists are filled, since filling them sends notices, and a listener that
    // asks for the key should get the new one.
    game.use<ServerConnection>().setLoginKey(loginKey);
    if (answer.ok()) {
        game.use<DispatchResponseCmd>().load(DispatchResponseCmd::LOGIN, answer);
        game.use<GameTimer>().begin(); // the answer's countdowns run from now, not from the last tick
    } else {
        // In the other accepted states no list is loaded and the timer isn't restarted.
        game.use<OwnerInfoProxy>().update(answer["user"]);
    }
    return true;
}

}
