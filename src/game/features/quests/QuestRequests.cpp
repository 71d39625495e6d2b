/*
 * Leads three reports of a failed connection to forgetRequests(), so that a derived class drops
 * its marks in one place.
 */
#include "game/features/quests/QuestRequests.h"

#include "game/lib/ServerConnection.h"

namespace game {

QuestRequests::QuestRequests(Game& game)
    : Module(game) {
    observe(ServerConnection::NETWORK_ERROR, [this](int) { forgetRequests(); });
    observe(ServerConnection::SERVICE_UNAVAILABLE, [this](const std::string&) { forgetRequests(); });
    observe(ServerConnection::VERSION_NOT_SUPPORT, [this](const std::string&) { forgetRequests(); });
}

}
