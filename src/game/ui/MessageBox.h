#pragma once
#include "game/lib/LocalizeManager.h"
#include "game/lib/Module.h"

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace game {

class Layout;

// The one modal dialog of the game: a notice with one button, a question, or one of a few special forms. A
// new box replaces an open one, whose callback is never called, with two exceptions: a plain notice waits
// behind an open question and the notices that waited for it, and everything waits behind a box that
// `needsAnswer`.
class MessageBox : public Module {
public:
    enum class Choice { YES, NO, CANCEL };

    // Each kind is a state of the layout "MessageBoxUI".
    enum class Kind {
        NOTICE,            // type1: one button
        LONG_NOTICE,       // type1Long
        PRODUCT,           // type1Product: whether to craft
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
        std::optional<std::string> text; // without one, the labels stay as they are
        Kind kind = Kind::NOTICE;
        std::function<void(Choice)> onAnswer = nullptr;
        bool autoClose = true;                  // before onAnswer is called; else the caller hides the box
        std::string title = "";                 // the default title when empty
        std::string caption = "", warning = ""; // of a CONFIRMATION
        std::function<void(Layout&)> fill = nullptr; // sets what only this kind has, when the box appears
        bool needsAnswer = false; // the game can't go on without onAnswer: never hidden or replaced
    };

    explicit MessageBox(Game& game);
    ~MessageBox() override;

    void show(Message message);
    void showMessage(std::string text) { show({std::move(text)}); }
    // A notice with the text of this key; the arguments fill its places.
    template <class... Arguments> void tell(std::string_view key, const Arguments&... arguments) {
        showMessage(use<LocalizeManager>().getString(key, arguments...));
    }
    void ask(std::string question, std::function<void()> onYes);
    // A question whose button has this caption, with a warning line.
    void confirm(std::string text, std::string caption, std::string warning, std::function<void()> onYes);
    // An error that the game recovers from by `then`, whatever else happens on the screen meanwhile.
    void showError(std::string text, std::function<void()> then, std::string title = "");

    // A box that is hidden unanswered takes the notices that waited for it along.
    void hide();
    bool isVisible() const;
    bool isChecked() const { return checked_; } // the check box of SPEND_CANDY
    Layout& layout() const { return *menu_; }

    void answer(Choice answer);
    void toggleCheck();

private:
    void makeMenu(); // anew when the window's shape changes, as the box's shade covers all of it
    bool mustWait(const Message& message) const;
    void wait(Message message);
    void present(Message message);
    void fillKind() const;
    void showNext();

    std::unique_ptr<Layout> menu_;
    Message shown_;
    std::deque<Message> waiting_;
    bool hasWaited_ = false, answered_ = false; // the shown box came from `waiting_`; it was answered
    bool answering_ = false, checked_ = false;
};

}
