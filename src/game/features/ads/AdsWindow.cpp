/*
 * Shows the possible rewards of a video, read from the settings each time the window opens. One
 * method draws a reward's picture and amount, both for the list's cells and for the message box in
 * which AdsMediator announces what was won.
 */
#include "game/features/ads/AdsWindow.h"

#include "common/records/types/Rows.h"
#include "game/model/EnvironmentData.h"
#include "game/ui/Prices.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using common::PriceRow;

AdsWindow::AdsWindow(Game& game)
    : Window(game, {.layout = "AdsUI", .frame = "window"})
    , list_(game, {.cell = "AdsRewardSlotUI",
                   .fill = [this](Cell& slot, const PriceRow& reward) { MakeRewardSlot(slot, reward); }}) {
    static constexpr Binding<AdsWindow> BINDINGS[] = {
        {"AdsUI", "rootState", "close_btn", UiEventKind::TOUCH_END, &AdsWindow::close},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void AdsWindow::onOpen() { list_.show(layout(), "reward_list", use<EnvironmentData>().settings.adReward); }

void AdsWindow::MakeRewardSlot(Cell& slot, const PriceRow& reward) const {
    slot.setText("name", use<Prices>().nameOf(reward));
    // The name is set only here: the message box has it in its text already.
    showReward(slot, reward);
}

void AdsWindow::showReward(Layout& into, const PriceRow& reward) const {
    attachThumbnail(game(), into.at("icon"), thumbnailOfRow(reward.attr), reward.id, 1);
    into.setText("num", "x" + std::to_string(reward.amount));
}

}
