/*
 * Lets time pass until a lamb wants milk, sends the feeding command from outside the game's
 * screens and checks that the lamb grows in the farm's list and the player's list alike.
 */
#include "Play.h"
#include "game/lib/EffectTime.h"
#include "game/model/PetLists.h"
#include "game/pets/PetCommands.h"

using namespace game;

TEST(Pets, ALambWantsMilkWhenItsTimeHasCome) {
    Play play;
    ASSERT_EQ(play.use<OwnerPetListProxy>().getListN(), 1u);
    const auto key = makePetId(play.use<OwnerPetListProxy>().getList().front());
    // Finds the lamb by key and copies it at each call, so no reference is kept while frames
    // change the list.
    const auto lamb = [&] { return *play.use<CurrentPetListProxy>().find(key); };
    EXPECT_EQ(lamb().name, "もも");
    EXPECT_EQ(lamb().wish, PetWishType::NONE);

    play.clock.advance(3600);
    play.until([&] { return lamb().wish == PetWishType::JJUJJU; });
    play.outside.send(JjujjuPetCmd(lamb()), {.lock = lockKey(lamb()), .seconds = EffectTime::JJUJJU});
    play.until([&] { return lamb().growPoint > 0; });
    EXPECT_EQ(lamb().wish, PetWishType::NONE);
    EXPECT_EQ(play.use<OwnerPetListProxy>().find(key)->growPoint, lamb().growPoint);
}
