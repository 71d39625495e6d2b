/*
 * Connects the buttons of the message box to its answers. The constructor binds a table of layout,
 * box types, button and touch kind to four methods. Three of them play the button sound and then
 * hand YES, NO or CANCEL to MessageBox; the fourth toggles the checkbox.
 */
#include "game/messageBox/MessageBoxHandler.h"

#include "game/lib/layout/UiEvents.h"
#include "game/messageBox/MessageBox.h"
#include "game/sound/SoundMediator.h"

namespace game {

namespace {

using Handler = MessageBoxHandler;
constexpr auto TAP = UiEventKind::TOUCH_END;

// The second column lists the box types, separated by spaces, in which a button has this meaning.
// In type13, for example, Gototitle answers YES, while close and KakaoOut both answer CANCEL.
constexpr Binding<Handler> BINDINGS[] = {
    {"MessageBoxUI", "type1 type1Long type1Product type8 type8Worring type15 type17 typeAdPresent",
     "FW_MessageBox_confirm", TAP, &Handler::onYes},
    {"MessageBoxUI", "type2 type3 type6 type14 type16 typeCharmBattle", "FW_MessageBox_ok", TAP,
     &Handler::onYes},
    {"MessageBoxUI", "type2 type3 type6 type14 type16 typeCharmBattle", "FW_MessageBox_no", TAP,
     &Handler::onNo},
    {"MessageBoxUI", "type1Product type8 type8Worring type17", "flButton1", TAP, &Handler::onCancel},
    {"MessageBoxUI", "type3 type13", "FW_MessageBox_close", TAP, &Handler::onCancel},
    {"MessageBoxUI", "type13", "FW_MessageBox_Gototitle", TAP, &Handler::onYes},
    {"MessageBoxUI", "type13", "FW_MessageBox_KakaoOut", TAP, &Handler::onCancel},
    {"MessageBoxUI", "type6", "FW_checkbox", TAP, &Handler::onCheck},
};

}

MessageBoxHandler::MessageBoxHandler(Game& game)
    : Module(game) {
    use<UiEvents>().bind(*this, BINDINGS);
}

void MessageBoxHandler::onYes() {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    use<MessageBox>().answer(MessageBox::Answer::YES);
}

void MessageBoxHandler::onNo() {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    use<MessageBox>().answer(MessageBox::Answer::NO);
}

void MessageBoxHandler::onCancel() {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    use<MessageBox>().answer(MessageBox::Answer::CANCEL);
}

// Gives no answer: in type6 that still comes from the ok or no button.
void MessageBoxHandler::onCheck() { use<MessageBox>().toggleCheck(); }

}
