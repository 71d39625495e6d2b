/*
 * Plays sound effects on request and limits how long they last. Notices arrive in the
 * constructor's observers and go through play, which picks a variant, and playAfter, which waits
 * if needed, to playEffect, where the player's option is checked and the audio engine is started.
 * Each started effect is entered in ticksLeft_, and countDown, driven by the global timer, stops
 * it when its ticks run out. Springs on the farm squeak through a repeating action on their own
 * node, which a second notice stops by its tag.
 */
#include "game/ui/SoundMediator.h"

#include "common/records/types/Pet.h"
#include "engine/Action.h"
#include "engine/Audio.h"
#include "engine/Engine.h"
#include "game/lib/GameTimer.h"
#include "game/lib/NativeNotices.h"
#include "game/lib/chance.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/model/screen/OptionProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/PopupWindowManager.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

// Marks the squeaking action, so that the "off" notice stops it and leaves the node's other
// actions running.
constexpr int SPRING_SHEEP_EFFECT_TAG = 268435457;
constexpr float HEARD_FROM_ZOOM = 0.7f;

// "bird#.mp3" with 2 is "bird2.mp3", "baby##.mp3" is "baby02.mp3".
std::string withNumber(std::string_view pattern, int number) {
    std::string file(pattern);
    // Fills the marks from the right, one decimal digit each: "plain##.mp3" with 10 gets 0, then
    // 1, and becomes "plain10.mp3". A name without marks stays as it is, and digits beyond the
    // marks are dropped.
    for (size_t at; (at = file.rfind('#')) != file.npos; number /= 10)
        file[at] = static_cast<char>('0' + number % 10);
    return file;
}

}

SoundMediator::SoundMediator(Game& game)
    : Module(game) {
    preloadTapSounds();
    observe(PLAY_EFFECT, [this](const SoundEffectInfo& sound) { play(sound); });
    observe(PLAY_EFFECT_SEQUENCE, [this](const SoundEffectInfo& sound) { play(sound); });
    observe(PLAY_SHEEP_SOUND, [this](const common::PetType& type) { play(voiceOf(type)); });
    observe(GameTimer::GLOBAL_TIMER, [this] { countDown(); });
    observe(NativeNotices::DECO_SPRINGSHIP_PLAY, [this](const auto& value) {
        if (const auto ship = NativeNotices::nodeOf(value)) rattle(ship);
    });
    observe(NativeNotices::DECO_SPRINGSHIP_OFF, [](const auto& value) {
        if (const auto ship = NativeNotices::nodeOf(value)) ship->stopTagged(SPRING_SHEEP_EFFECT_TAG);
    });
}

// The sounds that answer a tap must not wait until they are rendered.
void SoundMediator::preloadTapSounds() {
    for (const Sound& sound :
         {BUTTON_BASIC,   BUTTON_BASIC2, BUTTON_INFO, POP_MENU,       MESSAGEBOX_OPEN, TOUCH_FARM_OBJECT,
          HARVEST_PLANT,  PLANT_SLOT,    CLEAN_SLOT,  ADD_SLOT,       ITEM_DROP,       GET_ITEM,
          CLICK_PLAIN,    CLICK_BABYPET, PET_HUNGRY,  USE_MAGIC,      HARVEST_PET,     PET_JJUJJU,
          PET_BATH,       PET_TOUCH,     PET_HEAL,    SET_OBJECT,     TURN_OBJECT,     WOLF,
          CLICK_CHADO,    CLICK_FLAME,   CLICK_HAL,   CLICK_OLDPET,   CLICK_TOODUL,    QUEST_LETTER,
          COMPLETE_QUEST, LEVEL_UP_1,    LEVEL_UP_2,  COMPLETE_OBJECT})
        for (int i = 1; i <= sound.variants; ++i)
            engine::Engine::get().audio().preloadEffect(withNumber(sound.file, i));
}

// Both times count from this call. GROW_PET plays its first file at once and its second 7 seconds
// later.
void SoundMediator::play(const SoundEffectInfo& sound) {
    playAfter(sound.delay, withNumber(sound.file, chance::between(1, sound.variants)));
    if (!sound.then.empty()) playAfter(sound.thenAfter, std::string(sound.then));
}

void SoundMediator::playAfter(float seconds, std::string file) {
    // The closure owns the file name, as it may run long after the caller's string is gone. The
    // sound option is read only when it runs, so switching effects off during the wait silences
    // the sound.
    const auto start = [this, file = std::move(file)] { playEffect(file); };
    if (seconds == 0) return start();
    // The wait is an action of the game scene, so a delayed sound needs that scene to exist.
    use<GameSceneMediator>().scene->run(action::sequence({action::delay(seconds), action::callback(start)}));
}

int SoundMediator::playEffect(const std::string& file, bool loop) {
    if (!use<OptionProxy>()->effectSoundEnable) return 0;
    const int id = engine::Engine::get().audio().playEffect(file, loop);
    // If the engine hands out an id again, the new effect starts with a full count.
    ticksLeft_[id] = 10;
    return id;
}

void SoundMediator::countDown() {
    for (auto& [id, ticks] : ticksLeft_)
        if (--ticks == 0) stopEffect(id);
    // Erased after the loop, because erasing the current entry inside it would invalidate the
    // iterator.
    std::erase_if(ticksLeft_, [](const auto& entry) { return entry.second == 0; });
}

void SoundMediator::stopEffect(int id) { engine::Engine::get().audio().stopEffect(id); }

bool SoundMediator::hearsFarm() const {
    return use<InputModeProxy>().shows(InputModeProxy::MAP) && !use<PopupWindowManager>().isOpen() &&
           !use<FarmViewProxy>().isGamePlaying() &&
           use<GameSceneMediator>().friendFarmLoadingScenenLayer->children().empty();
}

void SoundMediator::allStopEffect() { engine::Engine::get().audio().stopAllEffects(); }

// Single types are tested before classes, so a type's own voice wins: id 197 in class 4 gets
// CLICK_HAL, not CLICK_CHADO. Types without a rule get the plain voice.
const SoundEffectInfo& SoundMediator::voiceOf(const common::PetType& type) {
    if (type.id == 199) return CLICK_OLDPET;
    if (type.id == 196 || type.id == 198) return CLICK_TOODUL;
    if (type.id == 197) return CLICK_HAL;
    if (type.classId == 4) return CLICK_CHADO;
    if (type.classId == 3 || type.classId == 6) return CLICK_FLAME;
    return CLICK_PLAIN;
}

// A sheep on a spring: it squeaks while it is on screen and zoomed in.
void SoundMediator::rattle(const engine::NodePtr& springship) {
    // The ship owns the action that holds this closure. A shared pointer here would form a cycle
    // and keep the ship alive.
    const auto squeak = [this, node = std::weak_ptr(springship)] {
        const auto ship = node.lock();
        // Checked anew at each turn, so the squeak falls silent and returns as the player zooms,
        // scrolls or opens a window, without restarting the action.
        if (ship && hearsFarm() && farm().getGameViewScaleFactor() > HEARD_FROM_ZOOM &&
            engine::Engine::get().visible().contains(ship->toWorld({0, 0})))
            play(SPRINGSHEEP_SE);
    };
    // One round takes 0.1 + 0.2 seconds, so the first squeak is due after 0.1 seconds and the next
    // ones about 0.3 seconds apart.
    springship->run(action::repeatAction(action::sequence(
                        {action::delay(0.1f), action::callback(squeak), action::delay(0.2f)})),
                    SPRING_SHEEP_EFFECT_TAG);
}

}
