#pragma once
#include "server/content/Check.h"
#include "server/content/FarmPlan.h"

namespace server {

// A player whom the server plays itself, and their farm as every visitor finds it.
struct Neighbour : FarmPlan {
    enum class Wolf { NONE, PROWLS, GONE };

    bool asks = false;    // sends every new player a friend request
    bool refuses = false; // turns every request down
    Wolf wolf = Wolf::NONE;
    std::optional<Id> bait; // the field on which another neighbour's sheep is found eating
    std::vector<std::string> guestbookLines;
    Id presentId;
    std::string presentMessage;

    std::int64_t version = 0; // changes with the file
};

// Reads a ".farm" file; assets/data/server/neighbours/README.md explains the form.
Neighbour readNeighbour(std::string_view text, const std::string& file, const common::StaticData& data,
                        const Report& report);

}
