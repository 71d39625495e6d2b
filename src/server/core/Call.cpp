/*
 * Helpers for a single request: they read its parameters, choose its player and store users.
 * Parameters arrive as text and are converted on demand.
 */
#include "server/core/Call.h"

#include <sstream>

namespace server {

void Call::setPlayer(const Id& userId) {
    player = userId;
    // Belongings keeps its own copy of the player, so both must change together.
    items.open(userId);
}

void Call::save(const common::UserRecord& user) {
    storage.save(user.userId, user);
    // Only the copy in the answer is encrypted; the stored record stays readable.
    answer.set("user", encrypted(user));
}

void Call::tellCountIfRefused(const Id& itemTypeId) {
    // Captures the id by value, as this runs after the caller has ended.
    ifRefused.emplace_back([itemTypeId](Call& news) {
        news.answer.add("updatedItems", common::ItemRecord{itemTypeId, news.items.num(itemTypeId)});
    });
}

std::string Call::text(std::string_view name) const {
    const auto found = parameters_.find(name);
    return found == parameters_.end() ? "" : found->second;
}

std::vector<Id> Call::ids(std::string_view name) const {
    constexpr std::size_t MOST = 1000;
    std::vector<Id> ids;
    std::istringstream list(text(name));
    for (std::string entry; ids.size() < MOST && std::getline(list, entry, ',');) ids.emplace_back(entry);
    return ids;
}

int Call::number(std::string_view name) const {
    // Limits the number before the cast, so a huge one becomes INT32_MAX.
    return static_cast<int>(std::clamp<std::int64_t>(id(name).number(), INT32_MIN, INT32_MAX));
}

common::UserRecord Call::user(const Id& userId) const {
    auto user = storage.find<common::UserRecord>(userId);
    if (!user) throw Refusal{common::USER_NOT_REGISTERED};
    return *user;
}

common::UserRecord Call::encrypted(common::UserRecord user) const {
    user.name = world.fieldCipher.encrypt(user.name);
    user.thumbnailURL = world.fieldCipher.encrypt(user.thumbnailURL);
    return user;
}

int Call::random(std::size_t below) {
    // Both bounds are inclusive, hence the -1; `below` must be at least 1.
    return std::uniform_int_distribution<int>(0, static_cast<int>(below) - 1)(world.random);
}

}
