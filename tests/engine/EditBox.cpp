/*
 * Drives a text box with made-up touches and SDL events and checks its text, its focus and what it
 * reports. Taps go through the engine's touches, while keys and input-method text go to the static
 * EditBox::handle and so reach whichever box has the focus. The box's callback collects its events
 * as letters in one string, which the tests compare as it grows, so the steps within a test depend
 * on their order. A hidden box is examined through the strip that it adds as the root's last
 * child.
 */
#include "engine/EditBox.h"

#include "engine/Engine.h"
#include "engine/Label.h"
#include "engine/Touch.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cstring>

using namespace engine;

namespace {

struct EditBoxTest : testing::Test {
    Engine engine{{.headless = true}};
    std::shared_ptr<EditBox> box = engine.root().add(make<EditBox>(Size{200, 40}, 12.f));
    std::string story;

    EditBoxTest() {
        box->setPosition({240, 160});
        // The event's number picks its letter, so this string must follow the order of the enum: b
        // when editing begins, c for a changed text, r for Return, e when editing ends.
        box->onEvent = [this](EditBox::Event e) { story += "bcre"[int(e)]; };
    }
    // The touches may ignore a point for a while. Frames of 0.1 seconds pass until they no longer
    // do, or the tap would be lost.
    void tap(Point p) {
        while (engine.touches().ignores(p)) engine.frame(0.1);
        engine.touches().down(p);
        engine.touches().up(p);
    }
    void press(int key, Uint16 modifiers = 0) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = key;
        event.key.keysym.mod = modifiers;
        EditBox::handle(event);
    }
    void compose(const char* text, bool done) {
        SDL_Event event{};
        event.type = done ? SDL_TEXTINPUT : SDL_TEXTEDITING;
        // A plain editing event holds 32 bytes, closing zero included. Longer text travels as an
        // allocated string, which the handler of the event has to free. Confirmed text is copied
        // without this choice, so callers must keep it below 32 bytes.
        if (!done && std::strlen(text) >= sizeof event.edit.text) {
            event.type = SDL_TEXTEDITING_EXT;
            event.editExt.text = SDL_strdup(text);
        } else {
            std::strcpy(done ? event.text.text : event.edit.text, text);
        }
        EditBox::handle(event);
    }
};

}

TEST_F(EditBoxTest, TakesAsManyLettersAsItMay) {
    box->setMaxLength(4);
    box->setPlaceholder("name");
    compose("x", true);
    EXPECT_EQ(box->text(), "") << "nobody gave it the keyboard";
    tap({240, 160});
    compose("ひつ", false);
    EXPECT_EQ(box->text(), "");
    press(SDLK_BACKSPACE); // meant for the input method, not for the box
    compose("羊", true);
    // Three places are left of four: the line break and the emoji are dropped without using one,
    // 양, a and b go in, and c is too much. The whole insertion is one change in the story.
    compose("양a\n🐑bc", true);
    EXPECT_EQ(box->text(), "羊양ab");
    press(SDLK_LEFT);
    press(SDLK_LEFT);
    // Two steps left put the cursor between 양 and a, so Backspace takes 양 and Delete takes a.
    press(SDLK_BACKSPACE);
    press(SDLK_DELETE);
    compose("é", true);
    EXPECT_EQ(box->text(), "羊éb");
    EXPECT_EQ(story, "bcc"
                     "ccc");
}

TEST_F(EditBoxTest, TellsHoweverItEnds) {
    box->setFocus();
    press(SDLK_RETURN);
    EXPECT_EQ(story, "bre");
    tap({240, 160});
    const std::string unconfirmed = "わたしのぼくじょうへようこそ"; // too long for a plain SDL event
    compose(unconfirmed.c_str(), false);
    tap({5, 5});
    EXPECT_EQ(story, "brebce");
    EXPECT_EQ(box->text(), unconfirmed) << "a tap elsewhere loses nothing";

    box->setVisible(false);
    box->setFocus(); // what is typed into a hidden box shows in a strip above everything
    // Ten kana are 30 bytes and a zero, which just fits a plain event. All fourteen would need 43,
    // hence two pieces.
    for (const char* late : {"わたしのぼくじょうへ", "ようこそ"})
        compose(late, true); // the input method confirms too late what the box has kept already
    compose("!", false);
    SDL_Event away{};
    away.type = SDL_WINDOWEVENT;
    away.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    EditBox::handle(away);
    compose("", false); // the input method forgets the "!", which the box keeps
    EXPECT_EQ(engine.root().children().back()->children().front()->text(), unconfirmed + "!|");
    box->removeFromParent();
    EXPECT_EQ(EditBox::focused(), nullptr);
    EXPECT_TRUE(engine.root().children().empty());
    // After "brebce" the focus adds b and the kept "!" adds c. The late confirmations change
    // nothing and so report nothing.
    EXPECT_EQ(story, "brebcebc") << "what is gone hears nothing";

    engine.root().add(box);
    box->setFocus();
    engine.root().removeAllChildren(); // the strip goes before the box that it serves
    EXPECT_EQ(EditBox::focused(), nullptr);
}

TEST_F(EditBoxTest, TheStripShowsTheCursorInALongText) {
    box->setVisible(false);
    box->setFocus();
    const Node& strip = *engine.root().children().back();
    const auto& line = static_cast<const Label&>(*strip.children().front());
    const auto left = [&] { return line.position().x; };
    const auto right = [&] { return left() + line.textSize().width; };
    compose("あ", true);
    EXPECT_NEAR(left(), strip.size().width - right(), 1) << "a short one stands in the middle";
    // No frame runs between typing and measuring, so the line has to be moved while the event is
    // handled.
    for (int i = 0; i < 20; ++i) compose("おひさまぽかぽか", true);
    EXPECT_NEAR(right(), strip.size().width, 10);
    press(SDLK_HOME);
    EXPECT_NEAR(left(), 0, 10);
}

TEST_F(EditBoxTest, PastesAndReplacesWhatIsSelected) {
    const struct {
        const char* clipboard;
        std::vector<int> keys; // letters with the control key
        const char* text;
    } CASES[] = {
        {"羊\r\nabcdef", {SDLK_v}, "もも羊ab"},
        {"xy", {SDLK_a, SDLK_v}, "xy"},
        {"", {SDLK_a, SDLK_v}, "もも"},
        {"", {SDLK_a, SDLK_BACKSPACE}, ""},
        {"", {SDLK_a, SDLK_DELETE}, ""},
        {"x", {SDLK_a, SDLK_LEFT, SDLK_v}, "xもも"},
        {"x", {SDLK_a, SDLK_x, SDLK_v, SDLK_v}, "もももも"},
        {"x", {SDLK_a, SDLK_RETURN}, "もも"},
    };
    box->setMaxLength(5);
    box->setFocus();
    // The case with Return stands last because Return ends the editing, and the focus is given
    // just once, before the loop.
    for (const auto& [clipboard, keys, text] : CASES) {
        box->setText("もも");
        SDL_SetClipboardText(clipboard);
        for (const int key : keys) press(key, key >= SDLK_a && key <= SDLK_z ? KMOD_LCTRL : KMOD_NONE);
        EXPECT_EQ(box->text(), text);
    }
}

// Whoever wants to type another name may click into the box first, or elsewhere and come back.
TEST_F(EditBoxTest, WhatIsTypedReplacesAnUntouchedProposal) {
    const Point inside{240, 160}, elsewhere{5, 5};
    const struct {
        std::vector<Point> taps;
        const char* text;
    } CASES[] = {
        {{}, "ゆ"},
        {{inside}, "ゆ"},
        {{elsewhere, inside}, "ゆ"},
        {{inside, inside}, "ももゆ"},
        {{inside, inside, elsewhere, inside}, "ゆ"},
    };
    for (const bool composes : {false, true}) {
        for (const auto& [taps, text] : CASES) {
            box->endEditing();
            box->propose("もも");
            box->setFocus();
            for (const Point at : taps) tap(at);
            if (composes) compose("ゆ", false); // an input method shows at once that it replaces the text
            // This tap keeps the unconfirmed ゆ as text, so the confirmation that follows must not
            // add it a second time.
            if (composes) tap(inside);
            compose("ゆ", true);
            EXPECT_EQ(box->text(), text) << taps.size();
        }
    }
    tap(elsewhere);
    tap(inside);
    compose("き", true);
    EXPECT_EQ(box->text(), "ゆき") << "a name of one's own stays";
}
