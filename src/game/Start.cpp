#include "game/Start.h"

#include "engine/Engine.h"
#include "game/lib/Game.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/loading/MainEntry.h"
#include "game/loading/Splash.h"
#include "game/loading/Updater.h"

namespace game {

// Each floor and each feature has a function that starts its modules, in the start.cpp of its folder:
//
//     void startPets(Game& game) {
//         game.start<PetSelectHandler>();
//         game.start<CurrentPetListMediator>();
//     }
using StartFunction = void(Game&);
StartFunction startLib, startModel, startUi, startHud, startFarm, startLoading;
StartFunction startOptions, startSocial, startGif, startStory, startInventory, startPets, startDecorations,
    startFields, startEditing, startHelp, startWolves, startStore, startShop, startCrafting, startFriends,
    startStealing, startPost, startBattle, startTrade, startDiary, startLevels, startQuests,
    startAchievements, startNotices, startAds, startGuide, startBot;

// The row of features: one may include those before it (tools/floors reads this list).
constexpr StartFunction* FEATURES[] = {
    startOptions,      // the option windows, reminders on the desktop
    startSocial,       // the link to a social network, invitations, sharing
    startGif,          // recording the farm
    startStory,        // story scenes and the tutorial
    startInventory,    // what the player holds
    startPets,         // sheep on the map and their care
    startDecorations,  // decorations and buildings
    startFields,       // fields and crops
    startEditing,      // edit mode
    startHelp,         // helping on other farms, guests
    startWolves,       // wolves and calls for help
    startStore,        // candy packs and their verification
    startShop,         // the shop
    startCrafting,     // recipes, the combination of sheep
    startFriends,      // friend lists and visits
    startStealing,     // thieves and reports
    startPost,         // postbox, presents, guestbook
    startBattle,       // the charm battle
    startTrade,        // the trade center
    startDiary,        // the shepherd's diary, the collection book
    startLevels,       // level-ups and unlocks
    startQuests,       // quests and craft orders
    startAchievements, // achievements
    startNotices,      // notices and the daily gift
    startAds,          // video ads
    startGuide,        // the arrow that leads through the first quests
    startBot,          // the game playing by itself
};

static void startErrorHandling(Game& game) {
    startLib(game);
    game.start<GlobalEventHandler>();
}

void startFeatures(Game& game) {
    startErrorHandling(game);
    startModel(game);
    startUi(game);
    startHud(game);
    startFarm(game);
    startLoading(game);
    for (StartFunction* start : FEATURES) start(game);
}

static void enter(Game& game, const std::string& entry) {
    if (entry == "main") {
        startFeatures(game);
        return game.use<MainEntry>().run();
    }
    startErrorHandling(game);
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
