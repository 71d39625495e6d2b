#include "game/ui/layout/Layout.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Sprite.h"
#include "game/lib/Config.h"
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

constexpr int ENTRY_ACTION = 9001;

// The root: a driver reads from it which layout stands on screen, and in which state.
class Root : public engine::Layer {
public:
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

// The new picture takes the old one's place: a board fills it, any other keeps its form.
void fit(Sprite& sprite, const Prop& prop) {
    const engine::Size own = sprite.size();
    if (prop.size.empty() || own.empty()) return;
    const float scale = std::min(prop.size.width / own.width, prop.size.height / own.height);
    sprite.setSize(prop.kind == Component::NINE_SLICE ? prop.size : own * scale);
}

engine::Action entryOf(const Prop& prop, Point to) {
    switch (prop.entry) {
    case Entry::NONE: return {};
    case Entry::FADE_IN: return action::fadeIn(prop.seconds);
    case Entry::FADE_OUT: return action::fadeOut(prop.seconds);
    default: return action::moveTo(to, prop.seconds);
    }
}

Point entryStart(const Prop& prop, Point to, const Point* last) {
    switch (prop.entry) {
    case Entry::TWEEN: return last ? *last : to - Point{0, 40};
    case Entry::FROM_LEFT: return to - Point{100, 0};
    case Entry::FROM_RIGHT: return to + Point{100, 0};
    case Entry::FROM_TOP: return to + Point{0, 100};
    case Entry::FROM_BOTTOM: return to - Point{0, 100};
    default: return to;
    }
}

engine::Action eased(engine::Action a, const Prop& prop) {
    switch (prop.easing) {
    case Easing::NONE: return a;
    case Easing::IN: return action::easeIn(a, prop.rate);
    case Easing::OUT: return action::easeOut(a, prop.rate);
    case Easing::IN_OUT: return action::easeInOut(a, prop.rate);
    case Easing::BOUNCE_IN: return action::easeBounceIn(a);
    case Easing::BOUNCE_OUT: return action::easeBounceOut(a);
    case Easing::BOUNCE_IN_OUT: return action::easeBounceInOut(a);
    case Easing::ELASTIC_IN: return action::easeElasticIn(a, prop.rate);
    case Easing::ELASTIC_OUT: return action::easeElasticOut(a, prop.rate);
    case Easing::ELASTIC_IN_OUT: return action::easeElasticInOut(a, prop.rate);
    }
    return a;
}

}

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

Layout::~Layout() { root_->removeFromParent(); }

void Layout::send(Kind kind, std::string_view id, NodePtr component, NodePtr slot, int index) {
    game_.use<UiEvents>().send(kind, {*this, std::move(component), id, std::move(slot), index});
}

std::function<void()> Layout::sender(Kind kind, const std::string& id) {
    return [layout = std::weak_ptr<Layout*>(self_), kind, id] {
        if (const auto alive = layout.lock()) (*alive)->send(kind, id, (*alive)->getComponent(id));
    };
}

// --- A change of state

void Layout::setState(std::string_view state) {
    if (!layout_ || state == currentState_) return;
    const auto props = layout_->states.find(state);
    if (props == layout_->states.end()) return;
    currentState_ = state;
    const Components last = std::exchange(components_, {{"root", root_}});
    Components kept = last;
    props_.clear();
    for (const auto& prop : props->second) build(prop, kept);
    finishState(last, kept);
}

// Makes or reuses a component. Who is made anew is taken out of `last`.
void Layout::build(const std::shared_ptr<const Prop>& prop, Components& last) {
    const auto known = last.find(prop->id);
    NodePtr node = known == last.end() ? nullptr : known->second;
    if (node && !reuse(*node, *prop)) {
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
    const Point before = node->position();
    place(node, *prop);
    enter(*node, *prop, reused ? &before : nullptr);
    if (prop->visible != node->visible()) {
        node->setVisible(prop->visible);
        send(prop->visible ? Kind::VISIBLE : Kind::INVISIBLE, prop->id, node);
    }
}

void Layout::finishState(const Components& last, const Components& kept) {
    const auto self = self_; // a handler may end this layout
    const auto gone = [&] { return self.use_count() == 1; };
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
        send(Kind::DETACH, id, node);
        node->removeFromParent();
        if (gone()) return;
    }
}

// --- Making components

NodePtr Layout::create(const Prop& prop) {
    switch (prop.kind) {
    case Component::SPRITE:
    case Component::NINE_SLICE: return engine::make<Sprite>(prop.image);
    case Component::COLOR_LAYER: return engine::make<engine::ColorLayer>(prop.color, prop.size);
    case Component::LABEL: return newLabel(prop, language_, prop.size);
    case Component::SCROLL_LABEL: {
        auto label = engine::make<UIFlowScrollLabel>(std::string(prop.textIn(language_)), prop.letters,
                                                     prop.hAlign, prop.vAlign);
        setUp(*label, prop);
        return label;
    }
    case Component::TOUCH_LAYER:
    case Component::BUTTON: return createButton(prop);
    case Component::H_LIST:
    case Component::V_LIST: return createList(prop);
    case Component::PIM: {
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
    label(*button, prop);
    return button;
}

NodePtr Layout::createList(const Prop& prop) {
    const bool across = prop.kind == Component::H_LIST;
    auto list =
        engine::make<UIFlowScrollList>(across ? Lanholm::SD_HORIZONTAL : Lanholm::SD_VERTICAL, prop.size);
    list->setCellSize(prop.cell);
    const auto tells = [&](Kind kind) {
        return [layout = std::weak_ptr<Layout*>(self_), kind, id = prop.id](UIFlowScrollList& from,
                                                                            const NodePtr& slot, int index) {
            if (const auto alive = layout.lock())
                (*alive)->send(kind, id, from.shared_from_this(), slot, index);
        };
    };
    list->setFactoryHandler(tells(Kind::FACTORY));
    list->setShowSlotHandler(tells(Kind::SHOW_SLOT));
    list->setHideSlotHandler(tells(Kind::HIDE_SLOT));
    list->setSelectHandler(tells(Kind::SELECT));
    list->setMaxSlotNum(prop.slots);
    return list;
}

void Layout::label(UIFlowButton& button, const Prop& prop) {
    if (prop.texts.empty()) return; // it keeps the label it has
    auto label = newLabel(prop, language_, prop.size);
    button.setLabel(std::move(label));
}

void Layout::setUp(UIFlowScrollLabel& label, const Prop& prop) {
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

// Gives a component of the last state its looks in this one. False when it has to be made anew.
bool Layout::reuse(engine::Node& node, const Prop& prop) {
    switch (prop.kind) {
    case Component::SPRITE:
    case Component::NINE_SLICE: {
        auto& sprite = static_cast<Sprite&>(node);
        if (sprite.picture()->key() != prop.image) sprite.setPicture(engine::pictures().get(prop.image));
        return true;
    }
    case Component::LABEL: {
        auto& label = static_cast<engine::Label&>(node);
        label.setText(std::string(prop.textIn(language_)));
        label.setLetters(prop.letters);
        label.setColor(prop.color);
        label.setAlign(prop.hAlign, prop.vAlign);
        label.setBox(prop.size);
        return true;
    }
    case Component::SCROLL_LABEL: {
        auto& label = static_cast<UIFlowScrollLabel&>(node);
        label.label().setText(std::string(prop.textIn(language_)));
        label.label().setLetters(prop.letters);
        label.setAlign(prop.hAlign, prop.vAlign);
        setUp(label, prop);
        return true;
    }
    case Component::BUTTON: {
        auto& button = static_cast<UIFlowButton&>(node);
        if (prop.image.empty() == (button.getPicture() != nullptr)) return false;
        if (!prop.image.empty()) button.setPicture(prop.image);
        label(button, prop);
        return true;
    }
    case Component::PIM: setUp(static_cast<Lanholm::PimObject&>(node), prop); return true;
    case Component::COLOR_LAYER:
    case Component::TOUCH_LAYER: return true;
    case Component::H_LIST:
    case Component::V_LIST: return false;
    }
    return false;
}

// --- Placing them

void Layout::place(const NodePtr& node, const Prop& prop) {
    const NodePtr parent = getComponent(prop.parent);
    if (!parent) return;
    if (node->parent() != parent.get()) {
        node->stopAllActions();
        parent->add(node, prop.z);
    }
    node->setScale(prop.scale.x, prop.scale.y);
    node->setRotation(prop.rotation);
    node->setZ(prop.z);
    if (prop.coversScreen) {
        const engine::Rect screen = engine::Engine::get().visible();
        node->setAnchor({0, 0});
        node->setPosition(parent->toLocal(screen.origin));
        return node->setSize(screen.size);
    }
    const engine::Size box = parent->size();
    Point origin{prop.origin.x * box.width, (1 - prop.origin.y) * box.height};
    if (prop.fromAnchor) {
        const auto of = props_.find(prop.parent);
        const Point anchor = of == props_.end() ? Point{0, 0} : of->second->anchor;
        origin = {anchor.x * box.width, (1 - anchor.y) * box.height};
    }
    Point at{origin.x + prop.place.x, origin.y - prop.place.y};
    const bool byCorner = prop.kind == Component::COLOR_LAYER || prop.kind == Component::SCROLL_LABEL ||
                          prop.kind == Component::H_LIST || prop.kind == Component::V_LIST;
    if (byCorner)
        at.y -= prop.size.height; // its upper-left corner stands there
    else if (prop.kind != Component::PIM)
        node->setAnchor({prop.anchor.x, 1 - prop.anchor.y});
    node->setPosition(at);
    node->setSize(prop.size);
}

void Layout::enter(engine::Node& node, const Prop& prop, const Point* last) {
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

NodePtr Layout::getComponent(std::string_view id) const {
    const auto found = components_.find(id);
    return found == components_.end() ? nullptr : found->second;
}

void Layout::setText(std::string_view id, std::string text) {
    const NodePtr node = getComponent(id);
    if (auto* label = dynamic_cast<engine::Label*>(node.get()))
        label->setText(std::move(text));
    else if (auto* scrolling = dynamic_cast<UIFlowScrollLabel*>(node.get()))
        scrolling->label().setText(std::move(text));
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

void Layout::setImage(std::string_view id, std::string_view image) {
    const NodePtr node = getComponent(id);
    if (auto* sprite = dynamic_cast<Sprite*>(node.get())) {
        sprite->setPicture(engine::pictures().get(image));
        fit(*sprite, *props_.find(id)->second);
    } else if (auto* button = dynamic_cast<UIFlowButton*>(node.get()))
        button->setPicture(image);
}

void Layout::playButtonCreateAnimation(std::function<void()> done) {
    const auto left = std::make_shared<int>(0);
    for (const auto& [id, prop] : props_) {
        if (prop->kind != Component::BUTTON || prop->pop < 0) continue;
        const NodePtr button = getComponent(id);
        button->setScale(0.1f, 0.2f);
        button->setOpacity(0);
        ++*left;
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

// --- Slots of lists

Layout& getSlotUI(Game& game, engine::Node& slot, std::string_view name) {
    if (!slot.extra.has_value()) {
        auto layout = std::make_shared<Layout>(game, name);
        slot.add(layout->root());
        slot.extra = std::move(layout);
    }
    return *std::any_cast<const std::shared_ptr<Layout>&>(slot.extra);
}

}
