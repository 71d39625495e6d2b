/*
 * Turns a parsed layout into a tree of nodes under one root and rebuilds that tree at each change
 * of state. setState walks the new state's props in order; build takes each through reuse or
 * create, then place and enter, so a parent stands ready before its children. finishState tells
 * the handlers what came and went once the new set is complete. components_ and props_ describe
 * the present state under the same ids, except that the root has no prop. Callbacks ask self_
 * first, since widgets can outlive the layout.
 */
#include "game/ui/layout/Layout.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Sprite.h"
#include "game/lib/Config.h"
#include "game/lib/ErrorHook.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/pim/PimObject.h"
#include "lanholm/widgets/UIFlowButton.h"
#include "lanholm/widgets/UIFlowScrollLabel.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

using engine::NodePtr;
using engine::Point;
using engine::Sprite;
using Lanholm::UIFlowButton;
using Lanholm::UIFlowScrollLabel;
using Lanholm::UIFlowScrollList;
using Kind = UiEventKind;

namespace {

// The root: a driver reads from it which layout stands on screen, and in which state.
class Root : public engine::Layer {
public:
    // Holds a reference to the layout's currentState_, so stateName follows every later setState.
    // That string has to live whenever stateName is called.
    Root(engine::Size size, const std::string& state)
        : Layer(size)
        , state_(state) {}
    std::string_view stateName() const override { return state_; }

private:
    const std::string& state_;
};

std::shared_ptr<engine::Label> newLabel(const Prop& prop, std::string_view language, engine::Size box) {
    auto label = engine::make<engine::Label>(std::string(prop.textIn(language)), prop.letters, box,
                                             prop.hAlign, prop.vAlign);
    label->setColor(prop.color);
    return label;
}

// A label keeps the stroke colour that it was made with.
void restyle(engine::Label& label, const Prop& prop, std::string_view language) {
    engine::Font font = prop.letters;
    font.strokeColor = label.font().strokeColor;
    label.setText(std::string(prop.textIn(language)));
    label.setFont(font);
}

// The new picture takes the old one's place: a board fills it, any other keeps its form.
void fit(Sprite& sprite, const Prop& prop) {
    const engine::Size own = sprite.size();
    if (prop.size.empty() || own.empty()) return;
    // The smaller ratio keeps the whole picture inside the prop's size: 200 x 200 in a box of 100
    // x 50 gives min(0.5, 0.25), so it becomes 50 x 50.
    const float scale = std::min(prop.size.width / own.width, prop.size.height / own.height);
    sprite.setSize(prop.kind == Component::CT_SCALE9SPRITE ? prop.size : own * scale);
}

// The default covers AT_TWEEN and the four sides: they share one move to `to` and differ in the
// start that entryStart picks.
engine::Action entryOf(const Prop& prop, Point to) {
    switch (prop.entry) {
    case Entry::AT_NONE: return {};
    case Entry::AT_FADEIN: return action::fadeIn(prop.seconds);
    case Entry::AT_FADEOUT: return action::fadeOut(prop.seconds);
    default: return action::moveTo(to, prop.seconds);
    }
}

// y grows upwards, so for `to` = (200, 150) AT_FROMTOP starts at (200, 250) and AT_FROMLEFT at
// (100, 150). AT_TWEEN starts where a reused node stood, or 40 below its target when `last` is
// null.
Point entryStart(const Prop& prop, Point to, const Point* last) {
    switch (prop.entry) {
    case Entry::AT_TWEEN: return last ? *last : to - Point{0, 40};
    case Entry::AT_FROMLEFT: return to - Point{100, 0};
    case Entry::AT_FROMRIGHT: return to + Point{100, 0};
    case Entry::AT_FROMTOP: return to + Point{0, 100};
    case Entry::AT_FROMBOTTOM: return to - Point{0, 100};
    default: return to;
    }
}

engine::Action eased(engine::Action a, const Prop& prop) {
    switch (prop.easing) {
    case Easing::ET_NONE: return a;
    case Easing::ET_EASEIN: return action::easeIn(a, prop.rate);
    case Easing::ET_EASEOUT: return action::easeOut(a, prop.rate);
    case Easing::ET_EASEINOUT: return action::easeInOut(a, prop.rate);
    case Easing::ET_BOUNCEIN: return action::easeBounceIn(a);
    case Easing::ET_BOUNCEOUT: return action::easeBounceOut(a);
    case Easing::ET_BOUNCEINOUT: return action::easeBounceInOut(a);
    case Easing::ET_ELASTICEASEIN: return action::easeElasticIn(a, prop.rate);
    case Easing::ET_ELASTICEASEOUT: return action::easeElasticOut(a, prop.rate);
    case Easing::ET_ELASTICEASEINOUT: return action::easeElasticInOut(a, prop.rate);
    }
    return a;
}

}

// self_ has to exist before setState runs, since the buttons and lists built there copy it into
// their callbacks. The language is copied once and stays for the layout's whole life.
Layout::Layout(Game& game, std::string_view name, engine::Size size)
    : game_(game)
    , name_(name)
    , language_(game.use<Config>().currentLanguage)
    , layout_(LayoutClass::get(name))
    , self_(std::make_shared<Layout*>(this)) {
    if (size.empty() && layout_) size = layout_->size;
    root_ = engine::make<Root>(size, currentState_);
    root_->setId(name_);
    components_.emplace("root", root_);
    setState("rootState");
}

// The handle turns null first: a callback that still runs during or after the removal then finds
// no layout and does nothing.
Layout::~Layout() {
    *self_ = nullptr;
    root_->removeFromParent();
}

void Layout::send(Kind kind, std::string_view id, NodePtr component, NodePtr slot, int index) {
    UiEvent event{*this, std::move(component), id, std::move(slot), index};
    if (kind == Kind::STATE_ENTER || kind == Kind::STATE_EXIT) {
        event.oldState = lastState_;
        event.newState = currentState_;
    }
    // Before the handlers run, because one of them may destroy this layout together with the props
    // that playSound reads.
    if (kind == Kind::TOUCH_END) playSound(id);
    game_.use<UiEvents>().send(kind, event);
}

void Layout::playSound(std::string_view id) {
    const auto prop = props_.find(id);
    if (prop == props_.end() || prop->second->sound.empty()) return;
    game_.send(SoundMediator::PLAY_EFFECT, {.file = prop->second->sound});
}

// The callback holds the handle and the id, not the node: the component is looked up when it
// fires, and is null if the state of that moment lacks it.
std::function<void()> Layout::sender(Kind kind, const std::string& id) {
    return [layout = handle(), kind, id] {
        if (Layout* alive = *layout) alive->send(kind, id, alive->getComponent(id));
    };
}

// --- A change of state

void Layout::setState(std::string_view state) {
    if (!layout_ || state == currentState_) return;
    const auto props = layout_->states.find(state);
    if (props == layout_->states.end()) return;
    lastState_ = std::exchange(currentState_, props->first);
    // `last` keeps all old nodes for the farewell; build removes from `kept` those that it
    // replaces. The root stays listed, as the first props need it for a parent.
    const Components last = std::exchange(components_, {{"root", root_}});
    Components kept = last;
    // Emptied before building, so that place and standsOnBackdrop find no parents of the old
    // state.
    const Props lastProps = std::exchange(props_, {});
    for (const auto& prop : props->second) build(prop, kept, lastProps);
    finishState(last, kept);
}

// Makes or reuses a component. One that is made anew is taken out of `last`.
void Layout::build(const std::shared_ptr<const Prop>& prop, Components& last, const Props& lastProps) {
    const auto known = last.find(prop->id);
    NodePtr node = known == last.end() ? nullptr : known->second;
    // A refused node leaves the screen and the map at once, so finishState treats its id as newly
    // made: it gets CREATE again, but no DETACH for the old node.
    if (node && !reuse(*node, *prop, *lastProps.at(prop->id))) {
        node->removeFromParent();
        last.erase(known);
        node = nullptr;
    }
    const bool reused = node != nullptr;
    if (!node) {
        node = create(*prop);
        node->setId(prop->id);
    }
    components_[prop->id] = node;
    props_[prop->id] = prop;
    if (auto* button = dynamic_cast<UIFlowButton*>(node.get())) button->setQuick(prop->quick);
    const Point before = node->position();
    place(node, *prop);
    // A cover gets stretched; what stands on it or on the root holds its shape. Anything deeper
    // sits inside a parent that already does.
    node->setKeepsShape(!isBackdrop(*prop) && standsOnBackdrop(*prop));
    enter(*node, *prop, reused ? &before : nullptr);
    // Compares with the node, not with the last prop, so a change made through setVisible is
    // undone here and its event is sent.
    if (prop->visible != node->visible()) {
        node->setVisible(prop->visible);
        send(prop->visible ? Kind::VISIBLE : Kind::INVISIBLE, prop->id, node);
    }
}

// Example: a state with a, b and list gives way to one with a, c and list, and list is made anew.
// STATE_EXIT goes to root, a and b, STATE_ENTER to root, a, c and list, CREATE to c and list, and
// at the end b gets INVISIBLE and DETACH.
void Layout::finishState(const Components& last, const Components& kept) {
    // The handle is copied, since the member goes with the layout. After a send, no member may be
    // touched until gone() has been asked.
    const auto self = self_; // a handler may end this layout
    const auto gone = [&] { return !*self; };
    // A copy, because a handler may call setState, which replaces components_ while these loops
    // still run.
    const Components now = components_;
    for (const auto& [id, node] : kept) {
        send(Kind::STATE_EXIT, id, getComponent(id));
        if (gone()) return;
    }
    for (const auto& [id, node] : now) {
        send(Kind::STATE_ENTER, id, getComponent(id));
        if (gone()) return;
    }
    for (const auto& [id, node] : now) {
        if (kept.contains(id)) continue;
        for (const Kind kind : {Kind::CREATE, Kind::ATTACH, Kind::VISIBLE}) {
            send(kind, id, getComponent(id));
            if (gone()) return;
        }
    }
    for (const auto& [id, node] : last) {
        if (now.contains(id)) continue;
        send(Kind::INVISIBLE, id, nullptr);
        if (gone()) return;
        // The node goes along one last time and leaves the screen before gone() is asked: `last`
        // holds it, so this works even when the handler has ended the layout.
        send(Kind::DETACH, id, node);
        node->removeFromParent();
        if (gone()) return;
    }
}

// --- Making components

NodePtr Layout::create(const Prop& prop) {
    switch (prop.kind) {
    case Component::CT_SPRITE:
    case Component::CT_SCALE9SPRITE: return engine::make<Sprite>(prop.image);
    case Component::CT_LAYERCOLOR: return engine::make<engine::ColorLayer>(prop.color, prop.size);
    case Component::CT_LABEL: return newLabel(prop, language_, prop.size);
    case Component::SCROLL_LABEL: {
        auto label = engine::make<UIFlowScrollLabel>(std::string(prop.textIn(language_)), prop.letters,
                                                     prop.hAlign, prop.vAlign);
        setUp(*label, prop);
        return label;
    }
    case Component::CT_TOUCHEDLAYER:
    case Component::CT_BUTTON: return createButton(prop);
    case Component::CT_HSCROLLLIST:
    case Component::CT_VSCROLLLIST: return createList(prop);
    case Component::CT_PIM: {
        auto pim = Lanholm::PimObject::create(prop.image);
        setUp(*pim, prop);
        return pim;
    }
    }
    return nullptr;
}

NodePtr Layout::createButton(const Prop& prop) {
    auto onBegin = sender(Kind::TOUCH_BEGIN, prop.id), onEnd = sender(Kind::TOUCH_END, prop.id);
    auto button = prop.image.empty() ? engine::make<UIFlowButton>(prop.size, onBegin, onEnd)
                                     : engine::make<UIFlowButton>(prop.image, prop.size, onBegin, onEnd);
    setLabel(*button, prop);
    return button;
}

NodePtr Layout::createList(const Prop& prop) {
    const bool across = prop.kind == Component::CT_HSCROLLLIST;
    auto list =
        engine::make<UIFlowScrollList>(across ? Lanholm::SD_HORIZONTAL : Lanholm::SD_VERTICAL, prop.size);
    list->setCellSize(prop.cell);
    const auto handler = [&](Kind kind) {
        return
            [layout = handle(), kind, id = prop.id](UIFlowScrollList& from, const NodePtr& slot, int index) {
                // `from` is passed on rather than looked up by id, so the event names the very
                // list that called, even after a change of state.
                if (Layout* alive = *layout) alive->send(kind, id, from.shared_from_this(), slot, index);
            };
    };
    list->setFactoryHandler(handler(Kind::FACTORY));
    list->setShowSlotHandler(handler(Kind::SHOW_SLOT));
    list->setHideSlotHandler(handler(Kind::HIDE_SLOT));
    list->setSelectHandler(handler(Kind::SELECT));
    list->setMaxSlotNum(prop.slots);
    return list;
}

void Layout::setLabel(UIFlowButton& button, const Prop& prop) {
    if (prop.hasLabel) button.setLabel(newLabel(prop, language_, prop.size));
}

void Layout::setUp(UIFlowScrollLabel& label, const Prop& prop) {
    // The box is 0 along the axis that scrolls, while the view keeps the full size: 200 x 60
    // scrolling down gives a box of 200 x 0.
    label.label().setBox(prop.scrollsDown ? engine::Size{prop.size.width, 0}
                                          : engine::Size{0, prop.size.height});
    label.setColor(prop.color);
    label.setViewSize(prop.size);
    label.setDirection(prop.scrollsDown ? Lanholm::SD_VERTICAL : Lanholm::SD_HORIZONTAL);
    label.setTouchable(prop.scrollsByHand);
    label.setAutoScrollSpeed(prop.scrollSpeed);
    label.setScrollResetDelay(prop.scrollReset);
}

void Layout::setUp(Lanholm::PimObject& pim, const Prop& prop) {
    if (prop.frame < 0)
        pim.playLoop();
    else
        pim.gotoAndStop(prop.frame);
}

// Gives a component of the last state its looks in this one. False when it has to be made anew. A
// picture that its owner has set stays while the layout names the same one.
bool Layout::reuse(engine::Node& node, const Prop& prop, const Prop& last) {
    const bool sameImage = prop.image == last.image;
    switch (prop.kind) {
    // The casts in this switch rely on an id being of one kind in all states, which checkWhole
    // tests when the layout is read.
    case Component::CT_SPRITE:
    case Component::CT_SCALE9SPRITE:
        if (!sameImage) static_cast<Sprite&>(node).setPicture(engine::pictures().get(prop.image));
        return true;
    // The text goes back to the layout's own, so an owner that filled the label has to fill it
    // again after a change of state.
    case Component::CT_LABEL: {
        auto& label = static_cast<engine::Label&>(node);
        restyle(label, prop, language_);
        label.setColor(prop.color);
        label.setAlign(prop.hAlign, prop.vAlign);
        label.setBox(prop.size);
        return true;
    }
    case Component::SCROLL_LABEL: {
        auto& label = static_cast<UIFlowScrollLabel&>(node);
        restyle(label.label(), prop, language_);
        label.setAlign(prop.hAlign, prop.vAlign);
        setUp(label, prop);
        return true;
    }
    case Component::CT_BUTTON: {
        auto& button = static_cast<UIFlowButton&>(node);
        if (!sameImage && prop.image.empty()) return false;
        if (!sameImage) button.setPicture(prop.image);
        setLabel(button, prop);
        return true;
    }
    case Component::CT_PIM: setUp(static_cast<Lanholm::PimObject&>(node), prop); return true;
    case Component::CT_LAYERCOLOR:
    case Component::CT_TOUCHEDLAYER: return true;
    case Component::CT_HSCROLLLIST:
    case Component::CT_VSCROLLLIST: return false;
    }
    return false;
}

// --- Placing components

// A screen may be stretched to fill the window. What covers the whole screen is stretched with it. What
// stands on such a cover, or right on the root, keeps its form, with all its children.
bool Layout::isBackdrop(const Prop& prop) const { return prop.coversScreen; }

// Climbs from parent to parent and ends at the root, which has no prop. A label on a cover on the
// root gives true, one on a board that covers nothing gives false.
bool Layout::standsOnBackdrop(const Prop& prop) const {
    const auto parent = props_.find(prop.parent);
    return parent == props_.end() || (isBackdrop(*parent->second) && standsOnBackdrop(*parent->second));
}

NodePtr Layout::setParent(const NodePtr& node, std::string_view parentId) {
    const NodePtr parent = getComponent(parentId);
    if (parent) {
        // A running move aims at a point in the old parent's box, so it stops when the parent
        // changes.
        if (node->parent() != parent.get()) node->stopAllActions();
        parent->add(node); // in front of its siblings, so that the layout's order holds in every state
    }
    return parent;
}

void Layout::place(const NodePtr& node, const Prop& prop) {
    const NodePtr parent = setParent(node, prop.parent);
    if (!parent) return;
    node->setScale(prop.scale.x, prop.scale.y);
    node->setRotation(prop.rotation);
    node->setZ(prop.z);
    if (prop.coversScreen) {
        // A cover ignores its origin, place and size. The screen's corner is turned into the
        // parent's coordinates, because the root may be moved or scaled.
        const engine::Rect screen = engine::Engine::get().visible();
        node->setAnchor({0, 0});
        node->setPosition(parent->toLocal(screen.origin));
        return node->setSize(screen.size);
    }
    const engine::Size box = parent->size();
    // Layouts count down from the top, nodes up from the bottom, hence the flipped signs. In a
    // parent of 480 x 320, origin (0.5, 0) gives (240, 320), and place (10, 20) then leads to
    // (250, 300).
    Point origin{prop.origin.x * box.width, (1 - prop.origin.y) * box.height};
    if (prop.fromAnchor) {
        const auto of = props_.find(prop.parent);
        const Point anchor = of == props_.end() ? Point{0, 0} : of->second->anchor;
        origin = {anchor.x * box.width, (1 - anchor.y) * box.height};
    }
    Point at{origin.x + prop.place.x, origin.y - prop.place.y};
    // These kinds hang from their upper-left corner but are positioned by the lower-left one, so
    // their height comes off: at y 300 and 40 high, one is set at 260.
    const bool byCorner = prop.kind == Component::CT_LAYERCOLOR || prop.kind == Component::SCROLL_LABEL ||
                          prop.kind == Component::CT_HSCROLLLIST || prop.kind == Component::CT_VSCROLLLIST;
    if (byCorner)
        at.y -= prop.size.height; // its upper-left corner stands there
    else if (prop.kind != Component::CT_PIM)
        node->setAnchor({prop.anchor.x, 1 - prop.anchor.y});
    node->setPosition(at);
    node->setSize(prop.size);
}

void Layout::enter(engine::Node& node, const Prop& prop, const Point* last) {
    // place must have run, as it sets the final position. Old actions are stopped, or an entry
    // still under way would go on moving the node.
    const Point to = node.position();
    node.stopAllActions();
    node.setOpacity(prop.opacity);
    const engine::Action entry = entryOf(prop, to);
    if (!entry) return;
    node.setPosition(entryStart(prop, to, last));
    node.run(action::sequence({action::callback(sender(Kind::START_TRANSITION, prop.id)), eased(entry, prop),
                               action::callback(sender(Kind::FINISH_TRANSITION, prop.id))}));
}

// --- What its owner asks for

std::logic_error Layout::missing(std::string_view what) const {
    return std::logic_error(name_ + "/" + currentState_ + " has no " + std::string(what));
}

engine::Node& Layout::at(std::string_view id) const {
    const auto found = components_.find(id);
    if (found == components_.end()) throw missing(id);
    return *found->second;
}

NodePtr Layout::getComponent(std::string_view id) const {
    const auto found = components_.find(id);
    if (found != components_.end()) return found->second;
    // An id from another state is a normal miss and just gives null; one that no state knows is
    // reported.
    if (layout_ && !layout_->hasInAnyState(id))
        game_.use<ErrorHook>().report(name_ + " has no " + std::string(id) + " in any state");
    return nullptr;
}

void Layout::setText(std::string_view id, std::string text) {
    const NodePtr node = getComponent(id);
    if (auto* label = dynamic_cast<engine::Label*>(node.get()))
        label->setText(std::move(text));
    else if (auto* scrolling = dynamic_cast<UIFlowScrollLabel*>(node.get()))
        scrolling->setText(std::move(text));
    else if (auto* button = dynamic_cast<UIFlowButton*>(node.get()); button && button->getLabel())
        button->getLabel()->setText(std::move(text));
}

void Layout::setVisible(std::string_view id, bool on) {
    if (const NodePtr node = getComponent(id)) node->setVisible(on);
}

bool Layout::isVisible(std::string_view id) const {
    const NodePtr node = getComponent(id);
    return node && node->visible();
}

// Counts colour layers alone, opaque in both opacity and colour. It asks the props of the state,
// so setVisible doesn't alter the answer.
bool Layout::coversScreen() const {
    return std::ranges::any_of(props_, [](const auto& known) {
        const Prop& prop = *known.second;
        return prop.kind == Component::CT_LAYERCOLOR && prop.coversScreen && prop.visible &&
               prop.opacity == 255 && prop.color.a == 255;
    });
}

void Layout::setImage(std::string_view id, std::string_view image) {
    const NodePtr node = getComponent(id);
    if (auto* sprite = dynamic_cast<Sprite*>(node.get())) {
        sprite->setPicture(engine::pictures().get(image));
        // The root is no Sprite, so a sprite found here has a prop. Its size is the box at every
        // call, so repeated changes don't shrink the picture.
        fit(*sprite, *props_.find(id)->second);
    } else if (auto* button = dynamic_cast<UIFlowButton*>(node.get()))
        button->setPicture(image);
}

void Layout::playButtonCreateAnimation(std::function<void()> done) {
    const auto left = std::make_shared<int>(0);
    for (const auto& [id, prop] : props_) {
        if (prop->kind != Component::CT_BUTTON || prop->pop < 0) continue;
        const NodePtr button = getComponent(id);
        button->setScale(0.1f, 0.2f);
        button->setOpacity(0);
        ++*left;
        // Turn 0 starts at once, turn 3 after 0.15 s and ends 0.7 s later. The callback holds the
        // button weakly, since a strong pointer in the node's own action would keep the node
        // alive.
        button->run(action::sequence({
            action::delay(static_cast<float>(prop->pop) * 0.05f),
            action::callback([node = std::weak_ptr(button)] {
                if (const auto b = node.lock()) b->setOpacity(255);
            }),
            action::easeElasticOut(action::scaleTo(1, 1, 0.7f), 0.3f),
            action::callback([left, done] {
                if (--*left == 0 && done) done();
            }),
        }));
    }
}

// --- Fitting the screen

void UiFlow::fitToScreen(engine::Node& node) {
    fullyFitToScreen(node);
    // Both axes take the smaller scale: 480 x 320 on a screen of 960 x 800 gives 2 and 2.5, so 2
    // counts and some height stays free.
    node.setScale(std::min(node.scaleX(), node.scaleY()));
}

void UiFlow::fullyFitToScreen(engine::Node& node) {
    const engine::Size screen = engine::Engine::get().visible().size, own = node.size();
    if (!own.empty()) node.setScale(screen.width / own.width, screen.height / own.height);
}

void UiFlow::tempFitToScreen(engine::Node& node) {
    fullyFitToScreen(node);
    node.setAnchor({0, 0});
    node.setPosition(engine::Engine::get().visible().origin);
}

// --- Slots of lists

Layout& getSlotUI(Game& game, engine::Node& slot, std::string_view name) {
    // `name` counts on first use alone; later calls return the layout that is there. The slot owns
    // it through `extra`, which must hold nothing else, or the cast below throws.
    if (!slot.extra.has_value()) {
        auto layout = std::make_shared<Layout>(game, name);
        slot.add(layout->root());
        slot.extra = std::move(layout);
    }
    return *std::any_cast<const std::shared_ptr<Layout>&>(slot.extra);
}

}
