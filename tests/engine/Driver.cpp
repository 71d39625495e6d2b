/*
 * Tests the driver, which plays the game by written commands. The fixture puts a window "ShopUI"
 * in state "list" with one button on a headless stage, and the tests send commands and look at the
 * taps that arrive, the words of a failure, the time that passed and the printed dump.
 */
#include "engine/Driver.h"

#include "common/Clock.h"
#include "engine/Action.h"
#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "engine/Touch.h"

#include <gtest/gtest.h>

#include <fstream>
#include <thread>

using namespace engine;

namespace {

// A window as the driver names it: id and state together make "ShopUI/list".
class Screen : public Layer {
public:
    Screen(std::string name, std::string state)
        : state_(std::move(state)) {
        setId(std::move(name));
    }
    std::string_view stateName() const override { return state_; }

private:
    std::string state_;
};

// Counts the touches that end on it and keeps the last point. The end of a drag counts as a tap
// too.
class Button : public Layer {
public:
    Button(std::string id, Rect at)
        : Layer(at.size) {
        setId(std::move(id));
        setPosition(at.origin);
    }
    bool takesTouch(Point p) const override { return box().contains(p); }
    void touchEnded(const Touch& touch) override {
        ++taps;
        last = touch.now;
    }
    int taps = 0;
    Point last;
};

// The order of the members matters: the driver is built from engine and clock, the window goes
// onto the engine's stage and the button into the window.
struct DriverTest : testing::Test {
    Engine engine{{.headless = true}};
    common::Clock clock{1000};
    Driver driver{engine, clock};
    std::shared_ptr<Screen> window = engine.root().add(make<Screen>("ShopUI", "list"));
    std::shared_ptr<Button> buy = add("buy", {{100, 100}, {80, 40}});

    std::shared_ptr<Button> add(const char* id, Rect at) { return window->add(make<Button>(id, at)); }
    // An empty text means that the command worked, so a test that expects a message fails then.
    std::string failureOf(const std::string& line) {
        try {
            driver.command(line);
        } catch (const Driver::Failure& failure) {
            return failure.what();
        }
        return "";
    }
};

}

TEST_F(DriverTest, TapsWhatCanBeTapped) {
    buy->add(make<Node>(Node::Placing::CORNER, Size{10, 10}))->setId("icon");
    // The button's middle is 140, 120 and lies under this one, so the driver has to find another
    // spot that is still free.
    const auto half = add("half", {{140, 90}, {60, 60}}); // covers the middle of the button
    driver.command("tap ShopUI/buy");
    // The icon takes no touch itself, so the tap reaches the button it sits on. Extra spaces don't
    // matter.
    driver.command("  tap   ShopUI/icon  ");
    driver.command("tap at 110 110");
    EXPECT_EQ(buy->taps, 3);
    EXPECT_EQ(half->taps, 0);
    // Comes after the counts are checked, since its end would add a tap to half.
    driver.command("drag 150 100 to 190 140");
    EXPECT_EQ(half->last, (Point{190, 140}));
}

TEST_F(DriverTest, SaysWhatIsInTheWay) {
    // Covers the whole button, so no spot is left to tap. Without an id it can be named only by
    // its place and size.
    const auto cover = add("", {{90, 90}, {200, 100}});
    EXPECT_EQ(failureOf("tap ShopUI/buy"),
              "it is covered by something nameless at 90 90 200x100 in ShopUI/list");
    cover->setId("board");
    EXPECT_EQ(failureOf("tap ShopUI/buy"), "it is covered by ShopUI/board");
    // Each obstacle is cleared before the next is set up, so that every message has a single
    // cause.
    cover->setVisible(false);
    window->setVisible(false);
    EXPECT_EQ(failureOf("tap ShopUI/buy"), "it is hidden with ShopUI/list");
    window->setVisible(true);
    buy->setPosition({600, 0});
    EXPECT_EQ(failureOf("tap ShopUI/buy"), "it is out of sight");
    EXPECT_EQ(failureOf("tap ShopUI/bye"), "ShopUI has no such component or state, but buy board");
    EXPECT_EQ(failureOf("tap MainUI/buy"), "on screen: ShopUI/list");
    EXPECT_EQ(failureOf("until MainUI"), "didn't come within a minute; on screen: ShopUI/list");
    EXPECT_EQ(failureOf("type x"), "no text field has the keyboard: tap one first");
    EXPECT_EQ(failureOf("drag 1 2 3 4"), "is written \"drag X Y to X Y\"");
    EXPECT_EQ(failureOf("jump"),
              "unknown command; there are: clock double tap drag dump quit shot tap tap at type until wait");
    // A command that fails must not have tapped anything on its way.
    EXPECT_EQ(buy->taps, 0);
}

TEST_F(DriverTest, WaitsInGameTime) {
    std::thread worker([this, token = engine.busy()]() mutable {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        // Posted before the token is given up: the other way round, time could run on before the
        // new screen is waiting.
        engine.post([this] { engine.root().add(make<Screen>("MainUI", "farm")); });
        token.reset();
    });
    driver.command("until MainUI/farm");
    worker.join();
    EXPECT_LT(engine.time(), 0.1) << "time stands still while a request is under way";

    // Hides the window at 100 seconds. After 99 it is still seen, after 100.1 no longer.
    window->run(action::sequence({action::delay(100), action::hide()}));
    const double before = clock.now();
    driver.command("wait 99");
    EXPECT_TRUE(driver.sees("ShopUI/buy"));
    driver.command("wait 1.1");
    EXPECT_FALSE(driver.sees("ShopUI/buy"));
    driver.command("clock +3600");
    // The waits move the clock as well: 99 + 1.1 + 3600 is 3700.1.
    EXPECT_NEAR(clock.now() - before, 3700, 1);
}

TEST_F(DriverTest, ReadsAndWritesTexts) {
    const auto name = window->add(make<EditBox>(Size{100, 30}, 10.f));
    name->setId("name");
    name->setPosition({240, 160});
    // Typing needs a field that has the keyboard, and the tap gives it.
    driver.command("tap ShopUI/name");
    // All behind the first space is the text, so the two spaces in the middle stay.
    driver.command("type メリー and  friends");
    EXPECT_EQ(name->text(), "メリー and  friends");
    // The dump gives the lower corner, but a field is placed by its middle: 240 - 50 = 190 and 160
    // - 15 = 145.
    EXPECT_EQ(driver.dump(), "ShopUI/list\n"
                             "  buy  100 100 80x40\n"
                             "  name  190 145 100x30  \"メリー and  friends\"\n");
}

TEST_F(DriverTest, EndsWithTheStatusOfItsScript) {
    // The process number keeps tests that run at the same time from sharing a script.
    const std::string file = testing::TempDir() + "driver-" + std::to_string(getpid());
    const auto status = [&](const char* script) {
        // The stream lives only for this statement, so the script is closed and complete before
        // the driver reads it.
        std::ofstream(file) << script;
        testing::internal::CaptureStderr();
        return driver.follow(file);
    };
    int calls = 0;
    // An added command goes before a shorter built-in one: "tap object pet first" doesn't end up
    // as a tap, and the handler gets just "pet first".
    driver.add("tap object", [&](const std::string& rest) { calls += rest == "pet first"; });
    // Comments and blank lines count, so the failure is on the fourth. It ends the script with
    // status 1, and quit isn't reached.
    EXPECT_EQ(status("# a comment\n\ntap object pet first\ntap ShopUI/sell\nquit\n"), 1);
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              file + ":4: tap ShopUI/sell: ShopUI has no such component or state, but buy\n");
    // Quit ends the script with 0, so the bad command after it is never tried.
    EXPECT_EQ(status("tap object pet first\nquit\ntap nothing\n"), 0);
    // Ends the capture that status began; the text itself isn't needed.
    testing::internal::GetCapturedStderr();
    EXPECT_EQ(calls, 2);
    std::remove(file.c_str());
}
