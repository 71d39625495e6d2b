#pragma once
#include "game/model/farm/DecoCommands.h"
#include "game/ui/Window.h"

namespace game {

// The bar of the selected decoration: its name, how far its construction is, and the buttons that turn, move,
// store, sell and place it.
class DecoStateInfoPopupMediator : public Window {
public:
    static constexpr const char* POPUP_STATE_OwnerDecoInfo = "ownerDecoInfo";
    static constexpr const char* POPUP_STATE_BuildingDecoInfo = "ownerBuildingDecoInfo";
    static constexpr const char* POPUP_STATE_OwnerBuyDecoInfo = "ownerBuyDecoInfo";
    static constexpr const char* POPUP_STATE_OwnerInvenDecoInfo = "ownerInvenDecoInfo";
    static constexpr const char* POPUP_STATE_FriendDecoInfo = "friendDecoInfoTmp";

    explicit DecoStateInfoPopupMediator(Game& game);

    void hide(); // settles a decoration that was dragged or turned

private:
    const char* stateFor(const DecoRecord& deco) const;
    void onSelectObject();
    void onOpen() override;
    void onRefresh() override { updateDecoUI(); }
    void enter(const char* state) const;
    const DecoRecord* shownDeco() const; // also one that is just being placed
    void updateDecoUI() const;
    void showConstruction(const DecoRecord& deco) const;
    void pickUp() const;

    void onTouchPrevDecoBtn() { turnPage(-1); }
    void onTouchNextDecoListBtn() { turnPage(1); }
    void turnPage(int direction) const;
    void onTouchedBackGround();
    void onRotateDecoMenu();
    void turnTo(int direction); // with the cells that a wolf statue guards
    void onDecoMoveConfirm();
    void onSellDeco();
    void onInvenDecoMenu();
    void onTouchDecoUseMagicBtn();
    void buildComplete();
    void onDecoBuyConfirm();
    void onDecoBuyCancel();
    void onInvenDecoConfirm();
    void onSellInvenDeco();
    void letGo();

    const char* state_ = nullptr;
    std::weak_ptr<void> purchase_; // under way
    std::optional<Id> decoId_;
    int direction_ = 0; // of the decoration as turned on the map; its record still has the old one
};

}
