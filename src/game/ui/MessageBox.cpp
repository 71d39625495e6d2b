#include "game/ui/MessageBox.h"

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

}

MessageBox::MessageBox(Game& game)
    : Module(game)
    , menu_(std::make_unique<Layout>(game, "MessageBoxUI")) {
    game.start<MessageBoxHandler>();
    use<GameSceneMediator>().messageLayer->add(menu_->root());
    hide();
}

MessageBox::~MessageBox() = default;

void MessageBox::show(Message message) {
    if (isVisible() && onAnswer_ && !message.onAnswer) {
        waiting_ = std::move(message);
        return;
    }
    menu_->setState(stateOf(message.kind));
    menu_->setText("FW_MessageBox_txt", message.text);
    if (message.kind != Kind::ACCOUNT_DELETION) menu_->setText("FW_MessageBox_txt2", message.text);
    menu_->setText("FW_MessageBox_title", message.title.empty()
                                              ? use<LocalizeManager>().getString("MESSAGEBOX_DEFAULT_TITLE")
                                              : message.title);
    if (message.kind == Kind::CONFIRMATION) {
        menu_->setText("FW_MessageBox_confirm", message.caption);
        menu_->setText("FW_MessageBox_alert_txt", message.warning);
    }
    checked_ = true;
    menu_->setVisible("FW_checkbox_x_img", checked_);
    closesItself_ = message.closesItself;
    onAnswer_ = std::move(message.onAnswer);
    menu_->root()->setVisible(true);
    menu_->playButtonCreateAnimation();
    if (const auto board = menu_->getComponent("FW_MessageBox_BG"))
        CustomAction::runWindowOpenAction(game(), *board);
}

void MessageBox::ask(std::string question, std::function<void()> onYes) {
    show({.text = std::move(question),
          .kind = Kind::QUESTION,
          .onAnswer = [onYes = std::move(onYes)](Answer answer) {
              if (answer == Answer::YES) onYes();
          }});
}

void MessageBox::hide() { menu_->root()->setVisible(false); }

bool MessageBox::isVisible() const { return menu_->root()->visible(); }

void MessageBox::answer(Answer answer) {
    if (closesItself_) hide();
    if (const auto callback = onAnswer_) callback(answer); // it may show the next box
    if (waiting_ && !isVisible()) show(*std::exchange(waiting_, std::nullopt));
}

void MessageBox::toggleCheck() {
    checked_ = !menu_->isVisible("FW_checkbox_x_img");
    menu_->setVisible("FW_checkbox_x_img", checked_);
}

}
