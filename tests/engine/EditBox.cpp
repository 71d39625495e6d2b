#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Touch.h"

#include <SDL.h>
#include <cstring>
#include <gtest/gtest.h>

using namespace engine;

namespace {

struct EditBoxTest : testing::Test {
    Engine engine{{.headless = true}};
    std::shared_ptr<EditBox> box = engine.root().add(make<EditBox>(Size{200, 40}, 12.f));
    std::string story;

    EditBoxTest() {
        box->setPosition({240, 160});
        box->onEvent = [this](EditBox::Event e) { story += "bcre"[int(e)]; };
    }
    void tap(Point p) {
        engine.touches().down(p, 0);
        engine.touches().up(p);
    }
    void press(int key) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = key;
        EditBox::handle(event);
    }
    void compose(const char* text, bool done) {
        SDL_Event event{};
        event.type = done ? SDL_TEXTINPUT : SDL_TEXTEDITING;
        std::strcpy(done ? event.text.text : event.edit.text, text);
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
    press(SDLK_BACKSPACE); // belongs to the input method
    compose("羊", true);
    compose("양a\nbc", true);
    EXPECT_EQ(box->text(), "羊양ab");
    press(SDLK_LEFT);
    press(SDLK_LEFT);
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
    compose("まだ", false);
    tap({5, 5});
    EXPECT_EQ(story, "brebce");
    EXPECT_EQ(box->text(), "まだ") << "a tap elsewhere loses nothing";

    box->setVisible(false);
    box->setFocus(); // typed into a strip over everything
    compose("!", true);
    EXPECT_EQ(engine.root().children().back()->children().front()->text(), "まだ!|");
    box->removeFromParent();
    EXPECT_EQ(EditBox::focused(), nullptr);
    EXPECT_TRUE(engine.root().children().empty());
    EXPECT_EQ(story, "brebcebc") << "what is gone hears nothing";

    engine.root().add(box);
    box->setFocus();
    engine.root().removeAllChildren(); // the strip goes before the box that it serves
    EXPECT_EQ(EditBox::focused(), nullptr);
}
