#pragma once
#include "common/records/Postbox.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"

namespace game {

// The postbox: the letters that wait for the player, the newest on top, each with a button that takes it.
class RequestWindowMediator : public Popup<> {
public:
    explicit RequestWindowMediator(Game& game);

    void onTouchPostBtn() { show(); }

private:
    void onOpen() override;
    void onClose() override;

    void refreshPostBox(); // and shows the newest letter, unless the player looks at older ones
    void makeGiftSlot(Cell& slot, const common::PostBoxInfo& letter);
    void take(const common::PostBoxInfo& letter);
    void receive(const common::Id& postboxId);

    void onTouchRefresh();
    void onReuqestRefresh() const;
    void coolDown(int seconds);
    void showRefreshButton() const;

    ListView<common::PostBoxInfo> letters_;
    // Seconds for which the window has been open since the last fetch; empty when the next one is allowed.
    std::optional<int> cooledFor_;
};

}
