#pragma once
#include "common/records/types/Deco.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Shop.h"
#include "game/ui/ListView.h"
#include "game/ui/Window.h"

namespace game {

// The panel over the shop that lists the members of a group: the breeds of a class, the decorations of a
// category, or what a gotcha can give.
class ShopPetListPopupMediator : public Window {
public:
    explicit ShopPetListPopupMediator(Game& game);

    void show(const common::PetClassType& family);
    void show(const common::DecoTypicalType& category);
    void show(const common::GotchaType& gotcha);
    void hide() { close(); }
    void scrollTo(int row);

private:
    void onRefresh() override;
    void openAs(const char* state, const std::string& title);
    void onTouchShopPetSlot(const common::PetType& type) const;
    void onTouchShopDecoSlot(int index, const common::DecoType& type) const;

    ListView<const common::PetType*> pets_;
    ListView<const common::DecoType*> decos_;
    ListView<common::GotchaContent> prizes_;
};

}
