/*
 * Opens the postbox as a player would and checks what happens to letters and their gifts. Reader
 * starts with the window open and takes the newest letter by its button. Some tests replace the
 * letter list directly, to stand for mail that arrives meanwhile or to show a single letter in
 * many forms. Where a gift or a refusal matters, the server is asked as well, so that the game's
 * own count is not the only witness.
 */
#include "Correspondent.h"
#include "game/features/post/PostCommands.h"
#include "game/features/post/RequestWindowMediator.h"
#include "game/hud/MainUI.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/InventoryListProxy.h"
#include "lanholm/widgets/UIFlowScrollList.h"

using namespace game;

namespace {

constexpr int WHEAT = 102;

// A player in front of their open postbox.
struct Reader : Correspondent {
    explicit Reader(const std::string& plan)
        : Correspondent(plan) {
        run("menu mail", "wait 0.5");
    }
    // The newest letter is the last in the list though it is shown on top, hence the -1.
    void takeNewest() { run("tap RequestWindowUI/FW_GiftList#-1/flButton1", "wait 1"); }
    int letters() { return use<OwnerPostBoxListProxy>().count(); }
};

TEST(Postbox, TheNewestLetterIsOnTopAndGivesItsGiftOnce) {
    Reader play(R"({"letters": [{"attached": {"deco": [{"decoTypeId": 31, "num": 2}]}},
                                {"sender": "Ann", "attached": {"item": [{"itemTypeId": 102, "num": 4}]}}]})");
    // Noted before the letter is taken, as it leaves the list then. Asking the server for it a
    // second time must be refused and leave the wheat at 4, not 8.
    const Id newest = play.use<OwnerPostBoxListProxy>().getList().back().postboxId;
    EXPECT_EQ(play.mode(), InputModeProxy::HIDE_UI);
    play.takeNewest();
    EXPECT_EQ(play.items(WHEAT), 4);
    EXPECT_FALSE(play.shows("[Ann]"));
    EXPECT_FALSE(play.ask(receivePostboxCmd(newest)).ok());
    EXPECT_EQ(play.serverItems(WHEAT), 4);

    play.confirm();
    play.takeNewest();
    EXPECT_EQ(play.use<InventoryListProxy>().getAvailableInventoryItemNum(common::InvenType::DECO, 31), 2);
    EXPECT_TRUE(play.driver.sees("RequestWindowUI/request_window_empty"));
    play.run("tap RequestWindowUI/request_window_close_btn_2");
    EXPECT_EQ(play.mode(), InputModeProxy::DEFAULT);
}

TEST(Postbox, WhoeverErasesOldLettersAtOnePlaceKeepsTheNewOnes) {
    Reader play(R"({"letters": [{"sender": "1"}, {"sender": "2"}, {"sender": "3"}, {"sender": "4"},
                                {"sender": "5"}, {"sender": "6"}, {"sender": "7"}, {"sender": "8"}]})");
    // Drags down to the oldest letters, where the spot tapped below erases the one that lies
    // there.
    play.run("drag 200 60 to 200 230", "drag 200 60 to 200 230", "drag 200 60 to 200 230", "wait 1");
    play.run("tap at 367 73", "wait 1");
    auto letters = play.use<OwnerPostBoxListProxy>().getList();
    letters.push_back({.postboxId = 99}); // one comes meanwhile
    play.use<OwnerPostBoxListProxy>().update(letters);
    for (int i = 0; i < 2; ++i) play.run("tap at 367 73", "wait 1");
    // Eight letters, less one, plus the new one, less two, make 6. With "4" in front, it was 1, 2
    // and 3 that went, so the arrival has not moved another letter under the finger.
    ASSERT_EQ(play.letters(), 6);
    EXPECT_EQ(play.use<OwnerPostBoxListProxy>().getList().front().sender, "4");
}

TEST(Postbox, TheMenuCountsALetterThatComesWhileThePlayerIsOnTheFarm) {
    Correspondent play(R"({"letters": []})");
    const auto badge = [&] {
        const int mail = play.use<MainUIMediator>().slotOf("mail").value();
        const auto menu = play.use<MainUI>().getComponent<Lanholm::UIFlowScrollList>("cmdlist");
        // The slot is fetched after the menu has scrolled to it and had a moment to settle. A
        // hidden badge counts as empty text, whatever number it still holds.
        menu->setScrollIndex(mail);
        play.wait(0.1);
        const engine::Node& num = *menu->getSlot(mail)->findChild("num");
        return num.visible() ? num.findChild("numtext")->text() : "";
    };
    EXPECT_EQ(badge(), "");
    play.use<OwnerPostBoxListProxy>().update({{.postboxId = 1}, {.postboxId = 2}});
    EXPECT_EQ(badge(), "2");
}

TEST(Postbox, ALetterThatWasTakenDoesNotComeBackWithAnOlderAnswer) {
    Reader play(R"({"letters": [{"attached": {"item": [{"itemTypeId": 102, "num": 1}]}},
                                {"attached": {"item": [{"itemTypeId": 102, "num": 4}]}}]})");
    // The list is asked for before the letter is taken, and the wait of 5 seconds outlasts the 4
    // given here. The late list still holds the taken letter, which must not return.
    play.outside.runAsyncCmd(GetPostboxListCmd(), {.seconds = 4});
    play.takeNewest();
    EXPECT_EQ(play.letters(), 1);
    play.wait(5);
    EXPECT_EQ(play.letters(), 1);
}

// One cell shows them all in turn, and must keep nothing of the letter before.
TEST(Postbox, TheFirstKindOfAnAttachmentDecides) {
    // A null count means that none may be shown. In the first row the first item gives the 4, and
    // neither the second item nor the coupon counts. A pet shows 1 even if its number says 3.
    // Empty or false members leave a letter that can just be deleted, while text that is cut off
    // or is no object leaves one to read.
    const struct {
        const char *attached, *count, *button;
    } cases[] = {
        {R"({"item": [{"itemTypeId": 102, "num": 4}, {"itemTypeId": 6, "num": 9}], "cp": 1})", "X 4",
         "POSTBOX_TAKE_TXT"},
        {R"({"item": [], "cp": 0})", nullptr, "DELETE_TXT"},
        {R"({"pet": [{"petTypeId": 1, "num": 3}], "notice": 1})", "X 1", "POSTBOX_TAKE_TXT"},
        {R"({"item": [{"itemTy)", nullptr, "POSTBOX_READ_TXT"},
        {R"({"notice": false})", nullptr, "DELETE_TXT"},
        {"[[102]]", nullptr, "POSTBOX_READ_TXT"},
    };
    Reader play("{}");
    for (const auto& [attached, count, button] : cases) {
        SCOPED_TRACE(attached);
        // The letter keeps the id 1 in all rows, so only its contents change.
        play.use<OwnerPostBoxListProxy>().update({{1, "Ann", "Hello", attached}});
        play.wait(0.2);
        EXPECT_EQ(play.shows(count ? count : "\"X "), count != nullptr);
        EXPECT_TRUE(play.shows(play.use<LocalizeManager>().getString(button)));
        // An attachment that can't be read must not bring up an error.
        EXPECT_FALSE(play.use<MessageBox>().isVisible());
    }
}

TEST(Postbox, ACouponGoesOnlyAfterAYes) {
    Reader play(R"({"letters": [{"attached": {"cp": 1}}]})");
    play.takeNewest();
    play.run("tap MessageBoxUI/FW_MessageBox_no", "wait 1");
    // The No must leave the letter in place, so that it can be taken again.
    EXPECT_EQ(play.letters(), 1);
    play.takeNewest();
    play.answerYes();
    play.wait(1);
    EXPECT_EQ(play.letters(), 0);
}

TEST(Postbox, ASheepGetsItsNameAndTheNextFindsTheStockFull) {
    Reader play(R"({"user": {"petInvenNum": 1},
                    "letters": [{"attached": {"item": [{"itemTypeId": 102}], "pet": [{"petTypeId": 2}]}},
                                {"attached": {"pet": [{"petTypeId": 3}]}}]})");
    play.takeNewest();
    EXPECT_FALSE(play.use<RequestWindowMediator>().isOpen());
    EXPECT_TRUE(play.driver.sees("ShopPopupUI/freeRenameWindow"));
    // There is room for one sheep, and the newest letter's, of type 3, takes it. The postbox gives
    // way to the window for its name.
    EXPECT_EQ(play.use<OwnerStockPetListProxy>().getList().front().petTypeId, 3);

    play.run("tap ShopPopupUI/FW_ShopPopup_clostBtn", "menu mail", "wait 0.5");
    play.takeNewest();
    EXPECT_TRUE(play.says("PETINVENTORY_FULL_TXT"));
    // The refused letter is still in the list. The server is asked for it too and must refuse for
    // the same reason, so the limit does not rest on the game alone.
    const Id left = play.use<OwnerPostBoxListProxy>().getList().at(0).postboxId;
    EXPECT_EQ(play.ask(receivePostboxCmd(left)).error(), "no inventory capacity");
}

TEST(Postbox, TheRefreshButtonCoolsDownOnlyWhileTheWindowIsOpen) {
    Reader play("{}");
    const auto fetches = [&] { // a fetch replaces the made-up letter by the server's none
        play.use<OwnerPostBoxListProxy>().update({{1, "Ann", "Hello"}});
        play.run("tap RequestWindowUI/refresh_btn", "wait 0.2");
        return play.letters() == 0;
    };
    EXPECT_TRUE(fetches());
    play.wait(3);
    EXPECT_FALSE(fetches());
    // The 20 seconds with the window closed must not count. The button was locked after 3 seconds
    // of open window, is still locked on the return, and works after 3 more.
    play.run("tap RequestWindowUI/request_window_close_btn_2", "wait 20", "menu mail");
    EXPECT_FALSE(fetches());
    play.wait(3);
    EXPECT_TRUE(fetches());
}

}
