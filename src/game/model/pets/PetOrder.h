#pragma once
#include "common/records/Pet.h"
#include "game/lib/Module.h"

namespace game {

// The orders of pet lists: each says whether `a` stands before `b`.
class PetOrder : public Module {
public:
    using Module::Module;
    using Pet = common::PetRecord;

    // For the pets on the farm. By class means rareness, then quality, then breed.
    bool petClassSortfunc(const Pet& a, const Pet& b) const;
    static bool petNameSortfunc(const Pet& a, const Pet& b) { return a.name > b.name; }
    static bool petBirthSortfunc(const Pet& a, const Pet& b) { return a.buyAt < b.buyAt; }

    // For the stock: the same, the other way round.
    bool diaryPetClassSortfunc(const Pet& a, const Pet& b) const { return petClassSortfunc(b, a); }
    static bool diaryPetNameSortfunc(const Pet& a, const Pet& b) { return petNameSortfunc(b, a); }
    static bool diaryPetBirthSortfunc(const Pet& a, const Pet& b) { return petBirthSortfunc(b, a); }
};

}
