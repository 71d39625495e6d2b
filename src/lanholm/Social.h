#pragma once
#include "engine/Engine.h"

#include <functional>
#include <optional>
#include <string>

namespace Lanholm {

// The messenger login, which is never used on a desktop.
struct Kakao {
    bool logined = false;
    std::optional<std::string> hashedUserId;
    std::string openState, platformId, nickName, thumbnailUrl;

    void logout(std::function<void()> done) { engine::Engine::get().post(std::move(done)); }
    void unregist(std::function<void()> done) { engine::Engine::get().post(std::move(done)); }
};

}
