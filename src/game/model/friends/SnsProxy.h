#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

#include <optional>

namespace game {

// Who the player is to the login and to social networks. Each run fills it from the login record.
class SnsProxy : public Module {
public:
    using Module::Module;

    common::Id platformId;
    std::string key;
    bool guest = true; // not linked to Twitter
    // What a network that logs the player in would tell. Twitter tells nothing.
    std::optional<std::string> platform, nickName, thumbnailUrl;

    const common::Id& getUserId() const { return platformId; }
    const std::string& getSecretKey() const { return key; }
    std::string getNickName() const { return nickName.value_or("Guest"); }
    std::string getThumbnailUrl() const { return thumbnailUrl.value_or(""); } // none: the plain portrait
    std::string getAccessToken() const { return std::string(24, '0'); }       // the game holds none
    std::optional<std::string> getHasedUserId() const;                        // only with a Kakao account
};

}
