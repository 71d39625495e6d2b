#include "server/core/Feature.h"

namespace server {

extern const Feature ACCOUNTS, REPORTS, SOCIAL, ACTIONS, INVENTORY, PETS, PET_CARE, PET_MEALS, PET_STOCK,
    PET_HOUSES, DECORATIONS, FIELDS, SOCIAL_FRIENDS, FRIENDS, REQUESTS, HELP, VISITS, WOLVES, POSTBOX,
    PRESENTS, GUESTBOOK, STEALING, STORE, CRAFTING, COMBINATION, BATTLE_TEAMS, BATTLE_RANKS, BATTLE, TRADE,
    SHOP, COUPONS, LEVELS, QUESTS, CRAFT_ORDERS, NOTICES, ADS, NEIGHBOURS, NEWS;

// The row of features, with their files in features/. A folder may include those before it (tools/floors
// reads this list), and hooks run in this order.
constexpr const Feature* FEATURES[] = {
    &ACCOUNTS,       // accounts/Accounts.cpp
    &REPORTS,        // reports/Reports.cpp
    &SOCIAL,         // social/Social.cpp
    &ACTIONS,        // actions/Actions.cpp
    &INVENTORY,      // inventory/Inventory.cpp
    &PETS,           // pets/Pets.cpp
    &PET_CARE,       // pets/Care.cpp
    &PET_MEALS,      // pets/Meals.cpp
    &PET_STOCK,      // pets/Stock.cpp
    &PET_HOUSES,     // pets/Houses.cpp
    &DECORATIONS,    // decorations/Decorations.cpp
    &FIELDS,         // fields/Fields.cpp
    &SOCIAL_FRIENDS, // friends/SocialFriends.cpp
    &FRIENDS,        // friends/Friends.cpp
    &REQUESTS,       // help/Requests.cpp
    &HELP,           // help/Help.cpp
    &VISITS,         // visits/Visits.cpp
    &WOLVES,         // wolves/Wolves.cpp
    &POSTBOX,        // post/Postbox.cpp
    &PRESENTS,       // post/Presents.cpp
    &GUESTBOOK,      // post/Guestbook.cpp
    &STEALING,       // stealing/Stealing.cpp
    &STORE,          // store/Store.cpp
    &CRAFTING,       // crafting/Crafting.cpp
    &COMBINATION,    // crafting/Combination.cpp
    &BATTLE_TEAMS,   // battle/Teams.cpp
    &BATTLE_RANKS,   // battle/Rankings.cpp
    &BATTLE,         // battle/Battle.cpp
    &TRADE,          // trade/Trade.cpp
    &SHOP,           // shop/Shop.cpp
    &COUPONS,        // shop/Coupons.cpp
    &LEVELS,         // levels/Levels.cpp
    &QUESTS,         // quests/Quests.cpp
    &CRAFT_ORDERS,   // quests/CraftOrders.cpp
    &NOTICES,        // notices/Notices.cpp
    &ADS,            // ads/Ads.cpp
    &NEIGHBOURS,     // neighbours/Neighbours.cpp
    &NEWS,           // news/News.cpp
};

std::span<const Feature* const> features() { return FEATURES; }

template <class Row> static const Row* find(std::string_view name, std::span<const Row> Feature::* rows) {
    for (const Feature* feature : features())
        for (const Row& row : feature->*rows)
            if (row.name == name) return &row;
    return nullptr;
}

const Endpoint* findEndpoint(std::string_view name) { return find(name, &Feature::endpoints); }
const Command* findCommand(std::string_view name) { return find(name, &Feature::commands); }

Content loadContent(const std::filesystem::path& folder) {
    Content content(folder);
    for (const Feature* feature : FEATURES)
        if (feature->load) feature->load(content);
    return content;
}

}
