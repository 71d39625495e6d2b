/*
 * Builds the motions of windows that pop in and of gained items that drop and then fly to their
 * counter. An item's motion comes in two parts: the drop is computed in advance, while the flight
 * is built only when the sprite has come to rest, since only then are its position and goal known.
 * The windows share one motion and differ in its length and spring.
 */
#include "game/ui/effects/CustomAction.h"

#include "game/lib/chance.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/SoundMediator.h"

namespace game {

using engine::Action;
using engine::Point;

namespace {

// Game and effect are held by reference, so both have to outlive the action.
Action sound(Game& game, const SoundEffectInfo& effect) {
    return action::callback([&game, &effect] { game.send(SoundMediator::PLAY_EFFECT, effect); });
}

// Thrown up, it falls and bounces until it lies still. It clicks when it first touches the ground.
Action dropPath(Game& game) {
    constexpr float GRAVITY = -1.5f, SPRING = 0.76f, FRAME = 0.02f;
    constexpr int BOUNCES = 4;
    // Heights count from the start of the throw, so the ground lies 50 to 51 below it.
    const float floor = -chance::between(50.0f, 51.0f);
    Point speed{chance::between(-0.8f, 1.2f), 10}, at;
    std::vector<Action> path;
    for (int frame = 1, bounces = 0;; ++frame) {
        speed.y += GRAVITY;
        const Point step = speed;
        at += step;
        if (at.y < floor) {
            // Each bounce keeps 76 % of the speed. The first comes in frame 17, at height -59.5:
            // the speed of -15.5 becomes about 11.8 upwards.
            speed.y = std::abs(speed.y) * SPRING;
            if (++bounces == 1) path.push_back(sound(game, SoundMediator::ITEM_DROP));
        }
        // The fifth touch ends the path.
        if (bounces > BOUNCES) return action::sequence(path);
        if (frame % 2 == 0) path.push_back(action::moveBy(step, 2 * FRAME));
    }
}

// On the farm the counter rings once the sprite has arrived; behind a window it all goes quicker.
Action flight(Game& game, Point from, Point to) {
    const bool behindWindow =
        game.use<CurrentFarmInfoProxy>().isMyFarm() &&
        !game.use<InputModeProxy>().is({InputModeProxy::DEFAULT, InputModeProxy::LEVEL_UP});
    // The turn and the longer fade take as long as the way, half a second. On the farm another
    // half second of turning follows, so what comes after the flight waits for one second instead
    // of a half.
    const Action way = CustomAction::getGainAction(from, to, 0.5f), turn = action::rotateBy(360, 0.5f),
                 ring = sound(game, SoundMediator::GET_ITEM);
    if (behindWindow) return action::spawn({way, turn, ring, action::fadeOut(0.3f)});
    return action::sequence({action::spawn({way, turn, action::fadeOut(0.5f)}),
                             action::spawn({ring, action::rotateBy(360, 0.5f)})});
}

void popIn(Game& game, engine::Node& window, float seconds, float period) {
    game.send(SoundMediator::PLAY_EFFECT, SoundMediator::MESSAGEBOX_OPEN);
    window.setOpacityDown(true); // its letters and pictures fade in with it
    // The start has to be set before the action runs: unseen, at 30 % of the width and 60 % of the
    // height.
    window.setOpacity(0);
    window.setScale(0.3f, 0.6f);
    window.run(action::spawn(
        {action::easeElasticOut(action::scaleTo(1, 1, seconds), period), action::fadeIn(0.3f)}));
}

}

void CustomAction::runWindowOpenAction(Game& game, engine::Node& window) { popIn(game, window, 1.5f, 0.4f); }

void CustomAction::charmBattlePetSelectWindowAction(Game& game, engine::Node& window) {
    popIn(game, window, 0.5f, 1);
}

Action CustomAction::getGainAction(Point from, Point to, float seconds) {
    const Point way = to - from;
    // The divisor is at least 1, so equal points give a zero direction and no division by zero.
    const Point ahead = way / std::max(way.length(), 1.0f), left{-ahead.y, ahead.x};
    const auto somewhere = [] { return Point{chance::between(0.0f, 80.0f), chance::between(0.0f, 80.0f)}; };
    // From (0, 0) to (100, 0) the control points are (50, -20) and (100, -100), each moved by up
    // to 80 both ways. The end is exact.
    return action::bezierTo(from + ahead * 50 - left * 20 + somewhere(), to - left * 100 + somewhere(), to,
                            seconds);
}

Action CustomAction::getItemGetAction(Game& game, const engine::NodePtr& sprite, std::function<Point()> goal,
                                      int index, std::function<void()> onLanded) {
    // The sprite is held weakly, because it runs the action that holds this function and would
    // otherwise keep itself alive.
    const auto takeOff = [&game, weak = std::weak_ptr(sprite), goal = std::move(goal),
                          onLanded = std::move(onLanded)] {
        const auto item = weak.lock();
        item->run(action::sequence(
            {action::delay(0.5f), flight(game, item->position(), goal()), action::callback(onLanded)}));
    };
    const float turn = 360 * chance::side();
    // The first sprite waits 0.2 seconds and the third 0.6. It is shown only after that.
    return action::sequence(
        {action::delay(0.2f * static_cast<float>(index)), action::show(),
         action::spawn({action::fadeIn(0.1f), dropPath(game), action::rotateBy(turn, 0.5f)}),
         action::callback(takeOff)});
}

}
