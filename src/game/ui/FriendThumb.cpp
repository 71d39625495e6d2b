/*
 * Hangs a small layout with a user's name and picture on a farm object as a child node with a
 * fixed id. That id is the only link between the functions: find looks it up among the object's
 * children, and remove relies on find.
 */
#include "game/ui/FriendThumb.h"

#include "game/ui/SlotThumbnail.h"
#include "game/ui/layout/Layout.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game::FriendThumb {

static constexpr const char* ID = "friendThumb";

engine::NodePtr attach(Game& game, engine::Node& object, Over over, const common::GuestInfo& user,
                       std::function<void()> onTap) {
    const auto thumb = object.add(engine::make<engine::Node>(engine::Node::Placing::ORIGIN), 2);
    thumb->setId(ID);
    Layout& layout = getSlotUI(game, *thumb, "FriendThumbUI");
    layout.setState(over == PET ? "basic" : "help");
    layout.setText("name_label", user.name);

    engine::Node& area = layout.at("thumbnailArea");
    attachThumbnail(game, area, Thumbnail::PLAYER, user.thumbnailURL);
    const auto [width, height] = area.size();
    // Half the width to the left centres it over the object's origin. An area of 80 x 60 goes to
    // (-40, 60) over a pet and to (-40, 30) over a field.
    thumb->setPosition({-width / 2, over == PET ? height : height / 2});

    auto& button = layout.at<Lanholm::UIFlowButton>("dummyButton");
    button.setHandleMoveEvent(false);
    button.setTouchEndHandler(std::move(onTap));
    return thumb;
}

engine::Node* find(const engine::NodePtr& object) { return object ? object->findChild(ID) : nullptr; }

void remove(const engine::NodePtr& object) {
    if (engine::Node* thumb = find(object)) thumb->removeFromParent();
}

}
