/*
 * Wraps and shrinks a text to its box and draws it as a cached picture. Changes to text, font, box
 * or alignment go through `arrange`, which replaces the whole layout and thereby drops the
 * picture; `draw` makes it again when needed.
 */
#include "engine/Label.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/LineBreaks.h"

namespace engine {

constexpr float SMALLEST = 9; // the smallest readable font size

struct Label::Layout {
    std::vector<Typeface::Line> lines;
    Font font;
    Size size;
    PicturePtr picture; // in `color`
    Color color;
};

Label::Label(std::string text, Font font, Size box, HAlign h, VAlign v)
    : Node(Placing::ANCHOR)
    , text_(std::move(text))
    , font_(font)
    , box_(box)
    , h_(h)
    , v_(v) {
    arrange();
}

// Defined here, where `Layout` is complete, as `unique_ptr` needs that to delete it.
Label::~Label() = default;

void Label::setText(std::string text) {
    if (text == text_) return;
    text_ = std::move(text);
    arrange();
}

void Label::setFont(Font font) {
    font_ = font;
    arrange();
}

void Label::setBox(Size box) {
    if (box == box_) return;
    box_ = box;
    arrange();
}

void Label::setAlign(HAlign h, VAlign v) {
    h_ = h;
    v_ = v;
    arrange();
}

Size Label::textSize() const { return layout_->size; }

void Label::arrange() {
    layout_ = std::make_unique<Layout>();
    // Shrinks the layout's copy; `font_` keeps the requested size, so a larger box can bring it
    // back.
    Font& font = layout_->font = font_;
    std::vector<Typeface::Line>& lines = layout_->lines;
    const auto fits = [&] {
        // The last line counts with its bare font size, without line spacing. `breakLines` returns
        // at least one line, so the subtraction can't wrap around.
        const float toLastLine = float(lines.size() - 1) * Typeface::LINE_HEIGHT;
        return box_.empty() || (toLastLine + 1) * font.size <= box_.height;
    };
    // Wraps anew at each size, as smaller letters may need fewer lines: 12, 11, 10, 9. At 9 it
    // stops even if the text still doesn't fit.
    while (lines = breakLines(Engine::get().typeface(), text_, font.size, box_.width),
           !fits() && font.size > SMALLEST)
        font.size = std::max(font.size - 1, SMALLEST);
    layout_->size.height = float(lines.size()) * font.size * Typeface::LINE_HEIGHT;
    for (const Typeface::Line& line : lines) layout_->size.width = std::max(layout_->size.width, line.width);
    setSize({box_.width > 0 ? box_.width : layout_->size.width,
             box_.height > 0 ? box_.height : layout_->size.height});
}

void Label::draw(Canvas& canvas) {
    if (text_.empty()) return;
    if (!layout_->picture || layout_->color != color()) {
        layout_->picture = Engine::get().typeface().write(layout_->lines, layout_->font, color(), h_);
        layout_->color = color();
    }
    // Negative when the text is larger than the box; centred text then sticks out equally on both
    // sides.
    const Size free{size().width - layout_->size.width, size().height - layout_->size.height};
    const float x = h_ == HAlign::LEFT ? 0 : h_ == HAlign::CENTER ? free.width / 2 : free.width;
    const float y = v_ == VAlign::BOTTOM ? 0 : v_ == VAlign::CENTER ? free.height / 2 : free.height;
    canvas.draw(*layout_->picture, {x, y});
}

}
