/*
 * Drawing and sound helpers that the quest windows share. They keep no state of their own: what
 * has to last sits in the nodes of the page, in a tagged action on a button or in the token that
 * is handed back. The first two may be called again on every redraw.
 */
#include "game/features/quests/QuestPage.h"

#include "common/records/Item.h"
#include "common/records/types/Rows.h"
#include "engine/Action.h"
#include "game/lib/LocalizeManager.h"
#include "game/ui/BgmMediator.h"
#include "game/ui/effects/EffectManager.h"
#include "game/ui/layout/Layout.h"

namespace game {

namespace ItemType = common::ItemType;

namespace {

constexpr int FIRST_CLASS_EXP = 1001, LAST_CLASS_EXP = 1004; // items: experience with a family of sheep
constexpr int BECKONING = 1;                                 // action tag of the repeated wriggle

}

void showRewardCounters(Game& game, Layout& page, const std::vector<common::PriceRow>& rewards) {
    bool hasCandy = false, hasBills = false;
    // The page may still show the numbers of another quest, and a reward that is missing must read
    // as 0.
    for (const char* counter : {"reward_gold", "reward_exp"}) page.setText(questPart(counter), "0");
    for (const auto& [attr, id, amount] : rewards) {
        const std::string number = std::to_string(amount);
        const bool isClassExp = id.number() >= FIRST_CLASS_EXP && id.number() <= LAST_CLASS_EXP;
        if (id == ItemType::MONEY) page.setText(questPart("reward_gold"), number);
        if (id == ItemType::CASH || id == ItemType::BILL) page.setText(questPart("reward_candy"), number);
        if (id == ItemType::EXP || isClassExp) {
            page.setText(questPart("reward_exp"), number);
            page.setVisible(questPart("reward_exp_sprite1"), !isClassExp);
            page.setVisible(questPart("reward_exp_sprite2"), isClassExp);
        }
        hasCandy |= id == ItemType::CASH;
        hasBills |= id == ItemType::BILL;
    }

    // Rewards of 200 gold, 30 experience and one decoration fill the first two counters, and as
    // neither candy nor bills are among them the third shows the gift. With two rewards or fewer
    // the third stays hidden.
    const bool hasThird = rewards.size() > 2, hasGift = hasThird && !hasCandy && !hasBills;
    if (hasGift)
        page.setText(questPart("reward_candy"), game.use<LocalizeManager>().getString("TXT_QUEST_REWARD"));
    page.setVisible(questPart("reward_candy"), hasThird);
    page.setVisible(questPart("reward_candy_sprite"), hasThird && hasCandy);
    page.setVisible(questPart("reward_bill_sprite"), hasThird && hasBills && !hasCandy);
    page.setVisible(questPart("reward_deco_sprite"), hasGift);
}

void showBeckoning(Game& game, engine::Node& button, bool on) {
    // Without this return every redraw would start the delay of one second afresh, and frequent
    // ones would keep the button still.
    if (on && button.visible() && button.running()) return; // it goes on
    button.stopTagged(BECKONING); // a wriggle under way ends by itself, at the button's own size
    button.setVisible(on);
    if (!on) return;
    // The button owns the action and the action owns this callback, so a strong pointer would keep
    // the button alive for good.
    const auto wriggle = [&game, weak = button.weak_from_this()] {
        game.use<EffectManager>().wriggleEffect(weak.lock(), {.isTouched = false});
    };
    button.run(action::repeatAction(action::sequence({action::delay(1), action::callback(wriggle)})),
               BECKONING);
}

common::Token lowerMusic() {
    // The volume found is the volume put back. Tokens that overlap must therefore go in reverse
    // order: from 1 the first lowers to 0.1 and the second to 0.01, and the second gives back 0.1.
    const float tempBgmVolume = BgmMediator::getVolume();
    BgmMediator::setVolume(tempBgmVolume * 0.1f);
    return common::onRelease([tempBgmVolume] { BgmMediator::setVolume(tempBgmVolume); });
}

}
