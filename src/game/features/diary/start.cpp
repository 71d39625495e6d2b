#include "game/features/diary/CollectionBook.h"
#include "game/features/diary/DiaryMediator.h"
#include "game/features/diary/DiaryPetActions.h"
#include "game/features/diary/SheepCropsPopupMediator.h"

namespace game {

void startDiary(Game& game) {
    game.start<DiaryMediator>();
    game.start<DiaryPetActions>();
    game.start<PetCollectionWindowMediator>();
    game.start<SheepCropsPopupMediator>();
}

}
