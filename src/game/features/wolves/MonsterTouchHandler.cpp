/*
 * Turns touches on the wolf and on the buttons of its popup into a call for help or an attack.
 * `run` picks the popup by whose farm is on screen, and the weapon chosen there is kept in
 * `selectedWeaponId_` until the attack is confirmed. Attacks run under a lock made from the wolf's
 * owner and type, which also blocks new touches in the meantime. On a player's farm the server's
 * answer decides the outcome and is passed on to the room, while on an NPC farm the health is set
 * to 0 before the server is asked.
 */
#include "game/features/wolves/MonsterTouchHandler.h"

#include "game/features/wolves/KickWolfPopupMediator.h"
#include "game/features/wolves/MonsterCommands.h"
#include "game/features/wolves/MonsterListMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmSocket.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/RequestCommands.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

using Handler = MonsterTouchHandler;
constexpr const char *UI = "KickWolfPopupUI", *FIRST_MARK = "UF_KW_Popup_selectWeapon_slotSelect_1";

}

MonsterTouchHandler::MonsterTouchHandler(Game& game)
    : Module(game) {
    using enum UiEventKind;
    static constexpr Binding<Handler> BINDINGS[] = {
        {UI, "SelectWeapon", FIRST_MARK, STATE_ENTER, &Handler::showWeaponChoice},
        {UI, "SelectWeapon", "UF_KW_Popup_selectWeapon_slotBtn_1", TOUCH_END,
         &Handler::onTouchWeaponSelectBtn},
        {UI, "SelectWeapon", "UF_KW_Popup_callSOS_btn", TOUCH_END, &Handler::onTouchSelectWeaponCompleteBtn},
        {UI, "LateFriend", "UF_KW_Popup_callSOS_btn", TOUCH_END, &Handler::onTouchKickWolfLateBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(MonsterListMediator::TOUCHED, [this] { run(); });
}

void MonsterTouchHandler::run() const {
    const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo();
    if (!wolf || use<CommandLauncher>().isLocked(lockKey(*wolf))) return; // it is just being hit
    send(SoundMediator::PLAY_EFFECT, SoundMediator::WOLF);
    if (use<CurrentFarmInfoProxy>().isMyFarm()) {
        send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
        return use<KickWolfPopupMediator>().show({WolfNews::POPUP_STATE_CallSOS, *wolf});
    }
    if (use<CurrentFarmMonsterProxy>().checkAlreadyHitMonster(*wolf))
        return use<MessageBox>().tell("WOLF_ATTACK_AGAIN_TXT");
    // One attack takes the wolf of an NPC farm to 0, so anything below full health means that it
    // has been attacked already.
    if (use<CurrentUserInfoProxy>().isNpc() && wolf->hp < MonsterInstanceInfo::FULL_HP) return;
    use<KickWolfPopupMediator>().show({WolfNews::POPUP_STATE_SelectWeapon, *wolf});
}

// --- Attacking

void MonsterTouchHandler::showWeaponChoice(const UiEvent& event) {
    // The choice outlives the popup, so the mark is set from it each time the state is entered.
    event.layout.setVisible(FIRST_MARK, selectedWeaponId_ == FIRST_WEAPON);
}

void MonsterTouchHandler::onTouchWeaponSelectBtn(const UiEvent& event) {
    selectedWeaponId_ = selectedWeaponId_ == FIRST_WEAPON ? NO_WEAPON : FIRST_WEAPON;
    showWeaponChoice(event);
}

void MonsterTouchHandler::onTouchSelectWeaponCompleteBtn() {
    // With no weapon ticked the popup stays open, so that the player can still pick one.
    if (selectedWeaponId_ == NO_WEAPON) return;
    // The wolf may have gone while the popup was open. Then there is nothing to attack and the
    // popup just closes.
    if (const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo())
        attackMonster(*wolf);
    use<KickWolfPopupMediator>().close();
}

void MonsterTouchHandler::attackMonster(const MonsterInstanceInfo& wolf) const {
    // Checked again although `run` has done so, because time has passed since the touch that
    // opened the popup.
    if (use<CommandLauncher>().isLocked(lockKey(wolf)) || use<CurrentFarmInfoProxy>().isMyFarm()) return;
    send(SoundMediator::PLAY_EFFECT, SoundMediator::USE_MAGIC);
    send(SoundMediator::PLAY_EFFECT, SoundMediator::ADD_SLOT);
    if (use<CurrentUserInfoProxy>().isNpc()) return attackOnNpcFarm(wolf);
    // The weapon is captured by value, since the player may change the choice before the answer
    // comes.
    runAsyncCmd(AttackMonsterCmd(wolf, selectedWeaponId_),
                {.lock = lockKey(wolf), .seconds = EffectTime::ETC},
                [this, weapon = selectedWeaponId_](const Answer& answer) { showHit(answer, weapon); });
}

// On an NPC farm one attack drives the wolf away until the next visit, whatever the server says.
void MonsterTouchHandler::attackOnNpcFarm(MonsterInstanceInfo wolf) const {
    wolf.hp = 0;
    use<CurrentFarmMonsterProxy>().setMonsterHp(0);
    AttackMonsterInNpcFarmCmd command(wolf, selectedWeaponId_);
    // The answer may come after the player has moved on, so the effect plays only if the same
    // user's farm is still on screen. The captured copy has a health of 0, which makes the figure
    // fall and leads to `POPUP_STATE_SuccessFriend`.
    command.beforeDispatch = [wolf](Game& game, const Answer& answer) {
        if (game.use<CurrentFarmInfoProxy>()->userId != wolf.userId) return;
        game.use<MonsterListMediator>().showAttackEffect(wolf,
                                                         answer.list<common::ItemRecord>("updatedItems"));
    };
    runAsyncCmd(command, CommandProgress{.lock = lockKey(wolf), .seconds = EffectTime::ETC});
}

// Drops an answer that failed, that has no wolf, or that belongs to a farm the player has left. In
// those cases the room hears nothing either.
void MonsterTouchHandler::showHit(const Answer& answer, int weapon) const {
    const auto wolves = answer.list<MonsterInstanceInfo>("updatedMonsters");
    if (!answer.ok() || wolves.empty() || wolves.front().userId != use<CurrentFarmInfoProxy>()->userId)
        return;
    MonsterInstanceInfo wolf = wolves.front();
    use<MonsterListMediator>().showAttackEffect(wolf, answer.list<common::ItemRecord>("updatedItems"));

    // These two fields are set for the others in the room, whose `MonsterListMediator` plays the
    // hit only if `isAttack` is true.
    wolf.isAttack = true;
    wolf.weaponTypeId = weapon;
    // The record is wrapped in the text of an answer and decoded again, because the room is sent a
    // decoded value and not a record. If decoding fails, nothing is sent.
    if (const auto offer = Answer::decode(R"({"state": "ok", "wolves": [)" + common::toText(wolf) + "]}"))
        use<FarmSocket>().sendToCurrentRoom("updatedMonsters", (*offer)["wolves"]);
}

// Removes the call for help, to which the player has come too late.
void MonsterTouchHandler::onTouchKickWolfLateBtn() {
    const auto& host = use<CurrentFarmInfoProxy>();
    // The player is the receiver and the host the sender, as it was the host who called.
    RequestInfo request{.recverId = use<OwnerInfoProxy>()->userId,
                        .senderId = host->userId,
                        .requestType = "",
                        .senderFarmId = host->farmId};
    // The type comes from the wolf on the farm. If that has gone already, the call that the player
    // received still names it.
    if (const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo())
        request.requestType = common::RequestType::monster(wolf->monsterType);
    else if (const RequestInfo* received = use<KickWolfPopupMediator>().callForHelp())
        request.requestType = received->requestType;
    RemoveRequestCmd::RUN(game(), request);
    use<KickWolfPopupMediator>().close();
}

}
