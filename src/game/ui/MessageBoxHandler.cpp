/*
 * Turns touches on the message box's buttons into answers for MessageBox. The constructor hands
 * UiEvents one table, whose rows pair a layout, its types, a button and an event with a method
 * here. The methods keep no state and pass straight on to MessageBox.
 */
#include "game/ui/MessageBoxHandler.h"

#include "game/ui/MessageBox.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

MessageBoxHandler::MessageBoxHandler(Game& game)
    : Module(game) {
    using enum UiEventKind;
    constexpr const char *LAYOUT = "MessageBoxUI",
                         *QUESTIONS = "type2 type3 type6 type14 type16 typeCharmBattle";
    // With the answer as a template argument, each of these is a plain pointer to a method without
    // parameters, which a row can hold.
    constexpr auto YES = &MessageBoxHandler::answer<MessageBox::Choice::YES>;
    constexpr auto NO = &MessageBoxHandler::answer<MessageBox::Choice::NO>;
    constexpr auto CANCEL = &MessageBoxHandler::answer<MessageBox::Choice::CANCEL>;
    // In type3 the three buttons stay distinct: ok is YES, no is NO and close is CANCEL.
    static constexpr Binding<MessageBoxHandler> BINDINGS[] = {
        {LAYOUT, "type1 type1Long type1Product type8 type8Worring type15 type17 typeAdPresent",
         "FW_MessageBox_confirm", TOUCH_END, YES},
        {LAYOUT, "type1Product type8 type8Worring type17", "flButton1", TOUCH_END, CANCEL},
        {LAYOUT, QUESTIONS, "FW_MessageBox_ok", TOUCH_END, YES},
        {LAYOUT, QUESTIONS, "FW_MessageBox_no", TOUCH_END, NO},
        {LAYOUT, "type3 type13", "FW_MessageBox_close", TOUCH_END, CANCEL},
        {LAYOUT, "type13", "FW_MessageBox_Gototitle", TOUCH_END, YES},
        {LAYOUT, "type13", "FW_MessageBox_KakaoOut", TOUCH_END, CANCEL},
        {LAYOUT, "type6", "FW_checkbox", TOUCH_END, &MessageBoxHandler::onCheck},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

template <auto ANSWER> void MessageBoxHandler::answer() { use<MessageBox>().answer(ANSWER); }

void MessageBoxHandler::onCheck() { use<MessageBox>().toggleCheck(); }

}
