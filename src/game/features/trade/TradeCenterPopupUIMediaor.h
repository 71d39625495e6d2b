#pragma once
#include "game/ui/Popup.h"

namespace game {

// The trade ship's window: for candy it stays a day longer, or the next one comes at once.
class TradeCenterPopupUIMediaor : public Popup<> {
public:
    explicit TradeCenterPopupUIMediaor(Game& game);

private:
    void onOpen() override;
    void onRefresh() override { updateWeeklyTime(); }
    void updateWeeklyTime();
    void onTouchAddDay();
    void onTouchReset();
    void askToSpend(const char* question, int candies, std::function<void()> onYes);
};

}
