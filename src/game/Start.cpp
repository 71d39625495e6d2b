#include "game/Start.h"

#include "engine/Engine.h"
#include "game/lib/Game.h"
#include "game/start/MainEntry.h"
#include "game/start/Splash.h"
#include "game/start/Updater.h"

namespace game {

// Each feature has a function of its own, which starts its modules:
//
//     void startPets(Game& game) {
//         game.start<PetSelectHandler>();
//         game.start<CurrentPetListMediator>();
//     }
//
// It needs no header: it is named here, and here in its place among the others.
void startLib(Game& game);
void startModel(Game& game);
void startScene(Game& game);
void startHud(Game& game);
void startSound(Game& game);
void startFarm(Game& game);
void startFields(Game& game);
void startDecorations(Game& game);
void startMessageBox(Game& game);
void startPets(Game& game);
void startLevels(Game& game);
void startFriends(Game& game);
void startOptions(Game& game);
void startLoadingScreen(Game& game);
void startTrouble(Game& game);

void startFeatures(Game& game) {
    startLib(game);
    startModel(game);
    startScene(game);
    startHud(game);
    startSound(game);
    startFarm(game);
    startFields(game);
    startDecorations(game);
    startMessageBox(game);
    startPets(game);
    startLevels(game);
    startFriends(game);
    startOptions(game);
    startLoadingScreen(game);
    startTrouble(game);
}

static void enter(Game& game, const std::string& entry) {
    if (entry == "main") {
        startFeatures(game);
        return game.use<MainEntry>().run();
    }
    startLib(game);
    if (entry == "bootstrap")
        game.start<Splash>();
    else
        game.use<Updater>().run();
}

std::shared_ptr<Game> startRun(Lanholm::App& app, const std::string& entry) {
    auto game = std::make_shared<Game>(app);
    // What fails here is told to the player as any other failure, by what has been started so far.
    engine::Engine::get().guarded([&] { enter(*game, entry); });
    return game;
}

}
