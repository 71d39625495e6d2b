/*
 * Checks what passes between the game and its server: the parameters that go out, and how
 * refusals, news, late answers and unusable JSON are taken in. `Tapped` stands before the server
 * session, decrypts and notes each request, then passes it on, except that `faked.php` gets the
 * text set by `receive`. Tests launch commands, let game time pass, and then read the proxies or
 * the noted requests. The last test leaves the wire aside and follows the order of loading steps.
 */
#include "Play.h"
#include "common/Url.h"
#include "game/features/fields/PlotCommands.h"
#include "game/features/story/RemoteLog.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/SequenceCmd.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerPostBoxListProxy.h"
#include "game/ui/MessageBox.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"
#include "server/Server.h"

using namespace game;

namespace {

// Listens to the requests of the game, and can answer one endpoint in place of the server.
struct Tapped : Play {
    using Query = std::map<std::string, std::string, std::less<>>;

    explicit Tapped(const std::string& plan = "{}")
        : Play(plan) {
        const std::string base = app.installation().getApiBaseURL();
        app.network().answerBy(base, [this, base](const Lanholm::HttpRequest& request) {
            // Without a '?', `mark` is npos: the endpoint is then the whole rest of the URL, and
            // `mark + 1` wraps to 0, so an empty body would have the entire URL read as the form.
            const auto mark = request.url.find('?');
            const std::string endpoint = request.url.substr(base.size(), mark - base.size());
            const std::string form = request.body.empty() ? request.url.substr(mark + 1) : request.body;
            const auto query = server.keys().requestCipher().decrypt(common::readQuery(form)["p"]);
            // A later request to the same endpoint replaces the earlier one, and a query that
            // can't be decrypted is noted as empty.
            sent[endpoint] = common::readQuery(query.value_or(""));
            return endpoint == "faked.php" ? Lanholm::HttpAnswer{faked, 200} : session.answer(request);
        });
    }

    std::string namesSentTo(const std::string& endpoint) {
        std::string names;
        // The map is sorted, so the names come in a fixed order whatever order they were sent in.
        // An endpoint that was never asked gives "", but the lookup adds an empty entry for it,
        // which a later `sent.contains` would find.
        for (const auto& [name, value] : sent[endpoint]) names += name + ' ';
        return names;
    }
    void receive(const std::string& answer, const BaseLanholmApiCmd& command = {"faked.php", {}}) {
        // Set before the command runs, and kept afterwards: further requests to `faked.php` get
        // the same text until the next call.
        faked = answer;
        outside.runAsyncCmd(command);
        wait(0.2);
    }
    void visit() {
        use<LoadFriendDataCmd>().run(1);
        until([&] { return !use<LoadFriendDataCmd>().running(); });
    }

    std::map<std::string, Query> sent;
    std::string faked;
};

}

TEST(Wire, CarriesWhatTheServerExpects) {
    Tapped play;
    play.login();
    play.visit();
    // This isn't JSON, so the game is expected to report it. The ampersand would split the
    // report's query if it were sent unescaped, so the check of `err` below covers the escaping as
    // well.
    play.receive("no & json");
    EXPECT_EQ(play.namesSentTo("getOwnerData.php"),
              "accessToken friendNum jb lang loginKey marketName model name platform pn registrationId "
              "secretKey thumbnailURL userId ");
    EXPECT_EQ(play.namesSentTo("getFriendData.php"), "friendId userId ");
    EXPECT_EQ(play.namesSentTo("faked.php"), "loginKey ");
    EXPECT_EQ(play.namesSentTo("/procedure/report.php"), "err userId ");
    EXPECT_EQ(common::urlDecode(play.sent["/procedure/report.php"]["err"]),
              "UserId : " + play.account.userId.text() + "\nno & json");
}

TEST(Wire, TheServerTakesTheStatisticsOfAScene) {
    Tapped play;
    play.use<RemoteLog>().logEventScene("eventScene/event34_prev_chouxCreamHill/event34_prev_chouxCreamHill",
                                        RemoteLog::SceneStatus::SKIP);
    play.wait(0.2);
    Tapped::Query query = play.sent["recordRemoteLog.php"];
    EXPECT_FALSE(query.contains("loginKey"));
    EXPECT_NE(query["__NEW_OBJECT__"].find(R"("status":"skip")"), std::string::npos);

    // The same record is sent once with the criteria that the game made and once with those of
    // user 999, which the server has to refuse. `state` starts empty, so a missing answer fails
    // both rounds.
    for (const std::string& criteria : {query["__CRITERIA__"], std::string(R"({"userId":999})")}) {
        std::string state;
        play.use<RemoteLog>().update(query["__COLLECTION_NAME__"], criteria, query["__NEW_OBJECT__"], "{}",
                                     [&](const Answer& answer) { state = answer.state(); });
        play.wait(0.2);
        EXPECT_EQ(state, criteria == query["__CRITERIA__"] ? "ok" : "error");
    }
}

TEST(Wire, DeeplyNestedJsonIsNoAnswer) {
    const auto nested = [](std::size_t depth) {
        // The value of "a" holds an escaped quote and two brackets inside a string. Those must not
        // count as nesting, nor may the quote be taken for the end of the string.
        return R"({"a":"\"[[","b":)" + std::string(depth, '[') + std::string(depth, ']') + '}';
    };
    EXPECT_TRUE(Answer::decode(nested(20)));
    // The result must be an empty one; running out of stack on 100,000 levels would end the whole
    // test program.
    EXPECT_FALSE(Answer::decode(nested(100'000)));
}

TEST(Wire, ARefusalReloadsAndThenGoesToTheCommandAndTheCommonHandler) {
    Tapped play;
    // The handled refusal comes first, since the box that the unhandled one opens is not closed
    // and would still be visible in the next round.
    for (const bool isHandled : {true, false}) {
        // The amounts differ so that gold left from the first round can't pass for the second's.
        // Reading it inside `onRefusal` proves that `reloadInfo` was applied before the handler
        // ran.
        const int gold = isHandled ? 7 : 8;
        int64_t goldAtRefusal = 0;
        BaseLanholmApiCmd command("faked.php", {});
        command.onRefusal = [&](Game& game, const Answer&) {
            goldAtRefusal = game.use<ItemListProxy>().getMoney();
            return isHandled;
        };
        play.receive(R"({"state":"error","error":"no","reloadInfo":{"updatedItems":[{"itemTypeId":6,"num":)" +
                         std::to_string(gold) + "}]}}",
                     command);
        EXPECT_EQ(goldAtRefusal, gold);
        EXPECT_EQ(play.use<MessageBox>().isVisible(), !isHandled);
    }
}

TEST(Wire, NewsAreNewerThanTheAnswerThatTheyRideOn) {
    Tapped play;
    // The answer itself says 7 and the news inside it says 8; a result of 7 would mean that they
    // were applied in the wrong order.
    play.receive(R"({"state": "ok", "updatedItems": [{"itemTypeId": 6, "num": 7}],
                     "reloadInfo": {"updatedItems": [{"itemTypeId": 6, "num": 8}]}})");
    EXPECT_EQ(play.use<ItemListProxy>().getMoney(), 8);
}

TEST(Wire, ARefusalIsKnownByItsWordsWhateverElseItSays) {
    Tapped play;
    const FieldRecord field;
    const struct {
        BaseLanholmApiCmd like;
        const char *error, *message;
    } cases[] = {
        {BuyFieldCmd(field), "not enough money: 300 more", "LACK_MONEY"},
        {MoveSlotCmd(field), "cannot move field 3", "CANNOT_SLOT_MOVE_TXT"},
        {RemoveSlotCmd(field), "user 7 cannot sell field", "CANNOT_SLOT_SELL_TXT"},
    };
    for (const auto& [like, error, message] : cases) {
        BaseLanholmApiCmd command("faked.php", {});
        // Borrows just the refusal handler of the real command, so that the request still goes to
        // `faked.php`. The numbers in the errors, such as "300 more", must not keep the handler
        // from knowing them.
        command.onRefusal = like.onRefusal;
        play.receive(R"({"state":"error","error":")" + std::string(error) + "\"}", command);
        EXPECT_TRUE(play.says(message)) << error;
        // Otherwise the message of this case could still be on show in the next.
        play.use<MessageBox>().hide();
    }
}

TEST(Wire, AnEarlierAnswerNeverSetsARecordBack) {
    Play play(R"({"fields": [{}, {}, {}]})");
    const auto fields = play.use<CurrentFieldListProxy>().getList();
    const int64_t before = play.use<ItemListProxy>().getMoney();
    // The removal launched first has 2 seconds and the second 0.5, so they end in the opposite
    // order. Of three fields one must remain: an older answer that set the list or the money back
    // would show here.
    play.outside.runAsyncCmd(RemoveSlotCmd(fields.front()), {.seconds = 2});
    play.outside.runAsyncCmd(RemoveSlotCmd(fields.back()), {.seconds = 0.5f});
    play.wait(3);
    EXPECT_EQ(play.use<CurrentFieldListProxy>().getListN(), 1u);
    EXPECT_GT(play.use<ItemListProxy>().getMoney(), before);
    EXPECT_EQ(play.use<ItemListProxy>().getMoney(), play.serverItems(common::ItemType::MONEY));
}

// A level-up is not dispatched whole, and a postbox comes as one list.
TEST(Wire, NorDoesItWhereAnswersAreTakenInOtherWays) {
    Play play;
    const auto answer = [&](int serial) {
        const std::string number = std::to_string(serial);
        // The serial is also the level, the money and the postbox id, so a value read back tells
        // which answer it came from. The order numbers lie just below INT64_MAX, from INT64_MAX -
        // 8 for serial 1 to INT64_MAX - 4 for serial 5, above those of ordinary answers.
        return Answer::decode(R"({"user":{"level":)" + number +
                              R"(},"updatedItems":[{"itemTypeId":6,"num":)" + number +
                              R"(}],"updatedPostboxes":[{"postboxId":)" + number + "}]}")
            ->withOrder({.serial = INT64_MAX - 9 + serial});
    };
    auto& dispatch = play.use<DispatchResponseCmd>();
    dispatch.run(answer(3));
    applyUser(play.game, answer(2));
    dispatch.applyMember(answer(2), "updatedItems");
    EXPECT_EQ(play.use<OwnerInfoProxy>()->level, 3);
    EXPECT_EQ(play.use<ItemListProxy>().getMoney(), 3);

    // This brings only the user up to 5. Answer 4 is newer than the 3 dispatched before, yet older
    // than this, so the level must stay 5, while the postbox still comes from answer 3.
    applyUser(play.game, answer(5));
    dispatch.run(answer(1));
    dispatch.applyMember(answer(4), "user");
    EXPECT_EQ(play.use<OwnerInfoProxy>()->level, 5);
    EXPECT_EQ(play.use<OwnerPostBoxListProxy>().getList().front().postboxId, 3);
}

TEST(Wire, AnAnswerLetsNoTimePassForOtherRecords) {
    Play play(R"({"fields": [{}, {}]})");
    auto& fields = play.use<CurrentFieldListProxy>();
    const int before = fields.getList().front().passUpdatedAt;
    const int other = fields.getList().back().passUpdatedAt;
    play.clock.advance(100);
    // Just the last field is updated, 100 seconds after the jump. The first must not move until
    // the tick, which then has to catch up the whole 100; the last may move by 2 at most, so the
    // jump is not counted for it.
    fields.updateList({fields.getList().back()});
    EXPECT_EQ(fields.getList().front().passUpdatedAt,
              before); // only a tick may move it, and then sees it move
    play.wait(1.5);
    EXPECT_GE(fields.getList().front().passUpdatedAt, before + 100);
    EXPECT_LE(fields.getList().back().passUpdatedAt, other + 2);
}

TEST(Wire, AFriendsFarmTakesNeitherShearingNorThePlayersFarmRecord) {
    Tapped play;
    const PetRecord pet = play.use<OwnerPetListProxy>().getList().front();
    play.visit();
    std::string state;
    // No time passes before the checks, so the refusal has to come at once, from the game itself.
    // That `harvestWool.php` was never asked is checked at the end.
    play.outside.runAsyncCmd(ExtractPetOutputCmd(pet), [&](const Answer& answer) { state = answer.state(); });
    EXPECT_EQ(state, "error");
    EXPECT_EQ(play.use<CommandLauncher>().workingCount(), 0u);

    // User 1 is the friend being visited, whose farm must not end up in the player's own record.
    play.receive(R"({"state":"ok","updatedFarms":[{"userId":1,"farmId":1,"farmSize":30}]})");
    EXPECT_EQ(play.use<OwnerFarmInfoProxy>()->userId, play.account.userId);
    EXPECT_FALSE(play.sent.contains("harvestWool.php"));
}

TEST(Wire, ALoadWaitsForTheStepsOfFeaturesAndEndsWithOneThatIsDropped) {
    Play play;
    auto& loader = play.use<LoadOwnerDataCmd>();
    std::string order;
    NextStep held;
    const auto mark = [&](char letter) { return CallFuncCmd([&order, letter] { order += letter; }); };
    loader.addStep(LoadOwnerDataCmd::AFTER_LOGIN, SequenceCmd({WaitTimeSeqCmd(play.game, 0), mark('b')}));
    // Keeps the load waiting for as long as `held` lives. Calling it lets the load finish with
    // '!'; dropping it uncalled ends the load without the callback.
    loader.addStep(LoadOwnerDataCmd::AFTER_LOGIN, [&](NextStep next) { held = std::move(next); });
    // Added last but expected first: the stage decides before the order of adding. The steps stay
    // registered, so the second run goes through them again.
    loader.addStep(LoadOwnerDataCmd::BEFORE_LOGIN, mark('a'));
    for (const bool isDropped : {true, false}) {
        order.clear();
        loader.run([&] { order += '!'; });
        play.until([&] { return bool(held); });
        EXPECT_TRUE(loader.running());
        if (!isDropped) held();
        // In the first round this is the drop itself, and it also makes the next `until` wait for
        // a new step instead of finding the old one.
        held = nullptr;
        EXPECT_FALSE(loader.running());
        EXPECT_EQ(order, isDropped ? "ab" : "ab!");
    }
}
