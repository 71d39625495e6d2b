#pragma once
#include "common/rules/Farms.h" // passTime, used by ListProxy
#include "game/lib/LocalPushEntry.h"
#include "game/model/ListProxy.h"
#include "game/model/farm/FieldCommands.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// The fields of the farm on screen. Except on NPC farms, only the server changes their states: the timer just
// tells when one is due.
class CurrentFieldListProxy : public ListProxy<CurrentFieldListProxy, FieldRecord, &FieldRecord::fieldId> {
public:
    static constexpr ListNotices NOTICES{"CurrentFieldListProxyMUpdate", "CurrentFieldListProxyMUpdateList",
                                         "CurrentFieldListProxyRemoveList"};
    // A crop is about to be drawn larger.
    static constexpr Notice<Id> GROW_STEP{"CurrentFieldListProxy/growStep"};
    // The time of a field's state is over. Sent at every tick until the state has changed.
    static constexpr Notice<Id> STAGE_OVER{"CurrentFieldListProxy/stageOver"};

    explicit CurrentFieldListProxy(Game& game);

    Lanholm::PlantState getGrowStep(const FieldRecord& field) const;   // how large the crop is drawn
    Lanholm::PlantState getFieldState(const FieldRecord& field) const; // how the field is drawn

    using FieldState = common::FieldState;
    const FieldRecord* getField(const Id& fieldId) const { return find(fieldId); }
    const FieldRecord* getFieldByState(FieldState state) const; // the first such field
    std::vector<FieldRecord> getFieldListByState(FieldState state) const;
    std::vector<FieldRecord> getReadySlotList() const { return getFieldListByState(FieldState::READY); }
    int getGoldSlotNum() const;
    int getReadySlotNum() const { return countIn(FieldState::READY); }
    int getBearedSlotNum() const { return countIn(FieldState::BEARED); }
    int getDoneSlotNum() const { return countIn(FieldState::DONE); }
    int getWitheredSlotNum() const { return countIn(FieldState::WITHERED); }

    // Places in the list count from 1.
    enum class SlotCommand { MAGIC, HARVEST, SKIP_GROW, CLEAN };
    int getSlotListIndex(const Id& fieldId) const; // 1 for a field that isn't here
    // The first other field that suits the command and isn't being worked on; -1 when there is none.
    int getSlotListIndexByCmd(const FieldRecord& field, SlotCommand command) const;
    const FieldRecord* at(int place) const; // null outside the list
    // The field so many places after or before this one, round the ends of the list.
    const FieldRecord* getNeighbour(const Id& fieldId, int places) const;

    // Changes the record without waiting for the server, and without a notice.
    void setPosition(const Id& fieldId, Lanholm::TilePosition tile);

private:
    bool timePasses() const override;
    void tick();
    int countIn(FieldState state) const;
};

// The player's own fields, whichever farm is on screen. Their states are predicted between the answers.
class OwnerFieldListProxy : public ListProxy<OwnerFieldListProxy, FieldRecord, &FieldRecord::fieldId> {
public:
    static constexpr ListNotices NOTICES{"OwnerFieldListProxyUpdate", "OwnerFieldListProxyUpdateList",
                                         "OwnerFieldListProxyRemoveList"};

    explicit OwnerFieldListProxy(Game& game);

    int getSlotNum() const { return static_cast<int>(getListN()); }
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
