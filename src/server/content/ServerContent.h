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

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::careExp>("careExp"),
        member<&R::growPointPerMilk>("growPointPerMilk"),
        member<&R::qualityPerWool>("qualityPerWool"),
        member<&R::illnessAfter>("illnessAfter"),
        member<&R::levelUpGold>("levelUpGold"),
        member<&R::levelUpCandy>("levelUpCandy"),
        member<&R::treasureGold>("treasureGold"),
        member<&R::presentsPerDay>("presentsPerDay"),
        member<&R::friendPoints>("friendPoints"),
        member<&R::refusedNames>("refusedNames"),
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

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::user>("user"),   member<&R::farm>("farm"), member<&R::fields>("fields"),
        member<&R::decos>("decos"), member<&R::pets>("pets"), member<&R::items>("items"),
    };
};

}
