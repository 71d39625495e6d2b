/*
 * Tests how friends help each other on a farm: bathing, milking and reviving crops, the points
 * this costs, the helper's picture that stays behind, and the owner's thanks. Helper visits a
 * planned neighbour, taps fields and pets through the game's notices, and reads the results from
 * the lists of the farm on screen. Those lists change with each visit, so a lookup after a journey
 * speaks of another farm. Where a test needs news that the game has not heard, it sends the
 * command to the server by `ask`.
 */
#include "Farmer.h"
#include "game/farm/FarmTaps.h"
#include "game/features/help/HelpCommands.h"
#include "game/lib/CommandLauncher.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldCommands.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/UserActionProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/FriendThumb.h"
#include "game/ui/RequestCommands.h"

#include <SDL.h>

using namespace game;
using common::FieldState;
using Lanholm::PetKey;

namespace {

struct Helper : Farmer {
    using Farmer::Farmer;

    // The command returns before the farm is there, so this waits until it has ended and the
    // loading screen has gone. Lookups by key(), pet() and field() then refer to the new farm.
    void visit(const Id& userId) {
        use<LoadFriendDataCmd>().run(userId);
        until([&] { return !use<LoadFriendDataCmd>().running() && !driver.sees("LoadingScreenUI"); });
    }
    // Built from the farm on screen, so the same petId means another pet after a journey.
    PetKey key(int petId) {
        return {use<CurrentFarmInfoProxy>()->userId, use<CurrentFarmInfoProxy>()->farmId, petId};
    }
    const PetInstanceInfo& pet(int petId) { return *use<CurrentPetListProxy>().find(key(petId)); }
    const FieldRecord& field(int fieldId) { return *use<CurrentFieldListProxy>().find(fieldId); }
    // Pets wander behind each other, where no finger reaches them.
    void tapPet(int petId) { outside.send(FarmTaps::PET, key(petId)); }

    // The name in the balloon over an object; empty without one.
    static std::string nameOver(const engine::NodePtr& object) {
        // No picture over the object gives an empty name, which is how the tests see that the
        // thanks are done.
        const engine::Node* thumb = FriendThumb::find(object);
        return thumb ? std::string(thumb->findChild("name_label")->text()) : "";
    }
    // Empty when the game is not in the FriendFarm mode, so an empty answer means that the tap was
    // not refused.
    std::string popup() {
        const auto* shown = use<InputModeProxy>().param<InputModeProxy::FriendFarm>();
        return shown ? shown->state : "";
    }
};

const std::string DIRTY = R"({"adult": true, "passBath": 9000})";
const std::string WITHERED = R"({"state": "withered", "cropTypeId": 104, "x": 4, "y": 6})";

// `pets` is a list of JSON objects joined by commas, without brackets. The farm has the withered
// crop as field 0, and its owner becomes user 501.
std::string neighbour(int level, const std::string& pets) {
    return R"({"others": [{"level": )" + std::to_string(level) + R"(, "fields": [)" + WITHERED +
           R"(], "decos": [{"decoTypeId": 3}], "pets": [)" + pets + "]}]}";
}

TEST(Help, ABathMilkAndARevivedCropBearThePlayersPicture) {
    Helper play(neighbour(9, DIRTY + R"(, {"petTypeId": 21, "passFeedComplete": 3600})"));
    play.visit(501);
    play.run("tap object field 0");
    const auto dirty = play.farm().getPet(play.key(0));
    // Worked out anew at each call, because the pet may have moved since the last one.
    const auto balloon = [&] { return dirty->toWorld({0, 90}); };
    play.farm().setCameraFocusOnObject(dirty);
    // Another object may cover the balloon for a while; the tap waits until a touch there would
    // reach this very pet.
    play.until([&] { return play.farm().getTapTextAt(balloon()) == "0_" + play.key(0).text; });
    play.driver.tap(balloon());
    play.tapPet(1);
    play.wait(3);
    EXPECT_EQ(play.field(0).state, FieldState::BEARED);
    EXPECT_EQ(play.pet(0).wish, PetWishType::NONE);
    EXPECT_EQ(play.pet(1).growPoint, 1);
    // Three helps, for the crop, the bath and the milk, leave 2 of the 5 points.
    EXPECT_EQ(play.use<FriendApProxy>()->help, 2);

    // The first round sees the pictures as the helps have just put them up, the second as a new
    // visit loads them.
    for (int visits = 0; visits < 2; ++visits, play.visit(501)) {
        EXPECT_EQ(play.nameOver(play.farm().getSlot(0)), "Guest");
        EXPECT_EQ(play.nameOver(play.farm().getPet(play.key(1))), "Guest");
    }
    play.run("tap FriendThumbUI/dummyButton"); // only the owner gives thanks
    // No command under way means that the tap has sent nothing.
    EXPECT_EQ(play.use<CommandLauncher>().workingCount(), 0u);

    // Dirty again, the sheep has the picture where its wish would be.
    play.run("farm", "clock 9000", "wait 3");
    ASSERT_EQ(play.pet(0).wish, PetWishType::BATH);
    const auto bathed = play.farm().getPet(play.key(0));
    play.farm().setCameraFocusOnObject(bathed);
    play.wait(1);
    // The picture covers the wish, so for a visitor a tap on it has to bathe the sheep instead of
    // giving thanks.
    const auto picture = FriendThumb::find(bathed)->findChild("dummyButton");
    play.driver.tap(picture->toWorld(picture->box().center()));
    play.wait(3);
    EXPECT_EQ(play.pet(0).wish, PetWishType::NONE);
}

TEST(Help, HelpsInFlightCountAgainstThePointsUntilANetworkError) {
    std::string pets = DIRTY;
    // Six dirty pets in all: one more than the points can pay for.
    for (int i = 0; i < 5; ++i) pets += ',' + DIRTY;
    Helper play(neighbour(9, pets));
    play.visit(501);
    // The five helps can't reach the server, yet each holds a point until the error is reported.
    play.run("network off");
    for (int petId = 0; petId < 5; ++petId) play.tapPet(petId);
    play.run("until MessageBoxUI", "wait 1", "network on", "tap MessageBoxUI/FW_MessageBox_confirm",
             "wait 3");

    // No refusal on these five shows that the failed helps have given their points back.
    for (int petId = 0; petId < 5; ++petId) play.tapPet(petId);
    EXPECT_EQ(play.popup(), "");
    // The five answers are not in yet, so the refusal can only come from counting the helps in
    // flight.
    play.tapPet(5);
    EXPECT_EQ(play.popup(), "friendFarmNoMoreHelp");
    play.outside.send(FarmTaps::FIELD, Id(0));
    play.wait(2);
    EXPECT_EQ(play.use<FriendApProxy>()->help, 0);
    EXPECT_EQ(play.pet(5).wish, PetWishType::BATH);
    EXPECT_FALSE(play.use<MessageBox>().isVisible()) << "the crop wasn't even tried";

    // 86400 seconds are one day.
    play.run("clock 86400", "wait 3");
    EXPECT_EQ(play.use<FriendApProxy>()->help, 5) << "a new day";
}

// The game doesn't hear of what `ask` does, as if another friend had been quicker.
TEST(Help, WhoComesTooLateIsToldInPlainWordsAndSeesIt) {
    // Two dirty pets, of which the test bathes the first; the crop comes from neighbour().
    Helper play(neighbour(9, DIRTY + "," + DIRTY));
    play.visit(501);
    // The box has to carry the text for "already helped" and not the Japanese word for "error".
    const auto expectThanksToAnother = [&] {
        play.wait(3);
        EXPECT_TRUE(play.use<MessageBox>().isVisible());
        EXPECT_TRUE(play.shows(play.use<LocalizeManager>().getErrorString("already helped")));
        EXPECT_FALSE(play.shows("エラー"));
        play.run("tap MessageBoxUI/FW_MessageBox_confirm");
    };
    // The server now has the crop revived while the game still shows it withered, so the tap that
    // follows sends a help that comes too late.
    EXPECT_TRUE(play.ask(RecoverCropCmd(play.field(0), "")).ok());
    play.outside.send(FarmTaps::FIELD, Id(0));
    expectThanksToAnother();
    // The refused help still brings the field up to date.
    EXPECT_EQ(play.field(0).state, FieldState::BEARED);

    EXPECT_TRUE(play.ask(HelpBathFriendPetCmd(play.pet(0))).ok());
    play.tapPet(0);
    expectThanksToAnother();
    EXPECT_NE(play.pet(0).wish, PetWishType::BATH);
}

TEST(Help, OneThatEndsOnTheNextFarmTakesNoPointThere) {
    Helper play(R"({"others": [{"level": 9, "fields": [)" + WITHERED + R"(]}, {"level": 9}]})");
    play.visit(501);
    play.outside.send(FarmTaps::FIELD, Id(0));
    // There is no wait before this journey, so the help of the first farm is still on its way when
    // the second is loaded.
    play.visit(502);
    play.until([&] { return play.use<CommandLauncher>().workingCount() == 0; });
    // The points belong to the farm on screen: 502 still has its 5, and only the return to 501
    // shows the 4 that are left there.
    EXPECT_EQ(play.use<FriendApProxy>()->help, 5);
    play.visit(501);
    EXPECT_EQ(play.use<FriendApProxy>()->help, 4);
}

TEST(Help, ABeginnerIsLeftAlone) {
    // At level 1 the owner is out of bounds for helpers, though both the crop and the pet are in
    // need.
    Helper play(neighbour(1, DIRTY));
    play.visit(501);
    play.run("tap object field 0");
    EXPECT_EQ(play.popup(), "friendFarmCantStealOrHelp");
    EXPECT_EQ(play.use<CommandLauncher>().workingCount(), 0u);
}

TEST(Help, TheOwnerThanksByATapOnBalloonOrPet) {
    // Friend 501 has helped the crop and the ill pet. No user 9999 is planned, so the second pet's
    // helper has to appear under the text for unknown users.
    Helper play(R"({"level": 9, "others": [{"user": {"name": "ハナ"}}],
        "fields": [{"state": "withered", "cropTypeId": 104, "x": 6, "y": 6, "helpFriendUserId": 501}],
        "pets": [{"petTypeId": 21, "state": "ill", "helpFriendUserId": 501}, {"adult": true, "helpFriendUserId": 9999}],
        "requests": [{"senderId": 501, "requestType": "help_1_0"}, {"senderId": 501, "requestType": "jjujju_1_0"}]})");
    EXPECT_EQ(play.nameOver(play.farm().getPet(play.key(0))), "ハナ");
    EXPECT_EQ(play.nameOver(play.farm().getPet(play.key(1))),
              play.use<LocalizeManager>().getString("UNKNOWN_USER"));
    // The thanks come before the illness: the wish is HELP until the tap, and HEAL only after it.
    EXPECT_EQ(play.pet(0).wish, PetWishType::HELP);
    play.tapPet(0);
    play.tapPet(1);
    play.wait(1.5);
    EXPECT_EQ(play.pet(0).wish, PetWishType::HEAL);
    EXPECT_EQ(play.nameOver(play.farm().getPet(play.key(0))), "");

    // With a tool in hand, a tap on the field neither clears the crop nor gives thanks, so the
    // name is still there for the tap on the balloon.
    play.use<InputModeProxy>().update(InputModeProxy::CLEAN_TARGET_SELECT);
    play.outside.send(FarmTaps::FIELD, 0);
    play.wait(1.5);
    EXPECT_EQ(play.field(0).state, FieldState::WITHERED);

    EXPECT_EQ(play.nameOver(play.farm().getSlot(0)), "ハナ");
    play.run("tap FriendThumbUI/dummyButton", "wait 1.5");
    EXPECT_EQ(play.nameOver(play.farm().getSlot(0)), "");
    // Once both thanks are given, the requests of the helper have to be gone from the owner's list
    // and from that of the farm on screen.
    EXPECT_TRUE(play.use<OwnerRequestListProxy>().getInfoList().empty());
    EXPECT_TRUE(play.use<CurrentUserRequestListProxy>().getInfoList().empty());
}

TEST(Help, AnNpcFarmNeedsNoPointsAndRemembersTheHelp) {
    Helper play("{}");
    const auto visitKaty = [&] {
        play.use<NpcFarmVisitCmd>().run(-1);
        play.wait(5);
    };
    visitKaty();
    ASSERT_EQ(play.pet(0).wish, PetWishType::BATH);
    ASSERT_EQ(play.pet(2).wish, PetWishType::JJUJJU);
    play.outside.send(FarmTaps::FIELD, 0);
    play.tapPet(0);
    play.tapPet(2);
    play.wait(3);
    // Three helps were given, and each of these action numbers has to be counted exactly once.
    for (const int action : {105, 110, 168}) EXPECT_EQ(play.use<UserActionProxy>().getActionNum(action), 1);

    // The login discards what the game holds, so the helped state seen on the next visit must have
    // been stored.
    play.login();
    visitKaty();
    EXPECT_EQ(play.field(0).state, FieldState::BEARED);
    EXPECT_EQ(play.pet(0).wish, PetWishType::NONE);
    EXPECT_EQ(play.pet(2).wish, PetWishType::NONE);
}

TEST(Help, ARepeatedReportIsExplainedAndARepeatedRemovalIsSilent) {
    Helper play("{}");
    // A reference to the live list, so the later checks see each change.
    const auto& received = play.use<OwnerRequestListProxy>().getInfoList();
    const RequestInfo result{play.account.userId, -2, "result_report-9_1_0"};
    for (const bool isRepeated : {false, true}) {
        SendRequestFromNpcFarmCmd::RUN(play.game, result, {});
        play.wait(2);
        EXPECT_EQ(play.says("TXT_FAIL_REPORT"), isRepeated);
    }
    // The refused repeat has not added a second entry.
    ASSERT_EQ(received.size(), 1u);
    // The box of the repeated report must go first, or the last check would take it for one about
    // the removal.
    play.use<MessageBox>().hide();
    for (int i = 0; i < 2; ++i, play.wait(1)) RemoveRequestCmd::RUN(play.game, result);
    EXPECT_TRUE(received.empty());
    EXPECT_FALSE(play.use<MessageBox>().isVisible());
}

TEST(Help, WhatHappenedMeanwhileShowsOnTheReturn) {
    const auto happen = [](SDL_WindowEventID what) {
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = Uint8(what)}};
        // SDL copies the event into its queue, so the local one may end here.
        SDL_PushEvent(&event);
    };
    // Leaving the app and merely losing the focus are tried in turn, each with a game of its own.
    for (const bool wasHidden : {true, false}) {
        Helper play(neighbour(9, DIRTY));
        play.visit(501);
        wasHidden ? play.app.enterBackground() : happen(SDL_WINDOWEVENT_FOCUS_LOST);
        // The change is made on the server without the game's knowledge, while the player is away.
        ASSERT_TRUE(play.ask(RecoverCropCmd(play.field(0), "")).ok());
        // The old state after 21 seconds shows that the game does not catch up while it is away.
        play.wait(21);
        EXPECT_NE(play.field(0).state, FieldState::BEARED);
        wasHidden ? play.app.enterForeground() : happen(SDL_WINDOWEVENT_FOCUS_GAINED);
        play.wait(1);
        EXPECT_EQ(play.field(0).state, FieldState::BEARED);
    }
}

TEST(Help, NewsThatComeDuringACutSceneWaitForItsEnd) {
    Helper play(neighbour(9, DIRTY));
    play.visit(501);
    ASSERT_TRUE(play.ask(RecoverCropCmd(play.field(0), "")).ok());
    play.use<EffectStateProxy>().setEffect({.type = EffectStateProxy::LEVEL_UP});
    // The return would normally show the revived crop within a second, as in the test before; the
    // running effect holds it back.
    play.app.enterForeground();
    play.wait(1);
    EXPECT_NE(play.field(0).state, FieldState::BEARED);
    play.use<EffectStateProxy>().setEffect({});
    // There is no wait before this check, so ending the effect has to apply the held news at once.
    EXPECT_EQ(play.field(0).state, FieldState::BEARED);
}

}
