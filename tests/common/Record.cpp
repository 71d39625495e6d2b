/*
 * Checks how JSON gets into records and out again: which odd forms each kind of member accepts,
 * and what happens to members an answer leaves out. Sheep has a member for each kind tested, and
 * its MEMBERS table decides what read and write touch.
 */
#include "common/Record.h"

#include <nlohmann/json.hpp>

using namespace common;
using nlohmann::json;

namespace {

enum class Mood { CALM, HUNGRY };
// In the order of the enum's values, as a name is found by its index: HUNGRY is 1, and so is
// "hungry".
constexpr std::string_view MOODS[] = {"calm", "hungry"};
constexpr std::span<const std::string_view> namesOf(Mood) { return MOODS; }

// Can come as an object, as a list in the order of MEMBERS, or as a bare id: [8,3] is id 8 with
// num 3, and 7 is id 7 with the default num 1.
struct Count {
    Id id;
    int num = 1;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::id>("id"), member<&R::num>("num")};
};

struct Sheep {
    Id id = -1;
    // Not 0, so that the tests can tell a return to the default from a mere zero.
    int wool = 5;
    std::int64_t born = 0;
    double weight = 0;
    bool shorn = false;
    std::string name;
    Mood mood = Mood::CALM;
    std::optional<int> bell;
    std::vector<Id> friends;
    std::vector<Count> food;
    Count home;
    JsonText extra;
    bool selected = false; // not in MEMBERS: no answer touches it

    // A template is made only where it is used, and by then the class is complete.
    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),         member<&R::wool>("wool"),   member<&R::born>("born"),
        member<&R::weight>("weight"), member<&R::shorn>("shorn"), member<&R::name>("name"),
        member<&R::mood>("mood"),     member<&R::bell>("bell"),   member<&R::friends>("friends"),
        member<&R::food>("food"),     member<&R::home>("home"),   member<&R::extra>("extra"),
    };
};

TEST(Record, ReadsEveryFormThatAnswersTake) {
    // Numbers are cut to whole ones and held at the limits of their type. "0012" stays a text, as
    // 12 would lose its zeros. An object read as a list is ordered by its keys as numbers: 1, 9,
    // 10 give 10, 20, 30, though as text "10" comes before "9".
    struct {
        const char* member;
        const char* came;
        const char* taken;
    } const cases[] = {
        {"id", R"("12")", "12"},
        {"id", R"("0012")", R"("0012")"},
        {"id", "12.0", "12"},
        {"id", "[1]", "0"},
        {"wool", R"("7")", "7"},
        {"wool", "7.9", "7"},
        {"wool", "1e300", "2147483647"},
        {"wool", "-9999999999", "-2147483648"},
        {"wool", R"("many")", "0"},
        {"born", "18446744073709551615", "9223372036854775807"},
        {"weight", R"("1.5")", "1.5"},
        {"weight", R"("nan")", "0.0"},
        {"shorn", "1", "true"},
        {"shorn", R"("false")", "false"},
        {"name", "3", R"("3")"},
        {"name", R"("empty")", R"("empty")"},
        {"mood", R"("hungry")", R"("hungry")"},
        {"mood", R"("unheard of")", R"("calm")"},
        {"bell", R"("empty")", "null"},
        {"bell", R"("3")", "3"},
        {"friends", R"("empty")", "[]"},
        {"friends", R"("3,x,5")", R"([3,"x",5])"},
        {"friends", R"({"10":30,"9":20,"1":10})", "[10,20,30]"},
        {"food", R"([7,[8,3],{"num":2,"id":"9"},null])",
         R"([{"id":7,"num":1},{"id":8,"num":3},{"id":9,"num":2}])"},
        {"home", "5", R"({"id":5,"num":1})"},
        {"extra", R"({"a":[1,null]})", R"({"a":[1,null]})"},
    };
    for (const auto& [member, came, taken] : cases) {
        Sheep sheep;
        // Filled beforehand, so that the null and the empty list expected below show that reading
        // cleared them.
        sheep.bell = 1;
        sheep.friends = {1};
        read(sheep, json{{member, json::parse(came)}});
        const json written = write(sheep);
        // A member that wasn't written counts as null here.
        EXPECT_EQ(written.value(member, json()), json::parse(taken)) << member << " " << came;
    }
}

TEST(Record, AnAnswerKeepsOrClearsWhatDidNotCome) {
    Sheep sheep;
    sheep.id = 1;
    sheep.wool = 9;
    sheep.bell = 2;
    sheep.selected = true;
    // In a plain merge a null is like a missing member: both keep the old value.
    read(sheep, json{{"name", "Momo"}, {"wool", nullptr}});
    EXPECT_EQ(sheep.wool, 9);
    EXPECT_EQ(sheep.bell, 2);

    // With Merge::ALL a missing member goes back to its declared default, so wool is 5 again and
    // the bell is gone.
    read(sheep, json{{"id", 1}, {"home", {{"num", 4}}}}, Merge::ALL);
    EXPECT_EQ(sheep.name, "");
    EXPECT_EQ(sheep.wool, 5);
    EXPECT_FALSE(sheep.bell);
    EXPECT_EQ(sheep.home.num, 4);
    EXPECT_TRUE(sheep.selected);
}

}
