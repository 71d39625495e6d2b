#pragma once
#include "server/core/Call.h"

// Who is about, and on which farm.
namespace server {

// The players whom the server plays itself, and those whom plans add, have the ids up to this one.
inline constexpr std::int64_t LAST_SIMULATED = 1000;
// Whether the server plays this user, as it does until a game logs in as them.
bool isSimulated(Call& call, const Id& userId);

// The player has logged in, and sees their own farm.
void noteLogin(Call& call);
// What others see as the last login of a simulated player.
void noteSeen(Call& call, const Id& userId, std::int64_t time);
// As a date text; the present time for somebody who has never logged in.
std::string lastLoginOf(Call& call, const Id& userId);

// The player has loaded that farm, or news of it; 0 for a farm of the story.
void noteVisit(Call& call, const Id& host);
// Whose farm the player loaded last.
Id farmOnScreenOf(Call& call, const Id& userId);
// The other players who came to a farm, or asked for news there, within the last hour and have loaded no
// other since.
std::vector<Id> visitorsOf(Call& call, const Id& host);

}
