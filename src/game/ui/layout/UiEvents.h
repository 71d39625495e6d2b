#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace game {

class Layout;

enum class UiEventKind {
    // A component comes, goes, shows, hides.
    CREATE,
    ATTACH,
    DETACH,
    VISIBLE,
    INVISIBLE,
    // The layout has changed its state; sent for each component. A binding names the NEW state, for
    // STATE_EXIT too.
    STATE_ENTER,
    STATE_EXIT,
    // A component's entry animation.
    START_TRANSITION,
    FINISH_TRANSITION,
    // Buttons and touch layers.
    TOUCH_BEGIN,
    TOUCH_END,
    // Scroll lists: a slot is to be filled, comes into sight, leaves it, is tapped.
    FACTORY,
    SHOW_SLOT,
    HIDE_SLOT,
    SELECT,
};

struct UiEvent {
    Layout& layout;
    engine::NodePtr component; // the list, for slots; null for a component that is gone
    std::string_view componentId;
    engine::NodePtr slot;
    int dataIndex = 0;              // from 0
    std::string oldState, newState; // of STATE_ENTER and STATE_EXIT; the first old state is ""
};

// One row of the table with which a handler begins: which event of which component, in which of a layout's
// states, calls which of its functions.
//
//     using enum UiEventKind;
//     static constexpr Binding<Splash> BINDINGS[] = {
//         {"LogoSplashUI", "kelmiroLogoOut", "flScale9Sprite1", FINISH_TRANSITION, &Splash::onLogoGone},
//     };
//     use<UiEvents>().bind(*this, BINDINGS);
template <class Handler> struct Binding {
    using WithEvent = void (Handler::*)(const UiEvent&);
    using Plain = void (Handler::*)();

    constexpr Binding(const char* l, const char* s, const char* c, UiEventKind k, WithEvent f)
        : layout(l)
        , states(s)
        , component(c)
        , kind(k)
        , withEvent(f) {}
    constexpr Binding(const char* l, const char* s, const char* c, UiEventKind k, Plain f)
        : layout(l)
        , states(s)
        , component(c)
        , kind(k)
        , plain(f) {}

    const char* layout;
    const char* states; // parted by blanks
    const char* component;
    UiEventKind kind;
    WithEvent withEvent = nullptr;
    Plain plain = nullptr;
};

// Calls the functions that are bound to what happens to a layout's components.
class UiEvents : public Module {
public:
    explicit UiEvents(Game& game)
        : Module(game) {}

    template <class Handler, size_t N> void bind(Handler& handler, const Binding<Handler> (&rows)[N]) {
        for (const auto& row : rows) {
            add(row.layout, row.states, row.component, row.kind, [&handler, row](const UiEvent& event) {
                if (row.withEvent)
                    (handler.*row.withEvent)(event);
                else
                    (handler.*row.plain)();
            });
        }
    }
    void send(UiEventKind kind, const UiEvent& event);

    // For the tests: all that is bound. A binding for several states has an entry for each, all with the same
    // number in `binding`.
    struct Bound {
        std::string layout, state, component;
        UiEventKind kind;
        size_t binding;
    };
    const std::vector<Bound>& bound() const { return bound_; }

private:
    using Function = std::function<void(const UiEvent&)>;
    void add(std::string_view layout, std::string_view states, std::string_view component, UiEventKind kind,
             Function f);

    std::unordered_map<std::string, std::vector<std::shared_ptr<Function>>> functions_;
    std::vector<Bound> bound_;
};

}
