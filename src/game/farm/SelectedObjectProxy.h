#pragma once
#include "game/farm/FarmObject.h"
#include "game/lib/Module.h"

#include <optional>

namespace common {
struct DecoRecord;
}

namespace game {

// The one pet, field or decoration that the player has selected on the farm: the camera looks at it, and its
// popup is open.
//
//     observe(SelectedObjectProxy::SELECTED, [this] {
//         if (const auto* pet = use<SelectedObjectProxy>().getSelected<Lanholm::PetKey>()) open(*pet);
//     });
class SelectedObjectProxy : public Module {
public:
    // In this order; whoever builds on what the others do listens to the outer ones. The first two are about
    // getPrevSelectedObject().
    static constexpr Notice<> DESELECTED{"FarmObjectDeselected"};
    static constexpr Notice<> DESELECTEDEND{"FarmObjectDeselectedEnd"};
    static constexpr Notice<> SELECTEDBEGIN{"FarmObjectSelectedBegin"};
    static constexpr Notice<> SELECTED{"FarmObjectSelected"};

    explicit SelectedObjectProxy(Game& game);

    // Another one in its place, or none. Selecting the same again tells all of it again.
    void setSelectedObject(std::optional<FarmObjectKey> object);

    bool existSelectedObject() const { return selected_.has_value(); }
    const std::optional<FarmObjectKey>& getSelectedObject() const { return selected_; }
    // The one that was selected before; still known after a deselection.
    const std::optional<FarmObjectKey>& getPrevSelectedObject() const { return previous_; }
    // Null when it is of another kind.
    template <class Key> const Key* getSelected() const {
        return selected_ ? std::get_if<Key>(&*selected_) : nullptr;
    }

    // Its record, also of a decoration that is just being placed.
    const common::DecoRecord* getSelectedDeco() const;

private:
    void clearOutsideItsModes();
    void adjustViews() const;

    std::optional<FarmObjectKey> selected_, previous_;
};

}
