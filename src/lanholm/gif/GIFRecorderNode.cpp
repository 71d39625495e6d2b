/*
 * Takes pictures of a screen area at a given rate and has a worker turn them into a GIF. `start`
 * hooks into the frame loop, which calls `capture` when a new frame is due. `stop` queues the
 * encoding behind the pictures still waiting and reports FINISH at the end.
 */
#include "lanholm/gif/GIFRecorderNode.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/snapshot.h"

namespace Lanholm {

static constexpr float PIXELS_PER_POINT = 2;

std::shared_ptr<GIFRecorderNode> GIFRecorderNode::create(float x, float y, int width, int height) {
    return engine::make<GIFRecorderNode>(engine::Point{x, y}, width, height);
}

GIFRecorderNode::GIFRecorderNode(engine::Point corner, int width, int height)
    : area_{corner, {float(width) / PIXELS_PER_POINT, float(height) / PIXELS_PER_POINT}}
    , width_(width)
    , height_(height) {}

// Set before the members are destroyed, so that a running encoding gives up after its current
// frame.
GIFRecorderNode::~GIFRecorderNode() { isAbandoned_ = true; }

void GIFRecorderNode::start(const std::filesystem::path& file, int framesPerSecond) {
    if (hasStarted() || isStopped_) return;
    file_ = file;
    framesPerSecond_ = framesPerSecond;
    film_.emplace(width_, height_, framesPerSecond);
    std::error_code ignored;
    std::filesystem::remove(file, ignored);
    capturing_ = engine::Engine::get().eachFrame([this](float seconds) { advance(seconds); });
}

void GIFRecorderNode::advance(float seconds) {
    // The clock starts with the first picture, which is frame 0.
    if (lastFrame_ >= 0) elapsed_ += seconds;
    // At 10 frames a second, 0.25 seconds after frame 0 the number is 2. Number 1 is skipped, and
    // the film shows frame 0 for longer.
    if (int(elapsed_ * framesPerSecond_) > lastFrame_) capture();
}

void GIFRecorderNode::capture() {
    lastFrame_ = int(elapsed_ * framesPerSecond_);
    notify(RENDER_PREV);
    const auto picture = std::make_shared<engine::Raster>(engine::snapshot(area_));
    notify(RENDER_AFTER);
    // The number is copied because `lastFrame_` may move on before the worker gets to this
    // picture.
    worker_.run([this, picture, number = lastFrame_] { film_->add(*picture, number); });
}

void GIFRecorderNode::stop() {
    if (std::exchange(isStopped_, true)) return;
    capturing_.reset();
    // A recording stopped before its first frame still gets one, since an empty film can't be
    // written.
    if (hasStarted() && lastFrame_ < 0) capture();
    // Without a start there is nothing to write, which counts as success, and FINISH comes all the
    // same.
    worker_.run([this] { return !hasStarted() || encode(); },
                [this](bool isWritten) {
                    if (!isWritten) common::log("can't write " + file_.string());
                    notify(FINISH);
                });
}

// On the worker.
bool GIFRecorderNode::encode() try {
    return film_->writeGif(file_, [this](int total, int left) {
        worker_.post(
            [this, total, left] { notify("fin:" + std::to_string(total) + ':' + std::to_string(left)); });
        return !isAbandoned_;
    });
} catch (const std::exception&) {
    return false;
}

// Calls a copy of the handler, which may destroy this node.
void GIFRecorderNode::notify(std::string_view event) const {
    if (handler_) engine::Engine::get().guarded([handler = handler_, event] { handler(event); });
}

}
