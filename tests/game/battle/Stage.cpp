/*
 * Plays whole battles on the stage that takes the farm's place, and checks that the farm comes
 * back intact however a battle ends. Fight sits between the client and the test server: it records
 * the start and finish requests and can edit their answers, which lets a test cause refusals or
 * choose the opponents. A battle runs from start() through the teams, the fight and the result
 * back to the panel. Two tests need no game at all and check the arithmetic of Battle directly.
 */
#include "Play.h"
#include "common/Url.h"
#include "engine/Audio.h"
#include "engine/Canvas.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/features/battle/CharmBattleInGameLogic.h"
#include "game/features/battle/CharmBattleInGameMediator.h"
#include "game/features/battle/CharmBattlePet.h"
#include "game/features/battle/StartCharmBattleCmd.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/BgmMediator.h"
#include "lanholm/Installation.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/network/AsyncURL.h"
#include "lanholm/pim/PimObject.h"
#include "server/Server.h"

#include <nlohmann/json.hpp>

using namespace game;
using enum BattleTeam;
using Json = nlohmann::json;

namespace {

// These names are also the keys of Fight::edits.
constexpr const char *START = "startCharmBattle.php", *FINISH = "finishCharmBattle.php";
// The screens of a battle, in the order in which they appear.
constexpr const char *TEAMS = "CharmBattleInGameUI/startCharmBattlePopup",
                     *FIGHT = "CharmBattleInGameUI/CharmBattleInGameBase",
                     *RESULT = "CharmBattleInGameUI/endCharmBattlePopup";
constexpr const char* EXIT = "CharmBattleInGameUI/fwQVN_exitEditMode_btn2";

// Three trained sheep, which beat the placement team. The server's answers can be changed on their way.
struct Fight : Play {
    Fight()
        : Play(R"({"level": 20, "battle": {"team": [0, 1, 2], "score": 10},
                   "pets": [{"adult": true, "charmBattleLevel": 60}, {"adult": true, "charmBattleLevel": 60},
                            {"adult": true, "charmBattleLevel": 60}]})") {
        const std::string base = app.installation().getApiBaseURL();
        // The handlers capture this object and use edits and sent. Both members exist by now,
        // since they are constructed before the body of the constructor runs.
        for (const char* endpoint : {START, FINISH})
            app.network().answerBy(base + endpoint, [this, endpoint](const Lanholm::HttpRequest& request) {
                const std::string form = request.url.substr(request.url.find('?') + 1);
                // The parameters travel encrypted in p, so they are opened with the server's own
                // key before a test can read them. If that fails, sent ends up without the
                // parameters, and checks on them fail.
                const auto query = server.keys().requestCipher().decrypt(common::readQuery(form)["p"]);
                sent = common::readQuery(query.value_or(""));
                // The server really handles the request before the answer is edited. A battle
                // refused by an edit has therefore still happened for the server.
                Json answer = Json::parse(session.answer(request).body);
                if (const auto edit = edits.find(endpoint); edit != edits.end()) edit->second(answer);
                // The status stays 200 even for an edited refusal, which is told by the body
                // alone.
                return Lanholm::HttpAnswer{answer.dump(), 200};
            });
    }

    // Enters the panel's input mode first, because the battle returns to that mode at its end. The
    // command is run directly, without the panel's button or its question.
    void start() {
        use<InputModeProxy>().update(InputModeProxy::CHARM_BATTLE_MAIN);
        wait(3);
        use<StartCharmBattleCmd>().run(common::BattleTicket::FREE);
    }
    void untilFirstAttack() {
        driver.until(FIGHT);
        // Compares the sums of both teams, so it does not matter which of them is hit first.
        until([this] { return battle().myHp + battle().enemyHp < battle().maxMyHp + battle().maxEnemyHp; });
    }
    const Battle& battle() { return use<CharmBattleInGameLogic>().getGameLogicData(); }
    std::string label(const char* id) {
        return std::string(use<CharmBattleInGameMediator>().layout().getComponent(id)->text());
    }
    // The gauge's frame stands for the remaining strength: the tests find 50 for a team without
    // losses and 0 for a beaten one.
    int gauge(BattleTeam team) { return use<CharmBattleInGameMediator>().getHpNode(team)->getCurrentFrame(); }
    bool isInMode(InputModeProxy::Mode mode) { return use<InputModeProxy>().is({mode}); }

    // Compares the map with the client's lists, one object after the other, and then looks for
    // remains of the stage: extra nodes, a moving camera, battle music. The drag at the end proves
    // that the player can move the view again, and it leaves the view shifted.
    void expectFarmIsBack() {
        run("farm", "wait 3");
        Lanholm::FarmFacade& map = app.farm();
        EXPECT_EQ(map.getCitySize(), use<CurrentFarmInfoProxy>()->farmSize);
        for (const auto& pet : use<CurrentPetListProxy>().getList()) EXPECT_TRUE(map.getPet(makePetId(pet)));
        for (const auto& field : use<CurrentFieldListProxy>().getList())
            EXPECT_TRUE(map.getSlot(field.fieldId));
        for (const auto& deco : use<CurrentDecoListProxy>().getList())
            EXPECT_EQ(map.getDecoPosition(deco.decoId), Lanholm::TilePosition(deco.x, deco.y));
        EXPECT_EQ(map.getGameObjectLayer()->children().size(), 1u) << "only the map itself";
        EXPECT_FALSE(map.getGameZoomLayer()->running());
        EXPECT_NE(engine.audio().musicName(), BgmMediator::BATTLE_BGM);

        const engine::Point corner = map.getGameViewPosition();
        // A point a little below the map's corner must lie within the screen, so the view does not
        // rest on empty space.
        EXPECT_TRUE(engine.visible().contains(corner - engine::Point{0, 60}));
        driver.drag({240, 100}, {300, 100});
        EXPECT_GT(map.getGameViewPosition().x, corner.x + 30);
    }

    std::map<std::string, std::function<void(Json&)>> edits; // by endpoint
    std::map<std::string, std::string, std::less<>> sent;    // the last request to START or FINISH
};

// A node that notes where it is drawn. The shift is divided by the scale, so that it is measured
// in the layer's own units and zooming does not change it.
struct Probe : engine::Node {
    float drawnAt = 0;
    void draw(engine::Canvas& canvas) override { drawnAt = canvas.transform().tx / canvas.transform().a; }
};

// Replaces the whole answer, so none of the server's updates reach the client along with the
// error.
void refuse(Json& answer) { answer = {{"state", "error"}, {"error", "closed"}}; }

}

// The loss per hit is set so that the winner can take more hits than the loser. At 100 to 100 the
// loser loses 25 and falls at the fourth hit, the winner loses 20 and would fall at the fifth. At
// 100 to 80 both lose 16, which is five hits against seven.
TEST(BattleStage, TheGapBetweenTheTeamsSetsTheLossPerHit) {
    const struct {
        double mine, theirs;
        BattleTeam winner;
        double myLoss, theirLoss;
    } CASES[] = {
        {100, 100, MY_TEAM, 20, 25}, {100, 100, ENEMY_TEAM, 25, 20}, {100, 90, ENEMY_TEAM, 25, 18},
        {100, 80, MY_TEAM, 16, 16},  {100, 70, MY_TEAM, 17.5, 17.5}, {50, 100, ENEMY_TEAM, 17, 17},
    };
    for (const auto& row : CASES) {
        common::CharmBattleInGameInfo info;
        info.myHp = row.mine;
        info.enemyHp = row.theirs;
        info.winTeam = row.winner;
        const Battle battle(info);
        EXPECT_DOUBLE_EQ(battle.decreaseMyHp, row.myLoss) << row.mine << " to " << row.theirs;
        EXPECT_DOUBLE_EQ(battle.decreaseEnemyHp, row.theirLoss) << row.mine << " to " << row.theirs;
    }
}

TEST(BattleStage, TheLosersRunOutFirstEvenIfTheyBegin) {
    // Tries each strength from 60 to 200 against 200, with a new Battle each time because hits use
    // it up. The turns alternate from MY_TEAM on, and the team named as winner must have points
    // left when the battle is decided.
    for (int theirs = 60; theirs <= 200; ++theirs) {
        common::CharmBattleInGameInfo info;
        info.myHp = 200;
        info.enemyHp = theirs;
        info.winTeam = MY_TEAM;
        Battle battle(info);
        for (BattleTeam team = MY_TEAM; !battle.isDecided(); team = opponentOf(team)) battle.hit(team);
        EXPECT_GT(battle.myHp, 0) << "against " << theirs;
    }
}

TEST(BattleStage, TheTeamsCanBeReadForThreeSecondsAndTheCameraPansEvenly) {
    Fight play;
    play.start();
    play.driver.until(TEAMS);
    // The three seconds count from the end of the loading screen, not from the moment the teams
    // are first there behind it.
    play.until([&] { return !play.driver.sees("LoadingScreenUI"); });
    play.wait(2.9);
    EXPECT_TRUE(play.driver.sees(TEAMS));
    play.wait(0.2);
    EXPECT_TRUE(play.driver.sees(FIGHT));

    play.untilFirstAttack();
    // Hangs in the zoom layer, so the camera's shift is part of the transform it is drawn with.
    const auto probe = play.app.farm().getGameZoomLayer()->add(engine::make<Probe>());
    const auto stage = [&] { // the camera shows only in what is drawn
        play.engine.draw();
        return probe->drawnAt;
    };
    std::set<long> steps;
    float from = stage();
    for (int frame = 0; frame < 200; ++frame) {
        play.wait(engine::Engine::FRAME);
        const float to = stage();
        // Frames without movement are left out. The exchange stores the new position and hands
        // back the old one for the difference; two steps in one frame would add an 8 to the set.
        if (to != from) steps.insert(std::lround(std::abs(to - std::exchange(from, to))));
    }
    EXPECT_EQ(steps, std::set<long>{4}) << "never two steps in a frame";
}

TEST(BattleStage, ABattleIsPlayedOutPaidAndGivesTheFarmBack) {
    Fight play;
    const auto gold = play.use<ItemListProxy>().getItemNum(common::ItemType::MONEY);
    // Moves the view away from where it starts, so that the comparison at the end cannot succeed
    // by a mere reset.
    play.driver.drag({240, 100}, {300, 130});
    const engine::Point seen = play.use<ZoomLayerControl>().getViewCenter();
    play.start();
    play.driver.until(TEAMS);
    EXPECT_EQ(play.label("friendName_label"), "うでだめし");
    EXPECT_EQ(play.label("battleState_label"), "有利！ 能力が高い！");
    EXPECT_EQ(play.engine.audio().musicName(), BgmMediator::BATTLE_BGM);

    play.untilFirstAttack();
    // The pet list changes in the middle of the fight. The farm's pets must not appear on the
    // stage because of it.
    play.use<CurrentPetListProxy>().updateList({play.use<CurrentPetListProxy>().getList().front()});
    EXPECT_FALSE(play.app.farm().getPet(makePetId(play.use<CurrentPetListProxy>().getList().front())));
    const engine::Point middle = play.app.farm().getGameObjectLayer()->toLocal({240, 160});
    const int middleTile = play.app.farm().getCitySize() / 2;
    EXPECT_NEAR(play.app.farm().getTilePosition(middle).x, middleTile, 1);
    play.wait(2.9);
    // The enemies were hit first, so the player's gauge is still full while theirs has begun to
    // fall.
    EXPECT_EQ(play.gauge(MY_TEAM), 50);
    EXPECT_LT(play.gauge(ENEMY_TEAM), 45);

    play.until([&] { return !play.driver.sees(EXIT); });
    EXPECT_EQ(play.gauge(ENEMY_TEAM), 0);
    EXPECT_GT(play.gauge(MY_TEAM), 0);
    play.driver.until(RESULT);
    // The opponent was the placement team, and the finish request has to say so.
    EXPECT_EQ(play.sent["dummy"], "true");
    const int score = play.use<CharmBattlePetInfoListProxy>().getBattlePoint();
    // The plan starts with a score of 10, so a new score of 30, say, would be shown as 30(+20).
    EXPECT_EQ(play.label("userRank_label"), std::to_string(score) + "(+" + std::to_string(score - 10) + ")");
    EXPECT_EQ(play.label("flLabel7"), "勝 利！");
    EXPECT_EQ(play.use<ItemListProxy>().getItemNum(common::ItemType::MONEY),
              gold + std::stoi(play.label("reward_gold_label")));

    play.run("wait 1", "tap CharmBattleInGameUI/flButton2");
    EXPECT_TRUE(play.isInMode(InputModeProxy::CHARM_BATTLE_MAIN));
    play.use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    EXPECT_LT((play.use<ZoomLayerControl>().getViewCenter() - seen).length(), 1) << "the player looks there";
    play.expectFarmIsBack();
}

TEST(BattleStage, TheQuestionPausesAndAForfeitLoses) {
    Fight play;
    // Without this entry the opponent no longer counts as the placement team, and the finish
    // request below carries no such mark.
    play.edits[START] = [](Json& answer) { answer.erase("dummyTeam"); };
    play.start();
    play.untilFirstAttack();
    play.driver.tap(EXIT);
    play.wait(10);
    // The first attack hit the enemies, so the next one is due on the player's team. Ten seconds
    // with the question open must not bring it.
    EXPECT_EQ(play.battle().myHp, play.battle().maxMyHp);
    play.run("tap MessageBoxUI/FW_MessageBox_no");
    play.until([&] { return play.battle().myHp < play.battle().maxMyHp; });

    play.driver.tap(EXIT);
    play.run("wait 0.6", "tap MessageBoxUI/FW_MessageBox_ok"); // before the missiles leave
    for (int i = 0; i < 30; ++i) {
        play.wait(0.1);
        ASSERT_FALSE(play.app.farm().getGameZoomLayer()->running()) << "the camera sways";
    }
    EXPECT_EQ(play.sent["winTeam"] + " " + play.sent["coercionClose"], "enemyTeam true");
    EXPECT_FALSE(play.sent.contains("dummy"));
    EXPECT_EQ(play.label("flLabel7"), "敗北");
    // The forfeit costs all of the 10 points that the plan gave.
    EXPECT_EQ(play.label("userRank_label"), "0(-10)");
}

TEST(BattleStage, SpeedAndTurnCarryOverToABattleWithFewerPets) {
    Fight play;
    // The time between animation frames of the second pet. Index 1 exists in both battles, as the
    // smaller one still has two pets.
    const auto secondsAFrame = [&] {
        return play.use<CharmBattlePet>().getList().at(1).petBoneList().back()->getUpdateInterval();
    };
    play.start();
    play.untilFirstAttack();
    const float normal = secondsAFrame();
    // Halves the interval. The second battle must start at this speed without another tap.
    play.run("tap CharmBattleInGameUI/Interval_Btn");
    play.driver.until(RESULT); // the winner's attack was the last
    play.run("wait 1", "tap CharmBattleInGameUI/flButton2");

    play.edits[START] = [](Json& answer) {
        Json& pets = answer["updatedCharmBattleInGamePets"];
        // Copies of entries 0 and 4 are made before the list is overwritten with them.
        pets = {pets[0], pets[4]};
    };
    play.start();
    play.untilFirstAttack();
    // The enemies are unhurt after the first attack, so it was theirs: the turn passed on from the
    // winner's last attack in the battle before.
    EXPECT_EQ(play.battle().enemyHp, play.battle().maxEnemyHp);
    EXPECT_FLOAT_EQ(secondsAFrame(), normal / 2);
    play.run("tap CharmBattleInGameUI/nomalInterval_Btn");
    EXPECT_FLOAT_EQ(secondsAFrame(), normal);
    play.driver.until(RESULT);
}

TEST(BattleStage, ARefusalEndsInThePanel) {
    const std::pair<const char*, void (*)(Json&)> CASES[] = {
        {START, refuse},
        {START, [](Json& answer) { answer.erase("updatedCharmBattleInGameInfo"); }},
        {FINISH, refuse},
    };
    Fight play;
    for (const auto& [endpoint, edit] : CASES) {
        // Replaces the map instead of adding to it, so the edit of the previous case is gone. The
        // cases share one Fight, so each also starts from what the previous refusal left behind.
        play.edits = {{endpoint, edit}};
        play.start();
        play.driver.until("MessageBoxUI/FW_MessageBox_confirm");
        // The game is back in the panel's mode while the message is still open, not just after it
        // is confirmed.
        EXPECT_TRUE(play.isInMode(InputModeProxy::CHARM_BATTLE_MAIN));
        EXPECT_FALSE(play.driver.sees("CharmBattleInGameUI"));
        play.run("wait 3", "tap MessageBoxUI/FW_MessageBox_confirm");
        play.use<InputModeProxy>().update(InputModeProxy::DEFAULT);
        play.expectFarmIsBack();
        play.app.farm().showCity();
    }
}

TEST(BattleStage, ALostConnectionOrARestartGivesTheFarmBack) {
    Fight play;
    play.start();
    play.untilFirstAttack();
    // The battle plays on without a network until a request fails and the message appears.
    play.app.network().setOnline(false);
    play.driver.until("MessageBoxUI/FW_MessageBox_confirm");
    play.app.network().setOnline(true);
    play.run("wait 1", "tap MessageBoxUI/FW_MessageBox_confirm");
    play.expectFarmIsBack();

    play.start();
    play.untilFirstAttack();
    play.wait(1.6); // missiles in the air
    // The restart comes without any regular end of the battle, so it has to clear the stage, and
    // the missiles with it, within 0.1 seconds.
    play.app.restartGame("main");
    play.wait(0.1);
    play.expectFarmIsBack();
}

TEST(BattleStage, ThePrizeArrivesThoughALinkLeadsAwayBeforeTheAnswer) {
    Fight play;
    const auto gold = play.serverItems(common::ItemType::MONEY);
    play.run("network late 0.5");
    // The edit runs when the server has already paid the prize. The visit is posted to the
    // engine's loop, so it begins outside the network handler, while the late answer is still on
    // its way.
    play.edits[FINISH] = [&](Json&) { play.engine.post([&] { play.app.visitExternalFarm = "koharu"; }); };
    play.start();
    play.until([&] { return !play.use<CurrentFarmInfoProxy>().isMyFarm(); });
    EXPECT_GT(play.use<ItemListProxy>().getMoney(), gold);
}

TEST(BattleStage, TheQuestionOfGivingUpEndsWithTheBattle) {
    Fight play;
    play.start();
    play.untilFirstAttack();
    play.run(std::string("tap ") + EXIT);
    EXPECT_TRUE(play.says("CHARM_BATTLE_ASK_EXIT"));
    // The visit ends the battle while its question is open. A box that stayed would ask about a
    // battle that no longer exists.
    play.app.visitExternalFarm = "koharu";
    play.until([&] { return !play.use<CurrentFarmInfoProxy>().isMyFarm(); });
    EXPECT_FALSE(play.says("CHARM_BATTLE_ASK_EXIT"));
}

TEST(BattleStage, ANewLevelWaitsForTheFarm) {
    Fight play;
    play.start();
    play.untilFirstAttack();
    // The effect is reserved in mid-battle and must wait: the input mode is still the battle's
    // when the result shows, and the window opens once the player is back on the farm.
    play.use<EffectStateProxy>().reserveEffect({.type = EffectStateProxy::LEVEL_UP, .level = 21});
    play.driver.until(RESULT);
    EXPECT_TRUE(play.isInMode(InputModeProxy::CHARMBATTLE_INGAME));
    play.run("wait 1", "tap CharmBattleInGameUI/flButton2", "farm until LevelupWindowUI");
}
