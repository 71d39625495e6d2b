#pragma once
#include "game/features/achievements/AchieveListProxy.h"
#include "game/ui/ListView.h"
#include "game/ui/Window.h"

namespace game {

// The list of achievements: a stamp on those that are done, the progress and the rewards of those to come,
// and a button on those that can be claimed.
class AchieveWindowMediator : public Window {
public:
    explicit AchieveWindowMediator(Game& game);

private:
    using Achievement = AchieveListProxy::Achievement;

    void onTouchQuestBtn() const;
    void onOpen() override;
    void onRefresh() override;
    void makeAchieveWindowSlot(Cell& slot, const Achievement& achievement);
    void claim(Id id);

    ListView<Achievement> list_;
};

}
