#pragma once
#include "engine/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Canvas;

// One drawing, known by its key ("UI/msgbox__50p.png" is the file art/UI/msgbox__50p.svg), at its natural
// size in points. It is rasterised for the scales it is drawn at, so that drawing itself never scales.
class Picture {
public:
    virtual ~Picture() = default;
    const std::string& key() const { return key_; }
    Size size() const { return size_; }
    // Where its lower-left corner lies, seen from the point it is drawn at: 0, 0 for all but composed
    // pictures.
    Point corner() const { return corner_; }
    bool missing() const { return missing_; } // a placeholder stands in for it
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

// All pictures in use. Files are read once; what nobody holds any more goes when it is asked to.
class Pictures {
public:
    virtual ~Pictures() = default;
    virtual PicturePtr get(std::string_view key) = 0; // a placeholder when there is no such file, logged once
    virtual bool exists(std::string_view key) = 0;
    // A PNG or JPEG of the writable folder; null when it can't be read.
    virtual PicturePtr fromFile(const std::string& path) = 0;
    // A picture put together by drawing it once for each scale (a frame of a figure out of its parts; those
    // of a `figure` needn't be exact, so that its frames are made quickly). `bounds` is the box it covers in
    // its own coordinates; it is drawn with their origin where the canvas stands. What was composed under
    // this key before is given again; without a key it ends with its last holder.
    virtual PicturePtr compose(std::string key, const Rect& bounds, std::function<void(Canvas&)> draw,
                               bool figure = false) = 0;
    virtual void releaseUnused() = 0;
};

}
