#pragma once
#include "server/core/Call.h"

// A plan says in JSON how a new player starts, for tests and scripts. What it leaves out is as on the first
// farm (assets/data/server/firstFarm.json).
//
//     "base": "tests/plans/veteran.json"  another plan, whose members hold unless this one has them too
//     "level": 20
//     "user": {"petInvenNum": 10}         any members of the user record; likewise "farm"
//     "items": [[6, 5000], [101, 0]]      counts; other items stay as on the first farm
//     "fields": [{"state": "beared", "cropTypeId": 102}]
//     "decos": [{"decoTypeId": 41, "x": 2, "y": 5}]
//     "pets": [{"adult": true}, {"petTypeId": 2, "fullQuality": true, "inInventory": true}]
//
// The last three are lists of records and replace those of the first farm. Without ids, fields and pets count
// from 0 and decorations from 1. Without "x" a field or decoration gets the free place nearest to the middle.
// "others": [{"link": "accept", "level": 12}] are plans of further players, 501, 502 .. (SocialFriends.cpp).
// The neighbours do nothing to the player unless it has "neighbours": true.
// Features add members of their own (Feature::plan).
namespace server {

// Takes JSON text or the name of a file and returns the whole plan, its base included.
// Both functions throw std::invalid_argument for a mistake in the plan.
std::string readPlan(const std::string& textOrFile);

// Gives the player, who has a user record and nothing else, all that the plan says.
void applyPlan(Call& call, const std::string& plan);

}
