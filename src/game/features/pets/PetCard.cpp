/*
 * Fills the info card of a pet from its record. For the player's own pet this takes two steps:
 * growthOf turns the record into numbers, then statusOf, or statusAway on another farm, picks the
 * one thing to say as a Status. The show methods and setPetWishIconAndBtn write these into the
 * layout without judging the pet again. Growth and Status are made anew for each update, while
 * portrait_ remembers what the portrait shows. A pet of unknown type leaves the card as it was.
 */
#include "game/features/pets/PetCard.h"

#include "common/records/types/Pet.h"
#include "common/rules/Pets.h"
#include "common/rules/Prices.h"
#include "game/lib/Game.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/percentText.h"
#include "game/model/EnvironmentData.h"
#include "game/model/TimeTexts.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/pets/PetRules.h"
#include "game/ui/PetDisplay.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/itemPicture.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::PetState;
using common::PetType;

namespace {

// The feed panel isn't hidden but moved aside: showStatus sets its x to one of these two and keeps
// its y.
constexpr float FEED_PANEL_SHOWN = 423, FEED_PANEL_AWAY = 1500; // x
constexpr engine::Color PLAIN{3, 35, 18}, EATING{50, 49, 44}, ILL{113, 59, 198};

constexpr const char *MEDICINE = "item/item2__50p.png", *BRUSH = "item/item1002.png",
                     *SHEARS = "item/item1001.png", *HAND = "item/item1003.png",
                     *THANKS = "item/item5__50p.png", *MILK = "item/item3__50p.png";

enum class Mark { NONE, COMPLETE, STALLED }; // over the gauge

// 30 of 120 gives 0.25. The lower bound of 1 prevents a division by zero, so 5 of 0 gives 1 and 0
// of 0 gives 0; values beyond the whole stop at 1.
double ratioOf(int part, int whole) { return std::clamp(part / double(std::max(whole, 1)), 0.0, 1.0); }

}

// What the gauge measures: a lamb's growth, a sheep's wool, or the meal that it is eating.
struct PetCard::Growth {
    double ratio = 0;
    // isGrowing and isReadyToCut can both be true: the wool is full while the last meal is still
    // being digested.
    bool isBaby = false, isGrowing = false, isReadyToCut = false;
    // woolNeeded stays 0 for a lamb, and mealLeft stays 0 unless the pet is eating in a field that
    // is found.
    int woolNeeded = 0, mealLeft = 0; // seconds
};

// The most urgent thing to say about the pet.
struct PetCard::Status {
    const char* line; // the key of the status line; null leaves it as it is
    const char* face; // null for none
    std::string detail;
    std::string tool = ""; // on the wish button, which without one is disabled or brings the pet home
    Mark mark = Mark::NONE;
    engine::Color color = PLAIN;
    // offersFood brings in the feed panel, offersPassEat shows the button for the current meal,
    // and offersReturn enables the wish button without a tool.
    bool offersFood = false, offersPassEat = false, offersReturn = false;
};

PetCard::PetCard(Game& game)
    : Layout(game, "PetStateInfoPopupUI")
    , game_(game) {
    setState(POPUP_STATE_OwnerPetInfo);
    at("touchedLayerForBackground").setHandleMoveEvent(false); // a drag pans the farm
}

void PetCard::updateOwnerPetUI(const PetRecord& pet) {
    const PetType* type = game_.use<EnvironmentData>().typeOf(pet);
    if (!type) return;
    const Growth growth = growthOf(pet, *type);
    const Status status = isAway() ? statusAway(pet, growth) : statusOf(pet, growth);
    showNameAndStars(pet, *type);
    showPortrait(pet);
    at<Lanholm::PimObject>("fw_QVN_pet_progress_pim").gotoRatio(static_cast<float>(growth.ratio));
    showStatus(status);
    setPetWishIconAndBtn(status, growth);
}

void PetCard::updateFriendPetUI(const PetRecord& pet) {
    if (!game_.use<EnvironmentData>().typeOf(pet)) return;
    const bool eats = pet.state == PetState::EAT;
    // Counts only during a meal. Then the disabled button replaces the active one; a pet that
    // isn't eating can be sent home whatever its stealState says.
    const bool isAllowed = eats && pet.stealState == common::PetStealState::ALLOWED;
    setText("fw_QVN_pet_name_txt", pet.name);
    setVisible("fw_QVN_friendPet_btn_kick", eats);
    setVisible("fw_QVN_friendPet_btn_return", !eats);
    setText("fw_QVN_friendPet_btn_txt",
            game_.use<LocalizeManager>().getString(eats ? "USER_PET_KICK_TXT" : "USER_PET_RETURN_TXT"));
    setVisible("fw_QVN_friend_pet_btn", !isAllowed);
    setVisible("fw_QVN_friend_pet_btn_disable", isAllowed);
}

void PetCard::showQualityUp(const PetRecord& pet) {
    const PetType* type = game_.use<EnvironmentData>().typeOf(pet);
    if (!type) return;
    showNameAndStars(pet, *type);
    showPortrait(pet);
    // The members left out keep their defaults, so there is no mark over the gauge and the feed
    // panel moves away.
    showStatus({"PET_STATUS_WELL", "normal", game_.use<LocalizeManager>().getString("PET_QUALITY_UP_TXT")});
    for (const char* id : {"fw_QVN_pet_do_disable_btn", "fw_QVN_pet_progress_pim", "links"})
        setVisible(id, false);
}

// --- What to say

PetCard::Growth PetCard::growthOf(const PetRecord& pet, const PetType& type) const {
    // A lamb has no wool to measure, so the wool fields keep their defaults, and isGrowing stays
    // false although the lamb itself grows.
    if (common::isBaby(pet, type))
        return {.ratio = ratioOf(pet.growPoint, type.maxGrowPoint), .isBaby = true};
    const auto& data = game_.use<EnvironmentData>();
    const int needed = common::woolOf(pet, type, data).growingTime, grown = common::grownWool(pet);
    const int digesting = pet.lastAddedWoolGrowingTime;
    // An idle sheep digests as long as its last meal is worth more seconds of wool than have
    // passed since: with 600 against 200 it has 400 seconds to go.
    const bool isIdle = pet.state == PetState::IDLE, isDigesting = isIdle && digesting > pet.passFeedComplete;
    // During digestion the gauge follows the wool grown up to now, otherwise the total stored in
    // the record. Only an idle sheep can be ready for shearing, even if its wool is long enough.
    Growth growth{.ratio = ratioOf(isDigesting ? grown : pet.woolGrowingTime, needed),
                  .isGrowing = isDigesting || (digesting >= pet.passFeedComplete && grown < needed),
                  .isReadyToCut = isIdle && grown >= needed,
                  .woolNeeded = needed};
    if (pet.state != PetState::EAT) return growth;
    const FieldRecord* field = game_.use<CurrentFieldListProxy>().find(pet.currentFieldId);
    // Without the field or a duration for its state, the gauge goes on showing the wool and
    // mealLeft stays 0.
    if (const auto duration = field ? stateDuration(*field, data) : std::nullopt) { // longer in a honey trap
        // After 90 of 300 seconds the gauge stands at 0.3 and 210 seconds are left; a meal that
        // has run over its time has 0 left, not a negative number.
        growth.ratio = ratioOf(pet.passFeedStart, *duration);
        growth.mealLeft = std::max(*duration - pet.passFeedStart, 0);
    }
    return growth;
}

// The first match wins, so the order of the tests is the order of urgency: a meal, crowding,
// illness, a friend's help, the wishes for touch, washing and food, and last the wool. A new case
// must be placed by its rank.
PetCard::Status PetCard::statusOf(const PetRecord& pet, const Growth& growth) const {
    const auto& texts = game_.use<LocalizeManager>();
    const auto& rules = game_.use<PetRules>();
    const std::string percent = percentText(growth.ratio);
    if (pet.state == PetState::EAT)
        return {.line = "PET_STATUS_EAT",
                .face = PetRules::eatsFavourite(pet) ? "likefood" : "unlikefood",
                .detail = mealText(growth),
                .color = EATING,
                .offersPassEat = true};
    if (game_.use<HappyPointCalculator>().isOverPopulation())
        return {"PET_STATE_ANGRY", "angry", texts.getString("OVER_POPULATION_WARNNING2"), "", Mark::STALLED};
    if (PetRules::needsHealing(pet))
        return {"PET_STATUS_ILL", "sick",        percent + "\n" + texts.getString("PET_STATUS_ILL"),
                MEDICINE,         Mark::STALLED, ILL};
    if (pet.helpFriendUserId != -1) return {"PET_STATUS_HELP", "normal", "", THANKS};
    if (rules.isAngry(pet)) return {"PET_WISH_TOUCH", "normal", percent, HAND};
    if (rules.isDirty(pet)) return {"PET_STATUS_DIRTY", "normal", percent, BRUSH};
    if (rules.isHungry(pet)) return hungryStatus(pet, growth);
    // A lamb without any wish ends here, as its isGrowing is false. A grown sheep passes null and
    // so keeps its previous status line.
    if (!growth.isGrowing) return {growth.isBaby ? "PET_STATUS_WELL" : nullptr, "normal", percent};
    if (growth.isReadyToCut) return {"PET_STATUS_WELL", "extract", readyText(growth), SHEARS, Mark::COMPLETE};
    return {"PET_STATUS_WELL", "normal", growingText(pet, growth)};
}

// On another farm it can only finish its meal and be brought home.
PetCard::Status PetCard::statusAway(const PetRecord& pet, const Growth& growth) const {
    if (pet.state == PetState::EAT)
        return {.line = nullptr,
                .face = "unlikefood",
                .detail = game_.use<LocalizeManager>().getString("PET_STATUS_EAT") + "\n" + mealText(growth),
                .color = EATING};
    // Starts with the bare percentage, which is replaced below if wool is growing. offersReturn
    // makes the wish button bring the pet home.
    Status status{
        .line = nullptr, .face = nullptr, .detail = percentText(growth.ratio), .offersReturn = true};
    if (growth.isGrowing) status.detail = growth.isReadyToCut ? readyText(growth) : growingText(pet, growth);
    return status;
}

PetCard::Status PetCard::hungryStatus(const PetRecord& pet, const Growth& growth) const {
    Status status{"PET_STATUS_HUNGRY", "hungry", game_.use<LocalizeManager>().getString("PET_WISH_EAT"),
                  growth.isBaby ? MILK : itemPicture(pet.wishItem)};
    // Ripe wool takes over the face, the text and the button, but the status line still says
    // hungry. The assignment replaces the whole Status, so offersFood has to be set after it.
    if (growth.isReadyToCut)
        status = {"PET_STATUS_HUNGRY", "extract", readyText(growth), SHEARS, Mark::COMPLETE};
    status.offersFood = !growth.isBaby;
    return status;
}

std::string PetCard::mealText(const Growth& growth) const {
    return game_.use<LocalizeManager>().getString("PET_STATUS_REMAIN_TIME",
                                                  game_.use<TimeTexts>().getTimeFormatBySec(growth.mealLeft));
}

// How long its wool must still grow, once one more meal like the last would be enough for that; else the time
// until it gets hungry again.
std::string PetCard::growingText(const PetRecord& pet, const Growth& growth) const {
    const auto& texts = game_.use<LocalizeManager>();
    const auto& times = game_.use<TimeTexts>();
    // With 1000 seconds needed and a last meal worth 300, a total of 750 is enough, as 700 is the
    // limit, and the time to full wool is shown. A total of 600 falls short, so the rest of the
    // digestion is shown with the percentage.
    if (pet.woolGrowingTime >= growth.woolNeeded - pet.lastAddedWoolGrowingTime)
        return texts.getString("PET_STATUS_GROWING_WOOL3",
                               times.getTimeFormatBySec(growth.woolNeeded - common::grownWool(pet)));
    return texts.getString("PET_STATUS_GROWING_WOOL4",
                           times.getTimeFormatBySec(pet.lastAddedWoolGrowingTime - pet.passFeedComplete),
                           percentText(growth.ratio));
}

std::string PetCard::readyText(const Growth& growth) const {
    return percentText(growth.ratio) + "\n" +
           game_.use<LocalizeManager>().getString("PET_STATUS_HARVEST_READY");
}

// --- Showing it

void PetCard::showNameAndStars(const PetRecord& pet, const PetType& type) {
    constexpr float GAP = 4, STAR = 20, BUTTON = 280; // the stars end before the button
    // The furthest x at which the stars may begin: for rareness 3 it is 280 - 60 = 220. A name
    // that starts at 40 then gets a box 180 wide.
    const float lastPlace = BUTTON - STAR * static_cast<float>(type.rareness);
    auto& name = at<engine::Label>("fw_QVN_pet_name_txt");
    name.setBox({lastPlace - name.position().x, name.size().height}); // a long one is written smaller
    setText("fw_QVN_pet_name_txt", pet.name);
    showStarGauge(*this, "fw_QVN_pet_quality_pim", pet, &type);
    engine::Node& stars = at("stars");
    // Measured after the text is set. A name at 40 with 100 of text puts the stars at 144, right
    // behind it; a longer one can't push them past lastPlace. The node itself is placed half a
    // star further.
    const float place = std::min(name.position().x + name.textSize().width + GAP, lastPlace);
    stars.setPosition({place + STAR / 2, stars.position().y});
}

// The portrait stays the same node while it shows the same sheep at the same age.
void PetCard::showPortrait(const PetRecord& pet) {
    const auto portrait = getComponent("portrait");
    if (!portrait) return;
    const Portrait wanted{makePetId(pet), pet.petTypeId, game_.use<PetRules>().getPetGrowState(pet)};
    // The thumbnail is looked for as well, because a matching portrait_ is of no use if the node
    // is empty.
    if (portrait->findTagged(TAG_SLOT_THUMBNAIL) && portrait_ == wanted) return;
    attachThumbnail(game_, *portrait, pet);
    portrait_ = wanted;
}

void PetCard::showStatus(const Status& status) {
    if (status.line) setText("fw_QVN_pet_state_txt", game_.use<LocalizeManager>().getString(status.line));
    setVisible("fw_QVN_pet_normal_icon", status.face != nullptr);
    if (status.face)
        setImage("fw_QVN_pet_normal_icon", std::string("UI/lamb_info/icon_") + status.face + ".png");
    setText("fw_QVN_pet_state_label", status.detail);
    at("fw_QVN_pet_state_label").setColor(status.color);
    setVisible("fw_QVN_progressbar_complete", status.mark == Mark::COMPLETE);
    setVisible("fw_QVN_progressbar_disable", status.mark == Mark::STALLED);
    if (const auto panel = getComponent("PetFeedPopup"))
        panel->setPosition({status.offersFood ? FEED_PANEL_SHOWN : FEED_PANEL_AWAY, panel->position().y});
}

void PetCard::setPetWishIconAndBtn(const Status& status, const Growth& growth) {
    // The active and the disabled button are separate nodes, and exactly one of them is shown.
    // Bringing a pet home enables the button too, but without an icon.
    const bool hasTool = !status.tool.empty(), canHelp = hasTool || status.offersReturn;
    setVisible("fw_QVN_pet_do_btn", canHelp);
    setVisible("fw_QVN_pet_btn_icon", hasTool);
    if (hasTool) setImage("fw_QVN_pet_btn_icon", status.tool);
    setVisible("fw_QVN_pet_do_disable_btn", !canHelp);
    setVisible("fw_QVNSprite4", !growth.isBaby);
    setVisible("fw_pet_disable_jjujju", growth.isBaby);
    setVisible("passEatButton", status.offersPassEat);
    // Written on each update, from 0 seconds if no meal is running; whether it matters is decided
    // by offersPassEat above.
    setText("passEatLabel", "X " + std::to_string(common::getRequireMagicNum(growth.mealLeft)));
}

}
