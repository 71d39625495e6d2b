#pragma once
#include "game/lib/Module.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace game {

class Layout;

// The one modal dialog of the game: a notice with one button, a question, or one of a few special forms. A
// new one takes the place of an open one, whose asker is never answered. Only a notice waits until an open
// question has its answer: the way back into the game may hang on it.
class MessageBox : public Module {
public:
    enum class Answer { YES, NO, CANCEL };

    // Each kind is a state of the layout "MessageBoxUI": "type" and its name.
    struct Asking {
        std::string text;
        std::string kind = "1"; // "1" tells, "2" asks yes or no; the others are in the layout
        std::function<void(Answer)> onAnswer = nullptr;
        bool closesItself = true;               // before the answer is told; else the asker hides the box
        std::string title = "";                 // the default title when empty
        std::string caption = "", warning = ""; // kind "8": of its button, and a line below the text
    };

    explicit MessageBox(Game& game);
    ~MessageBox() override;

    void show(Asking asking);
    void showMessage(std::string text) { show({std::move(text)}); }
    void ask(std::string question, std::function<void()> onYes);
    void hide();
    bool isVisible() const;
    bool isChecked() const { return checked_; } // the box "don't ask again" of kind "6"

    void answer(Answer answer);
    void toggleCheck();

private:
    std::unique_ptr<Layout> menu_;
    std::function<void(Answer)> onAnswer_;
    std::optional<Asking> notice_; // waits
    bool closesItself_ = true, checked_ = false;
};

}
