/*
 * Decides how a tap on the start button pays for a battle, and passes the chosen kind of ticket to
 * StartCharmBattleCmd. A free battle starts at once; a ticket or candies are spent only after the
 * player has agreed in a message box.
 */
#include "game/features/battle/BattleStartHandler.h"

#include "common/rules/Battle.h"
#include "game/features/battle/StartCharmBattleCmd.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/ItemListProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using common::BattleTicket;

BattleStartHandler::BattleStartHandler(Game& game)
    : Module(game) {
    static constexpr Binding<BattleStartHandler> BINDINGS[] = {
        {"MainUI", "CharmBattleMain", "battleStart_btn", UiEventKind::TOUCH_END,
         &BattleStartHandler::battleStart_btn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void BattleStartHandler::battleStart_btn() {
    const auto& standing = use<CharmBattlePetInfoListProxy>();
    auto& box = use<MessageBox>();
    // Checked before any payment is offered, so that nobody is asked to pay for a battle that
    // can't start.
    if (standing.getListN() == 0) return box.tell("CHARM_BATTLE_START_FAIL");
    if (standing.getBattleCount() > 0) return use<StartCharmBattleCmd>().run(BattleTicket::FREE);
    if (use<ItemListProxy>().getBattleTicket() < 1)
        return box.ask(text("CHARM_BATTLE_CASH_START"), [this] { startForCandies(); });
    box.ask(text("CHARM_BATTLE_CASH_START2"),
            [this] { use<StartCharmBattleCmd>().run(BattleTicket::TICKET); });
}

void BattleStartHandler::startForCandies() const {
    // Checked after the player's yes, against the cash held at that moment. Exactly BATTLE_CANDIES
    // is enough.
    if (use<ItemListProxy>().getCash() < common::BATTLE_CANDIES) return use<MessageBox>().tell("LACK_CASH");
    use<StartCharmBattleCmd>().run(BattleTicket::CASH);
}

std::string BattleStartHandler::text(std::string_view key) const {
    return use<LocalizeManager>().getString(key);
}

}
