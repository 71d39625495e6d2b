#pragma once
#include "common/Record.h"

namespace common {

// Items that the rules know by their id. Money and experience are items too.
namespace ItemType {
inline constexpr int MAGIC = 1, HEAL = 2, JJUJJU_CASH = 3, JJUJJU_MONEY = 4, HEART = 5;
inline constexpr int MONEY = 6, EXP = 7, CASH = 8;
inline constexpr int GOTCHATICKET = 10, BILL = 12, BATTLETICKET = 13;
}

// How many of an item a player holds.
struct ItemRecord {
    Id itemTypeId;
    std::int64_t num = 0, lastAddedNum = 0; // the total, and the gain of the last change

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::itemTypeId>("itemTypeId"),
        member<&R::num>("num"),
        member<&R::lastAddedNum>("lastAddedNum"),
    };
};

// The parts of the inventory. Only items and decorations lie in slots.
enum class InvenType { UNKNOWN, DECO, ITEM, FUNCTIONAL, TEMP_INVEN };
inline constexpr std::string_view INVEN_TYPE_NAMES[] = {"", "deco", "item", "functional", "tempInven"};
constexpr std::span<const std::string_view> namesOf(InvenType) { return INVEN_TYPE_NAMES; }

// A stack in a slot of the inventory.
struct InventoryRecord {
    InvenType invenType = InvenType::UNKNOWN;
    int slotIndex = -1; // from 1
    Id itemTypeId;      // a decoration type among the decorations
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::invenType>("invenType"),
        member<&R::slotIndex>("slotIndex"),
        member<&R::itemTypeId>("itemTypeId"),
        member<&R::num>("num"),
    };
};

// Decorations that found no slot.
struct TempInventoryRecord {
    Id itemTypeId;
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::itemTypeId>("itemTypeId"),
        member<&R::num>("num"),
    };
};

}
