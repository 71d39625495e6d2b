#include "game/features/options/OptionWindowMediator.h"

#include "common/Url.h"
#include "game/features/options/AccountCommands.h"
#include "game/hud/CommandMenuMediator.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/InputModeProxy.h"
#include "game/model/OptionProxy.h"
#include "game/model/OwnerInfoProxy.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/layout/Layout.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/BrowserSwitcher.h"
#include "lanholm/DeviceData.h"
#include "lanholm/Installation.h"
#include "lanholm/widgets/UIFlowEditBox.h"

namespace game {

namespace {

using Mediator = OptionWindowMediator;
constexpr const char* WELCOME = "flLabel1";       // the board that visitors' greeting is written on
constexpr const char* ADDRESS = "flfarmurllabel"; // the same for the farm's address word

// As the customer service calls the store that the game came from.
const char* marketCode(const Lanholm::DeviceData& device) {
    const std::string platform = device.getMeta("platform");
    if (platform == "ios") return "APPL";
    if (platform != "android") return "unknown";
    return device.getMeta("marketName") == "naver" ? "NStore" : "GOOG";
}

}

OptionWindowMediator::OptionWindowMediator(Game& game)
    : Module(game) {
    using enum UiEventKind;
    constexpr const char* LAYOUT = "OptionWindowUI";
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
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    observe(OptionProxy::UPDATE, [this] { refresh(); });
    use<CommandMenuMediator>().add(CommandMenuMediator::Place::OPTION,
                                   {.picture = "UI/main/option_button__50p.png", .run = [this] {
                                        use<CommandMenuMediator>().closeMenu();
                                        use<InputModeProxy>().update(InputModeProxy::OPTION_WINDOW);
                                    }});
}

OptionWindowMediator::~OptionWindowMediator() = default;

void OptionWindowMediator::onInputModeUpdate() {
    if (!use<InputModeProxy>().is({InputModeProxy::OPTION_WINDOW}))
        window_.reset();
    else if (!window_)
        open();
}

void OptionWindowMediator::open() {
    window_ = std::make_unique<Layout>(game(), "OptionWindowUI");
    use<GameSceneMediator>().windowLayer->add(window_->root());
    window_->setState("default");
    addEditBox(WELCOME, welcome(), "", 30);
    addEditBox(ADDRESS, use<OwnerInfoProxy>()->externalId, "OPTION_FARMURL_PLACEHOLDER", 20);
    const Lanholm::Installation& installation = game().app().installation();
    window_->setVisible("btn_ask", !installation.getCustomerServicePage().empty());
    window_->setVisible("btn_help", !installation.getHelpPage().empty());
    window_->setText("option_userid_title_txt", use<OwnerInfoProxy>()->userId.text());
    window_->setText("option_patch_title_txt", "ver." + installation.getCurrentVersion());
    refresh();
    CustomAction::runWindowOpenAction(game(), *window_->getComponent("flScale9Sprite1"));
    window_->playButtonCreateAnimation();
}

void OptionWindowMediator::refresh() const {
    if (!window_) return;
    const auto& options = use<OptionProxy>();
    window_->setVisible("bgmChecker", options->bgmEnable);
    window_->setVisible("effectSoundChecker", options->effectSoundEnable);
    window_->setVisible("woolChecker", options->woolNotificationEnable);
    window_->setVisible("hungryChecker", options->hungryNotificationEnable);
    window_->setVisible("babyChecker", options->babyNotificationEnable);
    window_->setVisible("cropChecker", options->cropNotificationEnable);
    window_->setVisible("craftChecker", options->craftNotificationEnable);
    window_->setVisible("wolfChecker", options->wolfNotificationEnable);
}

// --- Switches and pages

template <auto OPTION> void OptionWindowMediator::toggle() { use<OptionProxy>().toggleOption(OPTION); }

// The server itself sends word of wolves.
void OptionWindowMediator::toggleWolf() {
    toggle<&Options::wolfNotificationEnable>();
    runAsyncCmd(UpdateOwnerOptionCmd(use<OptionProxy>()->wolfNotificationEnable));
}

void OptionWindowMediator::onAsk() {
    use<MessageBox>().ask(use<LocalizeManager>().getString("ASK_USER_HELP_TXT"), [this] {
        Lanholm::App& app = game().app();
        std::string page = app.installation().getCustomerServicePage();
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

// --- What the farm tells its visitors

std::string OptionWindowMediator::welcome() const {
    const std::string& own = use<OwnerInfoProxy>()->state;
    return own.empty() ? use<LocalizeManager>().getString("FARM_WELCOME_TXT") : own;
}

void OptionWindowMediator::addEditBox(const char* holder, const std::string& text, const char* placeholderKey,
                                      size_t maxLength) const {
    constexpr float MARGIN = 8;
    const engine::NodePtr board = window_->getComponent(holder);
    const engine::Size size = board->size();
    const auto box = board->add(
        engine::make<Lanholm::UIFlowEditBox>(engine::Size{size.width - 2 * MARGIN, size.height}, 12));
    box->setPosition(board->box().center());
    box->setPlaceholder(use<LocalizeManager>().getString(placeholderKey));
    box->setMaxLength(maxLength);
    box->setText(text);
}

std::string OptionWindowMediator::typedInto(const char* holder) const {
    return std::string(window_->getComponent(holder)->children().front()->text());
}

// All is asked before anything is sent: an answer's box would take the place of an open question.
void OptionWindowMediator::onExit() {
    const std::string text = typedInto(WELCOME), word = typedInto(ADDRESS);
    askToSave(text != welcome(), "OPTION_WELCOME_MSG_POPUP", [=, this](bool keepsText) {
        const char* question = word.empty() ? "OPTION_FARMURL_EMPTY_POPUP" : "OPTION_FARMURL_POPUP";
        askToSave(word != use<OwnerInfoProxy>()->externalId, question, [=, this](bool keepsWord) {
            use<InputModeProxy>().update(InputModeProxy::DEFAULT);
            if (keepsText) saveWelcome(text);
            if (keepsWord) saveAddress(word);
        });
    });
}

void OptionWindowMediator::askToSave(bool changed, const char* questionKey,
                                     std::function<void(bool yes)> then) const {
    if (!changed) return then(false);
    use<MessageBox>().show({.text = use<LocalizeManager>().getString(questionKey),
                            .kind = "2",
                            .onAnswer = [then = std::move(then)](MessageBox::Answer answer) {
                                then(answer == MessageBox::Answer::YES);
                            }});
}

void OptionWindowMediator::saveWelcome(const std::string& text) const {
    runAsyncCmd(UpdateOwnerStateCmd(text), [this](const Answer& answer) {
        if (!answer.ok()) return;
        const bool isAvailable = answer.get<bool>("isAvailableName");
        use<MessageBox>().showMessage(use<LocalizeManager>().getString(
            isAvailable ? "FARM_MSG_CHANGE_TXT" : "FARM_MSG_INVALID_CHANGE_TXT"));
    });
}

void OptionWindowMediator::saveAddress(const std::string& word) const {
    runAsyncCmd(UpdateExternalIdCmd(word), [busy = use<BusyIndicatorMediator>().show()](const Answer&) {});
}

}
