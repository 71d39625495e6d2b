/*
 * Checks that modules which need each other while being made end in a `std::logic_error` naming
 * both, and that handlers may end, begin and send again while a notice is being sent.
 */
#include "game/lib/Module.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

constexpr Notice<int> COUNTED{"counted"};
constexpr Notice<> PLAIN{"plain"};

struct Chicken;
struct Egg : Module {
    explicit Egg(Game& game);
};
struct Chicken : Module {
    explicit Chicken(Game& game)
        : Module(game) {
        use<Egg>();
    }
};
Egg::Egg(Game& game)
    : Module(game) {
    // Defined after Chicken is complete, because the two types name each other.
    use<Chicken>();
}

// A run needs no app here: nothing in these tests reaches for it.
Game& runWithoutApp() {
    static Game game(*reinterpret_cast<Lanholm::App*>(0x1000));
    return game;
}

}

TEST(Run, NamesModulesThatNeedEachOtherWhileTheyAreMade) {
    try {
        runWithoutApp().use<Chicken>();
        FAIL();
    } catch (const std::logic_error& error) {
        EXPECT_NE(std::string(error.what()).find("Chicken needs"), std::string::npos);
        EXPECT_NE(std::string(error.what()).find("Egg needs"), std::string::npos);
    }
}

TEST(Notices, HandlersMayComeAndGoWhileOneIsSent) {
    NoticeLib notices;
    std::string calls;
    NoticeLib::Observation first, second, late;
    first = notices.observe(COUNTED, [&](int n) {
        calls += "a" + std::to_string(n);
        // With n = 1 both old observations end before the nested send of 2, so neither "b" nor
        // "a2" may follow. The single "c" expected means that one of the two sends reaches `late`
        // and the other does not.
        second.end();
        first.end();
        late = notices.observe(COUNTED, [&] { calls += "c"; });
        if (n < 2) notices.send(COUNTED, n + 1);
    });
    second = notices.observe(COUNTED, [&](int) { calls += "b"; });
    notices.send(COUNTED, 1);
    EXPECT_EQ(calls, "a1c");
    notices.send(COUNTED, 5);
    EXPECT_EQ(calls, "a1cc");
    notices.send(PLAIN);
}
