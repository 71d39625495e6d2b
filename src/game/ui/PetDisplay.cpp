/*
 * Shows how rare a pet's breed is, as a colour or a gauge of stars, and puts its state into words.
 * Both gauge functions fill the gauge from the pet's quality and its breed's maximum through
 * common::getStarMeter. Both also accept a breed that isn't known.
 */
#include "game/ui/PetDisplay.h"

#include "common/records/types/Pet.h"
#include "common/rules/Pets.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/ui/layout/Layout.h"
#include "lanholm/pim/PimObject.h"

namespace game {

engine::Color getRarenessColor(int rareness) {
    switch (rareness) {
    case 2: return {46, 122, 38};
    case 3: return {31, 94, 156};
    case 4: return {89, 40, 136};
    case 5: return {223, 84, 0};
    default: return {116, 116, 116};
    }
}

void showStarGauge(Layout& layout, const std::string& gauges, const common::PetRecord& pet,
                   const common::PetType* type) {
    for (int rareness = 1; rareness <= 5; ++rareness) {
        auto& gauge = layout.at<Lanholm::PimObject>(gauges + std::to_string(rareness));
        gauge.setVisible(type && type->rareness == rareness);
        // This check also guards `type`: without a breed, the line above has hidden the gauge.
        if (gauge.visible())
            gauge.gotoRatio(
                static_cast<float>(common::getStarMeter(pet.quality, type->maxQuality, rareness)));
    }
}

engine::NodePtr makeStarGauge(Game& game, const common::PetRecord& pet) {
    constexpr int MOST = 5;
    const common::PetType* type = game.use<EnvironmentData>().typeOf(pet);
    // Keeps to the pictures there are: a rareness of 0 counts as 1, and 7 as 5. An unknown breed
    // gets one star, left empty.
    const int stars = type ? std::clamp(type->rareness, 1, MOST) : 1;
    // The picture for five stars has no number in its name: 4 gives star4.pim, but 5 gives
    // star.pim.
    const auto gauge = Lanholm::PimObject::create("UI/lamb_info/star" +
                                                  (stars < MOST ? std::to_string(stars) : "") + ".pim");
    gauge->gotoRatio(type ? static_cast<float>(common::getStarMeter(pet.quality, type->maxQuality, stars))
                          : 0);
    return gauge;
}

std::string getPetStateText(Game& game, common::PetState state, bool wantsFood) {
    const auto& texts = game.use<LocalizeManager>();
    // Hunger counts only for an idle pet. Whatever is neither IDLE nor EAT reads as ill.
    if (state == common::PetState::IDLE)
        return texts.getString(wantsFood ? "PET_STATUS_HUNGRY" : "PET_STATUS_WELL");
    return texts.getString(state == common::PetState::EAT ? "PET_STATUS_EAT" : "PET_STATUS_ILL");
}

}
