/*
 * Runs the game through a scripted Play session to check its reminders and the option window. The
 * first test hands made-up entries straight to the reminder filter; the second sends the app to
 * the background and back, reading the id file after each step. The other tests share a fixture
 * that opens the window, types and closes it, after which a box may ask for a YES and the outcome
 * shows in the owner's info.
 */
#include "Play.h"
#include "engine/Files.h"
#include "game/features/options/AccountCommands.h"
#include "game/features/options/LocalPushNotificationProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/model/screen/OptionProxy.h"
#include "game/ui/MessageBox.h"

using namespace game;

TEST(Option, OfManyRemindersTheFirstOfEachKindInAWhileIsKept) {
    using Reminders = std::vector<std::pair<int, std::string>>;
    constexpr int HOUR = 3600;
    // Results are compared in order too. The first case goes in as 1700, 1900, 100 and must come
    // out as 100, 1900: 1700 is just 1600 seconds after 100 and falls away, while 1900 is exactly
    // 1800 after it and stays.
    const struct {
        int seconds;
        Reminders all, kept;
    } cases[] = {
        {1800, {{1700, "a"}, {1900, "a"}, {100, "a"}}, {{100, "a"}, {1900, "a"}}},
        {5 * HOUR, {{4 * HOUR, "a"}, {1 * HOUR, "a"}, {2 * HOUR, "b"}}, {{1 * HOUR, "a"}, {2 * HOUR, "b"}}},
        {1800, {{0, "a"}, {60, "a"}}, {{0, "a"}}},    // it is ready already: the others can wait
        {1800, {{-60, "a"}, {60, "a"}}, {{60, "a"}}}, // long past
        {1800, {}, {}},
    };
    for (const auto& [seconds, all, kept] : cases) {
        std::vector<LocalPushEntry> entries;
        for (const auto& [due, type] : all) entries.push_back({due, "", type});
        Reminders left;
        for (const auto& [due, message, type] :
             LocalPushNotificationProxy::getFilteredLocalNotificationItem(entries, seconds))
            left.emplace_back(due, type);
        EXPECT_EQ(left, kept);
    }
}

TEST(Option, RemindersAreScheduledWhileThePlayerIsAwayAndNeverShareAnId) {
    Play play(R"({"pets": [{}]})"); // a lamb that isn't hungry yet
    const auto lastId = [&] { return play.engine.files().read("maxNotiId.dat"); };
    play.app.enterBackground();
    EXPECT_EQ(lastId(), std::nullopt) << "nobody wanted any";
    play.app.enterForeground();
    play.use<OptionProxy>().toggleOption(&Options::babyNotificationEnable);
    play.app.enterBackground();
    EXPECT_EQ(lastId(), "{\n \"id\" : 1\n}");
    play.app.enterForeground();
    EXPECT_EQ(lastId(), "{\n \"id\" : 0\n}");
    // The file says 0 by now, yet the next id is 2 and not 1, so the numbering must not start
    // again from the file.
    play.app.enterBackground();
    EXPECT_EQ(lastId(), "{\n \"id\" : 2\n}");
}

namespace {

// The player opens the window, writes something and closes it.
struct OptionWindow : ::testing::Test {
    // An empty text leaves the field untouched, so the window is closed without a change.
    void write(const char* holder, const std::string& text) {
        play.use<InputModeProxy>().update(InputModeProxy::OPTION_WINDOW);
        play.wait(1);
        if (!text.empty()) {
            play.driver.tap(std::string("OptionWindowUI/") + holder);
            play.driver.type(text);
        }
        play.driver.tap("OptionWindowUI/btn_exit");
    }
    bool isOpen() { return play.driver.sees("OptionWindowUI"); }

    // Must stay the first member: the two references below are taken from it while the fixture is
    // being built.
    Play play;
    const OwnerInfoProxy& player = play.use<OwnerInfoProxy>();
    MessageBox& box = play.use<MessageBox>();
};

}

TEST_F(OptionWindow, AsksWhenTheWelcomeIsNotTheSavedOne) {
    write("flLabel1", "");
    EXPECT_FALSE(isOpen());

    write("flLabel1", "もふもふ");
    box.answer(MessageBox::Choice::YES);
    // What is typed is added to the welcome that the field already holds.
    play.until([&] { return player->state == "ようこそ、わたしの牧場へ！もふもふ"; });
    box.hide();
    play.ask(UpdateOwnerStateCmd(""));
    play.login(); // a farm without a welcome has the first one again, which the window shows
    write("flLabel1", "");
    EXPECT_FALSE(box.isVisible());
    EXPECT_FALSE(isOpen());
}

// With bad reception, nothing opens that they would then lie behind.
TEST_F(OptionWindow, TheScreenIsBusyUntilTheOptionsOpen) {
    play.run("network late 3", "menu option");
    EXPECT_THROW(play.run("menu quest"), engine::Driver::Failure);
    EXPECT_FALSE(isOpen());
    play.until([&] { return isOpen(); });
}

TEST_F(OptionWindow, TheServerDecidesOnTheAddress) {
    write("flfarmurllabel", "Momo1");
    box.answer(MessageBox::Choice::YES);
    play.until([&] { return player->externalId == "momo1"; });
    write("flfarmurllabel", "ひつじ");
    box.answer(MessageBox::Choice::YES);
    // The id is compared after a message has come, because right after the YES it would still be
    // the old one, whatever the server decides.
    play.until([&] { return box.isVisible(); });
    EXPECT_EQ(player->externalId, "momo1");
}
