/*
 * Holds the hand-written assets against the game's code and against each other. The Content
 * fixture runs the engine headless and gathers whatever is logged, so a layout or animation that
 * loads with a complaint fails the test even if no call reports an error. The quest, text and file
 * tests read the data or the sources as plain text and search them with regular expressions. Paths
 * are relative, so the tests need a working directory that holds both assets and src.
 */
#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Pictures.h"
#include "game/Start.h"
#include "game/lib/Game.h"
#include "game/ui/layout/Layout.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/farm/Looks.h"
#include "lanholm/pim/PimFileContent.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <fstream>
#include <regex>
#include <set>

namespace fs = std::filesystem;
using namespace game;

namespace {

// What people write by hand is held against what the game asks for. Nobody plays here.
class Content : public ::testing::Test {
protected:
    // The members are built before this body runs, so only what is logged after their construction
    // counts as a complaint.
    Content() {
        common::setLogSink([this](std::string_view line) { complaints += std::string(line) + "\n"; });
    }
    ~Content() override {
        // The sink holds this and would outlive the fixture, so it is taken out before the members
        // go.
        common::setLogSink({});
        fs::remove_all(home);
    }

    std::string complaints;
    // Has to stand before engine, which is built with it. The process id keeps test processes that
    // run side by side out of each other's folders.
    const fs::path home = fs::path(testing::TempDir()) / ("lanholm_content_" + std::to_string(getpid()));
    engine::Engine engine{{.headless = true, .assets = "assets", .home = home}};
    Lanholm::App app{{.headless = true}};
    Game game{app};
};

// Takes a single file or a folder, whose files are read as one text, so a key that stands in two
// of them counts as a duplicate too.
std::map<std::string, std::string> textsOf(const std::string& file) {
    std::map<std::string, std::string> texts;
    const fs::path path = "assets/text/" + file;
    std::stringstream in;
    if (!fs::is_directory(path))
        in << std::ifstream(path).rdbuf();
    else
        for (const auto& each : fs::directory_iterator(path)) in << std::ifstream(each.path()).rdbuf();
    for (std::string line; std::getline(in, line);) {
        // Only the first separator divides: "A = b = c" gives the key "A" and the text "b = c".
        const size_t middle = line.find(" = ");
        // line[0] is reached only when a separator was found, so the line can't be empty there.
        if (middle == line.npos || line[0] == '#') continue;
        // emplace keeps the first text and returns false for the second, which is how a repeated
        // key is noticed.
        EXPECT_TRUE(texts.emplace(line.substr(0, middle), line.substr(middle + 3)).second)
            << file << " has " << line.substr(0, middle) << " twice";
    }
    return texts;
}

// A set, because languages may order or repeat the places differently: "{2} of {1}" and "{1}: {2},
// {2}" both give {1} and {2}.
std::set<std::string> placesIn(const std::string& text) {
    static const std::regex PLACE(R"(\{\d\})");
    std::set<std::string> places;
    for (std::sregex_iterator i(text.begin(), text.end(), PLACE), end; i != end; ++i) places.insert(i->str());
    return places;
}

// Holds every match in the game's code against what is there.
void searchCode(const char* pattern, const std::function<bool(const std::smatch&)>& isThere) {
    const std::regex regex(pattern);
    int matches = 0;
    for (const auto& entry : fs::recursive_directory_iterator("src/game")) {
        if (!entry.is_regular_file()) continue;
        std::ifstream in(entry.path());
        // The whole file is one string, so a call that is broken over two lines still matches. The
        // iterators below point into it.
        const std::string code(std::istreambuf_iterator<char>(in), {});
        for (std::sregex_iterator i(code.begin(), code.end(), regex), end; i != end; ++i, ++matches)
            EXPECT_TRUE(isThere(*i)) << entry.path() << ": " << i->str();
    }
    // Without this, a pattern that no longer fits the code would pass by finding nothing.
    EXPECT_GT(matches, 0);
}

}

TEST_F(Content, EveryLayoutIsWholeInAllItsStates) {
    int states = 0;
    for (const auto& entry : fs::directory_iterator("assets/layout")) {
        // A layout is either a .layout file or a folder, and both go by their stem; other files
        // are skipped.
        if (!entry.is_directory() && entry.path().extension() != ".layout") continue;
        const std::string name = entry.path().stem();
        const auto layout = LayoutClass::get(name); // it logs mistakes, and drawing logs missing pictures
        ASSERT_TRUE(layout) << name;
        Layout shown(game, name);
        // Drawing starts from the engine's root, so the layout has to hang there for engine.draw()
        // to reach it.
        engine.root().add(shown.root());
        for (const auto& [state, components] : layout->states) {
            shown.setState(state);
            engine.draw();
            for (const auto& prop : components) {
                // Sounds are named with another ending than the files have: "a/b.mp3" is looked
                // for as assets/a/b.tune.
                EXPECT_TRUE(prop->sound.empty() ||
                            fs::exists(fs::path("assets/" + prop->sound).replace_extension("tune")))
                    << prop->line << ": no " << prop->sound;
                EXPECT_TRUE(prop->texts.empty() || prop->texts.contains("") || prop->texts.contains("ja"))
                    << name << "/" << prop->id << " has no Japanese text";
            }
            ++states;
        }
    }
    EXPECT_EQ(complaints, "");
    // A floor, so that a folder with hardly anything in it can't pass.
    EXPECT_GT(states, 20);
}

TEST_F(Content, EveryAnimationIsWhole) {
    using Lanholm::PimFileContent;
    const fs::path art = "assets/art";
    // Many parts may share a picture; the set has each one checked once.
    std::set<std::string> pictures;
    for (const auto& entry : fs::recursive_directory_iterator(art)) {
        if (entry.path().extension() != ".pim") continue;
        // Names count from the art folder: assets/art/npc/a.pim is loaded as npc/a.pim.
        const auto animation = PimFileContent::create(relative(entry.path(), art).string()); // logs mistakes
        for (const PimFileContent::Part& part : animation->parts()) {
            // A part whose picture is "-" is left out here, but its looks are still gathered.
            if (part.picture != "-") pictures.insert(part.picture);
            for (const auto& [name, picture] : part.looks) pictures.insert(picture);
        }
    }
    for (const std::string& picture : pictures)
        EXPECT_TRUE(picture.empty() || engine.pictures().exists(picture)) << picture;
    EXPECT_EQ(complaints, "");
    EXPECT_GT(pictures.size(), 100u);
}

TEST_F(Content, EveryQuestHasItsPictures) {
    for (const char* list : {"questTypeList", "craftQuestTypeList"}) {
        std::ifstream in("assets/data/" + std::string(list) + ".json");
        const std::string data(std::istreambuf_iterator<char>(in), {});
        // Group 1 is the field, 2 the name without its ending, 3 the ending. The data is searched
        // as text, so exactly one space has to follow the colon.
        const std::regex picture(R"re("(npcId|completeThumb)": "(\w+)\.(png|pim)")re");
        int pictures = 0;
        for (std::sregex_iterator i(data.begin(), data.end(), picture), end; i != end; ++i, ++pictures) {
            const std::string folder = i->str(1) == "npcId" ? "npc/" : "UI/quest/complete/";
            // The data says png where the art is an svg: "npcId": "fox.png" leads to npc/fox.svg,
            // while a pim keeps its ending.
            const std::string file = folder + i->str(2) + (i->str(3) == "png" ? ".svg" : ".pim");
            EXPECT_TRUE(fs::exists("assets/art/" + file)) << file;
        }
        // Counted for each list on its own, so one can't make up for the other.
        EXPECT_GT(pictures, 10);
    }
}

// Which picture that is, and where it stands on its tiles, is written in two files of their own.
TEST_F(Content, EveryDecorationHasItsPicture) {
    const Lanholm::Looks looks = Lanholm::Looks::shipped();
    std::ifstream in("assets/data/decoTypeList.json");
    for (const auto& type : nlohmann::json::parse(in)) {
        const common::Id id = type.at("id").get<int>();
        // Called without an argument, replace_extension takes the ending off; both lookups below
        // use the bare name.
        const std::string picture = fs::path(looks.deco(id).picture).replace_extension();
        EXPECT_TRUE(looks.knows(id)) << type;
        EXPECT_TRUE(engine.pictures().exists(picture)) << picture;
        // The zero point counts as no entry, so a decoration can't stand exactly there.
        EXPECT_NE(looks.ground(picture), engine::Point{}) << picture;
    }
}

TEST_F(Content, EveryBindingNamesWhatALayoutHas) {
    startFeatures(game);
    for (const auto& row : game.use<UiEvents>().bound()) {
        const std::string place = row.layout + "/" + row.state + "/" + row.component;
        const auto layout = LayoutClass::get(row.layout);
        ASSERT_TRUE(layout) << place;
        ASSERT_TRUE(layout->states.contains(row.state)) << place << ": no such state";
        // For these rows the layout and the state are all that is checked.
        if (row.component == "root" || row.kind == UiEventKind::STATE_EXIT) continue;
        const Prop* prop = layout->find(row.state, row.component);
        ASSERT_TRUE(prop) << place << ": no such component";
        const bool isList =
            prop->kind == Component::CT_HSCROLLLIST || prop->kind == Component::CT_VSCROLLLIST;
        const bool isTapped = prop->kind == Component::CT_BUTTON || prop->kind == Component::CT_TOUCHEDLAYER;
        const bool ofTap = row.kind == UiEventKind::TOUCH_BEGIN || row.kind == UiEventKind::TOUCH_END;
        // Reads as "if it is a tap, then the component takes taps"; the next check is built the
        // same way.
        EXPECT_TRUE(isTapped || !ofTap) << place << " can't be tapped";
        // Relies on the order of UiEventKind: FACTORY and the kinds after it are accepted on
        // scroll lists only.
        EXPECT_TRUE(isList || row.kind < UiEventKind::FACTORY) << place << " is no list";
    }
}

TEST(Texts, AreThereForWhateverTheCodeAsksFor) {
    const auto ja = textsOf("ja"), ko = textsOf("ko");
    for (const auto& [key, text] : ja) {
        const auto korean = ko.find(key);
        ASSERT_TRUE(korean != ko.end()) << key;
        // The same places in both, or an argument would show in one language and be lost in the
        // other.
        EXPECT_EQ(placesIn(text), placesIn(korean->second)) << key;
    }
    // getString("KEY"   or   tell("KEY"   or   getString("FAMILY_" + number
    searchCode(R"re((?:getString|\.tell)\(\s*"([^"]+)"\s*(\+?))re", [&](const std::smatch& asked) {
        const std::string key = asked[1];
        // The first key that isn't less than the one asked for. That is the key itself if it
        // exists, and otherwise the first that begins with it, if there is one: "DAY_" finds
        // "DAY_1".
        const auto found = ja.lower_bound(key);
        if (found == ja.end()) return false;
        // A plus sign after the literal means that the code appends the rest, so one key of the
        // family is enough.
        return asked[2].length() ? found->first.starts_with(key) : found->first == key;
    });
}

TEST(Files, AreThereForWhateverTheCodeNames) {
    // Matches only literals with a folder in them and no space or quote, such as "sheep/a.mp3".
    searchCode(R"re("(\w+/[^" ]+)\.(png|pim|mp3)")re", [](const std::smatch& named) {
        const std::string ending = named[2];
        if (ending != "mp3")
            return fs::exists("assets/art/" + named.str(1) + (ending == "png" ? ".svg" : ".pim"));
        // One of several is picked: "sheep/baby##.mp3".
        const std::string first = std::regex_replace(named.str(1), std::regex("#$"), "1");
        // A # at the end became 1 above and the others become 0 here, so "sheep/baby##" is looked
        // for as assets/sheep/baby01.tune. Only the first of a series has to exist.
        return fs::exists("assets/" + std::regex_replace(first, std::regex("#"), "0") + ".tune");
    });
}
