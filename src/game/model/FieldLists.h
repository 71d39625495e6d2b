#pragma once
#include "common/rules/Farms.h" // passTime, used by ListProxy
#include "game/lib/LocalPushEntry.h"
#include "game/model/FieldCommands.h"
#include "game/model/ListProxy.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// The fields of the farm on screen. Only the server changes their states: the timer just tells when one is
// due.
class CurrentFieldListProxy : public ListProxy<CurrentFieldListProxy, FieldRecord, &FieldRecord::fieldId> {
public:
    static constexpr ListNotices NOTICES{"CurrentFieldListProxyMUpdate", "CurrentFieldListProxyMUpdateList",
                                         "CurrentFieldListProxyRemoveList"};
    // A crop is about to be drawn larger.
    static constexpr Notice<Id> GROW_STEP{"CurrentFieldListProxy/growStep"};
    // At every tick until the field's state has changed.
    static constexpr Notice<Id> STAGE_OVER{"CurrentFieldListProxy/stageOver"};

    explicit CurrentFieldListProxy(Game& game);

    Lanholm::PlantState getGrowStep(const FieldRecord& field) const; // how large the crop is drawn

    int getGoldSlotNum() const;
    const FieldRecord* getFieldByState(common::FieldState state) const; // the first
    // The first other field in the state of this one that no command is working on.
    const FieldRecord* getNextInSameState(const FieldRecord& field) const;
    // The field so many places after or before this one, round the ends of the list.
    const FieldRecord* getNeighbour(const Id& fieldId, int places) const;

    // Ahead of the server's answer; sends no notice.
    void setPosition(const Id& fieldId, Lanholm::TilePosition tile);

private:
    bool timePasses() const override;
    void tick();
};

// The player's own fields, whichever farm is on screen. Their states are predicted between the answers.
class OwnerFieldListProxy : public ListProxy<OwnerFieldListProxy, FieldRecord, &FieldRecord::fieldId> {
public:
    static constexpr ListNotices NOTICES{"OwnerFieldListProxyUpdate", "OwnerFieldListProxyUpdateList",
                                         "OwnerFieldListProxyRemoveList"};

    explicit OwnerFieldListProxy(Game& game);

    int getCashFieldCount() const;

    // When crops ripen, and when to warn that they will wither.
    struct Pushes {
        std::vector<LocalPushEntry> harvest, withered;
    };
    Pushes getPushList() const;

private:
    void currentFieldCheck();
};

}
