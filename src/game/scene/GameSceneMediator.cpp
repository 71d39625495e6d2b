/*
 * Builds the scene out of nine layers and hangs it on the engine's root for as long as the
 * mediator lives.
 */
#include "game/scene/GameSceneMediator.h"

#include "engine/Engine.h"

namespace game {

engine::NodePtr GameSceneMediator::newLayer(std::string id) {
    auto layer = engine::make<engine::Layer>();
    layer->setId(std::move(id));
    return layer;
}

GameSceneMediator::GameSceneMediator(Game& game)
    : Module(game) {
    // The list fixes the order of adding, from farmLayer first to busyIndicatorLayer last.
    for (const auto& layer : {farmLayer, menuLayer, itemLayer, petListLayer, windowLayer, popupLayer,
                              friendFarmLoadingScenenLayer, messageLayer, busyIndicatorLayer})
        scene->add(layer);
    engine::Engine::get().root().add(scene);
}

GameSceneMediator::~GameSceneMediator() { scene->removeFromParent(); }

}
