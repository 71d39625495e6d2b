#pragma once
#include "common/records/Action.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/model/ListProxy.h"

namespace game {

// How often the player has done what quests and locks count.
class UserActionProxy
    : public ListProxy<UserActionProxy, common::ActionRecord, &common::ActionRecord::actionId> {
public:
    static constexpr ListNotices NOTICES{"UserActionProxy.UPDATE", "UserActionProxy.UPDATE_LIST"};

    explicit UserActionProxy(Game& game);

    // The server's counter, or for some ids a number of full-quality pets (common/rules/Actions.h).
    int getActionNum(const Id& actionId) const;
    // Asks only the server's counters.
    bool isHaveActionNumCount(const Id& actionId, int num) const;
};

// Reports something that only the game sees (ACTION_TYPE).
struct AddUserActionCmd : BaseLanholmApiCmd {
    explicit AddUserActionCmd(int actionId)
        : BaseLanholmApiCmd("addAction.php", {{"userId", PLAYER}, {"actionId", actionId}}) {}
};

// These three report that a screen was opened while the quest that asks for it runs.
struct addInviteFuntionalActionCmd : BaseLanholmApiCmd {
    static constexpr int QUEST = 363;
    addInviteFuntionalActionCmd()
        : BaseLanholmApiCmd("addInviteFuntionalAction.php", {{"userId", PLAYER}}) {}
};

struct addTradingPostActionCmd : BaseLanholmApiCmd {
    static constexpr int QUEST = 230;
    addTradingPostActionCmd()
        : BaseLanholmApiCmd("addTradingPostAction.php", {{"userId", PLAYER}}) {}
};

struct inviteCharmBattleActionCmd : BaseLanholmApiCmd {
    static constexpr int QUEST = 371;
    inviteCharmBattleActionCmd()
        : BaseLanholmApiCmd("inviteCharmBattleActionCmd.php", {{"userId", PLAYER}}) {}
};

}
