#pragma once
#include "common/records/Deco.h"
#include "common/records/Field.h"
#include "common/records/Item.h"
#include "common/records/Pet.h"
#include "common/records/User.h"

namespace server {

using common::Id;
using common::Member;
using common::member;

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
