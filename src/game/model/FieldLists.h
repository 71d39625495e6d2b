#pragma once
#include "common/rules/Farms.h" // passTime, by which the list lets time pass
#include "game/lib/LocalPushEntry.h"
#include "game/model/FieldCommands.h"
#include "game/model/ListProxy.h"
#include "game/model/Patience.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// The fields of the farm on screen. What ripens, withers or is eaten up is asked for when its time is over.
class CurrentFieldListProxy : public ListProxy<CurrentFieldListProxy, FieldRecord, &FieldRecord::fieldId> {
public:
    explicit CurrentFieldListProxy(Game& game);

    // How high the crop stands.
    Lanholm::PlantState getGrowStep(const FieldRecord& field) const;

private:
    bool timePasses() const override;
    void beat();
    bool isStageOver(const FieldRecord& field) const;
    void refresh(const FieldRecord& field);

    Patience<Id> patience_;
};

// The player's own fields, whichever farm is on screen.
class OwnerFieldListProxy : public ListProxy<OwnerFieldListProxy, FieldRecord, &FieldRecord::fieldId> {
public:
    explicit OwnerFieldListProxy(Game& game);

    // When crops ripen, and when to warn that they will wither.
    struct Pushes {
        std::vector<LocalPushEntry> harvest, withered;
    };
    Pushes getPushList();
};

}
