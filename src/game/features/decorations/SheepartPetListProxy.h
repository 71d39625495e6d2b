#pragma once
#include "game/model/pets/PetLists.h"

namespace game {

// The player's pets that live in buildings, whichever farm is on screen. Their clocks stand still.
class SheepartPetListProxy : public ListProxy<SheepartPetListProxy, PetRecord, &PetRecord::petId> {
public:
    static constexpr ListNotices NOTICES{"SheepartPetListProxyUpdate", "SheepartPetListProxyUpdateList",
                                         "SheepartPetListProxyRemoveList"};

    explicit SheepartPetListProxy(Game& game);

    const PetRecord* getPet(const Id& petId) const { return find(petId); }
    PetRecords getListBySheepartId(const Id& decoId) const;
    int getPetCountBySheepartId(const Id& decoId) const;
    int getTotalPetCount() const { return static_cast<int>(getListN()); }
};

}
