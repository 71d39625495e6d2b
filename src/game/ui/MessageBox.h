#pragma once
#include "game/lib/Module.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace game {

class Layout;

// The one modal dialog of the game: a notice with one button, a question, or one of a few special forms. A
// new box replaces an open one, whose callback is never called. Only a box without a callback waits until an
// open question is answered, because recovery from an error may depend on that answer.
class MessageBox : public Module {
public:
    enum class Answer { YES, NO, CANCEL };

    // Each kind is a state of the layout "MessageBoxUI".
    enum class Kind {
        NOTICE,            // type1: one button
        LONG_NOTICE,       // type1Long
        PRODUCT,           // type1Product: a crafting result
        QUESTION,          // type2: yes or no
        CLOSABLE_QUESTION, // type3: yes, no or cancel
        SPEND_CANDY,       // type6: with a check box "don't ask again"
        DOWNLOAD,          // type7: with a progress bar
        CONFIRMATION,      // type8: with a button caption and a warning line
        QUEST_WARNING,     // type8Worring
        ACCOUNT_DELETION,  // type13
        SOCIAL_FRIEND,     // type14
        WISHED_CROP,       // type15
        REMOVE_FRIEND,     // type16
        STICKER_WARNING,   // type17
        CHARM_BATTLE,      // typeCharmBattle: the offer to train again
        AD_PRESENT,        // typeAdPresent
    };

    struct Message {
        std::string text;
        Kind kind = Kind::NOTICE;
        std::function<void(Answer)> onAnswer = nullptr;
        bool closesItself = true;               // before onAnswer is called; else the caller hides the box
        std::string title = "";                 // the default title when empty
        std::string caption = "", warning = ""; // of a CONFIRMATION
    };

    explicit MessageBox(Game& game);
    ~MessageBox() override;

    void show(Message message);
    void showMessage(std::string text) { show({std::move(text)}); }
    void ask(std::string question, std::function<void()> onYes);
    void hide();
    bool isVisible() const;
    bool isChecked() const { return checked_; } // the check box of SPEND_CANDY
    Layout& layout() const { return *menu_; }   // after show: to fill in what only one kind has

    void answer(Answer answer);
    void toggleCheck();

private:
    std::unique_ptr<Layout> menu_;
    std::function<void(Answer)> onAnswer_;
    std::optional<Message> waiting_;
    bool closesItself_ = true, checked_ = false;
};

}
