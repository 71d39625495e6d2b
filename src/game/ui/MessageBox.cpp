#include "game/ui/MessageBox.h"

#include "game/lib/LocalizeManager.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBoxHandler.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/layout/Layout.h"

namespace game {

MessageBox::MessageBox(Game& game)
    : Module(game)
    , menu_(std::make_unique<Layout>(game, "MessageBoxUI")) {
    game.start<MessageBoxHandler>();
    use<GameSceneMediator>().messageLayer->add(menu_->root());
    hide();
}

MessageBox::~MessageBox() = default;

void MessageBox::show(Asking asking) {
    if (isVisible() && onAnswer_ && !asking.onAnswer) {
        notice_ = std::move(asking);
        return;
    }
    menu_->setState("type" + asking.kind);
    menu_->setText("FW_MessageBox_txt", asking.text);
    if (asking.kind != "13") menu_->setText("FW_MessageBox_txt2", asking.text);
    menu_->setText("FW_MessageBox_title", asking.title.empty()
                                              ? use<LocalizeManager>().getString("MESSAGEBOX_DEFAULT_TITLE")
                                              : asking.title);
    if (asking.kind == "8") {
        menu_->setText("FW_MessageBox_confirm", asking.caption);
        menu_->setText("FW_MessageBox_alert_txt", asking.warning);
    }
    checked_ = true;
    menu_->setVisible("FW_checkbox_x_img", checked_);
    closesItself_ = asking.closesItself;
    onAnswer_ = std::move(asking.onAnswer);
    menu_->root()->setVisible(true);
    menu_->playButtonCreateAnimation();
    if (const auto board = menu_->getComponent("FW_MessageBox_BG"))
        CustomAction::runWindowOpenAction(game(), *board);
}

void MessageBox::ask(std::string question, std::function<void()> onYes) {
    show({.text = std::move(question), .kind = "2", .onAnswer = [onYes = std::move(onYes)](Answer answer) {
              if (answer == Answer::YES) onYes();
          }});
}

void MessageBox::hide() { menu_->root()->setVisible(false); }

bool MessageBox::isVisible() const { return menu_->root()->visible(); }

void MessageBox::answer(Answer answer) {
    if (closesItself_) hide();
    if (const auto told = onAnswer_) told(answer); // it may show the next box
    if (notice_ && !isVisible()) show(*std::exchange(notice_, std::nullopt));
}

void MessageBox::toggleCheck() {
    checked_ = !menu_->isVisible("FW_checkbox_x_img");
    menu_->setVisible("FW_checkbox_x_img", checked_);
}

}
