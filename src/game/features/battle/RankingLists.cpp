/*
 * Stores ranking rows with names and picture addresses decrypted, replacing the former list as a
 * whole. The friends' list is sorted first and then takes the same path; the sort is stable, so
 * equal scores keep the order they came in.
 */
#include "game/features/battle/RankingLists.h"

#include "lanholm/App.h"
#include "lanholm/Ciphers.h"

namespace game {

void RankingInfoListProxy::update(std::vector<CharmRankingInfo> rows) {
    const Lanholm::AESCrypt& cipher = game().app().aesCrypt();
    for (CharmRankingInfo& row : rows) {
        row.name = cipher.decrypt(row.name);
        row.thumbnailURL = cipher.decrypt(row.thumbnailURL);
    }
    rows_ = std::move(rows);
}

void FriendRankInfoListProxy::update(std::vector<CharmRankingInfo> rows) {
    std::ranges::stable_sort(rows, std::greater(), &CharmRankingInfo::score);
    RankingInfoListProxy::update(std::move(rows));
}

}
