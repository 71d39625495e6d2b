#pragma once
#include "common/Id.h"
#include "engine/Geometry.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Lanholm {

// Which picture stands for what on the map, and where it stands on its tiles. Content, read from two lists:
// data/looks.txt says what each type of decoration looks like, art/farm/ground.txt where each picture stands.
class Looks {
public:
    // A lantern or a window that shines at night.
    struct Lamp {
        engine::Point at; // from the decoration's top corner
        float size;
    };
    struct Deco {
        std::string picture;               // or a frame animation, when it ends in ".pim"
        std::optional<engine::Point> seat; // where a pet that rides it sits, from its top corner
        std::vector<Lamp> lamps;
    };

    static Looks shipped();
    Looks(std::string_view looks, std::string_view ground);

    bool knows(const common::Id& typeId) const { return decos_.contains(typeId); }
    const Deco& deco(const common::Id& typeId) const; // a placeholder for an unknown type
    // The point of a picture that lies on the top corner of its tiles, from its upper-left corner.
    engine::Point ground(const std::string& picture) const;

private:
    std::map<common::Id, Deco> decos_;
    std::map<std::string, engine::Point, std::less<>> ground_;
    Deco unknown_{"farm/deco/unknown", {}, {}};
};

}
