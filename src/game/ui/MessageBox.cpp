/*
 * Runs a single dialog layout through a cycle of show, answer and next. A new message is either
 * presented at once, replacing what is there, or put in a queue by the rule in mustWait. An answer
 * closes the box, calls the message's callback and then lets showNext take the head of the queue.
 * Messages that need an answer stand first in that queue and survive a hide, while the others are
 * dropped when the box is hidden unanswered.
 */
#include "game/ui/MessageBox.h"

#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/lib/LocalizeManager.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBoxHandler.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/layout/Layout.h"

namespace game {

namespace {

const char* stateOf(MessageBox::Kind kind) {
    using enum MessageBox::Kind;
    switch (kind) {
    case NOTICE: return "type1";
    case LONG_NOTICE: return "type1Long";
    case PRODUCT: return "type1Product";
    case QUESTION: return "type2";
    case CLOSABLE_QUESTION: return "type3";
    case SPEND_CANDY: return "type6";
    case DOWNLOAD: return "type7";
    case CONFIRMATION: return "type8";
    case QUEST_WARNING: return "type8Worring";
    case ACCOUNT_DELETION: return "type13";
    case SOCIAL_FRIEND: return "type14";
    case WISHED_CROP: return "type15";
    case REMOVE_FRIEND: return "type16";
    case STICKER_WARNING: return "type17";
    case CHARM_BATTLE: return "typeCharmBattle";
    case AD_PRESENT: return "typeAdPresent";
    }
    return "";
}

bool isQuestion(MessageBox::Kind kind) {
    using enum MessageBox::Kind;
    return kind != NOTICE && kind != LONG_NOTICE;
}

constexpr std::size_t LONGEST_TEXT = 3000; // bytes; laying out a megabyte takes seconds

auto ifYes(std::function<void()> onYes) {
    return [onYes = std::move(onYes)](MessageBox::Choice answer) {
        if (answer == MessageBox::Choice::YES) onYes();
    };
}

}

MessageBox::MessageBox(Game& game)
    : Module(game) {
    game.start<MessageBoxHandler>();
    makeMenu();
    observe(GameSceneMediator::RESHAPED, [this] { makeMenu(); });
}

MessageBox::~MessageBox() = default;

void MessageBox::makeMenu() {
    // The new layout starts hidden and without a message; present() fills it.
    menu_ = std::make_unique<Layout>(game(), "MessageBoxUI");
    use<GameSceneMediator>().messageLayer->add(menu_->root())->setVisible(false);
}

// --- Showing

void MessageBox::show(Message message) {
    if (mustWait(message)) return wait(std::move(message));
    present(std::move(message));
}

void MessageBox::ask(std::string question, std::function<void()> onYes) {
    show({.text = std::move(question), .kind = Kind::QUESTION, .onAnswer = ifYes(std::move(onYes))});
}

void MessageBox::confirm(std::string text, std::string caption, std::string warning,
                         std::function<void()> onYes) {
    show({.text = std::move(text),
          .kind = Kind::CONFIRMATION,
          .onAnswer = ifYes(std::move(onYes)),
          .title = use<LocalizeManager>().getString("CAUTION_TXT"),
          .caption = std::move(caption),
          .warning = std::move(warning)});
}

void MessageBox::showError(std::string text, std::function<void()> then, std::string title) {
    show({.text = std::move(text),
          .onAnswer = [then = std::move(then)](Choice) { then(); },
          .title = std::move(title),
          .needsAnswer = true});
}

bool MessageBox::mustWait(const Message& message) const {
    // An answered box blocks nothing, even while its callback runs or when it stays open without
    // autoClose.
    if (!isVisible() || answered_) return false;
    if (shown_.needsAnswer) return true;
    // A message with a callback replaces the box at once. A plain notice waits if the box is a
    // question, if it came from the queue itself, or if others are waiting already, which keeps
    // notices in their order. Over a lone plain notice it appears directly.
    return !message.onAnswer && (shown_.onAnswer || hasWaited_ || !waiting_.empty());
}

// The same words are said once: three failed requests make one box and one reload.
void MessageBox::wait(Message message) {
    const auto isSame = [&](const Message& other) {
        return other.text == message.text && other.needsAnswer == message.needsAnswer;
    };
    if (isSame(shown_) || std::ranges::any_of(waiting_, isSame)) return;
    // Messages that need an answer go behind others of their sort but before the rest: with E1,
    // N1, N2 waiting, E2 gives E1, E2, N1, N2.
    const auto place =
        message.needsAnswer ? std::ranges::find(waiting_, false, &Message::needsAnswer) : waiting_.end();
    waiting_.insert(place, std::move(message));
}

void MessageBox::present(Message message) {
    shown_ = std::move(message);
    hasWaited_ = answered_ = false;
    // Matches the mark that fillKind() makes visible for SPEND_CANDY: the box starts ticked.
    checked_ = true;
    menu_->setState(stateOf(shown_.kind));
    if (shown_.text) {
        if (shown_.text->size() > LONGEST_TEXT) shown_.text->resize(LONGEST_TEXT);
        menu_->setText("FW_MessageBox_txt", *shown_.text);
        if (shown_.kind != Kind::ACCOUNT_DELETION) menu_->setText("FW_MessageBox_txt2", *shown_.text);
    }
    menu_->setText("FW_MessageBox_title", shown_.title.empty()
                                              ? use<LocalizeManager>().getString("MESSAGEBOX_DEFAULT_TITLE")
                                              : shown_.title);
    // Comes after the state and the common labels, so that the message's own fill function has the
    // last word.
    fillKind();
    menu_->root()->setVisible(true);
    // Its yes may lie where the question was called up, and nobody gives a sheep away unread.
    if (isQuestion(shown_.kind)) engine::Engine::get().touches().openedByTap(menu_->root());
    menu_->playButtonCreateAnimation();
    if (const auto board = menu_->getComponent("FW_MessageBox_BG"))
        CustomAction::runWindowOpenAction(game(), *board);
}

void MessageBox::fillKind() const {
    if (shown_.kind == Kind::CONFIRMATION) {
        menu_->setText("FW_MessageBox_confirm", shown_.caption);
        menu_->setText("FW_MessageBox_alert_txt", shown_.warning);
    } else if (shown_.kind == Kind::SPEND_CANDY) {
        menu_->setVisible("FW_checkbox_x_img", true);
    } else if (shown_.kind == Kind::DOWNLOAD) { // the download shows them as it goes on
        for (const char* id : {"FW_MessageBox_ok", "FW_MessageBox_no", "FW_MessageBox_Progress"})
            menu_->setVisible(id, false);
    }
    if (shown_.fill) shown_.fill(*menu_);
}

void MessageBox::showNext() {
    // While a callback runs, the queue stands still, so that a box shown by the callback comes
    // first.
    if (answering_ || waiting_.empty()) return;
    // A visible box gives way only to a message that needs an answer, and not if it needs one
    // itself.
    if (isVisible() && (shown_.needsAnswer || !waiting_.front().needsAnswer)) return;
    Message next = std::move(waiting_.front());
    waiting_.pop_front();
    present(std::move(next));
    // Set after present(), which clears it.
    hasWaited_ = true;
}

// --- Answering

void MessageBox::hide() {
    if (isVisible() && !answered_) {
        // An unanswered box of this sort stays, whoever asks to hide it; answer() sets answered_
        // first and so gets past this check.
        if (shown_.needsAnswer) return;
        // Messages that need an answer stay in the queue, and showNext() below brings up the first
        // of them.
        std::erase_if(waiting_, [](const Message& message) { return !message.needsAnswer; });
    }
    menu_->root()->setVisible(false);
    showNext();
}

bool MessageBox::isVisible() const { return menu_->root()->visible(); }

// The callback may show the next box, which then comes before those that wait.
void MessageBox::answer(Choice answer) {
    // Both flags are set before hide(): the first lets it close the box and spare the waiting
    // notices, the second stops it from showing the next one before the callback has run.
    answered_ = answering_ = true;
    if (shown_.autoClose) hide();
    // The callback is copied because it may show another box, which overwrites shown_ while the
    // callback is still running.
    if (const auto callback = shown_.onAnswer) engine::Engine::get().guarded([&] { callback(answer); });
    answering_ = false;
    showNext();
}

void MessageBox::toggleCheck() {
    // The mark on the layout is the present state: a visible mark means ticked, so the tap unticks
    // it.
    checked_ = !menu_->isVisible("FW_checkbox_x_img");
    menu_->setVisible("FW_checkbox_x_img", checked_);
}

}
