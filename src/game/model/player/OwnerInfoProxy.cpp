/*
 * Keeps the player's record as the server last told it and lets its timed values run down in
 * between. The "user" member of an answer reaches `update`, which merges it, gives the user id to
 * the server connection and then sends UPDATE, so listeners find both up to date. Money, cash, EXP
 * and bills are read from the item list at each call. `updateTime` runs on the proxy timer and
 * counts down the ranking week and the temporary inventory.
 */
#include "game/model/player/OwnerInfoProxy.h"

#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "game/lib/ServerConnection.h"
#include "game/model/player/ItemListProxy.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"

namespace game {

void mergeUser(common::UserRecord& known, const Answer& user, const Game& game) {
    user.mergeInto(known);
    const Lanholm::AESCrypt& cipher = game.app().aesCrypt();
    // Decrypts only what this answer brought. A name kept from an earlier merge is plain text
    // already, and decrypting it again would spoil it.
    if (user["name"]) known.name = cipher.decrypt(known.name);
    if (user["thumbnailURL"]) known.thumbnailURL = cipher.decrypt(known.thumbnailURL);
}

void applyUser(Game& game, const Answer& answer) {
    game.use<DispatchResponseCmd>().applyMember(answer, "user");
}

OwnerInfoProxy::OwnerInfoProxy(Game& game)
    : Module(game) {
    auto& answers = use<DispatchResponseCmd>();
    for (const auto about : {DispatchResponseCmd::LOGIN, DispatchResponseCmd::CHANGES}) {
        answers.on(about, "user", [this](const Answer& user) { update(user); });
        answers.on(about, "isAlreadyChargedUser",
                   [this](const Answer& charged) { setAlreadyChargedUser(charged.as<bool>()); });
        answers.on(about, "weeklyFriendScore", [this](const Answer& week) { setFriendScore(week); });
    }
    // Forgets the value from before this login. Otherwise a login that doesn't mention it would
    // leave the earlier answer standing, or the initial `true`.
    answers.on(DispatchResponseCmd::LOGIN, "user",
               [this](const Answer&) { setAlreadyChargedUser({}); }); // "isAlreadyChargedUser" follows
    answers.on(DispatchResponseCmd::LOGIN, "serverTime",
               [this](const Answer& time) { time["timestamp"].mergeInto(serverTimeSec); });
    observe(GameTimer::PROXY_TIMER, [this](int seconds) { updateTime(seconds); });
}

void OwnerInfoProxy::update(const Answer& user) {
    if (!user) return;
    mergeUser(user_, user, game());
    use<ServerConnection>().setUserId(user_.userId);
    send(UPDATE);
}

int64_t OwnerInfoProxy::getMoney() const { return use<ItemListProxy>().getItemNum(common::ItemType::MONEY); }
int64_t OwnerInfoProxy::getCash() const { return use<ItemListProxy>().getItemNum(common::ItemType::CASH); }
int64_t OwnerInfoProxy::getEXP() const { return use<ItemListProxy>().getItemNum(common::ItemType::EXP); }
int64_t OwnerInfoProxy::getBill() const { return use<ItemListProxy>().getItemNum(common::ItemType::BILL); }

void OwnerInfoProxy::setFriendScore(const Answer& week) {
    week["score"].mergeInto(friendScore_);
    week["remainTime"].mergeInto(friendScoreRemainTime_);
}

void OwnerInfoProxy::updateTime(int seconds) {
    friendScoreRemainTime_ -= seconds;
    // The test comes before the subtraction, so the notice goes out one tick after the time
    // reaches 0: with 1 second left and ticks of 1 second, this tick leaves 0 and the next one
    // sends. Without a time there is nothing to count.
    if (auto& remain = user_.remainTempInvenExpireTime) {
        if (*remain <= 0) send(TEMP_INVEN_EXPIRED);
        *remain -= seconds;
    }
    send(UPDATE_SCORE_TIME, seconds);
}

}
