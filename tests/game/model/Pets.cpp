/*
 * Checks how pets live on the client: what they wish for, when they ask for attention or a
 * reminder, and which screens list them. Most tests take the first pet of the player's list,
 * change a copy and hand it back through updateList, then ask the lists or PetRules what follows
 * from it. Times in a record are seconds passed since an event, so waiting or moving the clock
 * changes the answers. PetRules also looks at whose farm is on screen, which the tests set before
 * asking.
 */
#include "Play.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/EffectTime.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetDefaultNameProxy.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"

using namespace game;

TEST(Pets, ALambWantsMilkWhenItsTimeHasCome) {
    Play play;
    ASSERT_EQ(play.use<OwnerPetListProxy>().getListN(), 1u);
    const auto key = makePetId(play.use<OwnerPetListProxy>().getList().front());
    // Looks the pet up by its key each time and returns a copy, so every check sees the newest
    // record even after an answer has replaced it.
    const auto lamb = [&] { return *play.use<CurrentPetListProxy>().find(key); };
    EXPECT_NE(lamb().name, "");
    play.until([&] { return lamb().wish == PetWishType::JJUJJU; });
    play.outside.runAsyncCmd(JjujjuPetCmd(lamb()), {.lock = lockKey(lamb()), .seconds = EffectTime::JJUJJU});
    play.until([&] { return lamb().growPoint > 0; });
    EXPECT_EQ(lamb().wish, PetWishType::NONE);
    // The pet stands in two lists, the player's own and that of the farm on screen, and the answer
    // has to reach both.
    EXPECT_EQ(play.use<OwnerPetListProxy>().find(key)->growPoint, lamb().growPoint);
    play.clock.advance(3600);
    play.until([&] { return lamb().wish == PetWishType::JJUJJU; });
}

TEST(Pets, KeepTheirNamesToTheLetter) {
    Play play;
    auto& pets = play.use<OwnerPetListProxy>();
    const auto name = [&] { return pets.getList().front().name; };
    const PetRecord& pet = pets.getList().front();
    // Decoded once, %25 becomes %, %2B becomes +, the bare + a space and the last three bytes も. A
    // second decoding would turn the + into a space as well, which is why the name is checked
    // again after an update and after a round trip through text.
    const std::string sent = R"({"updatedPets": [{"userId": )" + pet.userId.text() +
                             R"(, "farmId": 1, "petId": )" + pet.petId.text() +
                             R"(, "name": "100%25%2B+%E3%82%82"}]})";
    play.use<DispatchResponseCmd>().run(*Answer::decode(sent));
    EXPECT_EQ(name(), "100%+ も");
    pets.updateList({pets.getList().front()});
    EXPECT_EQ(common::fromText<PetRecord>(common::toText<PetRecord>(pets.getList().front())).name,
              "100%+ も");
    EXPECT_EQ(name(), "100%+ も");
}

TEST(Pets, AreProposedANameThatNoOtherHas) {
    Play play(R"({"pets": [{"name": "もこ"}, {"name": "むぎ"}, {"name": "くるみ", "inInventory": true}]})");
    std::set<std::string> names;
    // Names are drawn by chance, so it takes many draws to show that they vary and that a taken
    // one never comes up. The pet in the inventory counts as well.
    for (int draws = 0; draws < 1000; ++draws) names.insert(play.use<PetDefaultNameProxy>().getFreshName());
    EXPECT_GT(names.size(), 1u);
    for (const char* taken : {"もこ", "むぎ", "くるみ"}) EXPECT_FALSE(names.contains(taken)) << taken;
}

// Breed 1 is grown with 3 growth points, has 60 seconds of wool, and wants a bath after 1200 seconds.
TEST(Pets, WishForOneThingAtATime) {
    Play play;
    const Id me = play.account.userId;
    constexpr int FRIEND = 5, STRANGER = 6;
    using Wish = PetWishType;
    // The first rows settle which wish wins when several apply: healing comes before help, help
    // before a bath, a bath before the harvest and the harvest before food. Limits have to be
    // passed, not just reached: a meal of 50 seconds leaves no wish at 50 and hunger at 51, and a
    // lamb asks at 9 seconds, not at 8. With 2 growth points a pet isn't grown yet, so its overdue
    // bath is ignored.
    struct {
        // farm is the user whose farm is on screen, owner the one the pet belongs to. A friend's
        // grown pet at its own home may still be bathed, and its lamb cared for with 1 growth
        // point but not with 2. A stranger's pet eating there only raises the alert, and a theft
        // once reported isn't reported again.
        Id farm, owner;
        const char* pet;
        Wish wish;
    } const cases[] = {
        {me, me, R"({"growPoint": 3, "lastAddedWoolGrowingTime": 50, "passFeedComplete": 50})", Wish::NONE},
        {me, me, R"({"growPoint": 3, "lastAddedWoolGrowingTime": 50, "passFeedComplete": 51})", Wish::FEED},
        {me, me, R"({"growPoint": 3, "woolGrowingTime": 60, "passFeedComplete": 51})", Wish::HARVEST},
        {me, me, R"({"growPoint": 3, "woolGrowingTime": 60, "passBath": 1201})", Wish::BATH},
        {me, me, R"({"growPoint": 3, "passBath": 1201, "helpFriendUserId": 5})", Wish::HELP},
        {me, me, R"({"growPoint": 3, "helpFriendUserId": 5, "state": "frighten"})", Wish::HEAL},
        {me, me, R"({"growPoint": 3, "state": "eat"})", Wish::MAGIC},
        {me, me, R"({"growPoint": 2, "passBath": 1201, "passFeedComplete": 8})", Wish::NONE},
        {me, me, R"({"growPoint": 2, "passFeedComplete": 9})", Wish::JJUJJU},
        {me, me, R"({"petTypeId": 999, "passFeedComplete": 9})", Wish::NONE},
        {me, FRIEND, R"({"growPoint": 3, "state": "eat"})", Wish::KICK},
        {me, FRIEND, R"({"growPoint": 3, "state": "eat", "stealState": "allowed"})", Wish::NONE},
        {me, FRIEND, R"({"growPoint": 3, "state": "eat", "stealState": "reported"})", Wish::ALERT},
        {me, FRIEND, R"({"growPoint": 3})", Wish::RETURN},
        {FRIEND, me, R"({"growPoint": 3})", Wish::RETURN},
        {FRIEND, me, R"({"growPoint": 3, "state": "eat"})", Wish::MAGIC},
        {FRIEND, FRIEND, R"({"growPoint": 3, "passBath": 1201, "passFeedComplete": 9})", Wish::BATH},
        {FRIEND, FRIEND, R"({"growPoint": 1, "passFeedComplete": 9})", Wish::JJUJJU},
        {FRIEND, FRIEND, R"({"growPoint": 2, "passFeedComplete": 9})", Wish::NONE},
        {FRIEND, STRANGER, R"({"growPoint": 3, "state": "eat"})", Wish::ALERT},
        {FRIEND, STRANGER, R"({"growPoint": 3, "state": "eat", "stealState": "reported"})", Wish::NONE},
        {FRIEND, STRANGER, R"({"growPoint": 3, "passBath": 1201})", Wish::NONE},
    };
    for (const auto& [farm, owner, json, wish] : cases) {
        // The rules read the owner of the farm on screen, so it has to be in place before they are
        // asked.
        play.use<CurrentFarmInfoProxy>().update({.farmId = 1, .userId = farm});
        auto pet = common::fromText<PetRecord>(json);
        pet.userId = owner;
        // Rows without a breed get breed 1. The row with 999 keeps its unknown breed, which must
        // lead to no wish rather than a failed lookup.
        if (pet.petTypeId == 0) pet.petTypeId = 1;
        EXPECT_EQ(play.use<PetRules>().getWishCommand(pet), wish)
            << json << " of " << owner << " at " << farm;
    }
}

TEST(Pets, AskToBeTouchedOneByOne) {
    Play play;
    auto& pets = play.use<OwnerPetListProxy>();
    // Three copies of one pet, told apart only by their new ids and all untouched for equally
    // long, so nothing but the rule of one at a time can keep two of them silent.
    std::vector<PetRecord> flock(3, pets.getList().front());
    for (int i = 0; i < 3; ++i) {
        flock[i].petId = 10 + i;
        flock[i].growPoint = 3;
        flock[i].passTouch = 1000;
    }
    pets.updateList(flock);
    const auto asking = [&] {
        const auto& list = pets.getList();
        return std::count_if(list.begin(), list.end(),
                             [&](const PetRecord& pet) { return play.use<PetRules>().isAngry(pet); });
    };
    EXPECT_EQ(asking(), 0);
    play.wait(30);
    play.until([&] { return asking() == 1; });
    const auto& list = pets.getList();
    // The wait above ended with one pet asking, so the search finds it. It is copied because
    // updateList is about to change the list.
    PetRecord touched = *std::find_if(
        list.begin(), list.end(), [&](const PetRecord& pet) { return play.use<PetRules>().isAngry(pet); });
    touched.passTouch = 0;
    pets.updateList({touched});
    EXPECT_EQ(asking(), 0);
    play.wait(10);
    // The others have waited just as long, yet none takes over at once when the first has been
    // touched.
    EXPECT_EQ(asking(), 0);
}

TEST(Pets, RemindOfWoolAndHunger) {
    Play play;
    auto& pets = play.use<OwnerPetListProxy>();
    PetRecord sheep = pets.getList().front();
    sheep.growPoint = 3;
    const auto times = [&] {
        pets.updateList({sheep});
        const auto pushes = pets.getPushList();
        std::string text;
        // Gives the seconds until harvest, hunger and a lamb's hunger, in that order, with a dash
        // where no reminder is due.
        for (const auto* list : {&pushes.harvest, &pushes.hungry, &pushes.babyHungry})
            text += (list->empty() ? "-" : std::to_string(list->front().seconds)) + " ";
        return text;
    };
    // woolGrowingTime already includes the whole last meal. After 20 of its 50 seconds the wool
    // stands at 60 - 50 + 20 = 30, so 30 seconds are left both to the full 60 and to the end of
    // the meal.
    sheep.woolGrowingTime = 60;
    sheep.lastAddedWoolGrowingTime = 50;
    sheep.passFeedComplete = 20;
    EXPECT_EQ(times(), "30 30 - ");
    sheep.woolGrowingTime = 59; // it has to eat again first
    EXPECT_EQ(times(), "- 30 - ");
    sheep.passFeedComplete = 51;
    EXPECT_EQ(times(), "- - - ");
    sheep.growPoint = 0;
    sheep.passFeedComplete = 7;
    // A lamb goes by its own limit of 8 seconds: 8 - 7 = 1. The wool times still in the record
    // don't matter before it is grown.
    EXPECT_EQ(times(), "- - 1 ");
}

TEST(Pets, AreSelectedAndSortedForEachScreen) {
    Play play(R"({"pets": [
        {"name": "b", "adult": true, "quality": 2, "lastAddedWoolGrowingTime": 0, "passFeedComplete": 9},
        {"name": "c", "quality": 1},
        {"name": "a", "adult": true, "quality": 100000, "woolGrowingTime": 60}]})");
    auto& pets = play.use<OwnerPetListProxy>();
    auto& stock = play.use<OwnerStockPetListProxy>();
    const auto copyOfFirst = [&](int id, const char* name, int quality) {
        PetRecord pet = pets.getList().front();
        pet.petId = id;
        pet.name = name;
        pet.quality = quality;
        return pet;
    };
    PetRecord away = copyOfFirst(50, "d", 0), x = copyOfFirst(51, "x", 3), y = copyOfFirst(52, "y", 0);
    away.currentUserId = 5;
    x.inInventory = y.inInventory = true;
    pets.updateList({away, x}); // a battle's answer names stocked pets too
    stock.updateList({x, y});
    const auto names = [](const PetRecords& list) {
        std::string text;
        for (const PetRecord& pet : list) text += pet.name;
        return text;
    };
    // By rising quality: d has 0, c 1, b 2 and a 100000. The stocked x is in the list but left
    // out.
    EXPECT_EQ(names(pets.getNotInventoryPetList()), "dcba");
    EXPECT_EQ(names(stock.getSortList()), "xy");
    // The lamb c can't fight, while d may although it is away. x stands in both lists and still
    // comes up once.
    EXPECT_EQ(names(pets.getCharmBattleSelectPetList()), "badxy");
    EXPECT_EQ(names(pets.getNotInvenAndNotStickerAndMyFarmPetList()), "ba");
    EXPECT_EQ(names(pets.getDiaryPetList()), "bcad");
    EXPECT_EQ(names(pets.getHungryPetList()), "b");
    EXPECT_EQ(names(pets.getFullQualityPetsByTypeId(1)), "a");
    // Counts b, c, a and d, but not the stocked x.
    EXPECT_EQ(pets.getPetCount(1), 4);

    away.name = "A";
    pets.updateList({away});
    pets.petSortMode = PetSortMode::NAME;
    // Names run backwards by their bytes, in which a capital A comes before a small a and so ends
    // up last.
    EXPECT_EQ(names(pets.getNotInventoryPetList()), "cbaA");
    EXPECT_EQ(names(pets.getTotalPetList()), "Acbayx"); // always by class
}

TEST(Pets, AMealThatEndsAwayFromHomeRestartsTheirClock) {
    Play play(R"({"pets": [{"adult": true}]})");
    auto& pets = play.use<OwnerPetListProxy>();
    PetRecord thief = pets.getList().front();
    thief.currentUserId = 5;
    thief.state = common::PetState::EAT;
    thief.lastFeedCrop = 101;
    // Left to run on, 5000 seconds since the last meal would make the pet hungry the moment it
    // stops eating.
    thief.passFeedStart = thief.passFeedComplete = 5000;
    pets.updateList({thief});
    // Refers to the record in the list, so the checks below see what the passing time has done to
    // it.
    const PetRecord& pet = *pets.getPet(thief.petId);
    play.wait(4);
    EXPECT_EQ(pet.state, common::PetState::IDLE);
    EXPECT_LE(pet.passFeedComplete, 4);
    EXPECT_FALSE(play.use<PetRules>().isHungry(pet));
}
