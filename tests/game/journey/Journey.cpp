#include "common/Log.h"
#include "journey/Player.h"

#include <ctime>
#include <iostream>
#include <mutex>

namespace {

constexpr int HOUR = 3600;
constexpr int FIRST_VISITS = 24, MOST_VISITS = 90; // the story and the collection take about 60
constexpr int MOST_VISITS_A_QUEST = 36; // half of the last spells fail, and each takes days to prepare
constexpr int MOST_IDLE_VISITS = 3;     // visits that end without an open quest, before the last is done
// Visits in a row that bring no new quest, before the last has come. Two are usual; the rest is for bad luck.
constexpr int MOST_QUIET_VISITS = 5;
constexpr int MOST_MET_QUESTS = 4; // whoever is lucky has the breed that a quest asks for already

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
            const std::string_view error = line.substr(at + REFUSED.size());
            refusals_.emplace(error.substr(0, error.find(" (")));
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

class Journey : public testing::TestWithParam<int> {}; // visits a day

// Only the first days, unless the environment asks for the WHOLE_JOURNEY.
TEST_P(Journey, ANewPlayerAlwaysHasAQuestThatCanBeDone) {
    const bool isWhole = std::getenv("WHOLE_JOURNEY");
    if (!isWhole && GetParam() == 1) GTEST_SKIP() << "they are days behind; only a WHOLE_JOURNEY shows more";
    Log log;
    const int visitsADay = GetParam();
    journey::Player player(visitsADay);
    player.clock.advance(untilMorning(player.clock));
    player.comeToFarm();

    int sittings = 0, idleVisits = 0, quietVisits = 0;
    std::map<common::Id, int> begun; // the sitting in which each quest was first open
    const auto hasAll = [&] { return player.questsLeft().empty() && player.breedsMissing() == 0; };
    for (; sittings < (isWhole ? MOST_VISITS : FIRST_VISITS) && !hasAll(); ++sittings) {
        const double begin = player.clock.now();
        player.playSitting();
        std::cout << "day " << sittings / visitsADay + 1
                  << (sittings % visitsADay ? ", evening: " : ", morning: ") << player.state() << std::endl;
        const auto open = player.openQuests();
        idleVisits += open.empty() && !player.questsLeft().empty();
        const bool haveAllCome = open.size() == player.questsLeft().size();
        quietVisits = player.newQuests().empty() && !haveAllCome ? quietVisits + 1 : 0;
        EXPECT_LE(quietVisits, MOST_QUIET_VISITS);
        for (const common::QuestType* quest : open)
            ASSERT_LT(sittings - begun.try_emplace(quest->id, sittings).first->second, MOST_VISITS_A_QUEST)
                << "quest " << quest->id.text() << " is out of reach";
        player.comeBackAfter(begin + 24 * HOUR / visitsADay - player.clock.now());
    }
    EXPECT_GE(sittings, FIRST_VISITS) << "the story is too short";
    EXPECT_LE(idleVisits, MOST_IDLE_VISITS);
    EXPECT_TRUE(!isWhole || hasAll()) << "the story or the collection can't be completed";
    const std::string met = player.questsMetOnArrival();
    EXPECT_LE(std::ranges::count(met, ' '), MOST_MET_QUESTS) << met;

    player.tryPastimes();

    EXPECT_EQ(log.complaints, std::set<std::string>());
    EXPECT_TRUE(player.hasSheepFromShip());
    EXPECT_EQ(log.granted["purchaseVerification_android_google"], 0) << "candy was bought";
    for (const char* request : FEATURES) EXPECT_GT(log.granted[request], 0) << request;
}

INSTANTIATE_TEST_SUITE_P(, Journey, testing::Values(2, 1), [](const auto& visitsADay) {
    return visitsADay.param == 1 ? "OnceADay" : "TwiceADay";
});
