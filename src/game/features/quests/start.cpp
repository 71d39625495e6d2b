#include "game/features/quests/CraftQuestCommands.h"
#include "game/features/quests/CraftQuests.h"
#include "game/features/quests/Letters.h"
#include "game/features/quests/QuestCycle.h"
#include "game/features/quests/QuestWindowHandler.h"

namespace game {

// No feature reports to the quests. Half a second after every answer CheckCompleteQuestCmd counts the goals
// of the running ones and has the server finish those that are met; then TryGenerateQuestCmd asks for the
// next, whose answer starts the check again (QuestCycle.h). The server counts for itself
// (server/features/quests/Goals.cpp). The guide's arrow knows the first four quests by their ids, and
// tests/game/guide follows it. A Play in tests gets no quests unless it is made WITH_QUESTS.
void startQuests(Game& game) {
    game.start<Letters>();                  // when the letters of new quests and orders may come
    game.start<CraftQuestInfoProxy>();      // the orders for crafts
    game.start<CraftQuestConditionProxy>(); // when the next orders come
    game.start<GetCraftQuestCmd>();         // fetches them, with their letter
    game.start<CheckCompleteQuestCmd>();    // finishes a quest whose goals are met
    game.start<QuestWindowHandler>(); // the quest window and its buttons: hints, ways there, buying a goal
}

}
