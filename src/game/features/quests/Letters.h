#pragma once
#include "common/Hold.h"
#include "common/Id.h"
#include "game/lib/Module.h"

#include <map>

namespace game {

// Whoever comes home gets to their work first: letters that can wait aren't sent until they have tapped their
// farm. What has gathered meanwhile comes one by one, with such a tap after each; what is new, at once.
class Letters : public Module {
public:
    static constexpr Notice<> WELCOME{"Letters/welcome"};

    explicit Letters(Game& game);
    bool areWelcome() const { return areWelcome_; }
    void noneIsLeft() { haveGathered_ = false; }

    // It is unread while the token lives: it is on its way, it waits, or the scene before it plays. That of
    // the craft orders has no quest.
    [[nodiscard]] Token add(const common::Id& questTypeId = {});
    bool isUnread(const common::Id& questTypeId) const;

private:
    void onFarmTap();

    std::map<common::Id, common::Hold> unread_;
    bool areWelcome_ = false, haveGathered_ = true;
};

}
