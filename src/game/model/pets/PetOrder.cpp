/*
 * Ranks pets as tuples compared from the left, lowest first: (2, 10, 7) stands before (2, 30, 1).
 * A missing type counts as rareness 0.
 */
#include "game/model/pets/PetOrder.h"

#include "common/records/types/Pet.h"
#include "game/model/EnvironmentData.h"

namespace game {

bool PetOrder::petClassSortfunc(const Pet& a, const Pet& b) const {
    const auto rank = [&data = use<EnvironmentData>()](const Pet& pet) {
        const common::PetType* type = data.typeOf(pet);
        return std::tuple(type ? type->rareness : 0, pet.quality, pet.petTypeId);
    };
    return rank(a) < rank(b);
}

}
