#pragma once
#include "common/records/types/Farm.h"
#include "game/model/farm/FieldCommands.h"
#include "game/ui/Window.h"

namespace game {

// The panel of the selected field: what grows there and the work that it needs. In the edit mode it moves and
// sells the field, and for a field that is being bought it asks where.
class FieldStateInfoPopupMediator : public Window {
public:
    static constexpr const char* POPUP_STATE_OwnerSlotInfoState = "ownerSlotInfoState";
    static constexpr const char* POPUP_STATE_MoveSlotInfoState = "moveSlotInfoState";
    static constexpr const char* POPUP_STATE_MakeSlotInfoState = "makeSlotInfoState";

    explicit FieldStateInfoPopupMediator(Game& game);

    void onTouchDoBtn();
    void onTouchPlantCleanBtn();

private:
    void onSelectObject();
    void hide();
    void onOpen() override;
    void onRefresh() override { updateSlotUI(); }
    const FieldRecord* shownField() const; // null while a field is being bought
    void showCrop(const FieldRecord& field) const;
    void showThumbnail(const FieldRecord& field, std::optional<float> scale) const;
    void select(const FieldRecord* field) const;
    void deselect();

    void updateSlotUI();
    void showState(const FieldRecord& field);
    bool staysFresh() const;
    void showProgress(const FieldRecord& field) const;
    void checkLocks(const FieldRecord& field);
    void applyLock(const common::UiLockInfo& lock);
    void onTouchPrevSlotBtn() { step(-1); }
    void onTouchNextSlotBtn() { step(1); }
    void step(int direction) const;

    void initMoveSlotInfoState(const FieldRecord& field) const;
    void onSlotMoveConfirm();
    void onSlotMoveCancel();
    void onAddSlotMenu();
    void onTouchSellSlotBtn();
    void onSellSlotCallBack();

    const char* state_ = nullptr;
    std::optional<Id> fieldId_;
    std::optional<common::FieldState> slotPreviousState_; // the field's state that the buttons show
    std::optional<std::string> lockMessage_;              // what a tap on the locked right button shows
};

}
