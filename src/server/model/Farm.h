#pragma once
#include "common/records/types/Pet.h"
#include "common/records/types/Settings.h"
#include "common/rules/Farms.h"
#include "common/rules/Pets.h"
#include "server/core/Call.h"

namespace server {

template <> struct Shelf<common::FarmRecord> {
    static constexpr std::string_view KIND = "farm";
    static Id key(const common::FarmRecord&) { return {}; }
    static ChangeLists lists(const common::FarmRecord&) { return {"updatedFarms"}; }
};

template <> struct Shelf<common::FieldRecord> {
    static constexpr std::string_view KIND = "field";
    static Id key(const common::FieldRecord& field) { return field.fieldId; }
    static ChangeLists lists(const common::FieldRecord&) { return {"updatedFields", "removedFields"}; }
    static void addToAnswer(Call& call, common::FieldRecord field); // as it stands now
};

template <> struct Shelf<common::DecoRecord> {
    static constexpr std::string_view KIND = "deco";
    static Id key(const common::DecoRecord& deco) { return deco.decoId; }
    static ChangeLists lists(const common::DecoRecord&) { return {"updatedDecos", "removedDecos"}; }
};

// Pets are also found by the farm on which they stand.
template <> struct Shelf<common::PetRecord> {
    static constexpr std::string_view KIND = "pet";
    static Id key(const common::PetRecord& pet) { return pet.petId; }
    static std::string mark(const common::PetRecord& pet) { return pet.currentUserId.text(); }
    static ChangeLists lists(const common::PetRecord& pet) {
        if (pet.inInventory) return {"updatedStockPets", "removedStockPets"};
        if (pet.sheepartId != 0) return {"updatedSheepartPets", "removedSheepartPets"};
        return {"updatedPets", "removedPets"};
    }
    static void addToAnswer(Call& call, common::PetRecord pet); // as it is now
};

template <> struct Shelf<common::PetCollectionRecord> {
    static constexpr std::string_view KIND = "collection";
    static Id key(const common::PetCollectionRecord& entry) { return entry.petTypeId; }
    static ChangeLists lists(const common::PetCollectionRecord&) { return {"updatedPetCollection"}; }
};

struct FarmSettings {
    static constexpr const char* FILE = "farm.json";

    int illnessAfter = 0;    // seconds that a sheep bears being hungry and dirty
    int retiredDecoGold = 0; // paid for a decoration that has left the content

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::illnessAfter>("illnessAfter"),
        member<&R::retiredDecoGold>("retiredDecoGold"),
    };
};

// Every player has one farm.
inline constexpr int FARM_ID = 1;

// Stores the farm of a plan; fields and decorations without an id get one.
void layOut(Call& call, FarmPlan plan, const Id& owner);

// Ends the player's tutorial: they get the user record, the farm and the items of the plan.
void startFarm(Call& call, FarmPlan plan);

// Whether the owner's level still protects their farm: up to N1 ripe crops stay fresh, up to N2 nobody steals
// them, up to N3 sheep stay healthy, and up to N4 nobody helps.
bool isProtected(Call& call, const Id& owner, int common::NewbieAdvantage::* upTo);

// Brings a farm up to date: crops ripen and wither, meals end, neglected sheep fall ill.
void settleFarm(Call& call, const Id& owner);

// Moves a field through all its stages that are over, and clears it of a crop that has left the content.
void settleField(Call& call, common::FieldRecord& field);

// Whether the crop can be harvested or stolen. One that has just withered still can.
bool isRipe(const common::FieldRecord& field);

// Ready for planting; not yet saved.
void clearField(common::FieldRecord& field);

// Add a field or a pet to the answer as it is now, with the field at which the pet eats, or the pet that eats
// there. One that is gone is taken off the map.
void addCurrentField(Call& call, const Id& owner, const Id& fieldId);
void addCurrentPet(Call& call, const Id& owner, const Id& petId);

// The field of this owner that a command names, as it stands now. A refusal tells the game of it.
common::FieldRecord requestedField(Call& call, const Id& owner);
// The player's own field that a command names.
common::FieldRecord requestedField(Call& call);

// The occupied tiles of a farm.
common::Placement groundOf(Call& call, const Id& owner);

// The pets that stand on a farm, guests too.
std::vector<common::PetRecord> petsOn(Call& call, const Id& owner);
// The owner's pets that stand on their farm. Only these need a bed there: guests come for a meal.
std::vector<common::PetRecord> petsAtHome(Call& call, const Id& owner);
// For how many more pets of its own the farm has room; below 0 when some have none.
int roomOn(Call& call, const Id& owner);

// A new lamb of the player, at home; not yet saved.
common::PetRecord newPet(Call& call, const common::PetType& type);
// Back from another farm; not yet saved.
void sendHome(common::PetRecord& pet);
// Enters a breed in the player's collection, unless it is there.
void collect(Call& call, const Id& petTypeId);

Id newFieldId(Call& call);
Id newDecoId(Call& call);

// The pet goes to a ripe field and begins to eat. Both are saved.
void beginMeal(Call& call, common::PetRecord& pet, common::FieldRecord& field);

// Ends a pet's meal if it is over, on whichever farm. Returns the field that the pet is or was at.
std::optional<common::FieldRecord> settleMeal(Call& call, common::PetRecord& pet);

// The crop is eaten: the field is done, and the pet, which is added to the answer, grows wool.
void endMeal(Call& call, common::FieldRecord& field, int passed = 0);

// The crop that a pet asks for next.
Id newWish(Call& call, const Id& owner);

}
