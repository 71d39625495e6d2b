#pragma once
#include "common/records/types/Pet.h"
#include "game/hud/HudScreen.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/ui/ListView.h"

#include <optional>

namespace game {

// The shepherd's diary, with four tabs: the player's pets, the stock, story scenes to watch again, and the
// collection book.
class DiaryMediator : public HudScreen {
public:
    explicit DiaryMediator(Game& game);

    // Builds a pet list anew after a change, at the place to which it is scrolled.
    void reenterAtSamePlace(InputModeProxy::Mode mode);

private:
    // A place of the stock: taken, empty, or the one that is for sale.
    struct StockPlace {
        std::optional<PetRecord> pet = {};
        bool isForSale = false;
    };

    void onTabEnter() override;
    void onRefresh() override;
    template <InputModeProxy::Mode MODE> void gotoTab() { use<InputModeProxy>().update(MODE); }
    template <PetSortMode MODE> void sortBy();
    void onComingSoon();
    void onExitShopMode();
    void diaryGotoDiary() { use<InputModeProxy>().reenter(InputModeProxy::SHEPHERD_DIARY_SHEEP); }
    void diaryGotoTradePost();

    void showSortButtons();
    void showPets();
    void showStock();
    void showScenes();
    void onStateEnterPetCollection();
    void makeDiaryPetListSlot(Cell& row, const PetRecord& pet) const;
    void makeDiaryPetStockListSlot(Cell& row, const StockPlace& place) const;
    void onEventSceneListSlotFactory(Cell& row, const OwnerQuestInfo& quest);

    ListView<PetRecord> pets_;
    ListView<StockPlace> stock_;
    ListView<OwnerQuestInfo> scenes_;
    ListView<const common::PetClassType*> classes_;
    std::optional<int> diaryScrollIndex_, diaryStockScrollIndex_, sceneScrollIndex_; // none: the top
};

}
