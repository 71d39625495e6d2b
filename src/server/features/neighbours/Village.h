#pragma once
#include "common/records/Monster.h"
#include "server/core/Call.h"

// The neighbours themselves and their farms.
namespace server {

// The neighbour with this id. Null for anybody else, also for one whose account a player has taken over.
const Neighbour* neighbourOf(Call& call, const Id& userId);

// Sends a request in a neighbour's name, so that they obey the same rules as a player. False when it was
// refused: then it has changed nothing.
bool actAs(Call& call, const Id& actor, std::string_view endpoint, Call::Parameters parameters);

// The parameters by which a request names a pet.
Call::Parameters naming(const common::PetRecord& pet);
void attack(Call& call, const Id& attacker, const common::MonsterInstanceInfo& wolf);

// Makes the neighbours' accounts when the server starts. Their land is laid out when it is first visited, and
// again after their file has changed.
void moveNeighboursIn(Call& call);
void layOutLand(Call& call, const Neighbour& neighbour);

// Puts fields and sheep back as the neighbour's file has them, so that visitors find something to do.
void renewFarm(Call& call, const Neighbour& host);
// Puts a sheep of the next neighbour on the host's bait, unless one is eating there.
void plantThief(Call& call, const Neighbour& host);
// The sheep with which a neighbour steals, made hungry; nothing while it is away.
std::optional<common::PetRecord> hungrySheepOf(Call& call, const Neighbour& owner);

// The wolf against which a neighbour calls the player. One that prowls is on their farm, hit once by another
// neighbour; one that is gone is nowhere.
common::MonsterInstanceInfo wolfOf(Call& call, const Neighbour& caller);

// Once a day the neighbours' weekly scores grow, and others see that they have logged in.
void passDay(Call& call);

}
