#pragma once
#include "common/Token.h"
#include "engine/Node.h"
#include "engine/Pictures.h"
#include "lanholm/pim/PimFileContent.h"

#include <optional>

namespace Lanholm {

class NvlLogic;

// A frame animation node. Its position is its file's origin, unless an anchor point is set. It draws nothing
// until it is first played or sent to a frame.
class PimObject : public engine::Node {
public:
    static std::shared_ptr<PimObject> create(std::string_view file);
    explicit PimObject(std::shared_ptr<const PimFileContent> content);
    ~PimObject() override;

    void playLoop(int start = 0);
    void play(int times = 1); // then stays on its last frame
    void playWithCallback(std::function<void()> atEnd, int times = 1);
    void playAndRemoveSelf(int times = 1);
    void stop();
    void gotoAndStop(int frame);
    void gotoRatio(float ratio);
    int frames() const { return content_->frames(); }
    int getCurrentFrame() const { return static_cast<int>(frame_); }
    bool changesWithin(float seconds) const {
        return static_cast<int>(frame_ + passing(seconds) / interval_) != getCurrentFrame();
    }
    void setUpdateInterval(float seconds) { interval_ = seconds; }
    float getUpdateInterval() const { return interval_; }
    float usualInterval() const { return 1 / content_->rate(); }

    // The box of the whole animation, y down from its origin.
    struct Boundary {
        engine::Point origin;
        engine::Size size;
    };
    Boundary getBoundary() const;
    bool covers(engine::Point point) const; // whether the current frame has a picture there
    // Where a part's pivot is in the current frame, and how it is turned; nothing without such a part.
    std::optional<engine::Transform> placeOf(std::string_view part) const;
    void setAnchorPoint(float x, float y);
    void setBlendMode(std::string_view mode) { additive_ = mode == "dodge_add"; }

    // Skins: another file's parts replace those of the same name, or are added.
    void clearOverridePimFileContent();
    void addOverridePimFileContent(std::shared_ptr<const PimFileContent> skin);
    // Switches a part to another picture ("face", "sad"), or back to its usual one ("" or an unknown look).
    void setLook(std::string_view part, std::string_view look);
    // Changes the motion and keeps the skin and the looks.
    void setMotion(std::string_view file);

    // Behaviour: a little script of the animation's own (NvlLogic.h).
    NvlLogic* getNvlLogic() const { return logic_.get(); }
    void attachNvlLogic(std::string_view path);
    void detachNvlLogic();
    void playWithSection(std::string_view section);
    // Frames from..to; 0 times: for ever.
    void playRange(int from, int to, int times, std::function<void()> atEnd);

protected:
    void draw(engine::Canvas&) override;
    void entered() override;
    void exited() override;

private:
    struct Pose;   // the parts as they are drawn, put together from motion and skins
    struct Placed; // one part in one frame
    void advance(float seconds);
    const Pose& pose() const;
    void poseChanged();
    const engine::Rect& box() const;
    const engine::Picture& wholeFrame() const;
    int frameToDraw() const;
    static bool lookAlike(const std::vector<Placed>&, const std::vector<Placed>&);
    float passing(float seconds) const;
    static void drawParts(const std::vector<Placed>&, engine::Canvas&, engine::Color tint, bool additive);

    std::shared_ptr<const PimFileContent> content_;
    std::vector<std::shared_ptr<const PimFileContent>> skins_;
    std::map<std::string, std::string, std::less<>> looks_;
    mutable std::shared_ptr<const Pose> pose_;
    mutable std::optional<engine::Rect> box_;
    mutable std::vector<int> firstAlike_;           // for each frame the first that looks the same
    mutable std::vector<engine::PicturePtr> drawn_; // whole frames, made when first shown
    std::unique_ptr<NvlLogic> logic_;
    common::Token ticking_;

    float frame_ = 0, interval_;
    int from_ = 0, to_ = 0, timesLeft_ = 0; // 0 times left and playing: for ever
    bool shown_ = false, playing_ = false, additive_ = false;
    std::optional<engine::Point> anchor_;
    std::function<void()> atEnd_;
};

}
