/*
 * Builds a pet card in layers: the thumbnail, then stars and charm icon, then the level if one is
 * given. The thumbnail has to come first, since attaching it replaces what was in the box. Stars
 * and icon are scaled to the width of the box, so one function serves narrow and wide boxes.
 */
#include "game/features/battle/PetCard.h"

#include "common/records/types/Pet.h"
#include "common/rules/Battle.h"
#include "common/rules/Pets.h"
#include "engine/Sprite.h"
#include "game/lib/Game.h"
#include "game/model/EnvironmentData.h"
#include "game/ui/SlotThumbnail.h"
#include "lanholm/pim/PimObject.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

namespace {

constexpr float MOST_STARS = 5, STARS_WIDTH = 120, STARS_HEIGHT = 24;
constexpr float FULL_ICON_FROM = 70; // in a narrower box the charm icon shrinks

void addStars(engine::Node& box, int rareness) {
    // The stars take 80 percent of the width up to a scale of 0.6: a box 60 wide gives 0.4, and
    // from 90 on the scale stays the same.
    const float scale = std::min(0.8f * box.size().width / STARS_WIDTH, 0.6f);
    const auto stars = box.add(Lanholm::PimObject::create("UI/battle/battle_star_level.pim"));
    stars->setId("stars");
    // The rareness picks a point in the animation: 3 of 5 goes to 0.6 of its length.
    stars->gotoRatio(static_cast<float>(rareness) / MOST_STARS);
    stars->setScale(scale);
    stars->setPosition({box.size().width / 2, STARS_HEIGHT * scale * 0.7f + 1});
}

void addCharmIcon(engine::Node& box, const std::string& charm) {
    // A box 35 wide halves the icon to 0.425; from 70 on it stays at 0.85.
    const float scale = 0.85f * std::min(box.size().width / FULL_ICON_FROM, 1.0f);
    const auto icon = box.add(engine::make<engine::Sprite>("UI/battle/" + charm + "__50p.png"));
    icon->setScale(scale);
    // Anchored at its top left corner, which sits slightly outside the box, so a smaller icon
    // stays in that corner.
    icon->setAnchor({0, 1});
    icon->setPosition({-3 * scale, box.size().height + 3 * scale});
}

void addLevel(engine::Node& box, int level, float fontSize) {
    const auto label = box.add(engine::make<engine::Label>(
        "LV. " + std::to_string(level),
        engine::Font{.size = fontSize, .stroke = 2, .strokeColor = {255, 255, 255}}));
    label->setId("level");
    label->setColor(level >= common::MAX_CHARM_LEVEL ? engine::Color{255, 0, 0} : engine::Color{0, 0, 0});
    label->setAnchor({1, 1});
    label->setPosition({box.size().width - 4, box.size().height - 3});
}

}

void drawPetCard(Game& game, engine::Node& box, const common::Id& petTypeId, std::optional<int> level,
                 float levelFontSize) {
    attachThumbnail(game, box, Thumbnail::PET, petTypeId);
    // An unknown breed still gets its thumbnail call and its level, but no stars and no charm
    // icon.
    if (const common::PetType* type = game.use<EnvironmentData>().petTypeList.find(petTypeId)) {
        addStars(box, type->rareness);
        addCharmIcon(box, getPetMainCharm(*type));
    }
    if (level) addLevel(box, *level, levelFontSize);
}

// The button keeps onTap for later taps, so whatever the callback captures by reference must
// outlive the button.
void addTapArea(engine::Node& box, std::function<void()> onTap) {
    const auto button = box.add(engine::make<Lanholm::UIFlowButton>(box.size(), nullptr, std::move(onTap)));
    button->setPosition(box.box().center());
}

}
