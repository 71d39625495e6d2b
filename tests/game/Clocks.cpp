/*
 * Taps the buttons of an open popup shortly before and after a crop's stage runs out, and demands
 * that the server refuses nothing that was still on offer. Each case is a farm with such a crop
 * and the taps that use it; each runs five times, in a new game, from 3 s before the end to 1 s
 * after it. Refusals are gathered by a module of the test, which has to be in use before the taps.
 */
#include "Play.h"
#include "common/rules/Farms.h"
#include "game/lib/ServerConnection.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FieldLists.h"
#include "lanholm/farm/FarmFacade.h"

using namespace game;

namespace {

// Hears refusals only from its first use on and strings them together, so an empty text means that
// there were none.
struct RefusalLog : Module {
    explicit RefusalLog(Game& game)
        : Module(game) {
        observe(ServerConnection::REFUSED, [this](const std::string& error) { errors += error + " "; });
    }
    std::string errors;
};

}

// Game and server never see a time end at the same moment. Whatever a screen still offers is granted.
TEST(Clocks, WhatIsOfferedIsGranted) {
    const std::string field = "FieldStateInfoPopupUI/fw_QVN_slot_", yes = "MessageBoxUI/FW_MessageBox_ok";
    // Without braces, as it serves both as a farm of its own and as part of a friend's. The crop
    // starts with 7180 of its stage already spent.
    const std::string withers = R"("level": 12, "fields": [{"state": "beared", "cropTypeId": 101,
                                                            "passUpdatedAt": 7180}])";
    const std::string ripens = R"({"base": "tests/plans/veteran.json", "decos": [],
                                   "fields": [{"state": "growing", "cropTypeId": 101}]})";
    const std::string hungry = R"("pets": [{"adult": true, "passFeedComplete": 9}, {"adult": true}])";
    const struct {
        const char* name;
        std::string plan;
        // Host 0 stands for the player's own farm.
        int host, fieldId; // whose stage ends
        std::vector<std::string> taps;
    } CASES[] = {
        {"the harvest of what will wither", "{" + withers + "}", 0, 0, {field + "right_btn"}},
        {"candy for what ripens by itself", ripens, 0, 0, {field + "right_btn", yes}},
        {"the end of a crop that ripens", ripens, 0, 0, {field + "left_btn", yes}},
        {"a friend's crop",
         "{" + hungry + R"(, "others": [{"link": "accept", )" + withers + "}]}",
         501,
         0,
         {"FriendFarmPopupUI/fwDqShopinst371", "FriendFarmPopupUI/fwDqinst406"}},
        {"a thief at its last bite",
         "tests/plans/thieves.json",
         0,
         1,
         {"PetStateInfoPopupUI/fw_QVN_friend_pet_btn"}},
    };
    for (const auto& [name, plan, host, fieldId, taps] : CASES) {
        int granted = 0;
        for (const int late : {-3, -2, -1, 0, 1}) {
            Play play(plan);
            // The friend's fields must be loaded before the field list is read below, since that
            // list follows the farm on show.
            if (host != 0) {
                play.use<LoadFriendDataCmd>().run(host);
                play.until([&] { return !play.use<LoadFriendDataCmd>().running(); });
                play.wait(2);
            }
            const auto& refusals = play.use<RefusalLog>();
            const auto& fields = play.use<CurrentFieldListProxy>();
            // Brings the field into view, so that the tap can hit it.
            play.app.farm().setCameraFocusOnObject(play.app.farm().getSlot(fieldId));
            // The popup opens before the end and stays open while time runs, which is the moment
            // when game and server may disagree.
            play.run("tap object field " + std::to_string(fieldId));
            const int end = common::stateDuration(*fields.find(fieldId), play.use<EnvironmentData>()).value();
            // If a stage lasts 7200, say, then -3 taps once 7197 have passed and 1 once 7201 have.
            play.until([&] { return fields.find(fieldId)->passUpdatedAt >= end + late; });
            // Falls to false at the first button that isn't there and stays so, which leaves out
            // the taps after it.
            bool isOffered = true;
            for (const std::string& tap : taps)
                if ((isOffered &= play.driver.sees(tap))) play.run("tap " + tap);
            // Gives the server's answer time to arrive; a refusal would otherwise be missed.
            play.wait(2);
            EXPECT_EQ(refusals.errors, "") << name << ", " << late << " s after its end";
            granted += isOffered;
        }
        // An offer may be withdrawn near the end, but not in all five runs, or the case would have
        // tested nothing.
        EXPECT_GT(granted, 0) << name;
    }
}
