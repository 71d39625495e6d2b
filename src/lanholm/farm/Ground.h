#pragma once
#include "common/Placement.h"
#include "engine/Node.h"
#include "engine/Pictures.h"
#include "lanholm/farm/DayLight.h"
#include "lanholm/farm/FarmGeometry.h"
#include "lanholm/farm/Landscape.h"
#include "lanholm/farm/Looks.h"

#include <optional>

namespace Lanholm {

class FarmDeco;

// The ground of the map: the farm's meadow with its floor tiles, the land around it, and the grid. It is
// baked into large cached pictures, which a frame only copies.
class Ground : public engine::Node {
public:
    explicit Ground(const Looks& looks);

    int tiles() const { return tiles_; }
    void setTiles(int count);
    void setLandVisible(bool on);
    void setColor(engine::Color tint) override; // of what moves in the land
    void setNight(int share);                   // 0..255: butterflies sleep, fireflies glow
    // The light in which the ground is drawn. The light before it shows through until `progress` is 1.
    void setLight(const Light& light, float progress);
    // Lines between the tiles, and marks on those that are taken now.
    void showGrid(const common::Placement& occupied, common::Layer layer);
    void hideGrid();
    bool gridVisible() const { return grid_.has_value(); }
    // Animates the ground that the last setTiles added, tile by tile.
    void showGrowth(float delay);
    void pass(float seconds);
    // Bakes static floor tiles into the ground, so that they need not draw themselves.
    void bake(const std::vector<FarmDeco*>& floor);

protected:
    void draw(engine::Canvas& canvas) override;

private:
    struct Piece {
        engine::PicturePtr picture;
        engine::Point at;
        bool mirrored = false;
        int opacity = 255;
        bool operator==(const Piece&) const = default;
        engine::Rect box() const;
        void draw(engine::Canvas& canvas, engine::Color tint = {}) const;
    };
    struct Mark {
        std::array<engine::Point, 4> tile;
        bool occupied;
        void draw(engine::Canvas& canvas) const;
    };
    // A part of the ground, as one picture.
    struct Patch {
        int column, row;
        auto operator<=>(const Patch&) const = default;
        engine::Rect box() const;
    };

    Piece piece(const std::string& key, engine::Point at) const;
    int lawnSize() const { return growth_ ? tilesBefore_ : tiles_; } // without what is still rising
    Piece lawnTile(int x, int y) const;
    const std::vector<Piece>& land(Landscape::Layer layer);
    void setLandInMotion();
    void showPartOfDay() const;
    void grow(float seconds);
    std::vector<Piece> grass(const engine::Rect& box);
    std::vector<Piece> things(const engine::Rect& box);
    engine::PicturePtr compose(const Patch& patch);
    std::vector<Mark> marks(const engine::Rect& box) const;
    void drawPatch(engine::Canvas& canvas, const Patch& patch);
    void drawView(engine::Canvas& canvas, const engine::Rect& seen) const;
    void drawGrowth(engine::Canvas& canvas) const;
    void invalidate(); // all of it
    void invalidate(const engine::Rect& box);

    const Looks& looks_;
    int tiles_ = 20, tilesBefore_ = 20;
    bool landVisible_ = true;
    struct Grid {
        common::Placement occupied;
        common::Layer layer;
    };
    std::optional<Grid> grid_;
    std::vector<Piece> floor_;
    std::map<Landscape::Layer, std::vector<Piece>> land_; // laid out when first needed
    std::map<Landscape::Layer, engine::NodePtr> moving_;  // with a child for each animation
    int night_ = 0;
    Light light_;
    float lightProgress_ = 1;
    std::map<Patch, engine::PicturePtr> patches_, inLastLight_;
    std::optional<float> growth_; // seconds since the new ground began to rise; below 0 during the delay
};

}
