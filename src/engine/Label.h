#pragma once
#include "engine/Node.h"

namespace engine {

enum class HAlign { LEFT, CENTER, RIGHT };
enum class VAlign { TOP, CENTER, BOTTOM };

struct Font {
    float size = 12;
    float stroke = 0; // outline thickness; 0 for none
    Color strokeColor{90, 61, 43};
};

// A text node for East Asian and Latin script. Lines break at "\n" and at phrase boundaries. A box of width 0
// does not wrap, one of height 0 is as high as its lines; a text that is too long for its box shrinks to fit,
// as long as it can be read.
class Label : public Node {
public:
    Label(std::string text, Font font, Size box = {}, HAlign = HAlign::CENTER, VAlign = VAlign::CENTER);
    ~Label() override;

    std::string_view text() const override { return text_; }
    void setText(std::string text);
    const Font& font() const { return font_; }
    void setFont(Font font);
    void setBox(Size box);
    void setAlign(HAlign h, VAlign v);
    Size textSize() const; // what the text itself needs within the box

protected:
    void draw(Canvas&) override;

private:
    struct Layout; // the wrapped lines
    void arrange();

    std::string text_;
    Font font_;
    Size box_;
    HAlign h_;
    VAlign v_;
    std::unique_ptr<Layout> layout_;
};

}
