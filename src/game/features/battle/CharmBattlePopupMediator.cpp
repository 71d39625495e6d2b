/*
 * Runs the main panel of the charm battle, with a ranking list in two tabs and the player's own
 * standing and team. A tab sets topRankMode and sends its command; when the answer is in, the
 * standing is drawn first and the list shortly after. The same flag then decides which rows are
 * shown and where their portraits come from, so it has to be set before loadRanking. Tapping a
 * team slot leads on to the popup for choosing a pet.
 */
#include "game/features/battle/CharmBattlePopupMediator.h"

#include "common/rules/Battle.h"
#include "common/splitIds.h"
#include "game/features/battle/CharmBattlePopupUIMediator.h"
#include "game/features/battle/PetCard.h"
#include "game/features/battle/TeamCommands.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameTimer.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/player/UserActionProxy.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

using Panel = CharmBattlePopupMediator;
using std::to_string;

constexpr int MOST_TOP_ROWS = 100;
constexpr float PORTRAIT_SCALE = 25.0f / 35; // inside its frame
// Slightly more than one frame at 60 frames a second, which takes about 0.017.
constexpr float NEXT_FRAME = 0.02f;          // seconds

}

CharmBattlePopupMediator::CharmBattlePopupMediator(Game& game)
    : HudScreen(game, {InputModeProxy::CHARM_BATTLE_MAIN})
    , ranking_(game, {.cell = "CharmBattleSlots",
                      .state = "UserRankSlot",
                      .perPage = 4,
                      .fill = [this](Cell& cell, const CharmRankingInfo& row) { makeRankList(cell, row); }}) {
    using enum UiEventKind;
    // Static, so the table outlives the constructor.
    static constexpr Binding<Panel> BINDINGS[] = {
        {"MainUI", "CharmBattleMain", "cb_topRank_btn", TOUCH_END, &Panel::initTopRankList},
        {"MainUI", "CharmBattleMain", "cb_friendRank_btn", TOUCH_END, &Panel::initFriendRankList},
        {"MainUI", "CharmBattleMain", "closeCharmBattleBtn", TOUCH_END, &Panel::close},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(GameTimer::NEW_DAY, [this] {
        // topRankMode stays as it is, so a player on the friends tab keeps the friend rows.
        if (isOpen()) loadRanking(getCharmBattleRankingCmd()); // with the new free battles
    });
    use<ScreenLinks>().add("battle", [this](const ScreenLink&) { enter(); });
    use<MainUIMediator>().setCommand(MainUIMediator::BATTLE, {[this] {
                                         send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
                                         enter();
                                     }});
}

// The quest that sends the player here is told of the visit before the panel opens.
void CharmBattlePopupMediator::enter() const {
    // Takes an answer it does not read, so that it can serve as the command's callback and also be
    // called directly.
    const auto show = [this](const Answer&) {
        use<InputModeProxy>().update(InputModeProxy::CHARM_BATTLE_MAIN);
    };
    // Without the quest there is nothing to report, and the panel opens with no command sent.
    if (!use<OwnerQuestInfoProxy>().isDoingQuest(inviteCharmBattleActionCmd::QUEST)) return show({});
    runAsyncCmd(inviteCharmBattleActionCmd(), {.busy = true}, show);
}

// --- The rankings

void CharmBattlePopupMediator::initTopRankList() {
    topRankMode = true;
    loadRanking(getCharmBattleRankingCmd());
}

void CharmBattlePopupMediator::initFriendRankList() {
    topRankMode = false;
    // A copy, so adding the player below does not change the friend list itself.
    std::vector<Id> userIds = use<FriendInfoListProxy>().getUserIdList();
    // The player is ranked among the friends.
    userIds.insert(userIds.begin(), use<OwnerInfoProxy>().getUserId());
    loadRanking(getFriendRankListCmd(userIds));
}

// Marks the tab at once, before the answer is in. The command has to fit topRankMode, because the
// rows are read from the model by that flag and not from the answer.
void CharmBattlePopupMediator::loadRanking(const BaseLanholmApiCmd& command) {
    showTab(layout(), "cb_topRank_btn", topRankMode);
    showTab(layout(), "cb_friendRank_btn", !topRankMode);
    runAsyncCmd(command, {.busy = true}, [this](const Answer&) {
        // The player may have closed the panel while the command ran.
        if (!isOpen()) return;
        initCharmBattlePopup();
        after(NEXT_FRAME, [this] { // drawing so many sheep would hold up the panel
            // The rows are read now and not when the answer came, so they follow the tab chosen at
            // this moment.
            ranking_.show(layout(), "battleScoreList", shownRows());
            // A new list starts at its top, wherever the old one had been scrolled to.
            ranking_.scrollTo(0);
        });
    });
}

std::vector<CharmRankingInfo> CharmBattlePopupMediator::shownRows() const {
    if (!topRankMode) return use<FriendRankInfoListProxy>().getInfoList();
    const auto& top = use<RankingInfoListProxy>();
    // Takes the end of the list: of 250 entries those from index 150 on, of 40 all. The count must
    // not be greater than the list is long, or the start would lie before its beginning.
    return {top.getInfoList().end() - std::min(top.getCount(), MOST_TOP_ROWS), top.getInfoList().end()};
}

// Fills one cell of the list, called by ranking_ through the callback given in the constructor.
void CharmBattlePopupMediator::makeRankList(Cell& cell, const CharmRankingInfo& row) const {
    attachThumbnail(game(), cell.at("user_thumb"), Thumbnail::PLAYER, portraitOf(row), PORTRAIT_SCALE);
    // A row without a rank of its own is numbered by its position, so row 0 shows 1.
    cell.setText("battleRankNum", to_string(row.rank.value_or(cell.row() + 1)));
    cell.setText("user_name_txt", row.name);
    cell.setText("user_level_txt", "LV." + to_string(row.level));
    cell.setText("battleScore_txt", use<LocalizeManager>().getString("CHARM_BATTLE_SCORE", row.score));

    const auto& standing = use<CharmBattlePetInfoListProxy>();
    // For the player's own row the current team is drawn, which may be newer than the one in the
    // ranking. While that team is incomplete, the row's own list is used.
    const bool isMine = row.userId == use<OwnerInfoProxy>().getUserId() && standing.isTeamComplete();
    const std::vector<Id> breeds =
        common::splitIds(isMine ? standing.getBattlePetTypeList() : row.petTypeIdList);
    for (std::size_t slot = 0; slot < common::BATTLE_TEAM_SIZE; ++slot) {
        engine::Node& box = cell.at("user_thumb" + to_string(slot + 1));
        // Emptied even if no card follows, so that a cell filled before does not keep another
        // player's pets.
        box.removeAllChildren();
        // All cards or none: a list of any other length leaves the boxes empty, and the index
        // below stays in range.
        if (breeds.size() == common::BATTLE_TEAM_SIZE) drawPetCard(game(), box, breeds[slot]);
    }
}

// On the friends tab the picture in the friend list goes before the one in the ranking. A user who
// is not in that list, and everyone on the top tab, keeps the row's own.
std::string CharmBattlePopupMediator::portraitOf(const CharmRankingInfo& row) const {
    const FriendInfo* known =
        topRankMode ? nullptr : use<FriendInfoListProxy>().getFriendInfoByUserId(row.userId);
    return known ? known->thumbnailURL : row.thumbnailURL;
}

// --- The standing and the team

void CharmBattlePopupMediator::initCharmBattlePopup() const {
    // With the panel closed there is no layout to write to.
    if (!isOpen()) return;
    const auto& standing = use<CharmBattlePetInfoListProxy>();
    const auto& texts = use<LocalizeManager>();
    const int percent = common::topPercent(standing.getMyRanking(), standing.getTotalRankCount());
    layout().setText("charmBattleInfo_txt", texts.getString("CHARM_BATTLE_PETINFO_TXT"));
    layout().setText("rank_label", texts.getString("CHARM_BATTLE_RANK", percent, standing.getBattlePoint()));
    layout().setText("startBattletCount",
                     texts.getString("CHARM_BATTLE_WEEKLY_COUNT", standing.getWeeklyBattleCount()));
    layout().setText("battleCount_txt",
                     to_string(standing.getBattleCount()) + " / " + to_string(common::FREE_BATTLES));
    // Slots count from 1 here, in the layout's names as well as in findBattlePet.
    for (int slot = 1; slot <= common::BATTLE_TEAM_SIZE; ++slot) drawSlot(slot);
}

void CharmBattlePopupMediator::drawSlot(int slot) const {
    const auto& standing = use<CharmBattlePetInfoListProxy>();
    // Null for an empty slot, which then shows its empty picture and neither card nor mark of the
    // day.
    const common::PetRecord* pet = standing.findBattlePet(slot);
    layout().setVisible("emptySlot" + to_string(slot), !pet);
    // The order matters: pet is tested before its breed is read.
    layout().setVisible("todayPet_sprite" + to_string(slot), pet && standing.isTodayCharmPet(pet->petTypeId));

    engine::Node& box = layout().at("battleSheep_Layer" + to_string(slot));
    // The panel is redrawn after each loaded ranking, and old cards would pile up.
    box.removeAllChildren();
    if (pet) drawPetCard(game(), box, pet->petTypeId, pet->charmBattleLevel);
    // Added for empty slots too, since that is where a pet is still to be chosen. The slot number
    // is copied, as the tap comes long after this call.
    addTapArea(box, [this, slot] {
        send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
        use<CharmBattlePopupUIMediator>().onOpenCharmBattlePopup({CharmPopup::STATE_SELECTPETPOPUP, slot});
    });
}

}
