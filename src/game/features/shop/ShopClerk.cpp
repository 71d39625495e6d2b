/*
 * Puts the figure of an npc into a holder of the popup, mirrored and pushed a little over the
 * edge. Both entry points share addFigure; showClerk also places the holder outside its resting
 * point and lets it spring in, while showMaterialClerk leaves the holder where the layout has it
 * and does nothing if there is none.
 */
#include "game/features/shop/ShopClerk.h"

#include "engine/Action.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SpecialPoint.h"
#include "game/ui/layout/Layout.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

constexpr engine::Point OVERHANG{15, 10}; // beyond the corner of the screen
constexpr engine::Point SLIDE{200, 0};

// Mirrored, so that she faces the offer.
void addFigure(engine::Node& holder, const std::string& file) {
    const engine::NodePtr figure = getNPCthumbnail(file);
    if (!figure) return;
    float width = 0;
    // An animation brings its own boundary to measure, whereas a picture is measured by its size
    // times the scale.
    if (const auto animation = std::dynamic_pointer_cast<Lanholm::PimObject>(figure)) {
        animation->playLoop();
        figure->setScale(-1, 1);
        width = animation->getBoundary().size.width;
    } else {
        figure->setAnchor({0, 0});
        figure->setScale(-1.6f, 1.7f);
        width = figure->size().width * 1.6f;
    }
    // Mirroring turns the figure to the left of its origin, so it is moved right by its width. A
    // picture 100 wide is scaled to 160 and set at x = 160 - 15 = 145, y = -10, and so reaches
    // from -15 to 145.
    holder.add(figure)->setPosition(engine::Point{width, 0} - OVERHANG);
}

}

void showClerk(Layout& popup, const std::string& file) {
    engine::Node& holder = popup.at("FW_ShopPopup_npc_thumb");
    // Starts 200 to the left of the corner. The move below is relative and also 200 long, so it
    // ends at the corner only if this position is set first.
    holder.setPosition(SpecialPoint::getPoint(SpecialPoint::PT_LEFT_BOTTOM, *popup.root()) - SLIDE);
    holder.run(action::easeElasticOut(action::moveBy(SLIDE, 0.3f), 2));
    addFigure(holder, file);
}

void showMaterialClerk(Layout& popup, const std::string& file) {
    if (const engine::NodePtr holder = popup.getComponent("FW_Shop_Material_Npc_layer"))
        addFigure(*holder, file);
}

}
