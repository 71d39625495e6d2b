/*
 * Checks that a quick second tap doesn't hit whatever the first one has brought under the finger.
 * For each Place the game is played twice from the same plan, once with a single tap and once with
 * a double one, and the two outcomes are compared as text. Where the screen changes they must be
 * equal; where the target stays they must differ, because both taps count. The last test covers a
 * longer series of taps.
 */
#include "Play.h"
#include "common/records/Item.h"
#include "game/model/player/OwnerPostBoxListProxy.h"

namespace {

// A place where the screen changes under the finger: the way there, and what is tapped.
struct Place {
    // The plan is either the JSON itself or the path of a plan file. Both members are bare
    // pointers, so a string built at run time has to outlive the Place.
    const char *name, *plan;
    std::vector<const char*> way;
    const char* target;
};

// Deliberately unfinished: it ends after a comma, and whoever uses it adds the fields and the
// closing brace.
const std::string TENDER = R"({"level": 10, "questsDone": [1000, 1004], "decos": [], "pets": [],
    "items": [[6, 1000], [8, 50]], )";

// What the player sees and owns some seconds after the tap.
std::string outcome(const Place& place, bool isDouble) {
    // A new game for each call, so nothing from the first run can colour the second.
    Play play(place.plan);
    for (const char* line : place.way) play.driver.command(line);
    play.run(std::string("tap ") + place.target);
    // The single run waits where the double one taps again, so that both screens are equally old
    // when they are compared; otherwise an animation or a clock could make them differ.
    isDouble ? play.driver.tapAgain() : play.wait(0.15 + 2 * engine::Engine::FRAME);
    play.wait(3);
    std::string owned;
    // The server's amounts are part of the outcome, so a purchase made by the second tap is
    // noticed even if the screen doesn't show it.
    for (const int item : {common::ItemType::MONEY, common::ItemType::CASH})
        owned += std::to_string(play.serverItems(item)) + "\n";
    return owned + play.driver.dump();
}

}

TEST(DoubleClick, IsOneTapWhereverTheScreenChanges) {
    const std::string gardener =
        TENDER + R"("fields": [{"x": 3, "y": 3}, {"x": 5, "y": 3}, {"x": 7, "y": 3}, {"x": 3, "y": 5},
                               {"x": 5, "y": 5}, {"x": 3, "y": 7}, {"x": 5, "y": 7}, {"x": 7, "y": 5}]})";
    // In these places the first tap puts something new under the finger. When a letter is taken,
    // for example, the next one moves up with its button at the same spot, and a second tap that
    // counted would take that too.
    const Place places[] = {
        {"the next house to place",
         R"({"level": 20, "pets": [], "fields": [], "decos": [], "items": [[6, 100000]]})",
         {"link ui://shop/house", "wait 1", "tap MainUI/FW_shopListBase#0", "wait 1",
          "tap BuyPriceListUI/FW_ShopPopup_buyBtn", "wait 1"},
         "DecoStateInfoPopupUI/okButton"},
        {"the next question",
         R"({"level": 10, "pets": [], "decos": [], "fields": [{"x": 3, "y": 3, "fieldTypeId": 1}]})",
         {"menu edit", "wait 0.5", "tap object field 0", "tap FieldStateInfoPopupUI/sellButton", "wait 0.5"},
         "MessageBoxUI/FW_MessageBox_ok"},
        {"the next person who asks for friendship",
         R"({"base": "tests/plans/veteran.json", "requests": [], "others": [
             {"userId": 1, "link": "request_recv"}, {"userId": 2, "link": "request_recv"}]})",
         {"menu friend", "wait 1", "tap FriendListUI/friendList_search_btn", "until SocialFriendWindow",
          "wait 1"},
         "SocialFriendWindow/flScrollList1#-1/RejectSocialFriend_Btn"},
        {"the next letter",
         "tests/plans/veteran.json",
         {"menu mail", "wait 2"},
         "RequestWindowUI/FW_GiftList#-1/flButton1"},
        {"the next training",
         "tests/plans/veteran.json",
         {"menu battle", "wait 1", "tap MainUI/cb_training_btn1", "wait 1"},
         "CharmBattlePopupUI/ct_startTraining_btn"},
        {"the next tenant",
         R"({"level": 20, "fields": [], "decos": [{"decoTypeId": 71}, {"decoTypeId": 3}],
             "pets": [{}, {}, {"sheepartId": 1}, {"sheepartId": 1}, {"sheepartId": 1}]})",
         {"tap object deco 1", "wait 1"},
         "SheepartPopupUI/sheepart_pet_List#-1/sheepart_moveOut_Btn"},
        {"the name box after the question",
         "tests/plans/veteran.json",
         {"link ui://diary", "wait 1", "tap MainUI/FW_diary_mySheepList#-1/fw_QVN_renamePetBtn", "wait 1"},
         "MessageBoxUI/FW_MessageBox_ok"},
        {"a switch in a new window",
         "tests/plans/veteran.json",
         {"menu option", "wait 1"},
         "OptionWindowUI/btn_lowSpecMode"},
        {"a crop in the shop that opens", gardener.c_str(), {}, "object field 3"},
        {"the field behind the shop", gardener.c_str(), {"tap object field 0", "wait 1"}, "at 241 124"},
        {"words to a present",
         "tests/plans/veteran.json",
         {"visit koharu", "wait 6", "menu present", "wait 2"},
         "PresentPopupUI/presentList_btn3"},
        {"a second helping",
         R"({"pets": [{"adult": true, "passFeedComplete": 99, "wishItem": 101}], "items": [[101, 1]]})",
         {"tap object pet first", "wait 1"},
         "PetStateInfoPopupUI/fw_QVN_pet_do_btn"},
    };
    // The name only tells in a failure which place it was.
    for (const Place& place : places) EXPECT_EQ(outcome(place, true), outcome(place, false)) << place.name;
}

TEST(DoubleClick, IsTwoTapsOnWhatStays) {
    // Three fields with different crops, so that one step of the arrow and two steps end at crops
    // that can be told apart.
    const std::string fields = TENDER + R"("fields": [{"x": 3, "y": 3, "state": "growing", "cropTypeId": 104},
                               {"x": 5, "y": 3, "state": "growing", "cropTypeId": 105},
                               {"x": 3, "y": 5, "state": "growing", "cropTypeId": 106}]})";
    // The arrow, the plus and the story's text stay where they are, and whoever taps them twice
    // means two steps.
    const Place places[] = {
        {"an arrow", fields.c_str(), {"tap object field 0", "wait 0.5"}, "FieldStateInfoPopupUI/nextButton"},
        {"+",
         "tests/plans/veteran.json",
         {"link ui://shop/item", "wait 1", "tap MainUI/FW_shopListBase#12", "wait 1"},
         "ShopPopupUI/FW_ShopPopup_num_increase_btn"},
        {"a story's text",
         "tests/plans/veteran.json",
         {"link ui://diary", "wait 1", "tap MainUI/flinst345", "wait 1",
          "tap MainUI/fw_diary_eventScene_ReviewList#-1/FW_settingList_on_btn", "until BackLayerButton"},
         "BackLayerButton"},
    };
    for (const Place& place : places) EXPECT_NE(outcome(place, true), outcome(place, false)) << place.name;
}

// Who takes one letter after the other taps at one place, several times a second.
TEST(DoubleClick, IsNoThirdTap) {
    std::string letters;
    for (int i = 0; i < 6; ++i)
        letters +=
            R"({"sender": "ママ", "message": "どうぞ", "attached": {"item": [{"itemTypeId": 102, "num": 1}]}},)";
    // Drops the comma after the last letter, which JSON doesn't allow.
    letters.pop_back();
    Play play(R"({"level": 10, "letters": [)" + letters + "]}");
    play.run("menu mail", "wait 2", "tap RequestWindowUI/FW_GiftList#-1/flButton1");
    // Five taps with the first one. The second is taken for a double click and ignored, the other
    // four take a letter each: 6 - 4 = 2.
    for (int i = 0; i < 4; ++i) play.driver.tapAgain();
    play.wait(1);
    EXPECT_EQ(play.use<game::OwnerPostBoxListProxy>().count(), 2) << "all but the second tap take a letter";
}
