#include "game/features/diary/CollectionBook.h"
#include "game/features/diary/DiaryMediator.h"
#include "game/features/diary/DiaryPetActions.h"
#include "game/features/diary/SheepCropsPopupMediator.h"

namespace game {

void startDiary(Game& game) {
    game.start<DiaryMediator>();   // the diary: own sheep, stock, story scenes, collection
    game.start<DiaryPetActions>(); // the diary's buttons: going to see a sheep, storing, selling, renaming it
    game.start<PetCollectionWindowMediator>(); // the collection book's pages, a family of breeds each
    game.start<SheepCropsPopupMediator>();     // what a breed yields
}

}
