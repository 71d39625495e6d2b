#include "Play.h"
#include "game/hud/CommandMenuMediator.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/model/InputModeProxy.h"
#include "game/model/ItemListProxy.h"
#include "game/ui/GameSceneMediator.h"

using namespace game;
namespace ItemType = common::ItemType;

namespace {

// The farm's screen, with its HUD.
struct Hud : ::testing::Test {
    Hud() { play.use<InputModeProxy>().update(InputModeProxy::DEFAULT); }

    // Won at something on the farm.
    void win(const common::Id& item, int num, const engine::NodePtr& from) {
        const std::string have = std::to_string(play.use<ItemListProxy>().getItemNum(item) + num);
        const std::string answer = R"({"state":"ok","updatedItems":[{"itemTypeId":)" + item.text() +
                                   R"(,"num":)" + have + R"(,"lastAddedNum":)" + std::to_string(num) + "}]}";
        play.use<DispatchResponseCmd>().run(*Answer::decode(answer), from);
    }
    int64_t shownGold() { return play.use<ItemListProxy>().getShowNum(ItemType::MONEY); }

    Play play;
    engine::Node& farm = *play.use<GameSceneMediator>().farmLayer;
    engine::Node& flying = *play.use<GameSceneMediator>().itemLayer;
};

}

TEST_F(Hud, GoldCountsCoinByCoinAsItLands) {
    const int64_t before = shownGold();
    win(ItemType::MONEY, 2 * 5000 + 2 * 1000 + 3 * 100 + 45, farm.add(engine::make<engine::Layer>()));
    EXPECT_EQ(flying.children().size(), 8);
    EXPECT_EQ(shownGold(), before);
    play.until([&] { return shownGold() > before; });
    EXPECT_EQ(shownGold(), before + 5000);
    play.until([&] { return flying.children().empty(); });
    EXPECT_EQ(shownGold(), before + 12345);
}

TEST_F(Hud, WhatComesFromNowhereCountsAtOnce) {
    const int64_t before = shownGold();
    win(ItemType::MONEY, 70, engine::make<engine::Layer>());
    EXPECT_EQ(shownGold(), before + 70);
    EXPECT_TRUE(flying.children().empty());
}

TEST_F(Hud, AHintShowsOnceAndGoesWithTheMode) {
    const auto hints = [&] {
        const std::string screen = play.driver.dump();
        int count = 0;
        for (size_t at = 0; (at = screen.find("  hint", at)) != screen.npos; ++at) ++count;
        return count;
    };
    play.driver.tap("RightTopUI/fwCoinViewer");
    play.driver.tap("RightTopUI/fwCoinViewer");
    play.driver.tap("LeftTopUI/expDescBtn");
    EXPECT_EQ(hints(), 2);
    play.use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    EXPECT_EQ(hints(), 0);
    play.driver.tap("RightTopUI/fwCoinViewer");
    play.wait(5.6);
    EXPECT_EQ(hints(), 0);
}

TEST_F(Hud, TheMenuOpensScreensAndNamesTheQuestOfALockedOne) {
    auto& menu = play.use<CommandMenuMediator>();
    int opened = 0;
    using Place = CommandMenuMediator::Place;
    menu.add(Place::SHOP, {.picture = "UI/main/button_shop__50p.png", .run = [&] { ++opened; }});
    menu.add(Place::DIARY, {.picture = "UI/main/diaryBtn.png",
                            .run = [&] { FAIL(); },
                            .lock = "diaryBtn",
                            .quest = 1000,
                            .lockedPicture = "UI/main/button_diary__50p.png"});
    play.wait(0.5);
    play.driver.tap({25, 300});
    EXPECT_EQ(opened, 1);
    play.driver.tap({25, 250});
    EXPECT_NE(play.driver.dump().find("「はじめまして、子ひつじ」を終えると"), std::string::npos);
}
