/*
 * Shows a tweet's text with its length, lets the player edit it and sends it. show() stores the
 * texts and the callback and opens the popup. onOpen presets the outcome to CANCELLED, so a popup
 * closed without a reply reports just that, while tweet() sets the real outcome and then closes.
 * onClose is the one place that calls the callback. Preview, counter and request all take their
 * text from currentText.
 */
#include "game/features/social/WriteTweetPopupMediator.h"

#include "game/features/social/TwitterFlow.h"
#include "game/ui/MessageBox.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/DeviceData.h"
#include "lanholm/widgets/UIFlowEditBox.h"

namespace game {

namespace {

using Mediator = WriteTweetPopupMediator;
constexpr const char* LAYOUT = "WriteTweetPopupUI";
// MOST_BYTES holds for the whole tweet with its tail, MOST_TYPED for the edit box alone. With a
// tail of 50 bytes, 90 are left for the player's text, although the box takes more.
constexpr std::size_t MOST_BYTES = 140, MOST_TYPED = 100;
constexpr engine::Color TOO_LONG{240, 80, 80}, FITS{0, 0, 0};

}

WriteTweetPopupMediator::WriteTweetPopupMediator(Game& game)
    : Window(game, {.layout = LAYOUT, .frame = "window", .layer = &GameSceneMediator::popupLayer}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, "rootState", "close_btn", TOUCH_END, &Mediator::close},
        {LAYOUT, "rootState", "modify_btn", TOUCH_END, &Mediator::modifyText},
        {LAYOUT, "rootState", "upload_btn", TOUCH_END, &Mediator::tweet},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void WriteTweetPopupMediator::show(std::string defaultText, std::string tailText,
                                   std::optional<std::string> mediaId, Callback callback) {
    if (use<TwitterFlow>().refusesGuest()) return;
    // Comes before the new values are stored: a popup that is still open must end with its own
    // callback, not with the new one.
    close();
    defaultText_ = std::move(defaultText);
    tailText_ = std::move(tailText);
    mediaId_ = std::move(mediaId);
    callback_ = std::move(callback);
    open();
}

void WriteTweetPopupMediator::report(Outcome outcome) const {
    if (outcome == Outcome::CANCELLED) return;
    use<MessageBox>().tell(outcome == Outcome::SENT ? "TWITTER_TWEET_SUCCESS" : "TWITTER_TWEET_FAILED");
}

void WriteTweetPopupMediator::onOpen() {
    outcome_ = Outcome::CANCELLED;
    tweetId_.clear();
    makeEditBox();
}

void WriteTweetPopupMediator::onClose() {
    // The callback is taken out of the member before the call. It can't run twice, and it may call
    // show() again without its new callback being lost.
    if (const Callback callback = std::exchange(callback_, nullptr)) callback(outcome_, tweetId_);
}

void WriteTweetPopupMediator::makeEditBox() {
    using Lanholm::UIFlowEditBox;
    const auto box = layout().at("tweetWindow").add(engine::make<UIFlowEditBox>(engine::Size{240, 24}, 15));
    box->setAnchor({0, 0});
    box->setMaxLength(MOST_TYPED);
    box->setText(defaultText_);
    // When typing ends, the edit box's window is hidden again, which leaves the preview and its
    // buttons.
    box->onEvent = whileOpen([this](UIFlowEditBox::Event event) {
        if (event == UIFlowEditBox::Event::ENDED) layout().setVisible("tweetWindow", false);
    });
    writeLabel_ = box;
}

std::string WriteTweetPopupMediator::currentText() const {
    // The layout owns the box and writeLabel_ only watches it. If the box is gone, just the tail
    // remains.
    const auto box = writeLabel_.lock();
    return std::string(box ? box->text() : "") + tailText_;
}

void WriteTweetPopupMediator::update() {
    // The queue clears the whole layer when the last of its open popups closes.
    if (!layout().root()->parent()) use<GameSceneMediator>().popupLayer->add(layout().root());
    const std::string text = currentText();
    layout().setText("text", text);
    layout().setText("remain", '(' + std::to_string(text.size()) + '/' + std::to_string(MOST_BYTES) + ')');
    // Exactly 140 bytes still fit, 141 turn the counter red. tweet() refuses by the same
    // comparison, so keep the two alike.
    layout().at("remain").setColor(text.size() > MOST_BYTES ? TOO_LONG : FITS);
}

// Android shows an input line of its own.
void WriteTweetPopupMediator::modifyText() {
    if (game().app().device().getMeta("platform") != "android") layout().setVisible("tweetWindow", true);
    if (const auto box = writeLabel_.lock()) box->setFocus();
}

void WriteTweetPopupMediator::tweet() {
    // Brings preview and counter up to date first, so that a refusal for length matches what the
    // player sees.
    update();
    const std::string text = currentText();
    if (text.size() > MOST_BYTES) return use<MessageBox>().tell("TWITTER_TEXT_LENGTH_TOO_LONG");
    const auto onAnswer = [this](const Answer& answer) {
        // Id and outcome must be set before close(), because onClose passes them on.
        tweetId_ = answer.get<std::string>("mentionId");
        outcome_ = answer.get<int>("ret") == 1 ? Outcome::SENT : Outcome::FAILED;
        close();
    };
    game().app().twitter().tweet(text, mediaId_, use<TwitterFlow>().awaitAnswer(whileOpen(onAnswer)));
}

}
