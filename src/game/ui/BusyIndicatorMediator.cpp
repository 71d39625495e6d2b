#include "game/ui/BusyIndicatorMediator.h"

#include "engine/Engine.h"
#include "engine/Sprite.h"
#include "game/ui/GameSceneMediator.h"
#include "lanholm/pim/PimObject.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

namespace {

struct Shown {
    explicit Shown(const engine::NodePtr& node)
        : layer(node) {
        node->setVisible(true);
    }
    ~Shown() {
        if (const auto node = layer.lock()) node->setVisible(false);
    }
    std::weak_ptr<engine::Node> layer;
};

}

BusyIndicatorMediator::BusyIndicatorMediator(Game& game)
    : Module(game) {
    const engine::Rect screen = engine::Engine::get().visible();
    dimLayer_ = engine::make<engine::ColorLayer>(engine::Color{0, 0, 0}, screen.size);
    dimLayer_->setPosition(screen.origin);
    dimLayer_->setOpacity(110);
    dimLayer_->setOpacityDown(false);
    dimLayer_->setVisible(false);
    const auto icon = dimLayer_->add(Lanholm::PimObject::create("effect/animation/loading00.pim"));
    icon->setPosition(dimLayer_->box().center());
    icon->playLoop();
    dimLayer_->add(engine::make<Lanholm::UIFlowTouchedLayer>());
    use<GameSceneMediator>().busyIndicatorLayer->add(dimLayer_);
}

Token BusyIndicatorMediator::show() {
    auto token = shown_.lock();
    if (!token) shown_ = token = std::make_shared<Shown>(dimLayer_);
    return token;
}

}
