/*
 * Builds the requests that load rankings, save the team and train a pet. The constructors only set
 * endpoint, parameters and hooks. On an answer, beforeDispatch files the parts that came in the
 * player's lists, and each part is tested first, so a missing one leaves its list alone.
 */
#include "game/features/battle/TeamCommands.h"

#include "game/features/battle/CharmBattlePopupUIMediator.h"
#include "game/features/battle/RankingLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"

namespace game {

namespace {

// The caller picks the list by the template argument, and both ranking lists take the same row
// type. An answer without the key leaves the old rows in place.
template <class List> void takeRows(Game& game, const Answer& rows) {
    if (rows) game.use<List>().update(rows.as<std::vector<CharmRankingInfo>>());
}

// Each key counts for itself: an answer with only myRanking changes the rank and leaves the
// record, the number of ranked players and the breeds alone.
void takeStanding(Game& game, const Answer& answer) {
    auto& standing = game.use<CharmBattlePetInfoListProxy>();
    if (const Answer info = answer["updatedCharmBattle"]) {
        auto record = info.as<common::OwnerCharmBattleInfo>();
        // The server doesn't know of a team that is being chosen: a new day can begin meanwhile.
        if (game.use<CharmBattlePopupUIMediator>().isOpen()) record.petList.reset();
        standing.update(record);
    }
    if (const Answer rank = answer["myRanking"]) standing.setMyRanking(rank.as<int>());
    if (const Answer count = answer["rankingCount"]) standing.setTotalRankCount(count.as<int>());
    if (const Answer breeds = answer["todayCharmPetList"])
        standing.setTodayCharmPetList(breeds.as<std::string>());
}

}

getCharmBattleRankingCmd::getCharmBattleRankingCmd()
    : BaseLanholmApiCmd("getCharmBattleRanking.php", {{"userId", PLAYER}}) {
    appliesAnswer = false;
    beforeDispatch = [](Game& game, const Answer& answer) {
        takeRows<RankingInfoListProxy>(game, answer["rankingInfoList"]);
        takeStanding(game, answer);
    };
}

getFriendRankListCmd::getFriendRankListCmd(const std::vector<Id>& playerAndFriends)
    : BaseLanholmApiCmd("getFriendRankList.php", {{"userId", PLAYER}, {"friendList", playerAndFriends}}) {
    appliesAnswer = false;
    beforeDispatch = [](Game& game, const Answer& answer) {
        takeRows<FriendRankInfoListProxy>(game, answer["charmBattleInfoList"]);
    };
}

setCharmBattlePetCmd::setCharmBattlePetCmd(const std::string& petIds, const std::string& petTypeIds)
    : BaseLanholmApiCmd("setCharmBattlePets.php",
                        {{"userId", PLAYER}, {"petId", petIds}, {"petTypeId", petTypeIds}}) {
    // The team is taken from the list that the server returns, not from the ids that were sent.
    beforeDispatch = [](Game& game, const Answer& answer) {
        if (const Answer saved = answer["petIdList"])
            game.use<CharmBattlePetInfoListProxy>().updateList(saved.as<std::string>());
    };
}

CharmBattleTrainingCmd::CharmBattleTrainingCmd(const common::PetRecord& pet, bool useCandy)
    : BaseLanholmApiCmd("charmBattleTaraining.php", {{"userId", pet.userId},
                                                     {"farmId", pet.farmId},
                                                     {"petId", pet.petId},
                                                     {"useCandy", useCandy ? 1 : 0}}) {
    // Tied to the pet's owner, whose id is also the userId sent, where the requests above send
    // PLAYER.
    canBeSent = onFarmOf(pet.userId);
}

}
