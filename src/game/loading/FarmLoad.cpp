#include "game/loading/FarmLoad.h"

#include "engine/Engine.h"
#include "engine/Pictures.h"
#include "lanholm/pim/PimFileContent.h"

namespace game {

void FarmLoad::releaseUnusedData() {
    engine::Engine::get().pictures().releaseUnused();
    Lanholm::PimFileContent::releaseUnused();
}

}
