#pragma once
#include "common/records/types/Pet.h"
#include "engine/Node.h"
#include "game/lib/Module.h"

#include <map>
#include <string_view>

namespace game {

// A sound effect. For "baby##.mp3" with 6 variants, one of baby01.mp3 to baby06.mp3 is picked at random.
struct SoundEffectInfo {
    std::string_view file;
    int variants = 1;
    float delay = 0;
    std::string_view then = {}; // a second sound, so many seconds after the first
    float thenAfter = 0;
};

// Plays the sound effects that are sent with PLAY_EFFECT.
class SoundMediator : public Module {
public:
    explicit SoundMediator(Game& game);

    static constexpr Notice<SoundEffectInfo> PLAY_EFFECT{"playEffectSound"}; // {path} plays any file
    static constexpr Notice<SoundEffectInfo> PLAY_EFFECT_SEQUENCE{"playEffectSoundSequence"}; // the same
    // The reason for a sound is gone. Nobody observes this: the sound rings out.
    static constexpr Notice<SoundEffectInfo> STOP_EFFECT{"stopEffectSound"};
    static constexpr Notice<common::PetType> PLAY_SHEEP_SOUND{"sheepSound"};

    // The effect's id; 0 while effects are switched off. After ten ticks of the GameTimer it is stopped, even
    // with `loop`.
    int playEffect(const std::string& file, bool loop = false);
    static void stopEffect(int id);
    static const SoundEffectInfo& voiceOf(const common::PetType& type);
    static void allStopEffect();
    // What sounds by itself on the farm is silent behind a page, a window, a scene or the loading screen, and
    // during the battle.
    bool hearsFarm() const;

    using Sound = SoundEffectInfo;

    static constexpr Sound BUTTON_BASIC{"sound/button_basic.mp3"};   // almost every button
    static constexpr Sound BUTTON_BASIC2{"sound/button_basic2.mp3"}; // in the diary
    static constexpr Sound BUTTON_INFO{"sound/button_info.mp3"};
    static constexpr Sound POP_MENU{"sound/pop_menu.mp3"};
    static constexpr Sound MESSAGEBOX_OPEN{"sound/messagebox_open.mp3"};
    static constexpr Sound GET_ITEM{"sound/get_item.mp3"};
    static constexpr Sound ITEM_DROP{"sound/itemDropTick.mp3"};
    static constexpr Sound LEVEL_UP_1{"sound/levelup_1.mp3"}; // the window opens
    static constexpr Sound LEVEL_UP_2{"sound/levelup_2.mp3"}; // the party begins
    static constexpr Sound COMPLETE_QUEST{"sound/complete_quest.mp3"};
    static constexpr Sound QUEST_LETTER{"sound/quest_letter.mp3"};
    static constexpr Sound DO_GOTCHA{"sound/gacha.mp3"};
    static constexpr Sound TEXT_TYPEING{"sound/typingSound.mp3"};
    static constexpr Sound TEXT_WRITE_DONE{"sound/text_done.mp3"};

    static constexpr Sound BIRD{"sound/bird#.mp3", 2};
    static constexpr Sound WOLF{"sound/wolf.mp3"};
    static constexpr Sound TOUCH_FARM_OBJECT{"sound/touch_farmObj.mp3"};
    static constexpr Sound BECKON{"sound/beckon.mp3"}; // softer, for an object that wriggles by itself
    static constexpr Sound USE_MAGIC{"sound/use_magic.mp3"};
    static constexpr Sound ADD_SLOT{"sound/add_slot.mp3"};
    static constexpr Sound PLANT_SLOT{"sound/plant_slot.mp3"};
    static constexpr Sound HARVEST_PLANT{"sound/harvest_plantA.mp3"};
    static constexpr Sound CLEAN_SLOT{"sound/clean_slot.mp3"};
    static constexpr Sound SET_OBJECT{"sound/set_object.mp3"};
    static constexpr Sound TURN_OBJECT{"sound/turn_object.mp3"};
    static constexpr Sound BUILD_HOUSE{"sound/build_hammer.mp3"};
    static constexpr Sound COMPLETE_OBJECT{"sound/complete_object.mp3"};
    static constexpr Sound FIND_TREASURE{"sound/bell_bonus.mp3"};
    static constexpr Sound EXPAND_AREA{.file = "sound/ground.mp3", .delay = 0.5f};
    static constexpr Sound SPRINGSHEEP_SE{"sound/ride/springsheep.mp3"};

    static constexpr Sound JUMP_PET{"sound/jump.mp3"};
    static constexpr Sound PET_HUNGRY{"sound/hungry.mp3"};
    static constexpr Sound PET_JJUJJU{"sound/pet_jjujju.mp3"};
    static constexpr Sound PET_BATH{"sound/pet_bath.mp3"};
    static constexpr Sound PET_TOUCH{"sound/pet_touch.mp3"};
    static constexpr Sound PET_HEAL{"sound/pet_heal.mp3"};
    static constexpr Sound HARVEST_PET{"sound/harvest_pet.mp3"};
    static constexpr Sound GROW_PET{
        .file = "sound/grow_up1.mp3", .then = "sound/grow_up2.mp3", .thenAfter = 7};
    static constexpr Sound GROW_BOX{
        .file = "sound/box_grow.mp3", .then = "sound/grow_up2.mp3", .thenAfter = 7};
    static constexpr Sound MIX_PET{.file = "sound/mix1.mp3", .then = "sound/mix2.mp3", .thenAfter = 7};
    static constexpr Sound QUALITY_UP{
        .file = "sound/quality_up1.mp3", .then = "sound/quality_up2.mp3", .thenAfter = 2};
    static constexpr Sound QUALITY_FULL_UP{
        .file = "sound/quality_full_up1.mp3", .then = "sound/quality_full_up2.mp3", .thenAfter = 2};

    // Voices.
    static constexpr Sound CLICK_BABYPET{"sound/sheep/baby##.mp3", 6};
    static constexpr Sound CLICK_PLAIN{"sound/sheep/plain##.mp3", 10};
    static constexpr Sound CLICK_CHADO{"sound/sheep/chado##.mp3", 5};
    static constexpr Sound CLICK_FLAME{"sound/sheep/flame##.mp3", 7};
    static constexpr Sound CLICK_OLDPET{"sound/sheep/old##.mp3", 2};
    static constexpr Sound CLICK_HAL{"sound/sheep/hal##.mp3", 2};
    static constexpr Sound CLICK_TOODUL{"sound/sheep/toodul##.mp3", 4};

private:
    static void preloadTapSounds();
    void play(const SoundEffectInfo& sound);
    void playAfter(float seconds, std::string file);
    void countDown();
    void rattle(const engine::NodePtr& springship);

    std::map<int, int> ticksLeft_; // by effect id
};

}
