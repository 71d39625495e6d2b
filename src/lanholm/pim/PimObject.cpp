/*
 * Plays a cut-out animation as a node: it moves a frame position with time, works out where each
 * part lies at that frame and draws the parts. pose() merges the animation, its skins and the
 * chosen looks into one list, which box(), covers(), placeOf() and draw() work from. That list,
 * the box and the composed pictures are built on first use and dropped by poseChanged(), so
 * whatever alters animation, skins or looks must call it. Each tick, advance() runs the NvlLogic
 * first and then the frame position, whose end callback lets the logic take its next step.
 */
#include "lanholm/pim/PimObject.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Pictures.h"
#include "lanholm/pim/NvlLogic.h"

#include <numbers>

namespace Lanholm {

using engine::Point;
using engine::Rect;
using engine::Size;
using engine::Transform;

namespace {

using Key = PimFileContent::Key;
using Keys = std::vector<Key>;
using Value = float Key::*;

float rise(const Key& from, const Key& to, Value value) {
    return (to.*value - from.*value) / (to.frame - from.frame);
}

// The tangent at a keyframe: zero at an extremum or a plateau, else between the slopes on both sides. When
// the last key equals the first, the curve is cyclic.
float pace(const Keys& keys, size_t i, Value value) {
    const size_t last = keys.size() - 1;
    const bool circle = keys.front().*value == keys.back().*value;
    // On a cyclic curve the first key borrows the slope before the last, and the last the slope
    // after the first. Both ends get the same tangent, so the loop has no kink.
    const size_t from = i == 0 && circle ? last : i, to = i == last && circle ? 0 : i;
    const bool comes = from > 0 && !keys[from].jump, goes = to < last && !keys[to + 1].jump;
    const float before = comes ? rise(keys[from - 1], keys[from], value) : 0;
    const float after = goes ? rise(keys[to], keys[to + 1], value) : 0;
    if (!comes || !goes) return before + after;
    // The harmonic mean leans to the flatter side, so the curve doesn't overshoot between keys.
    // With `turn` 0: 0, 12: -4, 36: 3, 48: 0, key 0 has the slopes -0.25 and -0.33 and gets about
    // -0.29; key 12 has -0.33 and 0.29, an extremum, and gets 0.
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
}

// A cubic Hermite curve from key `next - 1` to key `next` that meets both values and both
// tangents. With flat tangents, from 0 at frame 0 to 1 at frame 8, frame 2 gives about 0.16 and
// frame 4 gives 0.5. `next` must be at least 1 and the two frames must differ.
float glide(const Keys& keys, size_t next, float frame, Value value) {
    const Key &from = keys[next - 1], &to = keys[next];
    const float length = to.frame - from.frame, t = (frame - from.frame) / length, rest = 1 - t;
    return (1 + 2 * t) * rest * rest * from.*value + t * t * (3 - 2 * t) * to.*value +
           t * rest * length * (rest * pace(keys, next - 1, value) - t * pace(keys, next, value));
}

// Interpolates the keys at a frame; `rest` when there are none.
Point between(const Keys& keys, float frame, Point rest) {
    if (keys.empty()) return rest;
    const auto found =
        std::find_if(keys.begin(), keys.end(), [&](const Key& key) { return key.frame > frame; });
    // The first key after the frame. A key exactly on the frame counts as passed, and of two on
    // the same frame the later wins.
    const auto next = static_cast<size_t>(found - keys.begin());
    if (next == 0) return {keys[0].x, keys[0].y};
    if (found == keys.end() || found->jump) return {keys[next - 1].x, keys[next - 1].y};
    return {glide(keys, next, frame, &Key::x), glide(keys, next, frame, &Key::y)};
}

const std::string* lookAt(const Keys& keys, float frame) {
    const std::string* look = nullptr;
    for (const auto& key : keys) {
        if (key.frame <= frame) look = &key.look;
    }
    return look;
}

// An empty rectangle adds nothing, so a start value of Rect{} doesn't pull the box to the origin.
Rect joined(const Rect& a, const Rect& b) {
    if (a.size.empty()) return b;
    if (b.size.empty()) return a;
    const Point low{std::min(a.left(), b.left()), std::min(a.bottom(), b.bottom())};
    return {low, {std::max(a.right(), b.right()) - low.x, std::max(a.top(), b.top()) - low.y}};
}

}

// A part as it is drawn at one frame. `transform` leads from the picture's lower-left corner to
// the object's coordinates; `opacity` is 1 to 255, as at() leaves out invisible parts.
struct PimObject::Placed {
    engine::PicturePtr picture;
    Transform transform;
    int opacity;
};

// Whether nobody sees a difference: no corner of a part has moved as far as UNSEEN.
bool PimObject::lookAlike(const std::vector<Placed>& one, const std::vector<Placed>& other) {
    constexpr float UNSEEN = 0.3f; // points
    return std::ranges::equal(one, other, [](const Placed& a, const Placed& b) {
        if (a.picture != b.picture || a.opacity != b.opacity) return false;
        const auto [width, height] = a.picture->size();
        return std::ranges::all_of(
            std::array<Point, 4>{{{0, 0}, {width, 0}, {0, height}, {width, height}}},
            [&](Point corner) { return (a.transform * corner - b.transform * corner).length() < UNSEEN; });
    });
}

// All parts of one look, in drawing order, with the motion that moves them. Objects that look and move alike
// share the pictures made from it.
struct PimObject::Pose {
    struct Part {
        const PimFileContent::Part* shape;
        // The animation's part of that name, so that a skin moves with it; a part that only a skin
        // has brings its own motion.
        const PimFileContent::Part* motion;
        int parent;
        std::string chosen; // the look that the game asked for
        int ownFrames;      // length of a skin part's own motion; 0: the part follows the animation
        // The look and the picture that it showed last, as most frames show the same.
        mutable const std::string* lastLook = nullptr;
        mutable engine::PicturePtr lastPicture = nullptr;
        float time(float frame) const {
            return ownFrames > 0 ? std::fmod(frame, static_cast<float>(ownFrames)) : frame;
        }
    };
    std::string key;
    std::vector<std::shared_ptr<const PimFileContent>> files; // keeps alive what the parts point into
    std::vector<Part> parts;

    int find(std::string_view name) const {
        for (size_t i = 0; i < parts.size(); ++i) {
            if (parts[i].shape->name == name) return static_cast<int>(i);
        }
        return -1;
    }

    std::vector<Placed> at(float frame) const {
        std::vector<Transform> bones(parts.size());
        std::vector<bool> known(parts.size());
        std::vector<Placed> placed;
        for (size_t i = 0; i < parts.size(); ++i) {
            // This is the part's own fade only. Children of a faded part, or of one without a
            // picture, are still placed, as bone() works out their parents by itself.
            const float fade = between(parts[i].motion->fade, parts[i].time(frame), {1, 0}).x;
            const int opacity = static_cast<int>(std::lround(std::clamp(fade, 0.0f, 1.0f) * 255));
            if (opacity == 0) continue;
            if (const engine::PicturePtr picture = pictureOf(parts[i], frame))
                placed.push_back({picture,
                                  bone(i, frame, bones, known) * toPivot(*parts[i].shape, picture->size()),
                                  opacity});
        }
        return placed;
    }

    Transform boneAt(size_t i, float frame) const {
        std::vector<Transform> bones(parts.size());
        std::vector<bool> known(parts.size());
        return bone(i, frame, bones, known);
    }

private:
    const Transform& bone(size_t i, float frame, std::vector<Transform>& bones,
                          std::vector<bool>& known) const {
        if (known[i]) return bones[i];
        // Marked before the parent is visited, so that the recursion ends even when parts carry
        // each other in a circle.
        known[i] = true;
        const Part& part = parts[i];
        const float time = part.time(frame);
        const Point place = part.shape->at + between(part.motion->move, time, {0, 0});
        const Point size = between(part.motion->size, time, {1, 1});
        const float angle = -between(part.motion->turn, time, {0, 0}).x * std::numbers::pi_v<float> / 180;
        const float c = std::cos(angle), s = std::sin(angle);
        // Size acts first, then the turn, then the shift to the place on the parent; the parent's
        // transform comes last. The angle is negative because turns are clockwise while y points
        // up.
        const Transform own{c * size.x, s * size.x, -s * size.y, c * size.y, place.x, place.y};
        return bones[i] =
                   part.parent < 0 ? own : bone(static_cast<size_t>(part.parent), frame, bones, known) * own;
    }

    static engine::PicturePtr pictureOf(const Part& part, float frame) {
        const std::string& look = lookOf(part, frame);
        // Comparing addresses is enough, as the strings lie in files that the pose keeps alive. A
        // picture is then fetched only when the look changes.
        if (std::exchange(part.lastLook, &look) != &look)
            part.lastPicture = look.empty() ? nullptr : engine::pictures().get(look);
        return part.lastPicture;
    }

    static const std::string& lookOf(const Part& part, float frame) {
        const std::string* shown = lookAt(part.motion->show, part.time(frame));
        const auto& looks = part.shape->looks;
        // The game's choice goes before `show`. A name without a `look` line is passed over: with
        // only `shut` defined, `open` shows the part's normal picture.
        for (const std::string* look : {&part.chosen, shown}) {
            if (!look) continue;
            if (const auto found = looks.find(*look); found != looks.end()) return found->second;
        }
        return part.shape->picture;
    }

    static Transform toPivot(const PimFileContent::Part& shape, Size size) {
        const Point pivot = shape.pivotGiven ? shape.pivot : Point{size.width / 2, size.height / 2};
        // A pivot counts down from the upper edge, the transform up from the lower one: pivot 24
        // 40 in a picture of 48 by 50 gives a shift of -24, -10.
        return {1, 0, 0, 1, -pivot.x, pivot.y - size.height};
    }
};

std::shared_ptr<PimObject> PimObject::create(std::string_view file) {
    return engine::make<PimObject>(PimFileContent::create(file));
}

PimObject::PimObject(std::shared_ptr<const PimFileContent> content)
    : Node(Placing::ORIGIN)
    , content_(std::move(content))
    , interval_(usualInterval()) {}

PimObject::~PimObject() = default;

// --- Playing

void PimObject::playRange(int from, int to, int times, std::function<void()> atEnd) {
    const int last = frames() - 1;
    // Clamping keeps `to_` from falling below `from_`, as advance() needs a range of at least one
    // frame to leave its loop. In 48 frames, 40 to 60 becomes 40 to 47. stop() must not be called
    // here: it would end the section of the logic that asks for this range.
    from_ = std::clamp(from, 0, last);
    to_ = std::clamp(to, from_, last);
    frame_ = static_cast<float>(from_);
    timesLeft_ = times;
    atEnd_ = std::move(atEnd);
    shown_ = playing_ = true;
}

void PimObject::playLoop(int first) {
    stop();
    playRange(0, frames() - 1, 0, nullptr);
    frame_ = static_cast<float>(std::clamp(first, 0, frames() - 1));
}

void PimObject::play(int times) { playWithCallback(nullptr, times); }

void PimObject::playAndRemoveSelf(int times) {
    playWithCallback([this] { removeFromParent(); }, times);
}

void PimObject::playWithCallback(std::function<void()> atEnd, int times) {
    stop();
    // At least one round: 0 would mean endless, and the callback would never come.
    playRange(0, frames() - 1, std::max(times, 1), std::move(atEnd));
}

void PimObject::stop() {
    playing_ = false;
    atEnd_ = nullptr;
    if (logic_) logic_->stop();
}

void PimObject::gotoAndStop(int frame) {
    stop();
    shown_ = true;
    frame_ = static_cast<float>(std::clamp(frame, 0, frames() - 1));
}

void PimObject::gotoRatio(float ratio) {
    // clamp() lets NaN through, and lround() has no defined result for it. With 48 frames a ratio
    // of 0.5 gives 23.5 and so frame 24.
    const float held = std::isnan(ratio) ? 0 : std::clamp(ratio, 0.0f, 1.0f);
    gotoAndStop(static_cast<int>(std::lround(held * static_cast<float>(frames() - 1))));
}

// Endless animations of up to 24 pictures a second step in the same frames, so that nothing is repainted in
// the frames between.
float PimObject::passing(float seconds) const {
    constexpr float STEPS = 24; // a second
    const bool isFaster = interval_ * STEPS < 0.99f;
    if (timesLeft_ != 0 || isFaster) return seconds;
    const double now = engine::Engine::get().time();
    // Counts the ticks of the common clock that fell within `seconds`: going from tick 10.6 to
    // 11.1 yields 1/24 second, from 11.1 to 11.5 nothing. The fractions aren't lost, as they stay
    // in the clock.
    return static_cast<float>(std::floor(now * STEPS) - std::floor((now - seconds) * STEPS)) / STEPS;
}

void PimObject::advance(float seconds) {
    const engine::NodePtr self = shared_from_this(); // a callback or an observer may remove it
    // Comes before the test of `playing_`, as a `wait` also runs while the animation stands still.
    if (logic_) logic_->advance(seconds);
    if (!playing_ || interval_ <= 0) return;
    frame_ += passing(seconds) / interval_;
    const auto end = static_cast<float>(to_ + 1), length = static_cast<float>(to_ + 1 - from_);
    while (frame_ >= end) {
        if (timesLeft_ == 1) {
            frame_ = static_cast<float>(to_);
            playing_ = false;
            // `playing_` and `atEnd_` are cleared first, as the callback may start the next range
            // with a callback of its own.
            if (const auto done = std::exchange(atEnd_, nullptr)) done();
            return;
        }
        if (timesLeft_ > 1) --timesLeft_;
        frame_ -= length;
    }
}

void PimObject::entered() {
    ticking_ = engine::Engine::get().eachFrame([this](float seconds) { advance(seconds); });
}

void PimObject::exited() { ticking_.reset(); }

// --- Look

void PimObject::poseChanged() {
    pose_.reset();
    box_.reset();
    firstAlike_.clear();
    drawn_.clear();
}

void PimObject::clearOverridePimFileContent() {
    skins_.clear();
    poseChanged();
}

void PimObject::addOverridePimFileContent(std::shared_ptr<const PimFileContent> skin) {
    if (skin) skins_.push_back(std::move(skin));
    poseChanged();
}

void PimObject::setLook(std::string_view part, std::string_view look) {
    std::string& chosen = looks_[std::string(part)];
    if (chosen == look) return;
    chosen = look;
    poseChanged();
}

void PimObject::setMotion(std::string_view file) {
    auto content = PimFileContent::create(file);
    // create() returns the cached object, so the same file compares equal and goes on playing
    // undisturbed.
    if (content == content_) return;
    content_ = std::move(content);
    interval_ = usualInterval();
    gotoAndStop(0);
    poseChanged();
}

const PimObject::Pose& PimObject::pose() const {
    if (pose_) return *pose_;
    auto pose = std::make_shared<Pose>();
    pose->key = content_->path();
    // Adds the parts of a file. For a name that is there already a skin replaces only the shape;
    // index, motion and chosen look stay.
    const auto wear = [&](const PimFileContent& file) {
        for (const auto& part : file.parts()) {
            const int known = pose->find(part.name);
            if (known >= 0) {
                // The last skin wins; what the animation itself looks like only shows where no skin covers
                // it.
                if (&file != content_.get()) pose->parts[static_cast<size_t>(known)].shape = &part;
                continue;
            }
            const auto* motion = content_->part(part.name);
            const auto chosen = looks_.find(part.name);
            pose->parts.push_back({&part, motion ? motion : &part, -1,
                                   chosen == looks_.end() ? "" : chosen->second, motion ? 0 : file.frames()});
        }
    };
    // Skins go first, so their order sets the drawing order, and the animation adds the parts that
    // no skin has on top.
    for (const auto& skin : skins_) {
        pose->files.push_back(skin);
        pose->key += "|" + skin->path();
        wear(*skin);
    }
    for (const auto& [part, look] : looks_) {
        if (!look.empty()) pose->key += "|" + part + "=" + look;
    }
    pose->files.push_back(content_);
    wear(*content_);
    // Parents are sought once the list is complete, as they may come from another file. An unknown
    // one gives -1, and the part hangs on the origin.
    for (Pose::Part& part : pose->parts)
        part.parent = part.shape->parent.empty() ? -1 : pose->find(part.shape->parent);
    pose_ = pose;
    return *pose_;
}

const Rect& PimObject::box() const {
    if (box_) return *box_;
    box_ = Rect{};
    for (int frame = 0; frame < frames(); ++frame) {
        for (const Placed& part : pose().at(static_cast<float>(frame)))
            box_ = joined(*box_, part.transform.bounds({{0, 0}, part.picture->size()}));
    }
    return *box_;
}

PimObject::Boundary PimObject::getBoundary() const { return {{box().left(), -box().top()}, box().size}; }

bool PimObject::covers(Point point) const {
    return std::ranges::any_of(pose().at(frame_), [&](const Placed& part) {
        // Tests the upright rectangle around the turned picture, so clear pixels and corners count
        // too.
        return part.transform.bounds({{0, 0}, part.picture->size()}).contains(point);
    });
}

std::optional<Transform> PimObject::placeOf(std::string_view part) const {
    const int found = pose().find(part);
    if (found < 0) return std::nullopt;
    return pose().boneAt(static_cast<size_t>(found), frame_);
}

void PimObject::setAnchorPoint(float x, float y) { anchor_ = Point{x, y}; }

void PimObject::drawParts(const std::vector<Placed>& parts, engine::Canvas& canvas, engine::Color tint,
                          bool additive) {
    for (const Placed& part : parts) {
        const engine::Canvas::Scope place(canvas, part.transform, part.opacity);
        canvas.draw(*part.picture, {0, 0}, tint,
                    additive ? engine::Canvas::Blend::ADDITIVE : engine::Canvas::Blend::NORMAL);
    }
}

// The first frame that looks like the current one. Whoever stands and breathes has few different ones.
int PimObject::frameToDraw() const {
    const auto at = [](int frame) { return static_cast<size_t>(frame); };
    if (firstAlike_.empty()) {
        std::vector<std::vector<Placed>> all;
        for (int frame = 0; frame < frames(); ++frame) {
            all.push_back(pose().at(static_cast<float>(frame)));
            int like = 0;
            // Compares only with the first frame of each group, not with the neighbour, so that
            // many small moves can't add up unnoticed. Without a match `like` ends at the frame
            // itself.
            while (like < frame && (firstAlike_[at(like)] != like || !lookAlike(all[at(like)], all.back())))
                ++like;
            firstAlike_.push_back(like);
        }
    }
    return firstAlike_[at(getCurrentFrame())];
}

// All frames share one box, so that static parts don't jitter between pixels.
const engine::Picture& PimObject::wholeFrame() const {
    const int number = skins_.empty() ? getCurrentFrame() : frameToDraw();
    drawn_.resize(static_cast<size_t>(frames()));
    auto& picture = drawn_[static_cast<size_t>(number)];
    if (picture) return *picture;
    // The key holds pose and frame, so objects that look alike share the picture. The function
    // gets its own copy of the parts and doesn't need this object.
    picture = engine::pictures().compose(
        pose().key + "@" + std::to_string(number), box(),
        [parts = pose().at(static_cast<float>(number))](engine::Canvas& on) {
            drawParts(parts, on, {}, false);
        },
        true);
    return *picture;
}

// Sheep are numerous, so their frames are composed once and cached. So are translucent animations, which must
// fade as a whole. Everything else is drawn part by part: it is large and seldom repeated.
void PimObject::draw(engine::Canvas& canvas) {
    if (!shown_ || box().size.empty()) return;
    Point shift;
    // The anchor is a fraction of the box: 0.5, 0.5 puts its middle on the node's place. Without
    // an anchor the animation's origin lies there.
    if (anchor_) shift = box().origin + Point{box().size.width * anchor_->x, box().size.height * anchor_->y};
    const engine::Canvas::Scope anchored(canvas, {1, 0, 0, 1, -shift.x, -shift.y});
    if (skins_.empty() && canvas.opacity() == 255)
        return drawParts(pose().at(frame_), canvas, color(), additive_);
    canvas.draw(wholeFrame(), {0, 0}, color(),
                additive_ ? engine::Canvas::Blend::ADDITIVE : engine::Canvas::Blend::NORMAL);
}

// --- Behaviour

void PimObject::attachNvlLogic(std::string_view path) {
    detachNvlLogic();
    logic_ = NvlLogic::load(path, *this);
}

void PimObject::detachNvlLogic() {
    // stop() must come before the reset, as `atEnd_` may hold a call into the logic. Without a
    // logic, a running animation is left alone.
    if (logic_) stop();
    logic_.reset();
}

void PimObject::playWithSection(std::string_view section) {
    if (logic_)
        logic_->play(section);
    else
        playLoop();
}

}
