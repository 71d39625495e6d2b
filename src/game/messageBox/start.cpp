/*
 * Starts the message box module for a game.
 */
#include "game/messageBox/MessageBox.h"

namespace game {

void startMessageBox(Game& game) { game.start<MessageBox>(); }

}
