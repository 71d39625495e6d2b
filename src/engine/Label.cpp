#include "engine/Label.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Typeface.h"

namespace engine {

struct Label::Layout {
    std::vector<Typeface::Line> lines;
    Size size;
    PicturePtr picture; // in `color`
    Color color;
};

Label::Label(std::string text, Letters letters, Size box, HAlign h, VAlign v)
    : Node(Placing::ANCHOR)
    , text_(std::move(text))
    , letters_(std::move(letters))
    , box_(box)
    , h_(h)
    , v_(v) {
    arrange();
}

Label::~Label() = default;

void Label::setText(std::string text) {
    if (text == text_) return;
    text_ = std::move(text);
    arrange();
}

void Label::setLetters(Letters letters) {
    letters_ = std::move(letters);
    arrange();
}

void Label::setBox(Size box) {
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
    layout_->lines = Engine::get().typeface().breakLines(text_, letters_.size, box_.width);
    layout_->size.height = float(layout_->lines.size()) * letters_.size * Typeface::LINE_HEIGHT;
    for (const Typeface::Line& line : layout_->lines)
        layout_->size.width = std::max(layout_->size.width, line.width);
    setSize({box_.width > 0 ? box_.width : layout_->size.width,
             box_.height > 0 ? box_.height : layout_->size.height});
}

void Label::draw(Canvas& canvas) {
    if (text_.empty()) return;
    if (!layout_->picture || layout_->color != color()) {
        layout_->picture = Engine::get().typeface().write(layout_->lines, letters_, color(), h_);
        layout_->color = color();
    }
    const Size free{size().width - layout_->size.width, size().height - layout_->size.height};
    const float x = h_ == HAlign::LEFT ? 0 : h_ == HAlign::CENTER ? free.width / 2 : free.width;
    const float y = v_ == VAlign::BOTTOM ? 0 : v_ == VAlign::CENTER ? free.height / 2 : free.height;
    canvas.draw(*layout_->picture, {x, y});
}

}
