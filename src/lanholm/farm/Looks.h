#pragma once
#include "common/Id.h"
#include "engine/Geometry.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Lanholm {

// The art of the map's objects, read from two files: data/looks.txt maps each decoration type to its look,
// art/farm/ground.txt gives each picture's anchor on its tiles.
class Looks {
public:
    // A lantern or a window that shines at night.
    struct Lamp {
        engine::Point at; // from the decoration's top corner
        float size;
    };
    struct Deco {
        std::string picture; // or a frame animation, when it ends in ".pim"
        std::vector<Lamp> lamps;
    };

    static Looks shipped();
    Looks(std::string_view looks, std::string_view ground);

    bool knows(const common::Id& typeId) const { return decos_.contains(typeId); }
    const Deco& deco(const common::Id& typeId) const; // a placeholder for an unknown type
    // The point of a picture that lies on the top corner of its tiles, measured from the picture's upper-left
    // corner.
    engine::Point ground(const std::string& picture) const;

private:
    std::map<common::Id, Deco> decos_;
    std::map<std::string, engine::Point, std::less<>> ground_;
    Deco unknown_{"farm/deco/unknown", {}};
};

}
