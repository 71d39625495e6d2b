#pragma once
#include "common/rules/Farms.h" // passTime, used by ListProxy
#include "game/lib/LocalPushEntry.h"
#include "game/model/FieldCommands.h"
#include "game/model/ListProxy.h"
#include "game/model/RetryBackoff.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// The fields of the farm on screen. A field is fetched from the server when its state is due to change.
class CurrentFieldListProxy : public ListProxy<CurrentFieldListProxy, FieldRecord, &FieldRecord::fieldId> {
public:
    explicit CurrentFieldListProxy(Game& game);

    // The crop's visible growth stage.
    Lanholm::PlantState getGrowStep(const FieldRecord& field) const;

private:
    bool timePasses() const override;
    void tick();
    bool isStageOver(const FieldRecord& field) const;
    void refresh(const FieldRecord& field);

    RetryBackoff<Id> backoff_;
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
