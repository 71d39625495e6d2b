/*
 * Tests how `CommandLauncher` keeps commands apart: by a lock for each record, by a count of those
 * at work and by giving up on lost ones. Feeding a lamb serves as the command, and its `growPoint`
 * tells how many feedings took effect.
 */
#include "Play.h"
#include "common/records/types/Crop.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"

using namespace game;

namespace {

struct Commands : testing::Test {
    const PetRecord& lamb() { return play.use<OwnerPetListProxy>().getList().front(); }
    // Every feeding takes the lock of the same lamb, so two at a time get in each other's way.
    void feed(float seconds) {
        play.outside.runAsyncCmd(JjujjuPetCmd(lamb()), {.lock = lockKey(lamb()), .seconds = seconds});
    }

    Play play;
    CommandLauncher& launcher = play.use<CommandLauncher>();
};

}

TEST_F(Commands, OfOneRecordComeOneByOne) {
    play.clock.advance(3600);
    feed(2);
    feed(2); // dropped
    EXPECT_EQ(launcher.workingCount(), 1u);
    play.until([&] { return launcher.workingCount() == 0; });
    // One point, not two: the second feeding was dropped and didn't wait for its turn.
    EXPECT_EQ(lamb().growPoint, 1);
}

TEST_F(Commands, WhatGotLostLocksNothingForEver) {
    play.clock.advance(3600);
    play.app.network().setOnline(false);
    feed(0);
    play.wait(5);
    EXPECT_TRUE(launcher.isLocked(lockKey(lamb())));
    launcher.giveUp();
    EXPECT_FALSE(launcher.isLocked(lockKey(lamb())));

    play.app.network().setOnline(true);
    feed(1);
    launcher.giveUp(); // its answer counts all the same, but not among the commands at work
    feed(3);
    play.wait(2);
    // The feeding of one second has been answered by now, the one of three seconds has not. The
    // late answer must neither get lost nor lower the count, which belongs to the newer command.
    EXPECT_EQ(lamb().growPoint, 1);
    EXPECT_EQ(launcher.workingCount(), 1u);
    play.until([&] { return launcher.workingCount() == 0; });
}

TEST_F(Commands, AskLessAndLessOftenForWhatShouldBeReady) {
    // Atomic, in case the answers are given on another thread.
    std::atomic<int> asked = 0;
    play.app.network().answerBy(play.app.installation().getApiBaseURL() + "getField.php",
                                [&](const Lanholm::HttpRequest&) {
                                    ++asked;
                                    // Reports success but brings no field, so the crop stays due
                                    // and the client has reason to ask again.
                                    return Lanholm::HttpAnswer{.body = R"({"state": "ok"})", .status = 200};
                                });
    FieldRecord field = play.use<CurrentFieldListProxy>().getList().front();
    field.state = common::FieldState::GROW;
    field.cropTypeId = play.use<EnvironmentData>().cropTypeList[0].id;
    field.passUpdatedAt = 1'000'000;
    play.use<CurrentFieldListProxy>().updateList({field});
    play.wait(100);
    // Four to seven requests in 100 seconds are one in 14 to 25 seconds on average.
    EXPECT_GE(asked, 4);
    EXPECT_LE(asked, 7);
}
