// What stands on farms, and what their owners do with it.
#include "server/farms/Decorations.h"
#include "server/farms/Farm.h"
#include "server/farms/Fields.h"

namespace server {
namespace {

using namespace common;

// Settles the farm before reading it, so that the lists show crops and meals as they stand now and
// not as they were last stored.
void addFieldsAndDecos(Call& call, const Id& owner) {
    settleFarm(call, owner);
    call.answer.set("updatedFields", call.storage.all<FieldRecord>(owner));
    auto decos = call.storage.all<DecoRecord>(owner);
    // Decorations in the inventory belong to the owner but don't stand on the farm, so they are
    // left out.
    std::erase_if(decos, [](const DecoRecord& deco) { return deco.inInventory; });
    call.answer.set("updatedDecos", decos);
}

constexpr Endpoint ENDPOINTS[] = {
    {"getField.php", getField, ""},
    {"buyField.php", buyField},
    {"moveField.php", moveField},
    {"sellField.php", sellField},
    {"plantCrop.php", plantCrop},
    {"harvestCrop.php", harvestCrop, "actorUserId"},
    {"clearCrop.php", clearCrop, "actorUserId"},
    {"useMagicToCrop.php", useMagicToCrop, "actorUserId"},
    {"getDeco.php", getDeco, ""},
    {"buyDeco.php", buyDeco},
    {"moveDeco.php", moveDeco},
    {"sellDeco.php", sellDeco},
    {"skipDecoBuild.php", skipDecoBuild},
    {"touchDeco.php", touchDeco},
    {"extendFarm.php", extendFarm},
};

}

// A const at namespace scope is visible in its own file alone; this declaration is what lets other
// files link to it.
extern const Feature FARMS;
// The lambda fixes the owner to the player; the last slot takes the owner from its caller.
const Feature FARMS{ENDPOINTS, [](Call& call) { addFieldsAndDecos(call, call.player); }, addFieldsAndDecos};

}
