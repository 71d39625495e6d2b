/*
 * Pops a window in: it starts transparent and squeezed to 0.3 by 0.6, then springs to full size
 * while the shorter fade ends first.
 */
#include "game/lib/CustomAction.h"

#include "engine/Action.h"
#include "game/lib/Game.h"
#include "game/sound/SoundMediator.h"

namespace game {

void CustomAction::runWindowOpenAction(Game& game, engine::Node& window) {
    game.send(SoundMediator::PLAY_EFFECT, SoundMediator::MESSAGEBOX_OPEN);
    window.setOpacity(0);
    window.setScale(0.3f, 0.6f);
    window.run(
        action::spawn({action::easeElasticOut(action::scaleTo(1, 1, 1.5f), 0.4f), action::fadeIn(0.3f)}));
}

}
