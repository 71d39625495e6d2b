#pragma once
#include "lanholm/farm/MapObject.h"

namespace Lanholm {

// A decoration: a house, a tree, a piece of fence or floor. A turned one is mirrored, except for a fence.
class FarmDeco : public TiledObject {
public:
    FarmDeco(const NewDeco& deco, const Looks& looks);

    const DecoId id;
    const bool fence;
    const std::string& kind() const { return look_.picture; }

    void setRotated(bool on);
    void setBuildState(DecoBuildState state);
    void setEffect(DecoEffect effect);
    void showOutline(bool on);
    void showBacking(bool on);
    // The neighbours that a fence connects to: those at x + 1 and y + 1 (the others connect to it).
    enum Joins { JOINS_X = 1, JOINS_Y = 2 };
    void join(int neighbours);

    std::shared_ptr<PimObject> buildingSign() const { return hammer_.lock(); }
    std::optional<engine::Transform> seat() const;        // of a pet that rides it, in this frame
    void addLamps(std::vector<Looks::Lamp>& onMap) const; // only lit ones
    std::shared_ptr<PimObject> getPimObject() const override { return figure_; }
    std::string tapText() const override;
    float height() const override;
    void setOpacity(int opacity) override;
    void setColor(engine::Color tint) override;

    bool isStatic() const { return scaleX() == 1 && scaleY() == 1 && !running(); }
    // Whether something else draws this floor tile: the ground, into which a static one is baked, or the
    // layer of what is picked up, which draws it under the cells that show where it may lie.
    bool drawnElsewhere = false;
    std::weak_ptr<Node> rider;
    const std::vector<Still>& stills() const { return stills_; }
    bool mirrored() const { return rotated_ && !fence && !hammer_.lock(); }
    void drawFigure(engine::Canvas& canvas) const;
    void drawShape(engine::Canvas& canvas) const; // in one colour

protected:
    void draw(engine::Canvas& canvas) override;

private:
    void choosePicture();

    const Looks& looks_;
    const Looks::Deco& look_;
    bool rotated_;
    int joined_ = 0;
    std::vector<Still> stills_;
    std::shared_ptr<PimObject> figure_;
    std::weak_ptr<PimObject> hammer_;
    std::weak_ptr<Node> outline_, backing_;
};

}
