/*
 * Describes the server requests for decorations, each struct as an endpoint with its parameters.
 * DecoCmd supplies the player, farm and decoration ids that most of them share, and place() adds a
 * position to one further parameter. The commands for fetching a state, clearing a farm and
 * extending it derive from the base command directly, as they need another user or no single
 * decoration.
 */
#pragma once
#include "common/records/Deco.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/model/FarmOnScreen.h"

namespace game {

using common::DecoRecord;

// The prefix keeps a decoration and a field of the same number apart. Records that are being
// placed share one key, as they all have decoId -1.
inline std::string lockKey(const DecoRecord& deco) { return "deco_" + deco.decoId.text(); }

// Commands for the player's decorations and buildings. A record that is being placed has decoId -1.
struct DecoCmd : BaseLanholmApiCmd {
    // Sends the player as userId, not the record's owner. UpdateDecoCmd, which also serves other
    // farms, sends deco.userId instead.
    DecoCmd(const char* endpoint, const DecoRecord& deco, const char* progress,
            const std::vector<Parameter>& more = {})
        : BaseLanholmApiCmd(endpoint, {{"userId", PLAYER}, {"farmId", deco.farmId}, {"decoId", deco.decoId}},
                            more) {
        progressText = progress;
    }

protected:
    // Reads the position from the record, so the caller sets the new one there before building the
    // command.
    static std::vector<Parameter> place(const DecoRecord& deco, Parameter what) {
        return {std::move(what), {"x", deco.x}, {"y", deco.y}, {"direction", deco.direction}};
    }
};

// Shows no progress text. The decoration has no id of its own yet, so decoTypeId says what is
// bought.
struct BuyDecoCmd : DecoCmd {
    explicit BuyDecoCmd(const DecoRecord& deco)
        : DecoCmd("buyDeco.php", deco, nullptr, place(deco, {"decoTypeId", deco.decoTypeId})) {}
};
// The position goes along in both cases; inInventory, 1 or 0, tells which of the two is meant.
struct MoveDecoCmd : DecoCmd { // to the record's position, or into the inventory
    MoveDecoCmd(const DecoRecord& deco, bool inInventory)
        : DecoCmd("moveDeco.php", deco, inInventory ? "PROGRESS_TXT11" : "PROGRESS_TXT8",
                  place(deco, {"inInventory", inInventory ? 1 : 0})) {}
};
struct TakeDecoCmd : DecoCmd { // out of the inventory
    TakeDecoCmd(const DecoRecord& deco, int slotIndex)
        : DecoCmd("takeDeco.php", deco, "PROGRESS_TXT8", place(deco, {"slotIndex", slotIndex})) {}
};
// The type goes out as itemTypeId here, while BuyDecoCmd sends the same value as decoTypeId.
struct TakeDecoFromTempInvenCmd : DecoCmd {
    explicit TakeDecoFromTempInvenCmd(const DecoRecord& deco)
        : DecoCmd("takeDecoFromTempInven.php", deco, "PROGRESS_TXT8",
                  place(deco, {"itemTypeId", deco.decoTypeId})) {}
};
struct SellDecoCmd : DecoCmd {
    explicit SellDecoCmd(const DecoRecord& deco)
        : DecoCmd("sellDeco.php", deco, "PROGRESS_TXT13") {}
};
struct SkipDecoBuildCmd : DecoCmd { // paid in candies
    SkipDecoBuildCmd(const DecoRecord& deco, int candies)
        : DecoCmd("skipDecoBuild.php", deco, "PROGRESS_TXT6", {{"itemUseNum", candies}}) {}
};
struct TouchDecoCmd : DecoCmd { // for its treasure
    explicit TouchDecoCmd(const DecoRecord& deco)
        : DecoCmd("touchDeco.php", deco, "PROGRESS_TXT9") {}
};
// CurrentDecoListProxy runs it for buildings whose type has no construction time.
struct UpdateDecoCmd : BaseLanholmApiCmd { // fetches its current state, on any farm
    explicit UpdateDecoCmd(const DecoRecord& deco)
        : BaseLanholmApiCmd("getDeco.php",
                            {{"userId", deco.userId}, {"farmId", deco.farmId}, {"decoId", deco.decoId}}) {
        progressText = "PROGRESS_TXT8";
    }
};
struct AllInInventoryDecoCmd : BaseLanholmApiCmd { // "tile" or "exceptTile"
    AllInInventoryDecoCmd(const Id& farmId, const char* decoType)
        : BaseLanholmApiCmd("allInInventoryDeco.php",
                            {{"userId", PLAYER}, {"farmId", farmId}, {"decoType", decoType}}) {}
};
struct ExpandAreaCmd : BaseLanholmApiCmd { // to the next size
    explicit ExpandAreaCmd(const Id& farmId)
        : BaseLanholmApiCmd("extendFarm.php", {{"lang", LANGUAGE}, {"userId", PLAYER}, {"farmId", farmId}}) {
        // The hook is set to run ahead of the dispatch of the answer. The offered list is the one
        // FarmSocket knows as data type "farm".
        beforeDispatch = applyUpdatedFarms;
        offers = {"updatedFarms"};
    }
};

}
