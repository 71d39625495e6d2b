/*
 * Keeps the player's own record, friend score and payment flag in step with the server. Login and
 * change answers both arrive through the handlers set up in the constructor; a "user" part goes
 * through mergeUser and then raises UPDATE. A new score or flag is stored without a notice of its
 * own. Between answers the timer counts the remaining times down locally and raises
 * UPDATE_SCORE_TIME.
 */
#include "game/model/OwnerInfoProxy.h"

#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"

namespace game {

void mergeUser(common::UserRecord& known, const Answer& user, const Game& game) {
    user.takeInto(known);
    const Lanholm::AESCrypt& cipher = game.app().aesCrypt();
    // An answer may leave the name out. The known one is then plain text already, and decrypting
    // it a second time would garble it.
    if (user["name"]) known.name = cipher.decrypt(known.name);
    if (user["thumbnailURL"]) known.thumbnailURL = cipher.decrypt(known.thumbnailURL);
}

OwnerInfoProxy::OwnerInfoProxy(Game& game)
    : Module(game) {
    auto& answers = use<DispatchResponseCmd>();
    for (const auto about : {DispatchResponseCmd::LOGIN, DispatchResponseCmd::CHANGES}) {
        answers.on(about, "user", [this](const Answer& user) { update(user); });
        answers.on(about, "isAlreadyChargedUser",
                   [this](const Answer& charged) { alreadyChargedUser_ = charged.as<bool>(); });
        answers.on(about, "weeklyFriendScore", [this](const Answer& week) {
            week["score"].takeInto(friendScore_);
            week["remainTime"].takeInto(friendScoreRemainTime_);
        });
    }
    observe(GameTimer::PROXY_TIMER, [this](int seconds) { updateTime(seconds); });
}

void OwnerInfoProxy::update(const Answer& user) {
    mergeUser(user_, user, game());
    send(UPDATE);
}

void OwnerInfoProxy::updateTime(int seconds) {
    friendScoreRemainTime_ -= seconds;
    if (user_.remainTempInvenExpireTime) *user_.remainTempInvenExpireTime -= seconds;
    send(UPDATE_SCORE_TIME);
}

}
