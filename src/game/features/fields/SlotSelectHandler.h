#pragma once
#include "game/lib/Module.h"
#include "game/model/farm/FieldCommands.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

struct SoundEffectInfo;

// What a tap on one of the player's fields does in each input mode, and the work on a field.
class SlotSelectHandler : public Module {
public:
    // A tap on an unlocked field of a friend or an NPC. It may mean help or theft.
    static constexpr Notice<Id> ON_OTHER_FARM{"SlotSelectHandler/onOtherFarm"};
    // A field of the player was tapped that another player's pet is eating.
    static constexpr Notice<Lanholm::PetKey> THIEF_TAP{"SlotSelectHandler/thiefTap"};

    explicit SlotSelectHandler(Game& game);

    void run(const Id& fieldId) const; // a tap

    void harvestCrop(const FieldRecord& field) const;
    void clearCrop(const FieldRecord& field) const;    // a growing crop only for candies
    void skipCropGrow(const FieldRecord& field) const; // ripens or revives it for candies
    // Sends a command that ripens or revives a crop, with the sound and sparkle of magic.
    void castMagic(const FieldRecord& field, const BaseLanholmApiCmd& command, Done done = {}) const;

private:
    void onDefaultTap(const FieldRecord& field) const;
    void onCleanTap(const FieldRecord& field) const;
    void onSlip(const FieldRecord& field) const;
    void MySlotPlantingHandler(const FieldRecord& field) const;
    void MySlotUseItemHandler(const FieldRecord& field) const;
    void clearAtOnce(const Id& fieldId) const;
    std::optional<std::string> refusalOfTrap(const FieldRecord& field) const;

    struct Work {
        const SoundEffectInfo& sound;
        Lanholm::PlantEffect effect;
        float seconds;
    };
    void work(const FieldRecord& field, const BaseLanholmApiCmd& command, const Work& how,
              Done done = {}) const;

    const FieldRecord* findUnlocked(const Id& fieldId) const;
    bool hasField(common::FieldState state) const;
    void select(const FieldRecord& field) const;
    void endMode() const;
};

}
