#include "Play.h"
#include "app/Tour.h"
#include "common/Log.h"
#include "common/TextReader.h"
#include "engine/Touch.h"
#include "game/ui/layout/UiEvents.h"

#include <fstream>
#include <set>

using engine::Driver;

namespace {

// A button is named by the first state of its binding: "MessageBoxUI/type2/FW_MessageBox_ok".
using Names = std::set<std::string>;

struct Progress {
    Names pressed;
    std::map<std::string, std::string> left; // not pressed yet, with what was in the way
};

// Buttons that nobody can press, by the reason. Whoever brings one within reach takes it out.
constexpr std::pair<const char*, const char*> OUT_OF_REACH[] = {
    {"hidden: its page has no address here", R"(
        LogoSplashUI/tevorinAgreement/flButton1
        OptionWindowUI/default/btn_ask OptionWindowUI/default/btn_help ServiceUI/maintenance/page)"},
    {"no screen leads there", R"(
        FriendListUI/friendFarmFriendList/flEmptyButton15
        MainUI/title/fwDqinst486 MainUI/shopDeco/fwQVN_TimeSaleBtn)"},
#ifndef NDEBUG // a release has none
    {"the login by number is for developers", "MainUI/login/loginButton"},
#endif
    {"lies under another one", R"(
        InventoryPopupUI/InventoryPopupSell/inven_sellBtn_On
        LowSpecOptionUI/default/exitBtnImg
        MainUI/CallSOS/flEmptyButton13
        QuestWindow/MainQuestWindow/FW_QuestWinodw_go_Dummybtn_1
        QuestWindow/MainQuestWindow/FW_QuestWinodw_go_Dummybtn_2
        QuestWindow/MainQuestWindow/FW_QuestWinodw_go_Dummybtn_3
        RequestWindowUI/GiftWindow/request_window_close_btn)"},
    {"no recipe has more than two materials", R"(
        CombinationPopup/ProductPopupMaterial/FW_combination_material_btn_3
        CombinationPopup/ProductPopupMaterial/FW_combination_material_btn_4
        CombinationPopup/ProductPopupMaterial/FW_combination_material_info_btn_3
        CombinationPopup/ProductPopupMaterial/FW_combination_material_info_btn_4)"},
    {"whatever can be set aside can be sold", "InventoryPopupUI/TempInvenPopupSell/inven_sellBtn_Off"},
    {"sheep eat from the fields of friends only", "PetStateInfoPopupUI/ownerPetInfo/passEatButton"},
    {"our server gives no bonus on candies", "MainUI/shopPet/fw_bonus_btn"},
    {"all scenes come with the game", R"(
        MessageBoxUI/type7/FW_MessageBox_Cancel
        MessageBoxUI/type7/FW_MessageBox_no
        MessageBoxUI/type7/FW_MessageBox_ok)"},
};

// Follows a chapter of the tour. Wherever that takes a picture, it presses the buttons that nobody has
// pressed yet, goes back to the farm and comes again for those that are left.
class Presser {
public:
    Presser(const std::filesystem::path& chapter, Progress& progress)
        : file_(chapter)
        , progress_(progress) {
        std::ifstream in(chapter);
        text_.assign(std::istreambuf_iterator<char>(in), {});
        common::setLogSink([this](std::string_view line) {
            // One chapter cuts the network; a spell may fail, a coupon without a number is none, and candies
            // end.
            constexpr std::string_view EXPECTED[] = {
                "Network Request",    "NetworkError",   "ServiceUnavailable",
                "combination failed", "invalid coupon", "server: skipCraft.php refused: not enough cash",
                "not enough cash"};
            if (std::ranges::none_of(EXPECTED, [&](auto start) { return line.starts_with(start); }))
                ADD_FAILURE() << trail_ << "\n" << line;
        });
    }
    ~Presser() { common::setLogSink({}); }

    void play() {
        bool done = false;
        while (!done) done = reachesTheEnd();
    }

private:
    // False when a new player has to try again, as what was pressed has changed the farm too much.
    bool reachesTheEnd() {
        Launch launch;
        launch.driver.add("hold", [&launch](const std::string& at) { // a long press
            std::istringstream in(at);
            engine::Point point;
            in >> point.x >> point.y;
            launch.engine.touches().down(point);
            launch.wait(1);
            launch.engine.touches().up(point);
        });
        trail_ = file_;
        const std::vector<common::TextLine> lines = common::linesOf(text_, file_);
        std::optional<std::size_t> farm; // where the way to the present screen begins
        bool hasPressed = false;
        for (std::size_t i = 0; i < lines.size(); ++i) {
            const std::string_view line = lines[i].text;
            if (line.starts_with("farm until")) farm.reset(); // what comes by itself comes once
            if (line == "farm") farm = i;
            try {
                if (!line.starts_with("shot")) {
                    follow(launch, line, hasPressed);
                    continue;
                }
            } catch (const Driver::Failure& failure) {
                if (!hasPressed) ADD_FAILURE() << lines[i].place() << ": " << failure.what();
                return !hasPressed;
            }
            if (!pressAll(launch)) continue;
            hasPressed = true;
            if (!comesToFarm(launch) || !farm) return false;
            i = *farm;
        }
        return true;
    }

    static void follow(Launch& launch, std::string_view line, bool hasPressed) {
        constexpr std::string_view UNTIL = "until ";
        if (hasPressed && line.starts_with(UNTIL)) { // it may never come again: don't wait a minute
            for (int i = 0; i < 100 && !launch.driver.sees(line.substr(UNTIL.size())); ++i) launch.wait(0.1);
            if (!launch.driver.sees(line.substr(UNTIL.size()))) throw Driver::Failure("didn't come again");
        } else
            launch.driver.command(line);
    }

    bool comesToFarm(Launch& launch) const {
        try {
            launch.run("network on", "server status 200", "farm");
            return !launch.engine.quitStatus();
        } catch (const Driver::Failure& failure) {
            ADD_FAILURE() << trail_ << "\n" << failure.what();
            return false;
        }
    }

    // Presses the new buttons one after the other, also on the screens to which they lead. False when there
    // was none.
    bool pressAll(Launch& launch) {
        trail_ = file_;
        while (pressOne(launch)) launch.wait(0.7);
        return trail_ != file_;
    }

    bool pressOne(Launch& launch) {
        const std::map<std::string, Names> buttons = newButtons(launch.use<game::UiEvents>());
        std::vector<std::string> places;
        collect(launch.engine.root(), "", places);
        for (const std::string& place : places) {
            const auto button = buttons.find(place);
            if (button == buttons.end()) continue;
            const std::string before = std::exchange(trail_, trail_ + " > " + place);
            try {
                launch.driver.tap(place.substr(0, place.find('/')) + place.substr(place.rfind('/')));
                for (const std::string& name : button->second) {
                    progress_.pressed.insert(name);
                    progress_.left.erase(name);
                }
                return true;
            } catch (const Driver::Failure& failure) {
                trail_ = before;
                for (const std::string& name : button->second) progress_.left[name] = failure.what();
            }
        }
        return false;
    }

    // The names of the buttons that nobody has pressed, by each place in which they stand.
    std::map<std::string, Names> newButtons(const game::UiEvents& events) {
        std::map<std::string, Names> buttons;
        std::map<std::size_t, std::string> names;
        for (const auto& [layout, state, component, kind, binding] : events.bound()) {
            if (kind != game::UiEventKind::TOUCH_END && kind != game::UiEventKind::TOUCH_BEGIN) continue;
            const std::string place = layout + "/" + state + "/" + component;
            const std::string& name = names.try_emplace(binding, place).first->second;
            if (progress_.pressed.contains(name)) continue;
            progress_.left.try_emplace(name, "it never showed");
            buttons[place].insert(name);
        }
        return buttons;
    }

    static void collect(const engine::Node& node, std::string layout, std::vector<std::string>& places) {
        if (!node.visible()) return;
        if (!node.stateName().empty()) layout = node.id() + "/" + std::string(node.stateName());
        if (!node.id().empty()) places.push_back(layout + "/" + node.id());
        for (const auto& child : node.children()) collect(*child, layout, places);
    }

    const std::string file_;
    std::string text_, trail_;
    Progress& progress_;
};

}

TEST(Buttons, DoNoHarmAndLeaveAWayBackToTheFarm) {
    std::vector<std::filesystem::path> chapters = app::chaptersOf("assets/tour.txt");
    for (const auto& more : std::filesystem::directory_iterator("tests/game/buttons"))
        chapters.push_back(more);
    Progress progress;
    for (const auto& chapter : chapters) Presser(chapter, progress).play();
    for (const auto& [reason, names] : OUT_OF_REACH) {
        std::istringstream in(names);
        for (std::string name; in >> name;)
            EXPECT_TRUE(progress.left.erase(name)) << name << " can be pressed, or is no more";
    }
    for (const auto& [name, obstacle] : progress.left)
        ADD_FAILURE() << name << " wasn't pressed: " << obstacle;
}
