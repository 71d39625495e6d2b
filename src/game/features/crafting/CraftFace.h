/*
 * Declares the module that draws a craft recipe's materials and slots and answers touches there by
 * running commands, with a callback for success.
 */
#pragma once
#include "common/records/types/Item.h"
#include "common/records/types/Rows.h"
#include "game/lib/Module.h"
#include "game/ui/layout/Layout.h"

namespace game {

// The header uses these two only by reference, so a declaration is enough and it needn't include
// their headers.
class CombinationPopupMediator;
struct UiEvent;

// The recipe popup for a craft: product, materials, and the slots in which it is made.
class CraftFace : public Module {
public:
    explicit CraftFace(Game& game);

private:
    void initCraftPopup();
    void showMaterials() const;
    void addSlot(int slotIndex);
    void updateCraftUI() const;
    void attachNpcThumb(const std::string& name) const;

    int64_t missingOf(const common::TypeCount& material) const;
    void onTouchMaterialInfoBtn(const UiEvent& event);
    void onTouchCraftBtn();
    void onTouchEndCompleteCraft(const UiEvent& event);
    void onTouchEndPassCraft(const UiEvent& event);
    void onTouchEndAddSlot(const UiEvent& event);
    void run(const BaseLanholmApiCmd& command, std::function<void()> onSuccess) const;
    void tellOfProduct() const;
    void offerInventorySlots() const;

    void notify(std::string text, std::string title = "") const;
    void confirm(std::string text, const char* captionKey, std::string warning,
                 std::function<void()> onYes) const;
    CombinationPopupMediator& popup() const;
    const common::EtcItemType& recipe() const;

    // Owns the slot layouts. Each is held by pointer, so a reference to a Layout stays valid when
    // the vector grows.
    std::vector<std::unique_ptr<Layout>> slots_;
};

}
