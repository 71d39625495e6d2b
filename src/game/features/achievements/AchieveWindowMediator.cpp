/*
 * Shows the achievement window and lets the player claim from it. The main menu's button only
 * changes the input mode, for which the window is registered to open; opening folds the main UI
 * and fills the list. Each refresh has AchieveListProxy sort anew, then fills the cells through
 * makeAchieveWindowSlot. Claiming closes the window and hands the quest to AddUserQuestCmd.
 */
#include "game/features/achievements/AchieveWindowMediator.h"

#include "common/records/Item.h"
#include "common/records/types/Rows.h"
#include "game/features/quests/QuestCommands.h"
#include "game/hud/MainUIMediator.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using common::PriceRow;
namespace ItemType = common::ItemType;

namespace {

using Mediator = AchieveWindowMediator;

constexpr const char *LAYOUT = "AchieveWindow", *STATE = "ArchieveWindow";
constexpr const char* CLAIM = "FW_AchieveList_Complte_Button";
constexpr std::size_t REWARD_BOARDS = 2;
constexpr std::pair<int, const char*> REWARD_ICONS[] = {
    {ItemType::MONEY, "FW_MONEY"}, {ItemType::EXP, "FW_EXP"}, {ItemType::CASH, "FW_CASH"}};

// The attribute is compared as well as the id, because the icons stand for item types only.
bool hasIcon(const PriceRow& reward) {
    return reward.attr == common::Attr::ITEM &&
           std::ranges::any_of(REWARD_ICONS, [&](const auto& icon) { return reward.id == icon.first; });
}

void showRewards(Cell& slot, std::vector<PriceRow> rewards) {
    // Rewards without an icon go first, so the boards fill without gaps; of those left, any beyond
    // REWARD_BOARDS aren't shown. The vector is a copy, so the quest type keeps its full list.
    std::erase_if(rewards, std::not_fn(hasIcon));
    for (std::size_t i = 0; i < REWARD_BOARDS; ++i) {
        const std::string n = std::to_string(i + 1);
        // With a single reward, board 1 is shown and board 2 hidden; its icons and label are then
        // left alone.
        slot.setVisible("FW_AchieveList_RewordBoard" + n, i < rewards.size());
        if (i >= rewards.size()) continue;
        // Every icon is set, on or off, so that none remains from an earlier filling of the cell.
        for (const auto& [itemTypeId, icon] : REWARD_ICONS)
            slot.setVisible(icon + n, rewards[i].id == itemTypeId);
        slot.setText("FW_Reword_label" + n, std::to_string(rewards[i].amount));
    }
}

}

AchieveWindowMediator::AchieveWindowMediator(Game& game)
    : Window(game, {.layout = LAYOUT, .state = STATE, .layer = &GameSceneMediator::menuLayer})
    , list_(game, {.cell = "AchieveListSlot",
                   .perPage = 3,
                   .fill = std::bind_front(&Mediator::makeAchieveWindowSlot, this)}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, STATE, "flButton2", TOUCH_END, &Mediator::close},
        {LAYOUT, STATE, "flEmptyButton2", TOUCH_END, &Mediator::close},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    openInModes({InputModeProxy::ACHEIVE_WINDOW});
    use<MainUIMediator>().setCommand(MainUIMediator::ACHIEVE, {[this] { onTouchQuestBtn(); }});
}

void AchieveWindowMediator::onTouchQuestBtn() const {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
    use<InputModeProxy>().update(InputModeProxy::ACHEIVE_WINDOW);
}

void AchieveWindowMediator::onOpen() {
    keepWhileOpen(use<MainUIMediator>().fold());
    UiFlow::fitToScreen(layout().at("flLayer1"));
    onRefresh();
}

void AchieveWindowMediator::onRefresh() {
    auto& achievements = use<AchieveListProxy>();
    // Must come before the list is shown, as getAchieveList returns the result of the last
    // sorting.
    achievements.questTypeInfoListSort();
    list_.showBottomFirst(layout(), "fw_AchieveList", achievements.getAchieveList());
}

void AchieveWindowMediator::makeAchieveWindowSlot(Cell& slot, const Achievement& achievement) {
    const auto& [type, sortNum] = achievement;
    const bool isComplete = sortNum == Achievement::COMPLETE;
    slot.setState(isComplete ? "AchieveListSlotComplete" : "AchieveListSlotBase");
    slot.setText("FW_AchieveList_progress_txt", type->askText);
    slot.setText("FW_AchieveList_name_txt",
                 isComplete ? type->title
                            : type->title + "  " + use<AchieveListProxy>().getLockDoingStr(type->lockBy));
    slot.setVisible("FW_Complete_Sprite", isComplete);
    slot.setVisible(CLAIM, sortNum == Achievement::OPEN);
    // The id is copied into the handler because the Achievement belongs to a list that the next
    // sorting rebuilds. The handler is set in every state, but its button is visible only for
    // OPEN.
    slot.onTap(CLAIM, [this, id = achievement.type->id] { claim(id); });
    // Only locked achievements show rewards; the empty list hides both boards for the others.
    showRewards(slot, sortNum == Achievement::LOCKED ? type->rewards : std::vector<PriceRow>());
}

// The achievement's goal is met already, so the check of quests that follows the answer completes it.
void AchieveWindowMediator::claim(Id id) {
    close();
    // When the command calls back, the id leaves the announced set, so the check may announce this
    // achievement again should it become claimable once more.
    use<AddUserQuestCmd>().run(id, [this, id] { use<AchieveListProxy>().getCompleteList().erase(id); });
}

}
