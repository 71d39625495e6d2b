#pragma once
#include "common/records/Pet.h"
#include "game/lib/BaseLanholmApiCmd.h"

// The requests between battles. What an answer leaves out stays as it is.
namespace game {

// Besides the top ranking it brings the player's record and rank, and today's charm pets.
struct getCharmBattleRankingCmd : BaseLanholmApiCmd {
    getCharmBattleRankingCmd();
};

struct getFriendRankListCmd : BaseLanholmApiCmd {
    explicit getFriendRankListCmd(const std::vector<Id>& playerAndFriends);
};

struct setCharmBattlePetCmd : BaseLanholmApiCmd {
    setCharmBattlePetCmd(const std::string& petIds, const std::string& petTypeIds);
};

struct CharmBattleTrainingCmd : BaseLanholmApiCmd {
    CharmBattleTrainingCmd(const common::PetRecord& pet, bool useCandy);
};

}
