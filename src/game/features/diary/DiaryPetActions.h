#pragma once
#include "game/lib/Module.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

// What the buttons in the diary's rows do: their questions, their refusals and their requests.
class DiaryPetActions : public Module {
public:
    explicit DiaryPetActions(Game& game);

    // Selects the pet on the map, after a trip to the farm where it stands if need be.
    void goToSee(const PetRecord& pet);
    void askToStock(const PetRecord& pet) const;
    void askToTake(const PetRecord& pet) const;
    void offerToSell(const PetRecord& pet) const;
    void askToBuySlot() const;
    void onTouchRenamePetBtn(const PetRecord& pet) const;

private:
    void select(const Lanholm::PetKey& key) const;
    void gotoPetState();

    void stock(const PetRecord& pet) const;
    const char* whyNotToStock(const PetRecord& pet) const; // the key of a text, or null
    void take(const PetRecord& pet) const;
    void onTouchSellSheepBtn(const PetRecord& pet) const;
    void rename(const PetRecord& pet, const std::string& name) const;

    bool isAtHome() const;
    // `key` names the text of the question, `value` fills its blank.
    void ask(const char* key, const std::string& value, std::function<void()> onYes) const;

    std::optional<PetRecord> DiarySelectedPetInfo_; // to be selected when the next visit has loaded
};

}
