/*
 * Gives the Kakao account's hashed id; another or unset `platform` gives nothing.
 */
#include "game/model/friends/SnsProxy.h"

#include "lanholm/App.h"
#include "lanholm/Social.h"

namespace game {

std::optional<std::string> SnsProxy::getHasedUserId() const {
    return platform == "kakao" ? game().app().kakao().hashedUserId : std::nullopt;
}

}
