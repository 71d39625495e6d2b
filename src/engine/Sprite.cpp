/*
 * Shows pictures, parts of pictures and plain coloured boxes. Setting a picture also resets the
 * node's size to that of the part shown, and drawing stretches the part over the node's box.
 */
#include "engine/Sprite.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"

namespace engine {

Sprite::Sprite(std::string_view key)
    : Sprite(pictures().get(key)) {}

Sprite::Sprite(PicturePtr picture)
    : Node(Placing::ANCHOR) {
    setPicture(std::move(picture));
}

void Sprite::setPicture(PicturePtr picture) {
    // Measured before the move below gives the picture away. It must not be null.
    const Rect whole{{}, picture->size()};
    setPicture(std::move(picture), whole);
}

void Sprite::setPicture(PicturePtr picture, const Rect& part) {
    picture_ = std::move(picture);
    part_ = part;
    setSize(part.size);
}

void Sprite::draw(Canvas& canvas) {
    // Only a whole picture is drawn as a nine-slice, not a part.
    if (picture_->nineSlice() && part_.size == picture_->size())
        return canvas.drawNineSlice(*picture_, box(), color());
    canvas.draw(*picture_, part_, box(), color(),
                additive_ ? Canvas::Blend::ADDITIVE : Canvas::Blend::NORMAL);
}

ColorLayer::ColorLayer(Color color, Size size)
    : Node(Placing::CORNER, size) {
    setColor(color);
}

void ColorLayer::draw(Canvas& canvas) { canvas.fill(box(), color()); }

}
