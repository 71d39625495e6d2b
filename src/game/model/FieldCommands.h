/*
 * Describes the server requests for fields, each struct as an endpoint with its parameters and
 * progress text. FieldCmd supplies the ids of the owner, the farm and the field. As the owner can
 * be somebody else, commands such as HarvestCropCmd and RecoverCropCmd name the player separately,
 * as actorUserId or senderId.
 */
#pragma once
#include "common/records/Field.h"
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

using common::FieldRecord;

// CurrentFieldListProxy locks a field under this key while it fetches it and skips fields whose
// key is locked, so the same field isn't requested twice at once.
inline std::string lockKey(const FieldRecord& field) { return "field_" + field.fieldId.text(); }

// Commands for fields.
struct FieldCmd : BaseLanholmApiCmd {
    // Here userId is the owner from the record, unlike in DecoCmd, which sends the player.
    FieldCmd(const char* endpoint, const FieldRecord& field, const char* progress,
             const std::vector<Parameter>& more = {})
        : BaseLanholmApiCmd(endpoint,
                            {{"userId", field.userId}, {"farmId", field.farmId}, {"fieldId", field.fieldId}},
                            more) {
        progressText = progress;
    }
};

// Type and position are read from the record, so both must be set before the command is built.
struct BuyFieldCmd : FieldCmd { // at the record's position
    explicit BuyFieldCmd(const FieldRecord& field)
        : FieldCmd("buyField.php", field, "PROGRESS_TXT8",
                   {{"fieldTypeId", field.fieldTypeId}, {"x", field.x}, {"y", field.y}}) {}
};
// The crop is passed separately, so the record needn't hold it yet.
struct PlantCropCmd : FieldCmd {
    PlantCropCmd(const FieldRecord& field, const Id& cropTypeId)
        : FieldCmd("plantCrop.php", field, "PROGRESS_TXT4", {{"cropTypeId", cropTypeId}}) {}
};
// userId says whose field it is, actorUserId who harvests it.
struct HarvestCropCmd : FieldCmd {
    explicit HarvestCropCmd(const FieldRecord& field)
        : FieldCmd("harvestCrop.php", field, "PROGRESS_TXT5", {{"actorUserId", PLAYER}}) {}
};
struct ClearCropCmd : FieldCmd {
    explicit ClearCropCmd(const FieldRecord& field)
        : FieldCmd("clearCrop.php", field, "PROGRESS_TXT12", {{"actorUserId", PLAYER}}) {}
};
// Both uses share the endpoint and parameters. The state only selects the progress text:
// PROGRESS_TXT6 for GROW, PROGRESS_TXT7 for any other.
struct UseMagicToCropCmd : FieldCmd { // ripens what grows, revives what has withered
    explicit UseMagicToCropCmd(const FieldRecord& field)
        : FieldCmd("useMagicToCrop.php", field,
                   field.state == common::FieldState::GROW ? "PROGRESS_TXT6" : "PROGRESS_TXT7",
                   {{"actorUserId", PLAYER}}) {}
};
// Names no pet: the field alone identifies the meal.
struct UseMagicToEatCmd : FieldCmd { // ends the meal of the pet that eats there
    explicit UseMagicToEatCmd(const FieldRecord& field)
        : FieldCmd("useMagicToEat.php", field, "PROGRESS_TXT6") {}
};
struct UseFunctionalItemCmd : FieldCmd { // a trap against thieves
    UseFunctionalItemCmd(const FieldRecord& field, const Id& itemTypeId)
        : FieldCmd("useFunctionalItem.php", field, "PROGRESS_TXT17", {{"itemTypeId", itemTypeId}}) {}
};
// The record must already hold the new position, as no other is passed.
struct MoveSlotCmd : FieldCmd { // to the record's position
    explicit MoveSlotCmd(const FieldRecord& field)
        : FieldCmd("moveField.php", field, "PROGRESS_TXT8", {{"x", field.x}, {"y", field.y}}) {}
};
struct RemoveSlotCmd : FieldCmd { // sells it
    explicit RemoveSlotCmd(const FieldRecord& field)
        : FieldCmd("sellField.php", field, "PROGRESS_TXT13") {}
};
// CurrentFieldListProxy runs it when a stage has run out, to learn what the field has become.
struct UpdateSlotCmd : FieldCmd { // fetches its current state
    explicit UpdateSlotCmd(const FieldRecord& field)
        : FieldCmd("getField.php", field, "PROGRESS_TXT6") {}
};
// The owner goes out twice, as userId from FieldCmd and as recverId, and the player as senderId
// with the given name.
struct RecoverCropCmd : FieldCmd { // revives a friend's crop
    RecoverCropCmd(const FieldRecord& field, const std::string& playerName)
        : FieldCmd("helpFriendCrop.php", field, "PROGRESS_TXT7",
                   {{"recverId", field.userId},
                    {"senderId", PLAYER},
                    {"senderFarmId", -1},
                    {"name", playerName}}) {}
};

}
