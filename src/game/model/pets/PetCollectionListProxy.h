/*
 * Keeps the player's collection entries by breed id, filled at login and updated by later changes.
 * Looking entries up by class goes through the breed data, since an entry itself is matched only
 * by its breed.
 */
#pragma once
#include "common/records/Pet.h"
#include "common/records/types/Pet.h"
#include "game/model/EnvironmentData.h"
#include "game/model/ListProxy.h"

namespace game {

// The breeds that the player has ever owned.
class PetCollectionListProxy : public ListProxy<PetCollectionListProxy, common::PetCollectionRecord,
                                                &common::PetCollectionRecord::petTypeId> {
public:
    explicit PetCollectionListProxy(Game& game)
        : ListProxy(game) {
        updateFrom(DispatchResponseCmd::LOGIN, "updatedPetCollection");
        updateListFrom("updatedPetCollection");
    }

    // Null if the collection has no entry for this breed.
    const common::PetCollectionRecord* getPetCollectionInfo(const Id& petTypeId) const {
        return find(petTypeId);
    }

    std::vector<common::PetCollectionRecord> getPetCollectionInfoByClass(const Id& classId) const {
        std::vector<common::PetCollectionRecord> found;
        for (const auto& entry : getList()) {
            const common::PetType* type = use<EnvironmentData>().petTypeList.find(entry.petTypeId);
            // Leaves out entries whose breed isn't in the loaded data, as their class can't be
            // told.
            if (type && type->classId == classId) found.push_back(entry);
        }
        return found;
    }
};

}
