#pragma once
#include "common/records/Field.h"
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

using common::FieldRecord;

inline std::string lockKey(const FieldRecord& field) { return "field_" + field.fieldId.text(); }

// Commands for fields.
struct FieldCmd : BaseLanholmApiCmd {
    FieldCmd(const char* endpoint, const FieldRecord& field, const char* progress,
             const std::vector<Parameter>& more = {})
        : BaseLanholmApiCmd(endpoint,
                            {{"userId", field.userId}, {"farmId", field.farmId}, {"fieldId", field.fieldId}},
                            more) {
        progressText = progress;
    }
};

struct PlantCropCmd : FieldCmd {
    PlantCropCmd(const FieldRecord& field, const Id& cropTypeId)
        : FieldCmd("plantCrop.php", field, "PROGRESS_TXT4", {{"cropTypeId", cropTypeId}}) {}
};
struct HarvestCropCmd : FieldCmd {
    explicit HarvestCropCmd(const FieldRecord& field)
        : FieldCmd("harvestCrop.php", field, "PROGRESS_TXT5", {{"actorUserId", PLAYER}}) {}
};
struct ClearCropCmd : FieldCmd {
    explicit ClearCropCmd(const FieldRecord& field)
        : FieldCmd("clearCrop.php", field, "PROGRESS_TXT12", {{"actorUserId", PLAYER}}) {}
};
struct UseMagicToEatCmd : FieldCmd { // ends the meal of the pet that eats there
    explicit UseMagicToEatCmd(const FieldRecord& field)
        : FieldCmd("useMagicToEat.php", field, "PROGRESS_TXT6") {}
};
struct UseFunctionalItemCmd : FieldCmd { // a trap against thieves
    UseFunctionalItemCmd(const FieldRecord& field, const Id& itemTypeId)
        : FieldCmd("useFunctionalItem.php", field, "PROGRESS_TXT17", {{"itemTypeId", itemTypeId}}) {}
};
struct UpdateSlotCmd : FieldCmd { // fetches its current state
    explicit UpdateSlotCmd(const FieldRecord& field)
        : FieldCmd("getField.php", field, "PROGRESS_TXT6") {}
};
struct CheckHelpFriendSlot : FieldCmd { // thanks the friend who revived its crop
    explicit CheckHelpFriendSlot(const FieldRecord& field)
        : FieldCmd("checkHelpFriendSlot.php", field, "PROGRESS_TXT15") {}
};
struct RecoverCropCmd : FieldCmd { // revives a friend's crop
    RecoverCropCmd(const FieldRecord& field, const std::string& playerName)
        : FieldCmd("helpFriendCrop.php", field, "PROGRESS_TXT7",
                   {{"recverId", field.userId},
                    {"senderId", PLAYER},
                    {"senderFarmId", -1},
                    {"name", playerName}}) {}
};

}
