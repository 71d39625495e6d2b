#include "common/Log.h"
#include "journey/Player.h"

#include <ctime>
#include <iostream>
#include <mutex>

namespace {

constexpr int HOUR = 3600;
constexpr int FEWEST_DAYS = 7, MOST_DAYS = 25; // that the story may take

// The server must have granted each of these at least once, or the journey has passed a feature by.
constexpr const char* FEATURES[] = {
    // at home
    "loginReward", "touchDeco", "sellPet", "finishCraft", "finishCraftQuest", "doCombinationPet",
    // friends, visits and help
    "requestSocialFriend", "acceptSocialFriend", "getFriendData", "npcFarmVisit", "HelpBathFriendPet",
    "helpFriendCrop", "checkHelpFriendPet",
    // thieves and wolves
    "feedPet", "returnPet", "kickPet", "sendRequest", "removeMonster", "AttackMonsterInNpcFarm",
    // post
    "sendPresent", "receivePostbox", "writeMessage",
    // trade and battle
    "tradeSellPet", "charmBattleTaraining", "finishCharmBattle",
    // pastimes
    "completeVungleAd", "allInInventoryDeco", "moveToSheepart", "registerTwitter"};

// Sorts the log into the requests that were granted and the lines that nobody wants to see: a missing
// picture, sound or text, an exception. A refusal is neither, as a neighbour may have been quicker.
class Log {
public:
    Log() {
        common::setLogSink([this](std::string_view line) { read(line); });
    }
    ~Log() { common::setLogSink({}); }

    std::map<std::string, int> granted;
    std::set<std::string> complaints;

private:
    void read(std::string_view line) {
        constexpr std::string_view SERVER = "server: ", REFUSED = ".php refused: ";
        const std::scoped_lock oneThread(mutex_);
        if (line.starts_with("Network Request")) {
            ++granted[std::filesystem::path(line).stem()];
        } else if (const std::size_t at = line.find(REFUSED); at != line.npos) {
            --granted[std::string(line.substr(SERVER.size(), at - SERVER.size()))];
            refusals_.emplace(line.substr(at + REFUSED.size()));
            std::cout << line << '\n';
        } else if (!refusals_.contains(line)) {
            complaints.emplace(line);
        }
    }

    std::mutex mutex_;
    std::set<std::string, std::less<>> refusals_{"combination failed"}; // the game logs them once more
};

double untilMorning(const common::Clock& clock) {
    const std::time_t now = clock.seconds();
    const std::tm* time = std::localtime(&now);
    return (24 + 8 - time->tm_hour) * HOUR - time->tm_min * 60;
}

}

TEST(Journey, ANewPlayerWhoComesTwiceADayFinishesEveryQuest) {
    Log log;
    journey::Player player;
    player.clock.advance(untilMorning(player.clock));
    player.comeToFarm();

    int sittings = 0;
    for (; !player.questsLeft().empty(); ++sittings) {
        ASSERT_LT(sittings, 2 * MOST_DAYS)
            << "quest " << player.questsLeft()[0]->id.text() << " is out of reach";
        const double begin = player.clock.now();
        player.playSitting();
        std::cout << "day " << sittings / 2 + 1 << (sittings % 2 ? ", evening: " : ", morning: ")
                  << player.state() << std::endl;
        player.comeBackAfter(begin + 12 * HOUR - player.clock.now());
    }

    player.tryPastimes();

    EXPECT_GE(sittings, 2 * FEWEST_DAYS);
    EXPECT_EQ(log.complaints, std::set<std::string>());
    EXPECT_TRUE(player.hasSheepFromShip());
    EXPECT_EQ(log.granted["purchaseVerification_android_google"], 0) << "candy was bought";
    for (const char* request : FEATURES) EXPECT_GT(log.granted[request], 0) << request;
}
