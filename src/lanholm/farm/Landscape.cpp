/*
 * Turns the text of a plan into lists of pictures with their places on the map, one list for each
 * layer. A reader takes the plan line by line, and the first word of a line picks the command. The
 * chosen layer, the ways and the cleared tiles carry over to the lines below, so the order of
 * lines matters. Commands reckon in tiles, and add() converts to map points at the end. Chance is
 * hashed from places, so the same plan and farm size give the same land every time.
 */
#include "lanholm/farm/Landscape.h"

#include "common/TextReader.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "lanholm/farm/FarmGeometry.h"

#include <algorithm>
#include <map>
#include <set>

namespace Lanholm {

using common::SyntaxError;
using common::Words;
using engine::Point; // in tiles, until a thing is put on the map
using engine::Rect;

namespace {

constexpr const char* PLAN_FILE = "art/farm/landscape.txt";

// Rounds down below zero too, which a cast alone would not: -0.5 belongs to tile -1, not to tile
// 0.
int whole(float value) { return static_cast<int>(std::floor(value)); }

// Looks like chance, 0 to 1, but is the same for a place every time.
float chanceAt(int x, int y, uint32_t salt) {
    uint32_t h =
        static_cast<uint32_t>(x) * 0x9e3779b1u ^ static_cast<uint32_t>(y) * 0x85ebca77u ^ salt * 0xc2b2ae3du;
    h = (h ^ h >> 15) * 0x2c1b3c6du;
    h = (h ^ h >> 12) * 0x297a2d39u;
    // The remainder is at most 1023, so the result stays below 1. A share of 1 therefore plants
    // everywhere, and sow() can scale the result to an index without running past the end.
    return static_cast<float>((h ^ h >> 15) % 1024) / 1024;
}

// Chance that changes gently from one whole place to the next.
float gentleChanceAt(Point p, uint32_t salt) {
    const int x = whole(p.x), y = whole(p.y);
    const auto across = [&](int row) {
        return std::lerp(chanceAt(x, row, salt), chanceAt(x + 1, row, salt), p.x - std::floor(p.x));
    };
    // Blends the values of the four whole places around p, first along x, then along y. At (2.25,
    // 5) that is three quarters of the value at x = 2 and one quarter of that at x = 3.
    return std::lerp(across(y), across(y + 1), p.y - std::floor(p.y));
}

// A Catmull-Rom curve through the points, in steps of a tenth of a tile or so.
std::vector<Point> curveThrough(const std::vector<Point>& points) {
    std::vector<Point> curve;
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const Point from = points[i], to = points[i + 1];
        // The direction at a point is half the line between its two neighbours, so that the pieces
        // meet without a kink. At either end of the curve the point itself stands in for the
        // neighbour it lacks.
        const Point leaves = (to - points[i > 0 ? i - 1 : i]) / 2;
        const Point arrives = (points[std::min(i + 2, points.size() - 1)] - from) / 2;
        const float steps = std::ceil((to - from).length() * 10);
        // Stops before t reaches 1, as the next piece begins with that very point; the last point
        // of all is left out. Two points 2.05 tiles apart give 21 steps.
        for (float step = 0; step < steps; ++step) {
            const float t = step / steps, rest = 1 - t;
            curve.push_back(from + (to - from) * (t * t * (3 - 2 * t)) +
                            (leaves * rest - arrives * t) * (t * rest));
        }
    }
    return curve;
}

}

class Landscape::Reader {
public:
    Reader(Layers& layers, int farmSize)
        : layers_(layers)
        , farmSize_(static_cast<float>(farmSize)) {}

    void take(Words words) {
        const std::string verb = words.next();
        if (verb == "layer") return chooseLayer(words.next());
        if (verb == "clear") return clear(area(words));
        if (verb == "way") return way(words);
        if (verb == "put") return put(words);
        if (verb == "along") return along(words);
        if (verb == "rows") return rows(words);
        if (verb == "scatter") return scatter(words);
        throw SyntaxError(common::inQuotes(verb) + " is no word of a landscape");
    }

private:
    // "beech elm every 2 share 0.5"
    struct Sowing {
        std::vector<std::string> pictures;
        float step, share;
        uint32_t salt = 0; // from the first picture, so that a new line of the plan moves nothing else
    };

    void chooseLayer(const std::string& name) {
        static const std::map<std::string, Layer> LAYERS = {{"grass", GRASS},       {"flat", FLAT},
                                                            {"standing", STANDING}, {"moving", MOVING},
                                                            {"by_day", BY_DAY},     {"by_night", BY_NIGHT}};
        if (!LAYERS.contains(name)) throw SyntaxError(common::inQuotes(name) + " is no layer");
        layer_ = LAYERS.at(name);
    }

    // Takes every tile that the area touches: 1.5 to 3.5 clears 1, 2 and 3. Only scatter() heeds
    // these tiles, and only those cleared above its line; put, along and rows plant on them all
    // the same.
    void clear(const Rect& area) {
        for (int y = whole(area.bottom()); static_cast<float>(y) < area.top(); ++y) {
            for (int x = whole(area.left()); static_cast<float>(x) < area.right(); ++x)
                cleared_.emplace(x, y);
        }
    }

    void way(Words& words) {
        std::vector<Point>& curve = ways_[words.next()];
        const float width = words.number();
        if (width > 30) throw SyntaxError("a way is at most 30 tiles wide");
        // A name used again gets the new curve, while the tiles cleared for the old one stay
        // cleared.
        curve = curveThrough(places(words));
        for (const Point p : curve) clear({p - Point{width, width} / 2, {width, width}});
    }

    void put(Words& words) {
        const std::string picture = words.next();
        for (const Point p : places(words)) add(picture, p);
    }

    void along(Words& words) {
        const auto way = ways_.find(words.next());
        if (way == ways_.end()) throw SyntaxError("no such way above this line");
        const Sowing sown = sowing(words);
        const float aside = words.accept("aside") ? words.number() : 0;
        words.expectEnd();
        const std::vector<Point>& curve = way->second;
        float walked = 0;
        for (size_t i = 1; i < curve.size(); ++i) {
            const Point step = curve[i] - curve[i - 1];
            walked += step.length();
            if (walked < sown.step) continue;
            // Keeps the remainder, so that the spacing does not drift. The first thing stands one
            // step from the start of the way, not on it.
            walked -= sown.step;
            // The curve's step, turned by a quarter and scaled to the length of aside: on a way
            // towards larger x, a positive aside lies towards smaller y.
            sow(sown, curve[i] + Point{step.y, -step.x} * (aside / step.length()));
        }
    }

    void rows(Words& words) {
        const Sowing sown = sowing(words);
        const Rect field = area(words);
        for (float y = field.bottom(); y <= field.top(); y += sown.step) {
            for (float x = field.left(); x <= field.right(); x += sown.step) sow(sown, {x, y});
        }
    }

    void scatter(Words& words) {
        const Sowing sown = sowing(words);
        const float clumps = words.accept("clumps") ? words.number() : 0;
        const Rect land = area(words);
        // One try for each cell of a grid that counts from tile 0, not from the area's corner, so
        // that things keep their places when the area changes its size.
        for (int y = whole(land.bottom() / sown.step); y <= whole(land.top() / sown.step); ++y) {
            for (int x = whole(land.left() / sown.step); x <= whole(land.right() / sown.step); ++x) {
                // Moves a thing by less than 0.7 of a cell, which keeps a gap to the next: with a
                // step of 2, cell 3 plants from 6 to below 7.4, and cell 4 begins at 8.
                const Point astray{chanceAt(x, y, sown.salt + 2), chanceAt(x, y, sown.salt + 3)};
                const Point p =
                    (Point{static_cast<float>(x), static_cast<float>(y)} + astray * 0.7f) * sown.step;
                // Cells on the edge reach beyond the area, so the point itself is tested.
                if (!land.contains(p) || cleared_.contains({whole(p.x), whole(p.y)})) continue;
                if (clumps <= 0 || gentleChanceAt(p / clumps, sown.salt + 4) > 0.58f) sow(sown, p);
            }
        }
    }

    void sow(const Sowing& sown, Point p) {
        // Chance is drawn for quarters of a tile: 2.3 and 2.4 both give 9 and share their luck.
        // Each question has its own salt, so that the choice of picture does not follow from
        // whether one is planted; scatter() uses the offsets 2 to 4.
        const int x = whole(p.x * 4), y = whole(p.y * 4);
        if (chanceAt(x, y, sown.salt) >= sown.share) return;
        const float which = chanceAt(x, y, sown.salt + 1) * static_cast<float>(sown.pictures.size());
        add(sown.pictures[static_cast<size_t>(which)], p);
    }

    void add(const std::string& picture, Point p) {
        const bool hasFolder = picture.find('/') != picture.npos;
        // "beech" becomes "farm/land/beech", and "deco/bench" becomes "farm/deco/bench".
        layers_[layer_].push_back({(hasFolder ? "farm/" : "farm/land/") + picture, mapPoint(p.x, p.y)});
    }

    static Sowing sowing(Words& words) {
        Sowing sown;
        do sown.pictures.push_back(words.next());
        while (!words.accept("every"));
        sown.step = words.number();
        // With a step of 0, rows() would never end and scatter() would divide by zero.
        if (sown.step < 0.1f) throw SyntaxError("a step is at least 0.1");
        sown.share = words.accept("share") ? words.number() : 1;
        // By way of uint8_t, as char is signed on some platforms and not on others, which would
        // change the salt of letters beyond ASCII.
        for (const char letter : sown.pictures.front())
            sown.salt = sown.salt * 31 + static_cast<uint8_t>(letter);
        return sown;
    }

    // "-2", "N+3" beyond the far edge, "M-1" before the middle.
    float tiles(std::string_view word) const {
        if (!word.starts_with('N') && !word.starts_with('M')) return common::toNumber(word);
        const float from = word.starts_with('N') ? farmSize_ : farmSize_ / 2;
        // Drops a plus but keeps a minus as the sign of the number. On a farm of 20 tiles, "N+3"
        // is 20 + 3 = 23, "M-1" is 10 - 1 = 9 and "N" alone is 20.
        word.remove_prefix(word.substr(1).starts_with('+') ? 2 : 1);
        return word.empty() ? from : from + common::toNumber(word);
    }

    std::vector<Point> places(Words& words) const {
        std::vector<Point> places;
        while (!words.atEnd()) {
            // Braces evaluate from left to right, so x is read before y. The loop uses up the
            // line, which is why share and clumps are read before an area.
            const Point place{tiles(words.next()), tiles(words.next())};
            // Beyond any screen; a slip in a number would plant for minutes.
            if (place.length() > 300) throw SyntaxError("a place is within 300 tiles");
            places.push_back(place);
        }
        return places;
    }

    Rect area(Words& words) const {
        const std::vector<Point> ends = places(words);
        if (ends.size() != 2) throw SyntaxError("an area is written with two corners");
        // The corners are not reordered: the first has the smaller x and y, or the size turns
        // negative.
        return {ends[0], {ends[1].x - ends[0].x, ends[1].y - ends[0].y}};
    }

    Layers& layers_;
    const float farmSize_;
    Layer layer_ = GRASS;
    std::map<std::string, std::vector<Point>> ways_;
    std::set<std::pair<int, int>> cleared_; // tiles on which nothing is scattered
};

Landscape Landscape::shipped(int farmSize) {
    return {engine::Engine::get().files().readShipped(PLAN_FILE).value_or(""), farmSize};
}

Landscape::Landscape(std::string_view plan, int farmSize) {
    Reader reader(layers_, farmSize);
    common::readLines(plan, PLAN_FILE, [&](const common::TextLine& line) { reader.take(Words(line.text)); });
}

}
