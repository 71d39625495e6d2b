#pragma once
#include "common/records/Item.h"
#include "game/features/pets/PetCard.h"
#include "game/ui/ListView.h"
#include "game/ui/Window.h"

namespace game {

// Opens the card of the selected pet, where the player can grant its wish, feed it, or page to the next pet.
// A visitor's card kicks it or sends it home.
class PetStateInfoPopupMediator : public Window {
public:
    // An item is thrown to the selected pet from this point of the screen.
    static constexpr Notice<common::ItemRecord, engine::Point> SELECTED_EAT_CROP{"SELECTED_EAT_CROP"};

    explicit PetStateInfoPopupMediator(Game& game);

    // The pet on the card. Null when something else is selected, or the pet has left the farm meanwhile.
    const PetInstanceInfo* selectedPet() const;

private:
    void onSelectObject();
    void hide();
    std::shared_ptr<Layout> makeLayout() override { return std::make_shared<PetCard>(game()); }
    PetCard& card() const { return static_cast<PetCard&>(layout()); }
    void onOpen() override;
    void onClose() override;
    void onRefresh() override;
    void startPetCheckTimer();
    void showVisitor(const PetInstanceInfo& pet);
    bool isChased(const PetInstanceInfo& pet) const;

    void onTouchedBackGround();
    void onTouchOwnerPetDoBtn();
    void onTouchFreindPetBtn();
    void onTouchArleadyAllowedPetKick();
    void onTouchPassEatBtn();
    void onTouchPrevPetBtn() { turnPage(-1); }
    void onTouchNextPetListBtn() { turnPage(1); }
    void turnPage(int step);
    void turnTo(const Lanholm::PetKey& pet);
    void turnToNextHungry();
    std::vector<Lanholm::PetKey> pages() const;

    void setItemListNum();
    void throwWishedItem(const PetRecord& pet);
    void cropThrowToSheep(const common::ItemRecord& item, const engine::Node& from);
    void onSelectedCrop(const common::ItemRecord& item, engine::Point from);

    struct Chase { // the thief on the card, and until when it can be chased away
        Lanholm::PetKey thief;
        std::optional<double> end = {};
    };

    struct Turn { // from a fed pet to a hungry one; until its end, an arrow is meant for the fed one
        Lanholm::PetKey from;
        double end;
    };

    ListView<common::ItemRecord> food_;
    std::optional<Chase> chase_;
    std::optional<Turn> unseenTurn_;
    bool isTurningPage_ = false;
};

}
