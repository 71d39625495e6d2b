/*
 * Draws the background of a scene with two sprites, the current picture over the previous one, and
 * puts numbered overlays around them. Each command picks its arguments by index and uses a default
 * for an absent one. The layer owns the overlays as its children, while the map only watches them,
 * so one that has removed itself is no longer found under its number. Texts, pictures and boxes
 * differ in how they are made, but share one way of being placed and faded in.
 */
#include "game/features/story/SceneBackground.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Label.h"

namespace game {

namespace {

constexpr int BEHIND = 0, USUAL_DEPTH = 1;

engine::Point pointOf(const SceneArguments& arguments, std::size_t first) {
    return {arguments.number(first, 0), arguments.number(first + 1, 0)};
}

// Seconds and easing are the fourth and fifth argument.
engine::Action eased(engine::Action motion, const SceneArguments& arguments) {
    const std::string easing = arguments.word(4);
    if (easing == "bounce") return action::easeBounceOut(std::move(motion));
    if (easing == "ease") return action::easeOut(std::move(motion), arguments.number(3, 0));
    return motion;
}

}

engine::Color colorOf(const SceneArguments& arguments, std::size_t first) {
    const auto part = [&](std::size_t i) {
        // Clamped before the cast, which would wrap around: 300 gives 255, not 44. An absent part
        // counts as 0.
        return static_cast<uint8_t>(std::clamp(arguments.whole(first + i), 0, 255));
    };
    return {part(0), part(1), part(2)};
}

void SceneBackground::show(const std::string& picture) {
    if (picture.empty()) return;
    if (current_) {
        // The old picture must be handed over before current_ gets the new one. It is then fully
        // visible behind, which dissolve relies on while the new one fades in.
        previous_->setPicture(current_->picture());
        previous_->setOpacity(255);
        current_->setPicture(engine::pictures().get(picture));
        return;
    }
    // The first picture has none before it, so previous_ gets the same one and stays transparent.
    previous_ = add(engine::make<engine::Sprite>(picture), BEHIND);
    current_ = add(engine::make<engine::Sprite>(picture), USUAL_DEPTH);
    previous_->setOpacity(0);
    for (const auto& shown : {previous_, current_}) shown->setPosition(box().center());
}

void SceneBackground::dissolve(const SceneArguments& arguments) {
    show(arguments.path(0));
    if (!current_) return;
    // Overlays go behind as well, so the new picture covers them as it fades in. They are not
    // removed and can still be changed by number.
    for (const engine::NodePtr& shown : children())
        if (shown != current_) shown->setZ(BEHIND);
    // A dissolve that is still running would otherwise reach its callback and hide previous_ in
    // the middle of this one.
    current_->stopAllActions();
    current_->setOpacity(0);
    current_->run(action::sequence(
        {action::fadeIn(arguments.number(1, 0)), action::callback([this] { previous_->setOpacity(0); })}));
}

void SceneBackground::addOverlay(int id, const engine::NodePtr& overlay, engine::Point position,
                                 float seconds, int depth) {
    add(overlay, depth);
    // A number used again means the new overlay from now on; the earlier one stays on the layer,
    // but commands no longer reach it.
    image_[id] = overlay;
    // What fills the stage is wider than the stage, for wide screens: it sticks out equally on both sides.
    overlay->setAnchor({std::max(0.f, 1 - size().width / overlay->size().width) / 2, 0});
    // The position is that of the anchor. On a stage 480 wide, a picture of 600 has the anchor (1
    // - 0.8) / 2 = 0.1, so at x = 0 it reaches from -60 to 540.
    overlay->setPosition(position);
    if (seconds <= 0) return;
    overlay->setOpacity(0);
    overlay->run(action::fadeIn(seconds));
}

void SceneBackground::addText(const SceneArguments& arguments) {
    const auto label =
        engine::make<engine::Label>(arguments.word(1), engine::Font{.size = arguments.number(2, 15)});
    label->setColor(colorOf(arguments, 3));
    addOverlay(arguments.whole(0), label, pointOf(arguments, 6), arguments.number(8, 0),
               arguments.whole(9, USUAL_DEPTH));
}

void SceneBackground::addImage(const SceneArguments& arguments) {
    const std::string path = arguments.path(1);
    const auto image = engine::make<engine::Sprite>(path);
    addOverlay(arguments.whole(0), image, pointOf(arguments, 2), arguments.number(4, 0),
               arguments.whole(5, USUAL_DEPTH));
    // Has to follow addOverlay, which sets an anchor of its own.
    if (path.find("npc/") != path.npos) image->setAnchor(cornerOf(image->size()));
}

// On a wide screen the stage is in the middle, but speakers stand at the screen's edges. A person who is part
// of the background stands there too: the anchor shifts the picture to the right edge or, if it is mirrored,
// to the left one.
engine::Point SceneBackground::cornerOf(const engine::Size& person) const {
    // The screen's corner as seen from the stage; x is negative when the screen begins further
    // left. With x = -60 and a person 200 wide, drawn 300 wide, the anchor is -0.2, which moves
    // the picture 60 to the right.
    const engine::Point beyond = toLocal(engine::Engine::get().visible().origin);
    return {beyond.x / (person.width * PERSON_SCALE), -beyond.y / (person.height * PERSON_SCALE)};
}

void SceneBackground::addBox(const SceneArguments& arguments) {
    const engine::Rect screen = engine::Engine::get().visible();
    const auto box = engine::make<engine::ColorLayer>(colorOf(arguments, 1), screen.size);
    box->setOpacity(arguments.whole(6, 255));
    // An opacity that is given, even 0, turns the fade off, because addOverlay starts a fade by
    // overwriting the opacity.
    const float seconds = arguments.number(6) ? 0 : arguments.number(4, 0);
    addOverlay(arguments.whole(0), box, screen.origin, seconds, arguments.whole(5, USUAL_DEPTH));
}

engine::NodePtr SceneBackground::overlay(const SceneArguments& arguments) const {
    const auto found = image_.find(arguments.whole(0));
    // The weak pointer gives null once the node is gone, the same answer as for an unknown number.
    return found == image_.end() ? nullptr : found->second.lock();
}

void SceneBackground::remove(const SceneArguments& arguments) {
    // Until the fade is over the overlay still exists, so its number still finds it.
    if (const auto node = overlay(arguments))
        node->run(action::sequence({action::fadeOut(arguments.number(1, 0)), action::removeSelf()}));
}

void SceneBackground::move(const SceneArguments& arguments) {
    if (const auto node = overlay(arguments))
        node->run(eased(action::moveTo(pointOf(arguments, 1), arguments.number(3, 0)), arguments));
}

void SceneBackground::scale(const SceneArguments& arguments) {
    const auto node = overlay(arguments);
    if (!node) return;
    const float x = arguments.number(1, 1), y = arguments.number(2, 1), seconds = arguments.number(3, 0);
    // Without a duration the scale is set at once and the easing is ignored. An absent factor is
    // 1.
    if (seconds <= 0) return node->setScale(x, y);
    node->run(eased(action::scaleTo(x, y, seconds), arguments));
}

void SceneBackground::reorder(const SceneArguments& arguments) {
    // An absent depth counts as 0, which is BEHIND.
    if (const auto node = overlay(arguments)) node->setZ(arguments.whole(1));
}

}
