/*
 * Runs the options window: sound and notification switches, help pages, the welcome text and the
 * farm's address. The menu button first asks for the number of bought candies and then sets the
 * input mode that opens the window. Switches take effect at once through OptionProxy, whose UPDATE
 * redraws the check marks. The two texts are different: they stay in their edit boxes until the
 * exit button, which asks about each changed one, closes the window and then sends the requests.
 */
#include "game/features/options/OptionWindowMediator.h"

#include "common/Url.h"
#include "game/features/options/AccountCommands.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/friends/SnsProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/OptionProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/BrowserSwitcher.h"
#include "lanholm/DeviceData.h"
#include "lanholm/Installation.h"
#include "lanholm/widgets/UIFlowEditBox.h"

namespace game {

namespace {

using Mediator = OptionWindowMediator;
constexpr const char* LAYOUT = "OptionWindowUI";
constexpr const char* WELCOME = "flLabel1";       // holds the edit box for the welcome text
constexpr const char* ADDRESS = "flfarmurllabel"; // the same for the farm's address

// The customer service's code for the store that the game was installed from.
const char* marketCode(const Lanholm::DeviceData& device) {
    // On Android, one market has a code of its own and any other gives "GOOG"; other platforms
    // give "unknown".
    const std::string platform = device.getMeta("platform");
    if (platform == "ios") return "APPL";
    if (platform != "android") return "unknown";
    return device.getMeta("marketName") == "naver" ? "NStore" : "GOOG";
}

}

OptionWindowMediator::OptionWindowMediator(Game& game)
    : Window(game, {.layout = LAYOUT, .state = "default", .frame = "flScale9Sprite1", .popsButtons = true}) {
    using enum UiEventKind;
    // The exit button goes to onExit rather than close, since closing directly would drop typed
    // texts without a question.
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, "default", "btn_bgm_on", TOUCH_END, &Mediator::toggle<&Options::bgmEnable>},
        {LAYOUT, "default", "btn_effect_on", TOUCH_END, &Mediator::toggle<&Options::effectSoundEnable>},
        {LAYOUT, "default", "btn_wool_on", TOUCH_END, &Mediator::toggle<&Options::woolNotificationEnable>},
        {LAYOUT, "default", "btn_hungry_on", TOUCH_END,
         &Mediator::toggle<&Options::hungryNotificationEnable>},
        {LAYOUT, "default", "btn_baby_on", TOUCH_END, &Mediator::toggle<&Options::babyNotificationEnable>},
        {LAYOUT, "default", "btn_crop_on", TOUCH_END, &Mediator::toggle<&Options::cropNotificationEnable>},
        {LAYOUT, "default", "btn_craft_on", TOUCH_END, &Mediator::toggle<&Options::craftNotificationEnable>},
        {LAYOUT, "default", "btn_wolf_on", TOUCH_END, &Mediator::toggleWolf},
        {LAYOUT, "default", "btn_ask", TOUCH_END, &Mediator::onAsk},
        {LAYOUT, "default", "btn_help", TOUCH_END, &Mediator::onHelp},
        {LAYOUT, "default", "btn_exit", TOUCH_END, &Mediator::onExit},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    openInModes({InputModeProxy::OPTION_WINDOW});
    // Both updates can arrive while the window is closed; refresh() returns early then.
    observe(OptionProxy::UPDATE, [this] { refresh(); });
    observe(OwnerInfoProxy::UPDATE, [this] { refresh(); });
    const auto openFromMenu = [this] {
        // The captures are evaluated before the request goes out: the menu folds right away, and
        // the mode is the one at the time of the tap. The answer is not looked at, so the window
        // opens without a new candy count too. If the mode has changed meanwhile, nothing opens.
        const auto open = [this, menu = use<MainUIMediator>().fold(),
                           mode = use<InputModeProxy>().currentInputMode()](const Answer&) {
            // A link may have led to another farm meanwhile.
            if (use<InputModeProxy>().is({mode})) use<InputModeProxy>().update(InputModeProxy::OPTION_WINDOW);
            // Hands the folded menu over to the window, so that it lasts as long as the window is
            // open instead of ending with this callback.
            if (isOpen()) keepWhileOpen(menu);
        };
        runAsyncCmd(GetUserCashCandyCmd(), {.busy = true}, open);
    };
    use<MainUIMediator>().setCommand(MainUIMediator::OPTION, {openFromMenu});
}

void OptionWindowMediator::onOpen() {
    // The edit boxes are filled here and not in refresh(), because an update that arrives while
    // the player types would overwrite the text. The welcome box needs no placeholder, as
    // welcome() supplies a default text.
    addEditBox(WELCOME, welcome(), nullptr, 30);
    addEditBox(ADDRESS, use<OwnerInfoProxy>()->externalId, "OPTION_FARMURL_PLACEHOLDER", 20);
    const Lanholm::Installation& installation = game().app().installation();
    // The buttons that lead to a page are hidden when the installation names none.
    layout().setVisible("btn_ask", !installation.getCustomerServicePage().empty());
    layout().setVisible("btn_help", !installation.getHelpPage().empty());
    refresh();
}

void OptionWindowMediator::refresh() const {
    if (!isOpen()) return;
    layout().setText("option_userid_title_txt", use<OwnerInfoProxy>()->userId.text());
    layout().setText("option_patch_title_txt", "ver." + game().app().installation().getCurrentVersion());
    layout().setVisible("btn_login", use<SnsProxy>().guest);
    layout().setVisible("btn_logout", !use<SnsProxy>().guest);
    const auto& options = use<OptionProxy>();
    layout().setVisible("bgmChecker", options->bgmEnable);
    layout().setVisible("effectSoundChecker", options->effectSoundEnable);
    layout().setVisible("woolChecker", options->woolNotificationEnable);
    layout().setVisible("hungryChecker", options->hungryNotificationEnable);
    layout().setVisible("babyChecker", options->babyNotificationEnable);
    layout().setVisible("cropChecker", options->cropNotificationEnable);
    layout().setVisible("craftChecker", options->craftNotificationEnable);
    layout().setVisible("wolfChecker", options->wolfNotificationEnable);
}

// --- Switches and pages

template <auto OPTION> void OptionWindowMediator::toggle() { use<OptionProxy>().toggleOption(OPTION); }

// Push notifications about wolves would come from the server. Ours only notes the choice.
void OptionWindowMediator::toggleWolf() {
    // The switch is turned first, so the command below sends the new value. The command does not
    // report errors, and the local choice stays whatever the answer.
    toggle<&Options::wolfNotificationEnable>();
    runCmd(UpdateOwnerOptionCmd(use<OptionProxy>()->wolfNotificationEnable));
}

void OptionWindowMediator::onAsk() {
    use<MessageBox>().ask(use<LocalizeManager>().getString("ASK_USER_HELP_TXT"), [this] {
        Lanholm::App& app = game().app();
        std::string page = app.installation().getCustomerServicePage();
        // The market goes in directly after the '?', before the page's own parameters: "ask?a=1"
        // becomes "ask?market=GOOG&a=1", and the version and user id follow at the end. The page
        // must therefore contain a '?'. The appended values are encoded, as they may hold
        // characters with a meaning in a URL.
        page.insert(page.find('?') + 1, std::string("market=") + marketCode(app.device()) + '&');
        app.browser().switchBrowser(page +
                                    "&ver=" + common::urlEncode(app.installation().getCurrentBuildVersion()) +
                                    "&uid=" + common::urlEncode(use<OwnerInfoProxy>()->userId.text()));
    });
}

void OptionWindowMediator::onHelp() {
    use<MessageBox>().ask(use<LocalizeManager>().getString("ASK_USER_HELP_TXT2"), [this] {
        game().app().browser().switchBrowser(game().app().installation().getHelpPage());
    });
}

// --- Welcome text and address

std::string OptionWindowMediator::welcome() const {
    const std::string& own = use<OwnerInfoProxy>()->state;
    // The default is only shown; it is not stored in the player's record here.
    return own.empty() ? use<LocalizeManager>().getString("FARM_WELCOME_TXT") : own;
}

void OptionWindowMediator::addEditBox(const char* holder, const std::string& text, const char* placeholderKey,
                                      size_t maxLength) const {
    constexpr engine::Point OVERHANG{3, 5}; // the box takes taps a little beyond its holder
    engine::Node& board = layout().at(holder);
    const engine::Size size = board.size();
    // The overhang counts on both sides: a holder of 100 by 20 gets a box of 106 by 30, centred so
    // that it sticks out by 3 and 5. typedInto() reads the holder's first child, so the box must
    // be the first thing added to it.
    const auto box = board.add(engine::make<Lanholm::UIFlowEditBox>(
        engine::Size{size.width + 2 * OVERHANG.x, size.height + 2 * OVERHANG.y}, 9));
    box->setPosition(board.box().center());
    if (placeholderKey) box->setPlaceholder(use<LocalizeManager>().getString(placeholderKey));
    box->setMaxLength(maxLength);
    box->setText(text);
}

std::string OptionWindowMediator::typedInto(const char* holder) const {
    return std::string(layout().at(holder).children().front()->text());
}

// The requests go out once the window has closed.
void OptionWindowMediator::onExit() {
    // Both texts are read now and copied into the callbacks, because they are needed after
    // close(), when the edit boxes can no longer be relied on.
    const std::string text = typedInto(WELCOME), word = typedInto(ADDRESS);
    // The second question waits for the answer to the first, and the window closes only after
    // both. An empty address has its own question, since saving it is allowed and clears the
    // address.
    askToSave(text != use<OwnerInfoProxy>()->state, "OPTION_WELCOME_MSG_POPUP", [=, this](bool keepsText) {
        const char* question = word.empty() ? "OPTION_FARMURL_EMPTY_POPUP" : "OPTION_FARMURL_POPUP";
        askToSave(word != use<OwnerInfoProxy>()->externalId, question, [=, this](bool keepsWord) {
            close();
            if (keepsText) saveWelcome(text);
            if (keepsWord) saveAddress(word);
        });
    });
}

void OptionWindowMediator::askToSave(bool changed, const char* questionKey,
                                     std::function<void(bool yes)> then) const {
    // Calling then(false) directly keeps the chain going without a question. If only the address
    // has changed, the player sees one message; if neither has, the window closes at once.
    if (!changed) return then(false);
    use<MessageBox>().show({.text = use<LocalizeManager>().getString(questionKey),
                            .kind = MessageBox::Kind::QUESTION,
                            .onAnswer = [then = std::move(then)](MessageBox::Choice answer) {
                                // Whatever is not YES counts as no: the text is not saved, but the
                                // exit goes on.
                                then(answer == MessageBox::Choice::YES);
                            }});
}

void OptionWindowMediator::saveWelcome(const std::string& text) const {
    runAsyncCmd(UpdateOwnerStateCmd(text), [this](const Answer& answer) {
        if (!answer.ok()) return;
        // An answer can be ok and still refuse the text, so this flag picks the message. A failed
        // request gets no message here.
        const bool isAvailable = answer.get<bool>("isAvailableName");
        use<MessageBox>().tell(isAvailable ? "FARM_MSG_CHANGE_TXT" : "FARM_MSG_INVALID_CHANGE_TXT");
    });
}

void OptionWindowMediator::saveAddress(const std::string& word) const {
    // No callback is needed: the answer brings the player's record, and the new address comes with
    // it.
    runAsyncCmd(UpdateExternalIdCmd(word), CommandProgress{.busy = true});
}

}
