#include "game/features/pets/PetCard.h"

#include "common/rules/Farms.h"
#include "common/rules/Pets.h"
#include "common/rules/Prices.h"
#include "game/lib/Game.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/FieldLists.h"
#include "game/model/HappyPointCalculator.h"
#include "game/model/PetRules.h"
#include "lanholm/pim/PimObject.h"

#include <cmath>

namespace game {

using common::PetType;
using Wish = PetWishType;

namespace {

constexpr int MOST_STARS = 5;

constexpr const char *MILK = "item/item3__50p.png", *SHEARS = "item/item1001.png";

struct Look {
    const char *feeling, *face;
    std::string tool = ""; // the tool that grants the wish
};

Look lookOf(const PetInstanceInfo& pet) {
    switch (pet.wish) {
    case Wish::HEAL: return {"PET_STATUS_ILL", "sick", "item/item2__50p.png"};
    case Wish::JJUJJU: return {"PET_STATUS_HUNGRY", "hungry", MILK};
    case Wish::TOUCH: return {"PET_WISH_TOUCH", "normal", "item/item1003.png"};
    case Wish::BATH: return {"PET_STATUS_DIRTY", "normal", "item/item1002.png"};
    case Wish::HARVEST: return {"PET_STATUS_HARVEST_READY", "extract", SHEARS};
    case Wish::FEED: return {"PET_WISH_EAT", "hungry", "item/item" + pet.wishItem.text() + "__50p.png"};
    case Wish::MAGIC: return {"PET_STATUS_EAT", PetRules::likesMeal(pet) ? "likefood" : "unlikefood"};
    default: return {"PET_STATUS_WELL", "normal"};
    }
}

std::string percentOf(double ratio) {
    char text[16];
    std::snprintf(text, sizeof text, "%.2f%%", 100 * ratio);
    return text;
}

}

// It moves by tenths of a star.
engine::NodePtr showStars(const Layout& card, const PetRecord& pet, const PetType& type) {
    constexpr int STEPS = 10;
    const int most = std::clamp(type.rareness, 1, MOST_STARS);
    double steps = 0;
    for (int star = 1; star <= most; ++star)
        steps += STEPS * common::getStarRatio(pet.quality,
                                              common::totalRequiredExp(star - 1, type.maxQuality, most),
                                              common::totalRequiredExp(star, type.maxQuality, most));
    engine::NodePtr shown;
    for (int stars = 1; stars <= MOST_STARS; ++stars) {
        const auto gauge =
            card.getComponent<Lanholm::PimObject>("fw_QVN_pet_quality_pim" + std::to_string(stars));
        gauge->setVisible(stars == most);
        gauge->gotoRatio(static_cast<float>(std::floor(steps) / (STEPS * most)));
        if (stars == most) shown = gauge;
    }
    return shown;
}

PetCard::PetCard(Game& game)
    : Layout(game, "PetStateInfoPopupUI")
    , game_(game) {
    setState("ownerPetInfo");
}

void PetCard::update(const PetInstanceInfo& pet) {
    const PetType* type = game_.use<EnvironmentData>().typeOf(pet);
    if (!type) return;
    setText("fw_QVN_pet_name_txt", pet.name);
    showStars(*this, pet, *type);
    if (pet.state == common::PetState::EAT)
        showMeal(pet);
    else
        showGrowth(pet, *type);
    showFeeling(pet, *type);
}

void PetCard::showProgress(double ratio, std::string text) {
    getComponent<Lanholm::PimObject>("fw_QVN_pet_progress_pim")->gotoRatio(static_cast<float>(ratio));
    setText("fw_QVN_pet_state_label", std::move(text));
}

void PetCard::showMeal(const PetRecord& pet) {
    const FieldRecord* field = game_.use<CurrentFieldListProxy>().find(pet.currentFieldId);
    const auto duration = field ? stateDuration(*field, game_.use<EnvironmentData>()) : std::nullopt;
    if (!duration) return;
    const int left = std::max(*duration - field->passUpdatedAt, 0);
    const auto& texts = game_.use<LocalizeManager>();
    showProgress(1 - left / double(std::max(*duration, 1)),
                 texts.getString("PET_STATUS_REMAIN_TIME", texts.getTimeFormatBySec(left)));
    setText("passEatLabel", "X " + std::to_string(common::getRequireMagicNum(left)));
}

void PetCard::showGrowth(const PetRecord& pet, const PetType& type) {
    const bool isBaby = common::isBaby(pet, type);
    const int needed =
        isBaby ? type.maxGrowPoint : common::woolOf(pet, type, game_.use<EnvironmentData>()).growingTime;
    const int grown = isBaby ? pet.growPoint : common::grownWool(pet);
    const double ratio = std::min(grown / double(std::max(needed, 1)), 1.0);
    showProgress(ratio, percentOf(ratio));
}

void PetCard::showFeeling(const PetInstanceInfo& pet, const PetType& type) {
    const bool eats = pet.wish == Wish::MAGIC, isBaby = common::isBaby(pet, type);
    const bool isCrowded = !eats && game_.use<HappyPointCalculator>().isOverPopulation();
    const Look look = isCrowded ? Look{"OVER_POPULATION_WARNNING2", "angry"} : lookOf(pet);
    const bool growsWool = !isCrowded && !isBaby && pet.wish == Wish::NONE;
    setImage("fw_QVN_pet_normal_icon", std::string("UI/lamb_info/icon_") + look.face + ".png");
    setText("fw_QVN_pet_state_txt",
            growsWool ? timeOfWool(pet, type) : game_.use<LocalizeManager>().getString(look.feeling));

    const bool canHelp = !look.tool.empty();
    setVisible("passEatButton", eats);
    setVisible("fw_QVN_pet_do_btn", canHelp);
    setVisible("fw_QVN_pet_do_disable_btn", !canHelp && !eats);
    setVisible("fw_QVN_pet_btn_icon", !eats);
    // Its next need is shown dimmed.
    setImage("fw_QVN_pet_btn_icon", canHelp ? look.tool : isBaby ? MILK : SHEARS);
    getComponent("fw_QVN_pet_btn_icon")->setOpacity(canHelp ? 255 : 100);
}

// Until it can be shorn, or else until the sheep gets hungry again.
std::string PetCard::timeOfWool(const PetRecord& pet, const PetType& type) const {
    const auto& texts = game_.use<LocalizeManager>();
    const int needed = common::woolOf(pet, type, game_.use<EnvironmentData>()).growingTime;
    if (pet.woolGrowingTime >= needed)
        return texts.getString("PET_STATUS_GROWING_WOOL3",
                               texts.getTimeFormatBySec(needed - common::grownWool(pet)));
    return texts.getString("PET_STATUS_GROWING_WOOL4",
                           texts.getTimeFormatBySec(pet.lastAddedWoolGrowingTime - pet.passFeedComplete));
}

}
