#pragma once
#include "engine/Node.h"
#include "engine/Pictures.h"

namespace engine {

// A picture on the screen, or a part of one. It is as large as what it shows; a size set afterwards stretches
// it. A nine-slice keeps its corners as they are while its middle stretches: boards, buttons, ribbons.
class Sprite : public Node {
public:
    explicit Sprite(std::string_view key);
    explicit Sprite(PicturePtr picture);
    const PicturePtr& picture() const { return picture_; }
    const Rect& part() const { return part_; } // in points from the picture's upper-left corner
    void setPicture(PicturePtr picture);
    void setPicture(PicturePtr picture, const Rect& part);
    void setAdditive(bool on) { additive_ = on; }

protected:
    void draw(Canvas&) override;

private:
    PicturePtr picture_;
    Rect part_;
    bool additive_ = false;
};

// A plain coloured box, lower-left corner at its position.
class ColorLayer : public Node {
public:
    ColorLayer(Color color, Size size);

protected:
    void draw(Canvas&) override;
};

}
