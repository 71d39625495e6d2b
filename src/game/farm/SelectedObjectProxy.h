#pragma once
#include "common/records/Deco.h"
#include "game/farm/FarmObject.h"
#include "game/lib/Module.h"

#include <optional>

namespace game {

// The one pet, field or decoration that the player has selected on the farm: the camera looks at it, and its
// popup is open.
//
//     observe(SelectedObjectProxy::SELECTED, [this] {
//         if (const auto* pet = use<SelectedObjectProxy>().getSelected<Lanholm::PetKey>()) open(*pet);
//     });
class SelectedObjectProxy : public Module {
public:
    // Sent in this order. The two of a deselection refer to getPrevSelectedObject(). At SELECTEDBEGIN
    // FocusMediator turns the camera to the object or picks it up, as the mode demands; at DESELECTEDEND it
    // undoes this.
    static constexpr Notice<> DESELECTED{"FarmObjectDeselected"};
    static constexpr Notice<> DESELECTEDEND{"FarmObjectDeselectedEnd"};
    static constexpr Notice<> SELECTEDBEGIN{"FarmObjectSelectedBegin"};
    static constexpr Notice<> SELECTED{"FarmObjectSelected"};

    explicit SelectedObjectProxy(Game& game);

    // Replaces or clears the selection. Selecting the same object again sends all notices again.
    void setSelectedObject(std::optional<FarmObjectKey> object);

    bool existSelectedObject() const { return selected_.has_value(); }
    bool isSelected(const FarmObjectKey& object) const { return selected_ == object; }
    const std::optional<FarmObjectKey>& getSelectedObject() const { return selected_; }
    // The one that was selected before; still known after a deselection.
    const std::optional<FarmObjectKey>& getPrevSelectedObject() const { return previous_; }
    // Null when it is of another kind.
    template <class Key> const Key* getSelected() const {
        return selected_ ? std::get_if<Key>(&*selected_) : nullptr;
    }

    // The selected decoration's record, also while it is just being placed.
    const common::DecoRecord* getSelectedDeco() const;

private:
    void clearOutsideItsModes();
    void adjustViews() const;

    std::optional<FarmObjectKey> selected_, previous_;
};

}
