#pragma once
#include "engine/Node.h"

typedef union SDL_Event SDL_Event;

namespace engine {

class Label;

// A single-line text input. A tap focuses it; a tap elsewhere or the return key ends editing. While the box
// itself is hidden, an overlay strip shows what is typed.
class EditBox : public Node {
public:
    enum class Event { BEGAN, CHANGED, RETURNED, ENDED };

    EditBox(Size size, float fontSize);
    ~EditBox() override;

    std::string_view text() const override { return text_; } // never the placeholder
    void setText(std::string_view text);
    void setPlaceholder(std::string text);
    void setMaxLength(size_t characters);
    // Sets a text to be typed over: as long as nobody has changed it, it is selected when the box gets the
    // focus, and the first click into the box keeps it selected.
    void propose(std::string text);
    void setColor(Color c) override;
    std::function<void(Event)> onEvent;

    void setFocus();
    void endEditing();
    static std::shared_ptr<EditBox> focused(); // the box with keyboard focus
    void type(std::string_view text);
    static void handle(const SDL_Event& event); // keys and input methods

    bool takesTouch(Point p) const override { return box().contains(p); }
    void touchEnded(const Touch& touch) override;
    bool clips() const override { return true; }

protected:
    void draw(Canvas& canvas) override;
    void exited() override;

private:
    void notify(Event event);
    void press(int key);
    void pressShortcut(int key); // with the control key
    void paste();
    void selectAll();
    void compose(std::string_view text);
    void keepUnconfirmed();
    void erase(size_t from, size_t to);
    void refresh();
    void showStrip();
    void dropFocus();
    float widthOf(std::string_view text) const;

    std::string text_, placeholder_, proposal_;
    std::string composing_;    // the IME's uncommitted text, at the cursor
    size_t cursor_ = 0;        // in bytes, always between two characters
    bool allSelected_ = false; // the cursor is then at the end
    bool clicked_ = false;     // since it has the focus
    size_t maxLength_ = 1000;
    float cursorX_ = 0, composingX_ = 0;
    std::shared_ptr<Label> label_, measure_, stripLabel_;
    NodePtr strip_; // while a hidden box is edited
};

}
