/*
 * Puts the game through failing requests, refused logins and doubled game data, and checks that
 * the player gets back to a farm that agrees with the server. `Troubled` stands between the game
 * and the server session: `begin` names a request and what becomes of it, `spoiled` replaces all
 * answers, and `mended` ends the trouble. A test causes the request, waits until it is struck,
 * mends the trouble and lets `comeBack` answer the boxes. The large test crosses the table of
 * player's deeds with the table of troubles.
 */
#include "Play.h"
#include "common/records/types/Pet.h"
#include "game/features/fields/PlotCommands.h"
#include "game/features/story/EventSceneMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/ErrorHook.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/LoginRecord.h"
#include "game/loading/isConfirmed.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/MessageBox.h"
#include "lanholm/Installation.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/network/AsyncURL.h"
#include "server/Server.h"

#include <atomic>

using namespace game;
using Lanholm::HttpAnswer;
using Lanholm::HttpRequest;

namespace {

constexpr int NO_CONNECTION = 7, CUT_OFF = 18;

// What may become of a request. Each gets the server's true answer or doesn't ask it at all.
using True = std::function<HttpAnswer()>;
// The entries capture nothing, so they fit in plain function pointers. What matters is whether
// `answer` is called: then the server has done the work, even if the game never learns of it, and
// a repeated request meets a changed state.
const struct {
    const char* name;
    HttpAnswer (*happens)(const True& answer);
} TROUBLES[] = {
    {"the server can't be reached", [](const True&) { return HttpAnswer{.error = NO_CONNECTION}; }},
    {"the server did it, but was killed before it said so",
     [](const True& answer) { return answer(), HttpAnswer{.error = CUT_OFF}; }},
    {"404", [](const True&) { return HttpAnswer{.status = 404}; }},
    {"503", [](const True&) { return HttpAnswer{.status = 503}; }},
    {"503 with a page", [](const True&) { return HttpAnswer{R"({"state":"ok","url":"http://x/"})", 503}; }},
    {"605", [](const True&) { return HttpAnswer{.status = 605}; }},
    {"a damaged answer",
     [](const True& answer) {
         // The server has already acted when its text is cut in half.
         HttpAnswer half = answer();
         half.body.resize(half.body.size() / 2);
         return half;
     }},
    {"an empty answer", [](const True&) { return HttpAnswer{.status = 200}; }},
    {"an answer without a state", [](const True&) { return HttpAnswer{"{}", 200}; }},
    {"an answer that says nothing", [](const True&) { return HttpAnswer{R"({"state":"ok"})", 200}; }},
    {"a huge answer", [](const True&) { return HttpAnswer{std::string(8 << 20, '{'), 200}; }},
};

// Play with a switchable fault in front of the server. A set `spoiled` goes before everything else
// and the server isn't asked at all; otherwise the fault chosen by `begin` applies from the moment
// the victim is requested until `mended` is set.
struct Troubled : Play {
    explicit Troubled(const auto&... plan)
        : Play(plan...) {
        app.network().answerBy(app.installation().getApiBaseURL(), [this](const HttpRequest& request) {
            if (const char* body = spoiled)
                return *body ? HttpAnswer{body, 200} : HttpAnswer{.error = NO_CONNECTION};
            const auto answer = [&] { return session.answer(request); };
            // `struck` latches: after the victim's request, others fail too, whatever their
            // endpoint. It is set even when mended, and the tests wait for it to know that the
            // request was really made.
            struck = struck || request.url.find(victim) != std::string::npos;
            return struck && !mended ? trouble(answer) : answer();
        });
    }

    // The trouble begins with the next request of that name, and lasts.
    void begin(const char* endpoint, HttpAnswer (*happens)(const True&)) {
        // Matched anywhere in the URL, so part of a file name will do.
        victim = endpoint;
        trouble = happens;
        struck = mended = false;
    }
    void answerWhatAsks() {
        // Taps just the buttons on show, so it can be called at any time, also when nothing asks.
        for (const char* button : {"MessageBoxUI/FW_MessageBox_confirm", "ServiceUI/retry"})
            if (driver.sees(button)) driver.tap(button);
    }
    void endPrologue() {
        if (driver.sees("EffectPopup")) use<EventSceneMediator>().finish(0);
    }
    void comeBack() {
        // Gives up silently after 200 rounds of 0.1 seconds, about 20 seconds of play, so callers
        // have to check `isOnFarm` themselves.
        for (int i = 0; i < 200 && !isOnFarm(); ++i) {
            endPrologue();
            answerWhatAsks();
            wait(0.1);
        }
    }
    bool isOnFarm() const {
        // The main screen can be there behind a loading screen or a box, so seeing it alone is not
        // enough.
        return driver.sees("MainUI/default") && !driver.sees("LoadingScreenUI") &&
               !driver.sees("MessageBoxUI") && !driver.sees("ServiceUI");
    }

    // What the player sees of their own. It has to be what the server has.
    std::string belongings() {
        // The lists are joined in the order they have, so two results are equal only if the order
        // of pets and fields is the same too.
        std::string all = use<OwnerInfoProxy>()->userId.text() + ' ' +
                          std::to_string(use<ItemListProxy>().getItemNum(common::ItemType::MONEY));
        for (const auto& pet : use<OwnerPetListProxy>().getList()) all += ' ' + pet.name;
        for (const FieldRecord& field : use<OwnerFieldListProxy>().getList())
            all += ' ' + std::to_string(field.x) + ',' + std::to_string(field.y);
        return all;
    }
    void moveField() {
        // Works on a copy: the list still holds the old place when the command is launched.
        FieldRecord field = use<CurrentFieldListProxy>().getList().front();
        const auto free = app.farm().getEmptyArea({0, 0}, 2, 2, Lanholm::FARM_PLACE_TYPE_SLOT);
        field.x = free.x;
        field.y = free.y;
        use<Outside>().runAsyncCmd(MoveSlotCmd(field), {.lock = lockKey(field), .seconds = 0.2f});
    }
    void becomeNewPlayer() {
        // The record has to go before the restart, which would otherwise log the same player in
        // again.
        use<LoginRecord>().forget();
        app.restartGame("main");
    }

    std::string victim;
    HttpAnswer (*trouble)(const True&) = nullptr;
    // With `mended` true at first, nothing is troubled and the null `trouble` is never called.
    // That matters because the empty `victim` is found in any URL, so `struck` becomes true with
    // the first request; `begin` resets both.
    std::atomic<bool> struck = false, mended = true;
    std::atomic<const char*> spoiled = nullptr; // the answer to everything; "" if none comes
};

// What a player does, and a request that goes along with it.
const struct {
    const char* victim;
    void (*does)(Troubled& play);
} STEPS[] = {
    {"isTester.php", [](Troubled& play) { play.app.restartGame("updater"); }},
    {"playable.php", [](Troubled& play) { play.app.restartGame("updater"); }},
    {"packed.xml", [](Troubled& play) { play.app.restartGame("updater"); }},
    {"metadata_ja.md5", [](Troubled& play) { play.app.restartGame("main"); }},
    {"metadata_ja.gz",
     [](Troubled& play) {
         // The game must lack its stored tables, or it would have no need to ask for them.
         std::filesystem::remove(play.folder / "metadata_ja.gz");
         play.app.restartGame("main");
     }},
    {"getOwnerData.php", [](Troubled& play) { play.app.restartGame("main"); }},
    {"generateGuestID.php", [](Troubled& play) { play.becomeNewPlayer(); }},
    {"initializeUser.php", [](Troubled& play) { play.becomeNewPlayer(); }},
    {"moveField.php", [](Troubled& play) { play.moveField(); }},
    {"getFriendData.php", [](Troubled& play) { play.use<LoadFriendDataCmd>().run(1); }},

    {"checkUpdate.php", [](Troubled& play) { play.app.enterForeground(); }},
};

}

TEST(Trouble, NeverKeepsThePlayerOutAndLosesNothing) {
    // One game goes through all the pairs, so each begins with whatever the one before left
    // behind.
    Troubled play;
    for (const auto& step : STEPS) {
        for (const auto& trouble : TROUBLES) {
            SCOPED_TRACE(std::string(step.victim) + ": " + trouble.name);
            // Taken before the deed, since two of the steps make a new player and the id is
            // compared with this one at the end.
            const auto player = play.use<OwnerInfoProxy>()->userId;
            play.begin(step.victim, trouble.happens);
            step.does(play);
            // True for the steps that have just forgotten the login. Those end on another user id,
            // while the rest must keep theirs.
            const bool isNew = !play.use<LoginRecord>().loadLoginData();
            play.until([&] {
                // A new player's prologue may stand before the awaited request, so it is ended
                // while polling.
                if (isNew) play.endPrologue();
                return play.struck.load();
            });
            play.wait(0.5);
            play.answerWhatAsks(); // in vain
            play.wait(0.5);
            play.mended = true;
            play.comeBack();
            ASSERT_TRUE(play.isOnFarm()) << play.driver.dump();

            EXPECT_EQ(play.use<OwnerInfoProxy>()->userId == player, !isNew);
            // The new login fetches the server's state, which must equal what was on show before
            // it. For a move that was done but whose answer was cut off, both have to give the
            // same coordinates after the retry.
            const std::string seen = play.belongings();
            play.login();
            EXPECT_EQ(seen, play.belongings());
        }
    }
}

// All that a deed asks the server gets the same empty answer or none; what is asked before and after gets the
// true one.
TEST(Trouble, NoScreenWaitsForEverForWhatAnAnswerLacks) {
    using Lines = std::vector<std::string>;
    // Lines that lead to the screen where the deed can be done. They run with true answers,
    // because `spoiled` is set only after them.
    const Lines FRIENDS{"menu friend", "wait 1"}, BATTLE{"menu battle", "wait 1"};
    const struct {
        Lines before;
        const char* deed;
    } CASES[] = {
        {{}, "menu battle"},
        {BATTLE, "tap MainUI/battleStart_btn"},
        {{"menu battle", "wait 1", "tap MainUI/battleStart_btn", "wait 9"},
         "until CharmBattleInGameUI/endCharmBattlePopup"},
        {BATTLE, "tap MainUI/cb_friendRank_btn"},
        {{}, "menu friend"},
        {FRIENDS, "tap FriendListUI/friendList_search_btn"},
        {{}, "menu guest"},
        {{}, "menu mail"},
        {{}, "menu demand"},
        {{}, "menu trade"},
        {{}, "menu edit"},
        {{}, "menu option"},
        {{}, "menu shop"},
        {{}, "menu inven"},
        {{}, "menu make"},
        {{}, "menu diary"},
        {{}, "menu quest"},
        {{}, "menu achieve"},
        {{}, "menu record"},
        {{}, "visit koharu"},
        {{}, "tap object pet first"},
        {{}, "tap object field 0"},
    };
    Troubled play(VETERAN);
    // Two answers that lack what was asked for, and "", which stands for no connection. Each is
    // tried with every deed.
    for (const char* body : {"{}", R"({"state":"ok"})", ""}) {
        for (const auto& [before, deed] : CASES) {
            SCOPED_TRACE(std::string(body) + " to " + deed);
            play.run("farm");
            for (const std::string& line : before) play.driver.command(line);
            play.spoiled = body;
            try {
                play.run(deed, "wait 3");
            } catch (const std::exception&) { // it waited in vain
            }
            play.spoiled = nullptr;
            // Whether the deed itself succeeded doesn't matter; what counts is that the farm can
            // be reached again once the answers are true.
            ASSERT_NO_THROW(play.run("farm"));
        }
    }
}

TEST(Login, TellsWhoIsNotLetInAndTriesAgain) {
    const struct {
        const char *state, *text, *button;
    } CASES[] = {
        {"block 95000", "あと1日と2時間でひらきます", "FW_MessageBox_confirm"},
        {"unregister 9000", "あと0日と2時間でなくなります", "FW_MessageBox_Gototitle"},
    };
    Troubled play;
    const std::string account = "account " + play.account.userId.text() + ' ';
    for (const auto& [state, text, button] : CASES) {
        SCOPED_TRACE(state);
        play.server.command(account + state);
        play.app.restartGame("main");
        play.driver.until("MessageBoxUI");
        EXPECT_TRUE(play.shows(text)) << play.driver.dump();
        // Lifted before the tap, so that the new try finds the account open. The account being
        // removed stays as it is, and its button must still lead to the same farm.
        if (std::string_view(state).starts_with("block")) play.server.command(account + "ok");
        play.driver.tap(std::string("MessageBoxUI/") + button);
        play.comeBack();
        ASSERT_TRUE(play.isOnFarm());
        EXPECT_EQ(play.use<OwnerInfoProxy>()->userId, play.account.userId);
    }
}

TEST(Trouble, TheNetworkErrorIsAnsweredWhateverCoversOrHidesIt) {
    Troubled play;
    // The token is kept to the end of the test, so the busy indicator stays up while the error is
    // asked about.
    const Token busy = play.use<BusyIndicatorMediator>().show();
    play.begin("moveField.php", TROUBLES[0].happens);
    play.moveField();
    play.driver.until("MessageBoxUI");
    // The trouble is over before the box is answered, so what is still needed is that the
    // confirmation arrives.
    play.mended = true;
    // The error's box is hidden and another question put in its place. The move must nevertheless
    // get its retry, or the count of working commands would never fall to 0.
    play.use<MessageBox>().hide();
    play.use<MessageBox>().ask("?", [] {});
    play.wait(1);
    play.driver.tap("MessageBoxUI/FW_MessageBox_confirm");
    play.until([&] { return play.use<CommandLauncher>().workingCount() == 0; });
}

TEST(Login, WhoseAnswerIsLostIsNotTakenForAnotherDevice) {
    for (const char* beginning : {"wait 1", "visit koharu"}) {
        SCOPED_TRACE(beginning);
        Play play(R"({"fields": [{"state": "growing", "cropTypeId": 102}]})");
        play.run(beginning, "wait 5");
        // In force for the login alone; it is lifted once the box is up, so the confirmed retry
        // can get through.
        play.server.setFaults({.cutOff = true});
        play.use<LoadOwnerDataCmd>().run();
        play.driver.until("MessageBoxUI");
        play.server.setFaults({});
        // The crop ripens behind the box, and the game asks for it with the key that the login has replaced.
        play.run("clock 7200", "wait 3", "tap MessageBoxUI/FW_MessageBox_confirm", "wait 3");
        EXPECT_FALSE(play.says("TXT_MULTILOGIN_ERROR"));
        EXPECT_TRUE(play.use<LoadOwnerDataCmd>().hadLoadComplete());
        // Holds for the second beginning too, where the game stood on a friend's farm when the
        // login was lost.
        EXPECT_TRUE(play.use<CurrentFarmInfoProxy>().isMyFarm());
    }
}

TEST(Login, ABlockIsToldInMidPlayAndOnlyOneWithoutAnEndTakesTheFarm) {
    for (const auto& [block, text] :
         {std::pair("block 95000", "あと1日と2時間"), {"block", "閉じられています"}}) {
        Troubled play;
        // Starts on a friend's farm, so the block is met in the middle of play and not at a login.
        play.use<LoadFriendDataCmd>().run(1);
        play.until([&] { return !play.use<CurrentFarmInfoProxy>().isMyFarm() && play.isOnFarm(); });
        const std::string account = "account " + play.account.userId.text() + ' ';
        play.server.command(account + block);
        // An ordinary command, to see that its answer is enough to tell of the block.
        play.outside.runAsyncCmd({"updateStatement.php", {{"userId", PLAYER}, {"state", "hello"}}});
        play.driver.until("MessageBoxUI");
        EXPECT_TRUE(play.shows(text)) << play.driver.dump();
        // The account is open again before the tap in both cases. With the endless block the id
        // must differ all the same, so the game has let go of the old login by itself.
        play.server.command(account + "ok");
        play.run("tap MessageBoxUI/FW_MessageBox_confirm");
        play.comeBack();
        ASSERT_TRUE(play.isOnFarm());
        EXPECT_EQ(play.use<OwnerInfoProxy>()->userId == play.account.userId, block != std::string("block"));
    }
}

TEST(Login, WhoLeavesAnAccountThatIsBeingRemovedBeginsAnew) {
    for (const std::string button : {"FW_MessageBox_KakaoOut", "FW_MessageBox_close"}) {
        Troubled play;
        play.server.command("account " + play.account.userId.text() + " unregister 9000");
        play.app.restartGame("main");
        play.driver.until("MessageBoxUI");
        const std::string leave = "tap MessageBoxUI/" + button;
        // The first leave is answered with no, which must bring back the box with the same button.
        // The second is answered with ok, and a new player begins.
        play.run("wait 1", leave.c_str(), "wait 1", "tap MessageBoxUI/FW_MessageBox_no", "wait 1",
                 leave.c_str(), "wait 1", "tap MessageBoxUI/FW_MessageBox_ok");
        play.comeBack();
        ASSERT_TRUE(play.isOnFarm()) << button;
        EXPECT_NE(play.use<OwnerInfoProxy>()->userId, play.account.userId);
    }
}

TEST(Start, ALineBreakAfterTheDigestDoesNoHarm) {
    Troubled play;
    play.begin("metadata_ja.md5", [](const True& answer) {
        HttpAnswer http = answer();
        // The digest is known by its 32 characters. The check is needed because this function also
        // handles the requests that follow, which have to pass unchanged.
        if (http.body.size() == 32) http.body += "\r\n";
        return http;
    });
    play.app.restartGame("main");
    // `struck` is needed as well, since the old farm may still be on show right after the restart.
    // No box is answered here, so an error message would make the wait fail.
    play.until([&] { return play.struck && play.isOnFarm(); });
}

// The first request for them is slow, and a network error meanwhile has the game ask again.
TEST(Start, GameDataThatComeTwiceDoNotReplaceTheTablesInUse) {
    Troubled play;
    // Delays the first request for the tables by 60 seconds; the latency is back at 0 before the
    // retry, which therefore overtakes it.
    play.app.network().setLatency(60);
    play.app.restartGame("main");
    play.wait(1);
    play.app.network().setLatency(0);
    play.spoiled = "";
    play.use<ErrorHook>().report("a damaged file");
    play.until([&] { return play.driver.sees("MessageBoxUI"); });
    play.spoiled = nullptr;
    play.comeBack();
    ASSERT_TRUE(play.isOnFarm()) << play.driver.dump();

    const auto& breeds = play.use<EnvironmentData>().petTypeList;
    // Compares the address, not the content: tables loaded twice would look equal, while pointers
    // into the old ones would be left dangling. The 60 seconds of waiting below let the slow
    // answer arrive.
    const auto* const breed = &breeds[0];
    play.run("link ui://shop/pet/plain/1", "wait 60");
    EXPECT_EQ(&breeds[0], breed);
    EXPECT_TRUE(play.driver.sees("MainUI/shopPet")) << "no second login";
}

TEST(Start, AReportThatFailsLogsNobodyInBeforeTheTermsAreAccepted) {
    // Launch, unlike the tests above, stays at the agreement, where nobody is logged in yet.
    Launch play;
    play.driver.until("LogoSplashUI/tevorinAgreement");
    play.run("network off");
    play.use<ErrorHook>().report("a damaged file");
    play.wait(1);
    EXPECT_FALSE(play.driver.sees("MessageBoxUI")) << "its answer would log in";
}

// The type counts as well as the text: the number 1 matches "1", but the string "1" does not. A
// state other than ok, or an answer that is no object, never confirms.
TEST(Start, OnlyTheExactValueConfirms) {
    const struct {
        const char *body, *expected;
        bool confirms;
    } CASES[] = {
        {R"({"state":"ok","it":1})", "1", true},
        {R"({"state":"ok","it":"1"})", "1", false},
        {R"({"state":"ok","it":true})", "true", true},
        {R"({"state":"ok","it":"true"})", "true", false},
        {R"({"state":"ok","it":1})", "true", false},
        {R"({"state":"error","it":1})", "1", false},
        {"[1]", "1", false},
    };
    Play play;
    for (const auto& [body, expected, confirms] : CASES)
        EXPECT_EQ(isConfirmed(play.game, {body, 200}, "it", expected), confirms) << body;
}
