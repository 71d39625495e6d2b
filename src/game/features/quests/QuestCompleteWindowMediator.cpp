/*
 * Fills and opens the window for a finished quest or achievement. Opening marks the letter as
 * read, puts the layout into the state from the parameter, lists the rewards and then draws the
 * texts and the finish picture. All of it reads the quest type behind the pointer in param(), so a
 * caller must pass one that lasts as long as the window. Leaving through hide() also starts the
 * search for the next quest.
 */
#include "game/features/quests/QuestCompleteWindowMediator.h"

#include "common/isPlainFileName.h"
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "engine/Sprite.h"
#include "game/features/quests/Letters.h"
#include "game/features/quests/QuestCycle.h"
#include "game/features/quests/QuestPage.h"
#include "game/hud/MainUIMediator.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::Attr;
using common::PriceRow;

namespace {

using Mediator = QuestCompleteWindowMediator;

// The data names a file in the folder of finish pictures, never a path. It may be an animation.
engine::NodePtr finishPictureOf(const common::QuestType& type) {
    // A missing name and one that is not plain both end at the stock picture, so the path always
    // stays in this folder.
    const bool isPlainName = type.completeThumb && common::isPlainFileName(*type.completeThumb);
    const std::string file =
        "UI/quest/complete/" + (isPlainName ? *type.completeThumb : "quest_fin_as__50p.png");
    if (!file.ends_with(".pim")) return engine::make<engine::Sprite>(file);
    auto moving = Lanholm::PimObject::create(file);
    moving->playLoop();
    return moving;
}

}

QuestCompleteWindowMediator::QuestCompleteWindowMediator(Game& game)
    : Popup(game, {.layout = QUEST_LAYOUT}, PRIORITY)
    , rewards_(game, {.cell = "SquareSlotUI",
                      .state = "SquareSlotBase",
                      .fill = std::bind_front(&Mediator::makeQuestRewardSlot, this)}) {}

void QuestCompleteWindowMediator::onOpen() {
    use<Letters>().markRead(*param().questTypeInfo);
    send(MainUIMediator::COMMAND_MENU_REFRESH);
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    layout().setState(param().state);
    // A copy, because the ACTION rows are taken out before the list is shown and the quest type
    // itself must keep them.
    std::vector<PriceRow> shown = param().questTypeInfo->rewards;
    std::erase_if(shown, [](const PriceRow& reward) { return reward.attr == Attr::ACTION; });
    rewards_.show(layout(), questPart("complete_reward_list"), std::move(shown));
    // The volume comes back when the token is released, so it has to be kept for as long as the
    // window is open.
    keepWhileOpen(lowerMusic());
    send(SoundMediator::PLAY_EFFECT, SoundMediator::COMPLETE_QUEST);
    setCompleteQuestView();
}

void QuestCompleteWindowMediator::setCompleteQuestView() const {
    const common::QuestType& type = *param().questTypeInfo;
    layout().setText(questPart("content_txt"), type.completeText);
    layout().setText(questPart("title_txt"), type.title);
    engine::Node& holder = layout().at(questPart("complete_npc_thumb"));
    // The holder belongs to the layout and may still carry the picture of an earlier quest.
    holder.removeAllChildren();
    holder.add(finishPictureOf(type))->setPosition(holder.box().center());
}

void QuestCompleteWindowMediator::makeQuestRewardSlot(Cell& slot, const PriceRow& reward) const {
    const auto& [attr, id, amount] = reward;
    const bool isDeco = attr == Attr::DECO,
               isKnown = isDeco || attr == Attr::PET || attr == Attr::PLANT || attr == Attr::ITEM;
    // A reward of another kind leaves an empty slot: no number here and no picture below. For a
    // known kind an amount of 3 shows "3", while 0 hides the label.
    slot.setText("FW_SquareSlot_txtNum", isKnown ? std::to_string(amount) : "");
    slot.setVisible("FW_SquareSlot_txtNum", amount >= 1);
    engine::Node& holder = slot.at("FW_SquareSlot_thumb");
    holder.removeAllChildren();
    if (!isKnown) return;
    const engine::Size size = holder.size();
    // A decoration is fitted into the whole holder at three quarters and stands 5 higher. The
    // others get a square as wide as the holder, so its height does not matter for them.
    const auto picture = isDeco
                             ? farm().getFarmObjectThumbnail(nameOf(attr), id, size, 0.75f)
                             : farm().getFarmObjectThumbnail(nameOf(attr), id, {size.width, size.width}, 1);
    holder.add(picture)->setPosition(holder.box().center() + engine::Point{0, isDeco ? 5.f : 0.f});
}

void QuestCompleteWindowMediator::hide() {
    close();
    use<TryGenerateQuestCmd>().run();
}

}
