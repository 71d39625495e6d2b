#pragma once
#include "engine/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Canvas;

// One drawing, known by its key ("UI/msgbox__50p.png" is the file art/UI/msgbox__50p.svg), at its natural
// size in points. It is rasterised for the scales it is drawn at, so that drawing itself rarely scales.
class Picture {
public:
    virtual ~Picture() = default;
    const std::string& key() const { return key_; }
    Size size() const { return size_; }
    // The offset of its lower-left corner from the draw position: 0, 0 except for compositions and texts.
    Point corner() const { return corner_; }
    bool missing() const { return missing_; } // a placeholder is shown instead
    // The stretchable middle of a nine-slice, measured from the upper-left corner; empty for a plain picture.
    const Rect& insets() const { return insets_; }
    bool nineSlice() const { return !insets_.size.empty(); }

protected:
    std::string key_;
    Size size_;
    Point corner_;
    Rect insets_;
    bool missing_ = false;
};
using PicturePtr = std::shared_ptr<const Picture>;

// All loaded pictures. Each drawing is read once; unused pictures are released on request.
class Pictures {
public:
    virtual ~Pictures() = default;
    virtual PicturePtr get(std::string_view key) = 0; // a placeholder when there is no such file, logged once
    virtual bool exists(std::string_view key) = 0;
    // Begins to rasterise a file on another thread, at the window's scale, so that it is ready when it is
    // first shown: a picture that fills the screen takes longer than a frame. Keep the result until then, as
    // unused pictures are released with their rasters.
    virtual PicturePtr prepare(std::string_view key) = 0;
    // A PNG or JPEG by its full path; null when it can't be read.
    virtual PicturePtr fromFile(const std::string& path) = 0;
    // A picture rendered by `draw` once per scale and cached, such as an animation frame made of parts (the
    // parts of a `figure` may use inexact rasters, for speed). `bounds` is its box in local coordinates,
    // whose origin is the draw position. A known key returns the cached picture; without a key it lives as
    // long as it is referenced.
    virtual PicturePtr compose(std::string key, const Rect& bounds, std::function<void(Canvas&)> draw,
                               bool figure = false) = 0;
    virtual void releaseUnused() = 0;
};

}
