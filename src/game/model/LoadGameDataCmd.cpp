#include "game/model/LoadGameDataCmd.h"

#include "game/lib/Config.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/ServerConnection.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"
#include "lanholm/DeviceData.h"

namespace game {

LoadGameDataCmd::LoadGameDataCmd(Game& game, const Account& account)
    : BaseLanholmApiCmd("getOwnerData.php",
                        {{"userId", account.userId},
                         {"secretKey", account.secretKey},
                         {"name", game.app().aesCrypt().encrypt(account.name)},
                         {"thumbnailURL", game.app().aesCrypt().encrypt(account.thumbnailURL)},
                         {"lang", game.use<Config>().currentLanguage},
                         {"platform", game.app().device().getMeta("platform")},
                         {"marketName", game.app().device().getMeta("marketName")},
                         {"model", game.app().device().getMeta("modelName")}}) {
    appliesAnswer = false;
    reportsErrors = false;
}

bool LoadGameDataCmd::applyAnswer(Game& game, const Answer& answer) {
    const auto userId = answer["user"].get<common::Id>("userId");
    const auto loginKey = answer.get<std::string>("loginKey");
    if (userId == 0 || loginKey.empty()) return false;
    game.use<ServerConnection>().setPlayer(userId, loginKey);
    game.use<DispatchResponseCmd>().load(DispatchResponseCmd::LOGIN, answer);
    return true;
}

}
