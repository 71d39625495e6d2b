/*
 * Fills one row of the diary from a pet record by writing into the named parts of the layout.
 * Captions and state texts come in the player's language, the breed is looked up by type, and
 * locationOf words the place where the pet is.
 */
#include "game/features/diary/PetRow.h"

#include "common/records/types/Pet.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/TimeTexts.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/pets/PetRules.h"
#include "game/ui/PetDisplay.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/layout/Layout.h"

namespace game {

namespace {

std::string locationOf(Game& game, const PetRecord& pet) {
    const auto& texts = game.use<LocalizeManager>();
    // The stock is tested first, so a stocked pet counts as being at home whatever user its record
    // names. Only a pet that is away needs a host, and a host who is not in the friend list gives
    // \" MIA\".
    if (pet.inInventory || !isAway(pet)) return texts.getString("TXT_MY_FARM");
    const FriendInfo* host = game.use<FriendInfoListProxy>().getFriendInfoByUserId(pet.currentUserId);
    return host ? host->name + " " + texts.getString("TXT_FARM") : " MIA";
}

}

void fillPetRow(Game& game, Layout& row, const PetRecord& pet) {
    const common::PetType* type = game.use<EnvironmentData>().typeOf(pet);
    // Joins the translated caption, a colon and the value, with no space between them.
    const auto setLine = [&](const char* label, const char* caption, const std::string& value) {
        row.setText(label, game.use<LocalizeManager>().getString(caption) + ":" + value);
    };
    row.setText("FW_diary_sheepSlot_name", pet.name);
    // An unknown breed leaves this value blank, and the rest of the row is still filled.
    setLine("FW_diary_sheepSlot_species", "TXT_SPECIES", type ? type->name : "");
    setLine("FW_diary_sheepSlot_status", "TXT_STATUS",
            getPetStateText(game, pet.state, game.use<PetRules>().isHungry(pet)));
    setLine("FW_diary_sheepSlot_birth", "TXT_BIRTHDAY", TimeTexts::getTimeFormatWithTimeString(pet.buyAt));
    setLine("FW_diary_sheepSlot_location", "TXT_LOCATION", locationOf(game, pet));
    row.setText("FW_diary_sheepLevel", "");
    row.setVisible("FW_diary_sheepSticker", pet.applySticker);
    showStarGauge(row, "FW_diary_petQuality", pet, type);
    attachThumbnail(game, row.at("FW_diary_sheepSlot_thumb"), pet, 0.9f);
}

}
