#pragma once
#include "engine/Node.h"
#include "lanholm/Worker.h"
#include "lanholm/gif/Film.h"

#include <atomic>
#include <optional>

namespace Lanholm {

// Records a part of the screen as an animated GIF, once. The frame loop only draws that part a second time;
// scaling and encoding run on a thread of the recorder's own.
class GIFRecorderNode : public engine::Node {
public:
    // Events around each captured frame: the handler hides what the GIF shouldn't show.
    static constexpr std::string_view RENDER_PREV = "render_prev", RENDER_AFTER = "render_after";
    // After `stop`: "fin:TOTAL:LEFT" while it encodes, then FINISH, once and whatever has happened.
    static constexpr std::string_view FINISH = "finish";
    using Handler = std::function<void(std::string_view event)>;

    // The lower-left corner in the design area, and the GIF's size: two pixels to a point.
    static std::shared_ptr<GIFRecorderNode> create(float x, float y, int width, int height);
    GIFRecorderNode(engine::Point corner, int width, int height);
    ~GIFRecorderNode() override;

    void registerScriptHandler(Handler handler) { handler_ = std::move(handler); }
    // An earlier file is removed: at FINISH there is this recording, or nothing.
    void start(const std::filesystem::path& file, int framesPerSecond);
    void stop();
    bool hasStarted() const { return film_.has_value(); }

private:
    void advance(float seconds);
    void capture();
    bool encode();
    void notify(std::string_view event) const;

    const engine::Rect area_;
    const int width_, height_;
    Handler handler_;
    std::filesystem::path file_;
    int framesPerSecond_ = 0, lastFrame_ = -1;
    double elapsed_ = 0;
    bool isStopped_ = false;
    common::Token capturing_;

    std::optional<Film> film_; // filled and written by the worker
    std::atomic<bool> isAbandoned_ = false;
    Worker worker_; // last, so that it ends first
};

}
