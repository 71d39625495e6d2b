#pragma once
#include "engine/Geometry.h"
#include "engine/Label.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {

enum class Component {
    CT_SCALE9SPRITE,
    CT_SPRITE,
    CT_LAYERCOLOR,
    CT_LABEL,
    SCROLL_LABEL,
    CT_TOUCHEDLAYER,
    CT_BUTTON,
    CT_HSCROLLLIST,
    CT_VSCROLLLIST,
    CT_PIM
};
// How a component comes on screen, and with which easing.
enum class Entry {
    AT_NONE,
    AT_TWEEN,
    AT_FADEIN,
    AT_FADEOUT,
    AT_FROMTOP,
    AT_FROMBOTTOM,
    AT_FROMRIGHT,
    AT_FROMLEFT
};
enum class Easing {
    ET_NONE,
    ET_EASEIN,
    ET_EASEOUT,
    ET_EASEINOUT,
    ET_BOUNCEIN,
    ET_BOUNCEOUT,
    ET_BOUNCEINOUT,
    ET_ELASTICEASEIN,
    ET_ELASTICEASEOUT,
    ET_ELASTICEASEINOUT
};

// One component of a screen as it looks in some of the screen's states.
struct Prop {
    std::string id, parent = "root";
    std::string line; // where it is declared: "layout/MessageBoxUI.layout:12"
    Component kind = Component::CT_SPRITE;
    bool visible = true;
    int opacity = 255;
    engine::Color color{90, 61, 43}; // of a label's or button's letters, or of a colour layer

    // Where it stands: `place` is the distance right and down from `origin`, a point of the parent's box
    // (0..1, from the upper-left corner), or with `fromAnchor` from the parent's own anchor point.
    bool fromAnchor = false;
    engine::Point origin;
    engine::Point place;
    engine::Size size;
    bool coversScreen = false;        // whatever its place and size would be
    engine::Point anchor{0.5f, 0.5f}; // from the upper-left corner
    engine::Point scale{1, 1};
    float rotation = 0;
    int z = 0;

    Entry entry = Entry::AT_NONE;
    Easing easing = Easing::ET_NONE;
    float seconds = 0, rate = 1; // rate or period of the easing
    int pop = -1;                // the button's turn in the pop-in animation
    int frame = -1;              // of a frame animation; -1 plays it all

    std::string image;
    std::string sound;                                     // of a tap; empty for none
    bool quick = false;                                    // both clicks of a double click count
    bool hasLabel = false;                                 // a button without one keeps the label it has
    std::map<std::string, std::string, std::less<>> texts; // by language; "" for a text that all share
    engine::Font letters;
    engine::HAlign hAlign = engine::HAlign::CENTER;
    engine::VAlign vAlign = engine::VAlign::CENTER;
    bool scrollsDown = true, scrollsByHand = false; // scroll labels
    float scrollSpeed = 0, scrollReset = 0;
    int slots = 1;
    engine::Size cell; // scroll lists

    // The text in a language; a text without a language serves all. There is no other fallback.
    std::string_view textIn(std::string_view language) const;
};

// One screen, popup, bar or list slot as its author laid it out: its states, and what stands in each. Pure
// data, read from assets/layout/NAME.layout, or from all layout files in the folder assets/layout/NAME: a big
// screen has one for each group of its states (the README there describes the form).
struct LayoutClass {
    std::string name;
    engine::Size size{480, 320};
    // In drawing order, parents before their children.
    std::map<std::string, std::vector<std::shared_ptr<const Prop>>, std::less<>> states;

    const Prop* find(std::string_view state, std::string_view id) const;
    bool hasInAnyState(std::string_view id) const;

    // Read once and kept. Errors are logged with file and line; null when there is no such layout.
    static std::shared_ptr<const LayoutClass> get(std::string_view name);

    struct File {
        std::string name, text;
    };
    // `shared` defines the styles and groups that all `files` know.
    static LayoutClass parse(const std::vector<File>& files, std::vector<std::string>& errors,
                             const File& shared = {});
};

}
