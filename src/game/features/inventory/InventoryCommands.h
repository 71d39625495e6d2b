#pragma once
#include "common/records/Item.h"
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

// For a functional item, `slotIndex` is its item type.
struct SellItemFromInventoryCmd : BaseLanholmApiCmd {
    SellItemFromInventoryCmd(common::InvenType invenType, const Id& slotIndex, int num)
        : BaseLanholmApiCmd("sellItemFromInventory.php", {{"lang", LANGUAGE},
                                                          {"userId", PLAYER},
                                                          {"invenType", nameOf(invenType)},
                                                          {"slotIndex", slotIndex},
                                                          {"num", num}}) {}
};

struct SellDecoFromTempInvenCmd : BaseLanholmApiCmd {
    SellDecoFromTempInvenCmd(const Id& decoTypeId, int num)
        : BaseLanholmApiCmd(
              "sellDecoFromTempInven.php",
              {{"lang", LANGUAGE}, {"userId", PLAYER}, {"itemTypeId", decoTypeId}, {"num", num}}) {}
};

// Sells whole stacks, listed by slot index or, in the temporary inventory, by decoration type.
struct SelectSellInventoryCmd : BaseLanholmApiCmd {
    SelectSellInventoryCmd(common::InvenType invenType, const std::vector<Id>& invenSlotList)
        : BaseLanholmApiCmd(
              "selectSellInventory.php",
              {{"userId", PLAYER}, {"invenType", nameOf(invenType)}, {"invenSlotList", invenSlotList}}) {}
};

struct MergeInventoryCmd : BaseLanholmApiCmd {
    explicit MergeInventoryCmd(common::InvenType invenType)
        : BaseLanholmApiCmd("mergeInventory.php", {{"userId", PLAYER}, {"invenType", nameOf(invenType)}}) {}
};

// The time of the temporary inventory is over: the server empties it, or says how long it has left.
struct GetRecmTempInvenListCmd : BaseLanholmApiCmd {
    explicit GetRecmTempInvenListCmd(const Id& farmId)
        : BaseLanholmApiCmd("getRecmTempInvenList.php", {{"userId", PLAYER}, {"farmId", farmId}}) {}
};

}
