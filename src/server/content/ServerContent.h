#pragma once
#include "common/StaticRecords.h"
#include "common/records/Item.h"
#include "common/records/User.h"

namespace server {

using common::Id;
using common::Member;
using common::member;

// Numbers of the rules that only the server needs.
struct ServerSettings {
    int careExp = 0;          // for a touch or a bath
    int growPointPerMilk = 0; // a lamb's growth
    int qualityPerWool = 0;
    int illnessAfter = 0; // seconds that a sheep bears being hungry and dirty
    int levelUpGold = 0;  // times the new level
    int levelUpCandy = 0;
    int treasureGold = 0; // in a decoration
    int presentsPerDay = 0;
    common::FriendPointsRecord friendPoints; // for each farm and day
    std::vector<std::string> refusedNames;   // words that no name may hold

    static constexpr Member MEMBERS[] = {
        member<&ServerSettings::careExp>("careExp"),
        member<&ServerSettings::growPointPerMilk>("growPointPerMilk"),
        member<&ServerSettings::qualityPerWool>("qualityPerWool"),
        member<&ServerSettings::illnessAfter>("illnessAfter"),
        member<&ServerSettings::levelUpGold>("levelUpGold"),
        member<&ServerSettings::levelUpCandy>("levelUpCandy"),
        member<&ServerSettings::treasureGold>("treasureGold"),
        member<&ServerSettings::presentsPerDay>("presentsPerDay"),
        member<&ServerSettings::friendPoints>("friendPoints"),
        member<&ServerSettings::refusedNames>("refusedNames"),
    };
};

// A farm as it is at first, with its owner: a new player's, or a neighbour's.
struct FarmPlan {
    common::UserRecord user;
    common::FarmRecord farm;
    std::vector<common::FieldRecord> fields;
    std::vector<common::DecoRecord> decos;
    std::vector<common::PetRecord> pets;
    std::vector<common::ItemRecord> items;

    static constexpr Member MEMBERS[] = {
        member<&FarmPlan::user>("user"),     member<&FarmPlan::farm>("farm"),
        member<&FarmPlan::fields>("fields"), member<&FarmPlan::decos>("decos"),
        member<&FarmPlan::pets>("pets"),     member<&FarmPlan::items>("items"),
    };
};

}
