/*
 * Edits one line of text with the events that SDL sends for keys and input methods. At most one
 * box has the focus, and the static handler passes events to it as confirmed text, text still
 * being composed, or keys. These change a byte string, a byte cursor and a selection of all or
 * nothing, from which `refresh` works out what the labels show and where the cursor stands; `draw`
 * only paints the result. So a change of text, cursor, selection, composition or focus needs a
 * `refresh` after it. Owners hear of edits and focus through `onEvent`, but not of a text that the
 * program sets.
 */
#include "engine/EditBox.h"

#include "common/letters.h"
#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"

#include <SDL.h>

namespace engine {

namespace {

constexpr float MARGIN = 3;
constexpr float SMALLEST = 0.8f; // scale of a text that is too long; a longer one scrolls
constexpr float STRIP_HEIGHT = 36, STRIP_MARGIN = 8;
constexpr int ABOVE_EVERYTHING = 1'000'000;
constexpr Color INK{90, 61, 43}, PAPER{255, 251, 234}, SELECTION{120, 190, 240, 130};
constexpr int PALE = 128; // the opacity of a placeholder

std::weak_ptr<EditBox> theFocused; // there is one keyboard

// The unconfirmed text that a field kept when it lost the keyboard. Some input methods confirm that text as
// well, and their confirmation arrives, in pieces, when a field has the keyboard again.
std::string theKept;

// Returns the byte index behind the character at `at`, or the text's size at its end. In "éa",
// where é takes two bytes, 0 leads past the continuation byte at 1 to 2.
size_t after(std::string_view text, size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && !common::beginsLetter(text[at])) ++at;
    return at;
}

size_t before(std::string_view text, size_t at) {
    if (at > 0) --at;
    while (at > 0 && !common::beginsLetter(text[at])) --at;
    return at;
}

// Shows a text in the middle of the strip while it fits there; of a longer one, the part around the cursor.
void showInStrip(Label& label, float stripWidth, const std::string& upToCursor, const std::string& text) {
    // The label is its own ruler here: it holds the part up to the cursor first, and the whole
    // text last because that one stays.
    label.setText(upToCursor);
    const float cursor = label.textSize().width;
    label.setText(text);
    const float whole = label.textSize().width, room = stripWidth - 2 * STRIP_MARGIN;
    // A strip of 480 has room for 464. A text of 100 starts 182 into it; one of 600 with the
    // cursor at 500 moves 36 to the left, which puts the cursor at the right edge.
    const float left = whole <= room ? (room - whole) / 2 : std::min(0.f, room - cursor);
    label.setPosition({STRIP_MARGIN + left, STRIP_HEIGHT / 2});
}

}

EditBox::EditBox(Size size, float fontSize)
    : Node(Placing::ANCHOR, size)
    , label_(make<Label>("", Font{fontSize}))
    , measure_(make<Label>("", Font{fontSize})) {
    // Only `label_` joins the scene. `measure_` stays outside as a ruler, so that measuring never
    // disturbs the text on show.
    add(label_);
    label_->setAnchor({0, 0.5f});
    // This ends in `refresh`, which needs both labels.
    setColor(INK);
}

EditBox::~EditBox() = default;

// The pointer is weak, so a destroyed box simply counts as no focus.
std::shared_ptr<EditBox> EditBox::focused() { return theFocused.lock(); }

// Takes the text as it is: the limit and the filter in `type` don't apply, and no event is raised.
void EditBox::setText(std::string_view text) {
    text_ = text;
    cursor_ = text_.size();
    allSelected_ = false;
    composing_.clear();
    refresh();
}

void EditBox::propose(std::string text) {
    proposal_ = std::move(text);
    setText(proposal_);
}

void EditBox::setPlaceholder(std::string text) {
    placeholder_ = std::move(text);
    refresh();
}

void EditBox::setMaxLength(size_t characters) { maxLength_ = characters; }

void EditBox::setColor(Color c) {
    Node::setColor(c);
    refresh();
}

// The box must already be owned by a shared_ptr, so a constructor can't call this.
void EditBox::setFocus() {
    const std::shared_ptr<EditBox> last = focused();
    if (last.get() == this) return;
    // The last box must finish before this one takes over: its `dropFocus` clears `theFocused` and
    // stops SDL's text input, which would undo the steps below.
    if (last) last->endEditing();
    theFocused = std::static_pointer_cast<EditBox>(shared_from_this());
    SDL_StartTextInput();
    // The strip must exist before the `refresh` below, which fills it.
    if (!shown()) showStrip();
    if (text_ == proposal_) selectAll();
    refresh();
    notify(Event::BEGAN);
}

void EditBox::endEditing() {
    if (focused().get() != this) return;
    // Comes first, since `dropFocus` throws the composition away. A CHANGED that results from it
    // therefore precedes ENDED.
    keepUnconfirmed();
    dropFocus();
    refresh();
    notify(Event::ENDED);
}

// Confirms the composition as if it had been typed. `type` gets a view of `theKept` and not of
// `composing_`, which it empties before reading its argument.
void EditBox::keepUnconfirmed() { type(theKept = std::exchange(composing_, {})); }

void EditBox::dropFocus() {
    theFocused.reset();
    SDL_StopTextInput();
    allSelected_ = clicked_ = false;
    composing_.clear();
    if (strip_) strip_->removeFromParent();
    strip_.reset();
}

// A box that leaves the stage loses the focus silently: its composition is dropped, and no ENDED
// is raised.
void EditBox::exited() {
    if (focused().get() == this) dropFocus();
}

void EditBox::notify(Event event) {
    // The lambda holds a copy of the handler, so a handler may replace `onEvent` while it runs.
    if (onEvent) Engine::get().guarded([event, f = onEvent] { f(event); });
}

void EditBox::touchEnded(const Touch& touch) {
    if (!takesTouch(toLocal(touch.now))) return;
    setFocus();
    // `dropFocus` resets `clicked_`, so the first tap after gaining the focus finds it false and
    // leaves a proposal selected; the second tap removes the selection.
    const bool wasClicked = std::exchange(clicked_, true);
    if (wasClicked || text_ != proposal_) allSelected_ = false;
    refresh();
}

void EditBox::handle(const SDL_Event& event) {
    // Taken over before the early return below, so that the text is freed even when no box has the
    // focus.
    const std::unique_ptr<char, decltype(&SDL_free)> longText( // ours to free
        event.type == SDL_TEXTEDITING_EXT ? event.editExt.text : nullptr, SDL_free);
    // Holding a shared_ptr keeps the box alive if one of its event handlers removes it from the
    // scene.
    const std::shared_ptr<EditBox> box = focused();
    if (!box) return;
    if (event.type == SDL_WINDOWEVENT) {
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) box->keepUnconfirmed();
        box->refresh(); // the box may be elsewhere in the window now
    }
    if (event.type == SDL_KEYDOWN) theKept.clear();
    if (event.type == SDL_TEXTINPUT) {
        const std::string_view text = event.text.text;
        // With "abc" kept, a late "ab" and then "c" are both swallowed, since the box has that
        // text already.
        if (theKept.starts_with(text)) return void(theKept.erase(0, text.size()));
        box->type(text);
    }
    if (event.type == SDL_TEXTEDITING) box->compose(event.edit.text);
    if (longText) box->compose(longText.get());
    // During a composition the keys belong to the input method: backspace, say, must not erase
    // confirmed text as well.
    if (event.type != SDL_KEYDOWN || !box->composing_.empty()) return;
    const SDL_Keysym key = event.key.keysym;
    if (key.sym == SDLK_INSERT && key.mod & KMOD_SHIFT) return box->paste();
    if (key.mod & KMOD_CTRL) return box->pressShortcut(key.sym);
    box->press(key.sym);
}

// Inserts character by character at the cursor. With a limit of 3 and "ab" in the box, a pasted
// line break followed by "cd" skips the break, adds the c and stops at the d.
void EditBox::type(std::string_view text) {
    composing_.clear();
    const std::string old = text_;
    for (size_t at = 0, next = 0; at < text.size(); at = next) {
        next = after(text, at);
        const std::string_view letter = text.substr(at, next - at);
        // Without the cast, bytes from 0x80 up would be negative where char is signed, and é would
        // pass for a control character.
        if (uint8_t(letter[0]) < ' ' || widthOf(letter) == 0) continue; // no font shows an emoji
        // Only a character that can be shown replaces the selection, so pasting nothing but line
        // breaks leaves the old text alone.
        if (std::exchange(allSelected_, false)) {
            text_.clear();
            cursor_ = 0;
        }
        if (common::countLetters(text_) >= maxLength_) break;
        text_.insert(cursor_, letter);
        cursor_ += letter.size();
    }
    refresh();
    // Typing the same text over a selection is no change.
    if (text_ != old) notify(Event::CHANGED);
}

void EditBox::paste() {
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    if (text) type(text.get());
}

void EditBox::selectAll() {
    allSelected_ = !text_.empty();
    cursor_ = text_.size();
    refresh();
}

void EditBox::pressShortcut(int key) {
    switch (key) {
    case SDLK_a: return selectAll();
    case SDLK_v: return paste();
    case SDLK_c:
    case SDLK_x:
        if (!allSelected_) return;
        SDL_SetClipboardText(text_.c_str());
        if (key == SDLK_x) erase(0, text_.size());
        return;
    default: press(key);
    }
}

void EditBox::compose(std::string_view text) {
    if (!text.empty()) theKept.clear();
    // The composition replaces the selection as soon as it has text; an empty one, which only ends
    // a composition, erases nothing.
    if (allSelected_ && !text.empty()) erase(0, text_.size());
    composing_ = text;
    refresh();
}

void EditBox::press(int key) {
    switch (key) {
    // With everything selected the cursor is at the end, so from 0 to the cursor is the whole
    // text. At the start of a text both ends are 0, and `erase` does nothing.
    case SDLK_BACKSPACE: return erase(allSelected_ ? 0 : before(text_, cursor_), cursor_);
    case SDLK_DELETE: return erase(allSelected_ ? 0 : cursor_, after(text_, cursor_));
    case SDLK_LEFT: cursor_ = allSelected_ ? 0 : before(text_, cursor_); break;
    case SDLK_RIGHT: cursor_ = after(text_, cursor_); break;
    case SDLK_HOME: cursor_ = 0; break;
    case SDLK_END: cursor_ = text_.size(); break;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: notify(Event::RETURNED); [[fallthrough]];
    case SDLK_ESCAPE: return endEditing();
    default: return;
    }
    allSelected_ = false;
    refresh();
}

void EditBox::erase(size_t from, size_t to) {
    if (from == to) return;
    text_.erase(from, to - from);
    cursor_ = from;
    allSelected_ = false;
    refresh();
    notify(Event::CHANGED);
}

float EditBox::widthOf(std::string_view text) const {
    if (text.empty()) return 0;
    measure_->setText(std::string(text));
    return measure_->textSize().width;
}

void EditBox::refresh() {
    const bool editing = focused().get() == this;
    const std::string beforeCursor = text_.substr(0, cursor_) + composing_;
    const bool empty = text_.empty() && composing_.empty();
    const std::string whole = beforeCursor + text_.substr(cursor_);
    label_->setText(empty && !editing ? placeholder_ : whole);
    label_->setColor(color());
    label_->setOpacity(empty ? PALE : 255);

    const float room = size().width - 2 * MARGIN;
    // With room for 100, a text of 110 shrinks to 0.91 and fits, while one of 200 stops at 0.8, is
    // 160 wide and has to scroll.
    const float scale = empty ? 1 : std::clamp(room / widthOf(whole), SMALLEST, 1.f);
    label_->setScale(scale);
    const float typed = scale * widthOf(beforeCursor);
    // In that second case, with the cursor at the end, the text starts at 3 - 60 = -57 and the
    // cursor stands at 103, the right margin. Outside editing the beginning shows.
    const float left = MARGIN + (editing ? std::min(0.f, room - typed) : 0);
    label_->setPosition({left, size().height / 2});
    cursorX_ = left + typed;
    composingX_ = left + scale * widthOf(text_.substr(0, cursor_));
    // The strip gets no drawn cursor or selection; characters stand for them, as in "ab|c" or
    // "[abc]".
    if (strip_)
        showInStrip(*stripLabel_, strip_->size().width, beforeCursor + "|",
                    allSelected_ ? "[" + beforeCursor + "]" : beforeCursor + "|" + text_.substr(cursor_));
    if (editing && onStage()) {
        // Tells the input method where the composition begins, so that its candidate list can open
        // there.
        const Point at = Engine::get().toWindow(toWorld({composingX_, 0}));
        const SDL_Rect place{int(at.x), int(at.y), 1, 1};
        SDL_SetTextInputRect(&place);
    }
}

void EditBox::draw(Canvas& canvas) {
    if (focused().get() != this) return;
    const float height = std::min(label_->font().size * 1.25f, size().height);
    const float bottom = (size().height - height) / 2;
    const float left = label_->position().x;
    if (allSelected_) canvas.fill({{left, bottom}, {cursorX_ - left, height}}, SELECTION);
    // Underlines the composition; without one both ends coincide and the line has no width.
    canvas.fill({{composingX_, bottom}, {cursorX_ - composingX_, 1}}, color());
    if (std::fmod(Engine::get().time(), 1.0) < 0.6) canvas.fill({{cursorX_, bottom}, {1, height}}, color());
}

void EditBox::showStrip() {
    const Rect visible = Engine::get().visible();
    strip_ = Engine::get().root().add(make<ColorLayer>(PAPER, Size{visible.size.width, STRIP_HEIGHT}),
                                      ABOVE_EVERYTHING);
    strip_->setPosition({visible.left(), visible.top() - STRIP_HEIGHT});
    stripLabel_ = strip_->add(make<Label>("", Font{16}));
    stripLabel_->setColor(INK);
    stripLabel_->setAnchor({0, 0.5f});
}

}
