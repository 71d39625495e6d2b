/*
 * Visits the farms of NPCs, whose state the game keeps in local files, and checks what such a farm
 * shows, what it remembers and what happens when a file is damaged. Tests change the current farm
 * through its list proxies, save it, leave and come back, so that the second visit has to read
 * what the first one stored. The last two tests enter from other screens: the world map and the
 * test login.
 */
#include "Visitor.h"
#include "common/records/types/Farm.h"
#include "engine/Files.h"
#include "game/hud/MainUI.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/MonsterLists.h"
#include "game/model/farm/NpcFarmListProxy.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/UserActionProxy.h"
#include "lanholm/App.h"
#include "lanholm/Social.h"

namespace {

using namespace game;
using common::FieldState;

// KATY is a user id, not an index: index -1 leads to id -2 and index -2 to id -3. VISITS is the
// number under which the player's visits are counted.
constexpr int KATY = -2, VISITS = 72;

struct NpcVisitor : Visitor {
    using Visitor::Visitor;

    // Waits for the arrival too, so that the proxies for the current farm can be read right after
    // it.
    void visit(int index) {
        use<NpcFarmVisitCmd>().run(index);
        arrive();
    }
    FieldState firstField() { return use<CurrentFieldListProxy>().find(0)->state; }
    // Works on a copy and puts it back into the list before saving, as the save has to find the
    // change there. A later BEARED then proves that the snapshot was read, since a fresh farm has
    // this field WITHERED.
    void reviveFirstField() {
        FieldRecord field = *use<CurrentFieldListProxy>().find(0);
        field.state = FieldState::BEARED;
        use<CurrentFieldListProxy>().updateList({field});
        use<NpcFarmListProxy>().saveCurrentNpcFarm();
    }
};

TEST(NpcFarm, ShowsTheStateThatTheLevelHasOpenedAndCountsTheVisit) {
    for (const auto& [level, state] : {std::pair{3, -22}, {10, -21}}) {
        NpcVisitor play(R"({"level": )" + std::to_string(level) + "}");
        // None of these indices belongs to an NPC. The player stays at home, and the count of 1
        // below shows that such attempts aren't counted as visits.
        for (const int nowhere : {0, 1, -99}) play.visit(nowhere);
        EXPECT_EQ(play.host(), play.account.userId);
        play.visit(-1);
        EXPECT_EQ(play.host(), KATY);
        EXPECT_EQ(play.use<CurrentFarmInfoProxy>()->farmId, state);
        EXPECT_EQ(play.use<UserActionProxy>().find(VISITS)->num, 1);
    }
}

TEST(NpcFarm, StaysAsThePlayerLeftIt) {
    NpcVisitor play;
    play.visit(-1);
    // Holds characters that storing could spoil: quotes, a backslash, a plus, Japanese letters and
    // a percent sign. "%41" would come back as "A" if it were decoded once too often.
    const std::string name = "100% \"ひつじ\"+%41\\";
    PetRecord pet = play.use<CurrentPetListProxy>().getList().front();
    pet.name = name;
    play.use<CurrentPetListProxy>().updateList({pet});
    play.use<CurrentUserRequestListProxy>().update(
        {{.recverId = KATY, .senderId = -8, .requestType = "help_1_0", .senderThumbnail = "npc/a.png"}});
    play.reviveFirstField();

    // The second farm must not inherit the first one's request, nor the first one the second's
    // monster, so the test goes back and forth between them.
    play.visit(-2);
    EXPECT_TRUE(play.use<CurrentUserRequestListProxy>().getList().empty());
    play.use<CurrentFarmMonsterProxy>().setMonsterHp(1);
    play.use<NpcFarmListProxy>().saveCurrentNpcFarm();
    play.go("menu home");
    play.visit(-2);
    ASSERT_TRUE(play.use<CurrentFarmMonsterProxy>().getMonsterInfo());
    EXPECT_EQ(play.use<CurrentFarmMonsterProxy>().getMonsterInfo()->hp, 1);
    play.visit(-1);
    EXPECT_FALSE(play.use<CurrentFarmMonsterProxy>().getMonsterInfo());
    EXPECT_EQ(play.firstField(), FieldState::BEARED);
    EXPECT_EQ(play.use<CurrentPetListProxy>().getList().front().name, name);
    EXPECT_EQ(play.use<CurrentUserRequestListProxy>().getList().front().senderThumbnail, "npc/a.png");
    EXPECT_EQ(play.use<CurrentUserInfoProxy>()->name, "ケイティ");
}

// Starts from a proper snapshot in which the field is revived. Finding it withered again means
// that the damaged file was dropped as a whole.
TEST(NpcFarm, ADamagedSnapshotCountsAsMissing) {
    NpcVisitor play;
    play.visit(-1);
    play.reviveFirstField();
    const std::string whole = play.engine.files().read("npcFarm-2_22.dat").value();
    // Replaces one piece in a fresh copy of the good snapshot. If the piece isn't there, replace
    // throws, so a changed file format can't pass unnoticed.
    const auto with = [&](const std::string& from, const std::string& to) {
        return std::string(whole).replace(whole.find(from), from.size(), to);
    };
    // The file is cut in half, lacks an expected key, or has a huge farm size: the digits 9999 go
    // in front of the number, so that 5 would become 99995.
    for (const std::string& damaged : {whole.substr(0, whole.size() / 2), with("\"decos\"", "\"decoz\""),
                                       with("\"farmSize\" : ", "\"farmSize\" : 9999")}) {
        play.engine.files().write("npcFarm-2_22.dat", damaged);
        play.visit(-1);
        EXPECT_EQ(play.firstField(), FieldState::WITHERED);
    }
}

TEST(NpcFarm, IsVisitedAgainAfterANetworkError) {
    NpcVisitor play;
    play.run("network off");
    // Runs the command directly, because no arrival can be awaited while the network is off.
    // Confirming the message, with the network back, is what starts the visit again.
    play.use<NpcFarmVisitCmd>().run(-2);
    play.run("until MessageBoxUI/FW_MessageBox_confirm", "network on", "wait 1");
    play.go("tap MessageBoxUI/FW_MessageBox_confirm");
    EXPECT_EQ(play.host(), -3);
    EXPECT_TRUE(play.use<InputModeProxy>().is({InputModeProxy::DEFAULT}));
}

// Ids and indices differ by one for NPCs, so this checks that the map's button leads to the very
// farm that index -1 does.
TEST(WorldMap, ItsLastSiteLeadsToTheFirstNpcFarm) {
    Visitor play;
    play.use<InputModeProxy>().update(InputModeProxy::MAP_LIST_UI);
    play.go("tap MainUI/mapList#3/visit2");
    EXPECT_EQ(play.host(), KATY);
}

#ifndef NDEBUG
// Exists in builds without NDEBUG. Of 30 typed letters 22 remain, and a name of that length must
// still log in and bring the player to the farm.
TEST(TestLogin, TakesAtMost22LettersAndLoadsTheFarm) {
    Visitor play;
    play.use<InputModeProxy>().update(InputModeProxy::login);
    play.wait(1);
    EXPECT_TRUE(play.shows("ver.1.1.0"));
    play.run("tap MainUI/idWriteArea", "type " + std::string(30, 'a'));
    play.go("tap MainUI/loginButton", "wait 1");
    EXPECT_EQ(play.app.kakao().nickName.size(), 22u);
    EXPECT_TRUE(play.use<InputModeProxy>().is({InputModeProxy::DEFAULT}));
}
#endif

}
