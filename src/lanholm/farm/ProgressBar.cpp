/*
 * Shows a progress bar over an object and calls back when the time is up. The bar and the wait are
 * independent: an action fills the gauge, while `updateWaits` counts the seconds down. Removing
 * the bar therefore doesn't cancel the callback.
 */
#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "lanholm/farm/FarmImpl.h"
#include "lanholm/farm/PetName.h"
#include "lanholm/pim/PimObject.h"

namespace Lanholm {

namespace {

constexpr float OVER_THE_HEAD = 18;
constexpr float HIGHEST = 76; // over a house, from the top corner of its tiles
constexpr float BAR_SCALE = 0.6f;

// A tiled object of height 40 gets its bar at 58, one of height 70 at 76 instead of 88. Pets have
// no such limit, and anything else, null included, gets 76.
float placeOver(const engine::Node* object) {
    if (const auto* pet = dynamic_cast<const FarmPet*>(object)) return pet->height() + OVER_THE_HEAD;
    const auto* tiled = dynamic_cast<const TiledObject*>(object);
    return tiled ? std::min(tiled->height() + OVER_THE_HEAD, HIGHEST) : HIGHEST;
}

// A progress bar. While it shows, a pet's name is hidden, and so is the sign that asked for the tap.
class Bar : public engine::Node {
public:
    Bar()
        : Node(Placing::ORIGIN) {}

protected:
    // The parent is known only once the bar hangs in the scene, so the constructor couldn't do
    // this.
    void entered() override {
        hiddenName_ = hidePetName(*parent());
        if (const auto* object = dynamic_cast<const MapObject*>(parent())) hiddenSign_ = object->hideSign();
    }

    void exited() override {
        hiddenName_.reset();
        hiddenSign_.reset();
    }

private:
    common::Token hiddenName_, hiddenSign_;
};

}

void FarmFacade::Impl::updateWaits(float seconds) {
    // The callbacks run after the sweep, because one of them may attach another bar and so add to
    // `waits`.
    std::vector<std::function<void()>> ended;
    std::erase_if(waits, [&](Wait& wait) {
        wait.seconds -= seconds;
        if (wait.seconds <= 0) ended.push_back(std::move(wait.then));
        return wait.seconds <= 0;
    });
    for (const auto& then : ended) engine::Engine::get().guarded(then);
}

engine::NodePtr FarmFacade::attachProgressUI(const engine::NodePtr& object, float seconds,
                                             std::string_view text, std::function<void()> onFinish) {
    const auto bar = engine::make<Bar>();
    bar->setPosition({0, placeOver(object.get())});
    const auto gauge = bar->add(PimObject::create("progress/green_progress.pim"));
    gauge->setScale(BAR_SCALE);
    gauge->setAnchorPoint(0.5f, 0.5f);
    gauge->gotoRatio(0);
    // The gauge runs this action itself, so a shared pointer in it would let the gauge keep itself
    // alive.
    gauge->run(action::follow([filled = gauge.get()](float share) { filled->gotoRatio(share); }, seconds));
    if (!text.empty()) {
        const auto label =
            bar->add(engine::make<engine::Label>(std::string(text), engine::Font{.size = 13, .stroke = 3}));
        label->setPosition({0, 17});
    }
    // Without an object the bar hangs nowhere, but the wait below still runs.
    if (object) object->add(bar, 100);
    if (onFinish) impl_->waits.push_back({seconds, std::move(onFinish)});
    return bar;
}

void FarmFacade::removeProgressUI(const engine::NodePtr& bar) {
    if (bar) bar->removeFromParent();
}

}
