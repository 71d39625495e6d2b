#pragma once
#include "engine/Geometry.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Lanholm {

// A parsed cut-out animation: a hierarchy of pictures, and the keyframes of each. A file also serves as a
// skin: its parts replace the parts of the same name in another animation, or join it with their own motion.
//
//     rate 24                           # frames a second (24 when left out)
//     frames 48
//     use figure/sheep.pim              # parts (and motions) of another file first
//     color #fffaf0 #ffd9c0             # pictures below this line have the second colour for the first
//     part body figure/sheep/body at 0 20 pivot 40 30
//     part head figure/sheep/head on body at -30 12 pivot 24 40
//     part cape figure/cape on body under body
//     look head sad figure/sheep/head_sad     # another picture that the game can ask for
//     move head 0: 0 0  24: 0 -2  48: 0 0
//     turn head 0: 0  12: -4  36: 3  48: 0
//     size body 0: 1 1  24: 1.02 0.98  48: 1 1
//     fade spark 0: 0  8: 1  20: 0
//     show eyes 0: open  40: shut  44: open
//
// Places are points, y up, from the parent part's pivot (from the animation's origin for the first); a pivot
// is measured in its picture from the upper-left corner and is its middle when left out. A part without a
// picture of its own ("-") still carries others. Parts are drawn in the order of the file, or `under`
// another. Turns are degrees, clockwise. Between two keys values are interpolated smoothly, easing at extrema
// and between equal keys. `show` and keys written "8!:" jump.
class PimFileContent {
public:
    struct Key {
        float frame;
        bool jump; // no interpolation towards this key
        float x, y;
        std::string look; // for `show`
    };
    struct Part {
        std::string name, picture, parent;
        engine::Point at;
        engine::Point pivot;
        bool pivotGiven = false;
        std::map<std::string, std::string> looks;
        std::vector<Key> move, turn, size, fade, show;
    };

    // Read once and kept until `releaseUnused`. A missing file gives an animation with one placeholder, a
    // damaged one keeps the lines that can be read; both are logged.
    static std::shared_ptr<const PimFileContent> create(std::string_view path);
    static std::shared_ptr<const PimFileContent> parse(std::string_view text, const std::string& path);
    static void releaseUnused();

    const std::string& path() const { return path_; }
    int frames() const { return frames_; }
    float rate() const { return rate_; }
    const std::vector<Part>& parts() const { return parts_; }
    const Part* part(std::string_view name) const;

private:
    std::string path_;
    int frames_ = 1;
    float rate_ = 24;
    std::vector<Part> parts_;
    std::string colors_; // this file's colour swaps, as a suffix for picture keys

    class Reader;
};

}
