#pragma once
#include "engine/Node.h"
#include "game/ui/layout/LayoutClass.h"

#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Lanholm {
class PimObject;
class UIFlowButton;
class UIFlowScrollLabel;
}

namespace game {

class Game;
enum class UiEventKind;

// A screen, popup, bar or list slot on the screen, made from its LayoutClass. Its owner adds the root to a
// scene layer, switches it between its states and fills its components by id. What happens to it is sent as
// UiEvents.
//
// A component that two states share stays the same node (lists are made anew); the others come and go with
// their state. `at` throws for one that the present state lacks; all other functions then do nothing, and
// report an id that none of the layout's states has.
class Layout {
public:
    // Enters "rootState" at once; 0 x 0 means as large as it was designed.
    Layout(Game& game, std::string_view name, engine::Size size = {});
    ~Layout();
    Layout(const Layout&) = delete;

    const std::string& name() const { return name_; }
    const engine::NodePtr& root() const { return root_; }
    const std::string& currentState() const { return currentState_; }
    const std::string& lastState() const { return lastState_; }
    void setState(std::string_view state); // an unknown or present one changes nothing

    engine::Node& at(std::string_view id) const;
    template <class T> T& at(std::string_view id) const {
        if (auto* component = dynamic_cast<T*>(&at(id))) return *component;
        throw missing(std::string(id) + " of the kind asked for");
    }
    engine::NodePtr getComponent(std::string_view id) const; // null when the present state lacks it
    template <class T> std::shared_ptr<T> getComponent(std::string_view id) const {
        return std::dynamic_pointer_cast<T>(getComponent(id));
    }
    // All components of the present state, "root" included.
    const std::map<std::string, engine::NodePtr, std::less<>>& components() const { return components_; }

    // Moves a node under a component, which it returns; null when there is none of that id.
    engine::NodePtr setParent(const engine::NodePtr& node, std::string_view parentId);

    void setText(std::string_view id, std::string text); // of a label or of a button
    void setVisible(std::string_view id, bool on);
    void setImage(std::string_view id, std::string_view image);
    bool isVisible(std::string_view id) const;
    bool coversScreen() const; // whether nothing behind it can be seen in this state

    // The buttons with a turn (Prop::pop) pop in one after the other. `done` is called after the last, and
    // never if there are none.
    void playButtonCreateAnimation(std::function<void()> done = nullptr);

    // Points to this layout, and to null once it is destroyed: for whoever calls code that may destroy it.
    std::shared_ptr<Layout* const> handle() const { return self_; }

private:
    using Components = std::map<std::string, engine::NodePtr, std::less<>>;
    using Props = std::map<std::string, std::shared_ptr<const Prop>, std::less<>>;

    void build(const std::shared_ptr<const Prop>& prop, Components& last, const Props& lastProps);
    void finishState(const Components& last, const Components& kept);
    engine::NodePtr create(const Prop& prop);
    engine::NodePtr createButton(const Prop& prop);
    engine::NodePtr createList(const Prop& prop);
    bool reuse(engine::Node& node, const Prop& prop, const Prop& last);
    void setLabel(Lanholm::UIFlowButton& button, const Prop& prop);
    static void setUp(Lanholm::UIFlowScrollLabel& label, const Prop& prop);
    static void setUp(Lanholm::PimObject& pim, const Prop& prop);
    bool isBackdrop(const Prop& prop) const;
    bool standsOnBackdrop(const Prop& prop) const;
    void place(const engine::NodePtr& node, const Prop& prop);
    void enter(engine::Node& node, const Prop& prop, const engine::Point* last);

    void send(UiEventKind kind, std::string_view id, engine::NodePtr component,
              engine::NodePtr slot = nullptr, int index = 0);
    void playSound(std::string_view id);
    std::logic_error missing(std::string_view what) const;
    std::function<void()> sender(UiEventKind kind, const std::string& id);

    Game& game_;
    std::string name_, language_, currentState_, lastState_;
    std::shared_ptr<const LayoutClass> layout_;
    engine::NodePtr root_;
    Components components_;
    Props props_;
    std::shared_ptr<Layout*> self_; // widgets and animations outlive it: they ask this first
};

namespace UiFlow {

// Scale a node, mostly a layout's root, to the visible screen. Only fitToScreen keeps its shape; the others
// stretch it until it fills the screen.
void fitToScreen(engine::Node& node);
void fullyFitToScreen(engine::Node& node);
void tempFitToScreen(engine::Node& node); // and moves it to the screen's lower-left corner

}

// The layout that fills a slot of a list, made when the slot is first used.
Layout& getSlotUI(Game& game, engine::Node& slot, std::string_view name);

}
