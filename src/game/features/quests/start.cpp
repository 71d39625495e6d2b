#include "game/features/quests/CraftQuests.h"
#include "game/features/quests/QuestCycle.h"
#include "game/features/quests/QuestWindowHandler.h"

namespace game {

void startQuests(Game& game) {
    game.start<CraftQuestInfoProxy>();
    game.start<CraftQuestConditionProxy>();
    game.start<CheckCompleteQuestCmd>();
    game.start<QuestWindowHandler>();
}

}
