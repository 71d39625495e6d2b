#pragma once
#include "server/Answer.h"
#include "server/Storage.h"

namespace server {

// What a player owns in items and the slots it lies in, with all that one request changes of it.
class Belongings {
public:
    Belongings(Storage& storage, const common::StaticData& data)
        : storage_(storage)
        , data_(data) {}

    void open(const Id& player) { player_ = player; }

    std::int64_t num(const Id& itemTypeId) const;
    // Never fails for want of room: what finds no slot gets one past those that the player owns.
    void add(const Id& itemTypeId, int num);
    // Refuses in the words for what is missing.
    void take(const Id& itemTypeId, int num);

    void add(const std::vector<common::DropRow>& drops);
    void pay(const std::vector<common::PriceRow>& price);
    void earn(const std::vector<common::PriceRow>& price);

    // Tells the game of every change.
    void addChangesTo(Answer& answer) const;

private:
    void change(const Id& itemTypeId, int difference);
    void fillSlots(const Id& itemTypeId, int capacity, int num);
    void emptySlots(const Id& itemTypeId, int num);
    std::vector<common::InventoryRecord> slots() const;
    void keep(const common::InventoryRecord& slot);

    Storage& storage_;
    const common::StaticData& data_;
    Id player_;
    std::vector<common::ItemRecord> changedItems_;
    std::map<int, common::InventoryRecord> changedSlots_; // an empty one was given up
};

}
