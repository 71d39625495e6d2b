/*
 * Checks the models against a player fresh from the server, whose level, money and farm decide the
 * expected values. Every test builds its own Play and takes the proxies it needs with use. Where
 * the server has to answer first, a command goes out and the test waits until the change has
 * arrived.
 */
#include "Play.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "game/features/options/AccountCommands.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/LockConditions.h"
#include "game/model/player/OwnerInfoProxy.h"

using namespace game;

TEST(Model, ANewPlayerHasWhatTheServerGave) {
    Play play;
    EXPECT_EQ(play.use<OwnerInfoProxy>()->userId, play.account.userId);
    EXPECT_EQ(play.use<OwnerInfoProxy>()->name, "Guest");
    EXPECT_TRUE(play.use<CurrentFarmInfoProxy>().isMyFarm());
    EXPECT_EQ(play.use<CurrentFarmInfoProxy>()->farmSize, 10);
    EXPECT_EQ(play.use<ItemListProxy>().getItemNum(common::ItemType::MONEY), 1000);
}

TEST(Model, TextsSayHowLongItTakesAndWhatIsMissing) {
    Play play;
    // Two neighbouring units are shown, minutes and seconds at the least. 90061 seconds are 1 day,
    // 1 hour, 1 minute and 1 second, of which the last two are dropped. A negative time counts as
    // zero, and 123 days aren't cut to two digits.
    const std::pair<int, const char*> times[] = {{-5, "00分00秒"},
                                                 {59, "00分59秒"},
                                                 {3600, "01時間00分"},
                                                 {90061, "01日01時間"},
                                                 {123 * 86400, "123日00時間"}};
    for (const auto& [seconds, text] : times)
        EXPECT_EQ(play.use<LocalizeManager>().getTimeFormatBySec(seconds), text);

    const auto& data = play.use<EnvironmentData>();
    const std::string breeds = data.petTypeList.find(1)->name + ',' + data.petTypeList.find(2)->name;
    // The lines come in a fixed order, whatever the order in the JSON: level, cash text, pets,
    // action. Breed 1 is asked for twice, as 1 and as [1, 2], but named once.
    const std::pair<const char*, std::string> locks[] = {
        {R"({"minLevel": 1, "petHave": [], "itemHave": [[6, 1000]], "decoPlaced": [1]})", ""},
        {R"({"minLevel": 5, "questDone": [2]})",
         "レベル5から\n「" + data.questTypeList.find(2)->title + "」を終える"},
        {R"({"petHave": [1, [1, 2], 2], "cashField": "いっぱい", "minLevel": 5, "action": [[12, 3]]})",
         "レベル5から\nいっぱい\n「" + breeds + "」を飼う\n牧場のしごとを、もうすこし"},
    };
    for (const auto& [lock, text] : locks)
        EXPECT_EQ(play.use<LockConditions>().lockText(common::fromText<common::LockBy>(lock)), text) << lock;
}

TEST(Model, PlacedDecorationsOpenLocksOnlyAtHome) {
    Play play;
    const auto lock = common::fromText<common::LockBy>(R"({"decoPlaced": [1]})");
    EXPECT_FALSE(play.use<LockConditions>().isLock(lock));
    common::FarmRecord elsewhere;
    elsewhere.userId = -1;
    play.use<CurrentFarmInfoProxy>().update(elsewhere);
    EXPECT_TRUE(play.use<LockConditions>().isLock(lock));
}

TEST(Model, AWelcomeReachesTheFarmOnScreen) {
    Play play;
    play.outside.runAsyncCmd(UpdateOwnerStateCmd("もふもふ&100%"));
    // Waits for the beginning alone, so that a text cut at & or garbled at % fails in the
    // comparison below instead of never arriving.
    play.until([&] { return play.use<OwnerInfoProxy>()->state.starts_with("もふもふ"); });
    EXPECT_EQ(play.use<CurrentUserInfoProxy>()->state, "もふもふ&100%");
}
