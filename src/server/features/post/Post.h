#pragma once
#include "server/core/Call.h"

// What one player leaves for another. Neither need be the sender of the request, and no daily allowance is
// spent: the simulated neighbours use them too.
namespace server {

void writeInGuestbook(Call& call, const Id& writer, const Id& owner, const std::string& message);

// As a letter under the sender's name. It costs them nothing.
void sendPresent(Call& call, const Id& sender, const Id& recipient, const common::PresentType& present,
                 const std::string& message);

}
