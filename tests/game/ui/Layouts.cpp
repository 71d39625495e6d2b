/*
 * Feeds small layout texts to the parser and compares the components, properties or errors that
 * come out, then opens a real window to see how it behaves. The parser tests put SHARED in front
 * of their own text, so that its style and its group can be used there. The window tests need a
 * Play, and follow state changes, sounds and log lines through listeners that are in place before
 * the window is made.
 */
#include "Play.h"
#include "common/Log.h"
#include "common/Token.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/Layout.h"
#include "game/ui/layout/UiEvents.h"

using namespace game;

namespace {

// The group's own board bears the group's name, so a use gives it the plain name of that use and
// gives the others a prefix: "use window w" makes w, w.cover, w.ribbon, w.title and w.close. The
// small style is there to be overridden by single properties.
const LayoutClass::File SHARED{"shared", R"(
style small   size 10 10   sound tick
group window
touch cover
board window   size 100 100
board ribbon on window
label title on ribbon
button close on window   style small
end
)"};

// "state: id<parent id ..." for each state that holds something.
std::string outline(const LayoutClass& layout) {
    std::string text;
    // The states come in the order of their names and not in that of the text: a case below names
    // rootState first and still finds it last. Within a state the order is that of the components.
    for (const auto& [state, props] : layout.states) {
        if (!props.empty()) text += (text.empty() ? "" : " | ") + state + ":";
        for (const auto& prop : props)
            text += " " + prop->id + (prop->parent == "root" ? "" : "<" + prop->parent);
    }
    return text;
}

}

TEST(Layouts, ComponentsStandInTheirStatesUnderTheirIds) {
    // A component without "in" lines stands in all states named above it, but not where its parent
    // is lacking: in the first two cases z goes only where y is. "in *" means the states a and b,
    // but not rootState. A part renamed with "as" loses the prefix, and its children follow it, so
    // w.title hangs on r.
    const std::pair<const char*, const char*> CASES[] = {
        {"states a b\nbox x\nbox y\n  in b\nbox z on y", "a: x | b: x y z<y"},
        {"in rootState\nbox x\nin a b\nbox y\n  in a\nbox z on y\nin *\nbox w",
         "a: y z<y w | b: w | rootState: x"},
        {"states a b\nuse window w\n  in a", "a: w.cover w w.ribbon<w w.title<w.ribbon w.close<w"},
        {"in a b\nuse window w\n  without cover\n  .ribbon as r\n  .close as x\n    in b",
         "a: w r<w w.title<r | b: w r<w w.title<r x<w"},
        {"group pair\nbox pair\nuse window inner on pair\n  without ribbon title close\nend\nin a\nuse pair "
         "p",
         "a: p p.inner.cover<p p.inner<p"},
    };
    for (const auto& [text, expected] : CASES) {
        std::vector<std::string> errors;
        EXPECT_EQ(outline(LayoutClass::parse({{"x", text}}, errors, SHARED)), expected) << text;
        EXPECT_EQ(errors, std::vector<std::string>{}) << text;
    }
}

TEST(Layouts, ALaterPropertyWinsAndChangesOnlyItsOwnUse) {
    std::vector<std::string> errors;
    // Properties are applied from left to right and from the outside in. one.close gets 10 by 10
    // from the style and then width 30, which leaves the height at 10. "silent" empties the sound
    // that the style had set, while two.close keeps it, as each use has its own copy of the group.
    // The label keeps width 10 in state a and gets 7 in b, where its letters still have size 20.
    const auto layout = LayoutClass::parse({{"x", R"(in a b
use window one
    .close   width 30   silent
use window two
label text   style small 20   align left   top 0 5
    in a
    in b: size 7 7
)"}},
                                           errors, SHARED);
    ASSERT_EQ(errors, std::vector<std::string>{});
    EXPECT_EQ(layout.find("a", "one.close")->size, (engine::Size{30, 10}));
    EXPECT_EQ(layout.find("a", "one.close")->sound, "");
    EXPECT_EQ(layout.find("a", "two.close")->sound, "sound/tick.mp3");
    EXPECT_EQ(layout.find("a", "text")->size.width, 10);
    EXPECT_EQ(layout.find("a", "text")->place.y, 5);
    EXPECT_EQ(layout.find("b", "text")->size.width, 7);
    EXPECT_EQ(layout.find("b", "text")->letters.size, 20);
}

TEST(Layouts, ErrorsNameFileAndLine) {
    const std::pair<const char*, const char*> CASES[] = {
        {"button ok\n    size 10\n", "x:2: the line ends too early"},
        {"\n\nbuton ok\n", "x:3: \"buton\" is no kind of component"},
        {"label a\n    texd \"x\"\n", "x:2: \"texd\" is no property"},
        {"label a\n    text \"x\n", "x:2: a quote is not closed"},
        {"label a\n    color brown\n", "x:2: \"brown\" is no colour like #5a3d2b"},
        {"label a\n    in one\n    size 1 1\n", "x:3: what holds everywhere stands above the \"in\" lines"},
        {"    size 1 1\n", "x:1: nothing stands above this line"},
        {"layout x 480\n", "x:1: the line ends too early"},
        {"layout x wide 1\n", "x:1: \"wide\" is no number"},
        {"label a   style big\n", "x:1: no style \"big\""},
        {"style big   sise 1 1\nlabel a   style big\n", "x:1: \"sise\" is no property"},
        {"use door d\n", "x:1: no group \"door\""},
        {"use window w\n    .handle as h\n", "x:2: the group has no part \"handle\""},
        {"group g\nbox g\n", "x: the group \"g\" has no \"end\""},
        {"in a\nbox x\nin b\nbox y on x\n", "x:4: \"y\" is in no state"},
        {"box y on x\n", "x:1: \"y\" in \"one\" has no parent \"x\" before it"},
    };
    for (const auto& [text, expected] : CASES) {
        std::vector<std::string> errors;
        // The states line comes last, so that it doesn't shift the line numbers of the cases. It
        // also shows that states may be declared below the components. The comparison wants
        // exactly one error, so a mistake must not draw others after it.
        LayoutClass::parse({{"x", text + std::string("states one")}}, errors, SHARED);
        EXPECT_EQ(errors, std::vector<std::string>{expected}) << text;
    }
}

TEST(Layouts, ReportTheirChangesOfStateAndPlayAButtonsSound) {
    struct Listener : Module {
        explicit Listener(Game& game)
            : Module(game) {
            static constexpr Binding<Listener> BINDINGS[] = {{"LowSpecOptionUI", "rootState default", "root",
                                                              UiEventKind::STATE_ENTER, &Listener::onEnter}};
            use<UiEvents>().bind(*this, BINDINGS);
            observe(SoundMediator::PLAY_EFFECT,
                    [this](const SoundEffectInfo& sound) { heard += sound.file; });
        }
        void onEnter(const UiEvent& event) { changes += event.oldState + ">" + event.newState + " "; }
        std::string changes, heard;
    };
    Play play;
    // The listener has to be bound before the window exists, because the constructor already
    // enters rootState. That is the first change reported, with an empty old state.
    auto& listener = play.use<Listener>();
    Layout window(play.game, "LowSpecOptionUI");
    play.engine.root().add(window.root(), 1000);
    window.setState("default");
    EXPECT_EQ(listener.changes, ">rootState rootState>default ");
    play.driver.tap("LowSpecOptionUI/sheepAIOffBtn");
    // The files heard are strung together, so a sound played twice would show as a doubled name.
    EXPECT_EQ(listener.heard, "sound/button_basic.mp3") << "once";

    const engine::Rect screen = play.engine.visible();
    engine::Node& root = *window.root();
    // At half the width and a quarter of the height, the root would need the factors 2 and 4 to
    // fill the screen. fitToScreen takes the smaller one for both axes and keeps the proportions;
    // tempFitToScreen stretches each axis by its own, so the point 1, 1 lands at 2, 4 from the
    // corner.
    root.setSize({screen.size.width / 2, screen.size.height / 4});
    UiFlow::fitToScreen(root);
    EXPECT_EQ(root.toWorld({1, 1}) - root.toWorld({0, 0}), (engine::Point{2, 2}));
    UiFlow::tempFitToScreen(root);
    EXPECT_EQ(root.toWorld({1, 1}), screen.origin + (engine::Point{2, 4}));
}

TEST(Layouts, NameAComponentThatTheyLack) {
    std::vector<std::string> reports;
    common::setLogSink([&](std::string_view line) {
        if (line.starts_with("LowSpecOptionUI")) reports.emplace_back(line);
    });
    // The sink writes into reports, so it must be taken out before reports is destroyed. As a
    // local declared after it, this does so on each way out of the test, even when an exception
    // leaves it.
    const auto restoreLog = common::onRelease([] { common::setLogSink({}); });
    Play play;
    Layout window(play.game, "LowSpecOptionUI");
    try {
        window.at("sheepAIOffBtn");
        ADD_FAILURE();
    } catch (const std::logic_error& error) {
        EXPECT_STREQ(error.what(), "LowSpecOptionUI/rootState has no sheepAIOffBtn");
    }
    window.setVisible("sheepAIOffBtn", false); // another state has it
    EXPECT_EQ(reports, std::vector<std::string>{});
    // Two calls with the same unknown name give a single report, so code that runs again and again
    // doesn't flood the log.
    window.setVisible("sheepAIOfBtn", false);
    window.setText("sheepAIOfBtn", "");
    EXPECT_EQ(reports, std::vector<std::string>{"LowSpecOptionUI has no sheepAIOfBtn in any state"});
}
