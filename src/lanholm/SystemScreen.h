#pragma once
#include "engine/Label.h"

namespace Lanholm {

// A screen of the phone rather than of the game. It lies above everything, takes all touches, and looks plain
// on purpose. Places are those of the design area.
class SystemScreen : public engine::Layer {
public:
    static constexpr engine::Color GREY{92, 100, 116}, BLUE{47, 127, 176}; // buttons

    static std::shared_ptr<SystemScreen> show(std::string id);

    std::shared_ptr<engine::Label> addText(std::string text, float size, float y);
    void addButton(std::string id, std::string caption, engine::Point centre, engine::Color color,
                   std::function<void()> onTap);

    bool takesTouch(engine::Point) const override { return true; }
    // Scripts address it like a layout: "store/store_cancel".
    std::string_view stateName() const override { return "rootState"; }
};

}
