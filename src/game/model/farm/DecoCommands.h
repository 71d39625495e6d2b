#pragma once
#include "common/records/Deco.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/model/farm/FarmOnScreen.h"

namespace game {

using common::DecoRecord;

inline std::string lockKey(const DecoRecord& deco) { return "deco_" + deco.decoId.text(); }

// Commands for the player's decorations and buildings. A decoration from the shop or the inventory has
// decoId -1 until it is placed.
struct DecoCmd : BaseLanholmApiCmd {
    DecoCmd(const char* endpoint, const DecoRecord& deco, const char* progress,
            const std::vector<Parameter>& more)
        : BaseLanholmApiCmd(endpoint, {{"lang", LANGUAGE}, {"userId", PLAYER}, {"farmId", deco.farmId}},
                            more) {
        progressText = progress;
    }
};

// A command that puts the decoration where its record says.
struct PlaceDecoCmd : DecoCmd {
    PlaceDecoCmd(const char* endpoint, const DecoRecord& deco, const char* progress,
                 std::vector<Parameter> what)
        : DecoCmd(endpoint, deco, progress, withPlace(std::move(what), deco)) {}

private:
    static std::vector<Parameter> withPlace(std::vector<Parameter> all, const DecoRecord& deco) {
        all.insert(all.end(), {{"x", deco.x}, {"y", deco.y}, {"direction", deco.direction}});
        return all;
    }
};

struct BuyDecoCmd : PlaceDecoCmd {
    explicit BuyDecoCmd(const DecoRecord& deco)
        : PlaceDecoCmd("buyDeco.php", deco, nullptr, {{"decoTypeId", deco.decoTypeId}, {"inInventory", 0}}) {}
};
struct MoveDecoCmd : PlaceDecoCmd { // to the record's position, or into the inventory
    MoveDecoCmd(const DecoRecord& deco, bool inInventory)
        : PlaceDecoCmd("moveDeco.php", deco, inInventory ? "PROGRESS_TXT11" : "PROGRESS_TXT8",
                       {{"decoId", deco.decoId}, {"inInventory", inInventory ? 1 : 0}}) {}
};
struct TakeDecoCmd : PlaceDecoCmd { // out of the inventory
    TakeDecoCmd(const DecoRecord& deco, int slotIndex)
        : PlaceDecoCmd("takeDeco.php", deco, "PROGRESS_TXT8", {{"slotIndex", slotIndex}}) {
        appliesAtOnce = true;
    }
};
struct TakeDecoFromTempInvenCmd : PlaceDecoCmd {
    explicit TakeDecoFromTempInvenCmd(const DecoRecord& deco)
        : PlaceDecoCmd("takeDecoFromTempInven.php", deco, "PROGRESS_TXT8",
                       {{"itemTypeId", deco.decoTypeId}}) {
        appliesAtOnce = true;
    }
};
struct SellDecoCmd : DecoCmd {
    explicit SellDecoCmd(const DecoRecord& deco)
        : DecoCmd("sellDeco.php", deco, "PROGRESS_TXT13", {{"decoId", deco.decoId}}) {}
};
struct SkipDecoBuildCmd : BaseLanholmApiCmd { // paid in candies
    SkipDecoBuildCmd(const DecoRecord& deco, int candies)
        : BaseLanholmApiCmd("skipDecoBuild.php", {{"userId", PLAYER},
                                                  {"farmId", deco.farmId},
                                                  {"decoId", deco.decoId},
                                                  {"itemUseNum", candies}}) {
        progressText = "PROGRESS_TXT6";
    }
};
struct TouchDecoCmd : DecoCmd { // takes the treasure that a decoration hides
    explicit TouchDecoCmd(const DecoRecord& deco)
        : DecoCmd("touchDeco.php", deco, "PROGRESS_TXT9", {{"decoId", deco.decoId}}) {}
};
// Fetches its current state, on any farm. This also finishes a building of the player's whose time is over.
struct UpdateDecoCmd : BaseLanholmApiCmd {
    explicit UpdateDecoCmd(const DecoRecord& deco)
        : BaseLanholmApiCmd("getDeco.php",
                            {{"userId", deco.userId}, {"farmId", deco.farmId}, {"decoId", deco.decoId}}) {
        progressText = "PROGRESS_TXT8";
        appliesAtOnce = true;
    }
};
struct AllInInventoryDecoCmd : BaseLanholmApiCmd { // all tiles ("tile") or all else ("exceptTile")
    AllInInventoryDecoCmd(const Id& farmId, const char* decoType)
        : BaseLanholmApiCmd(
              "allInInventoryDeco.php",
              {{"lang", LANGUAGE}, {"userId", PLAYER}, {"farmId", farmId}, {"decoType", decoType}}) {}
};
struct ExpandAreaCmd : BaseLanholmApiCmd { // the farm grows to the next size
    explicit ExpandAreaCmd(const Id& farmId)
        : BaseLanholmApiCmd("extendFarm.php", {{"lang", LANGUAGE}, {"userId", PLAYER}, {"farmId", farmId}}) {
        beforeDispatch = applyUpdatedFarms;
    }
};

}
