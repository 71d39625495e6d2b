#pragma once
#include "common/Record.h"

namespace common {

// A letter in a player's postbox.
struct PostBoxInfo {
    Id postboxId;
    std::string sender, message;
    std::string attached = "{}"; // an Attachment as JSON

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::postboxId>("postboxId"),
        member<&R::sender>("sender"),
        member<&R::message>("message"),
        member<&R::attached>("attached"),
    };
};

// What a letter carries; with nothing it is a plain message.
struct Attachment {
    static constexpr bool STRICT = true;

    // A piece of one of the lists below, which decides which of the three ids it has.
    struct Goods {
        std::optional<Id> itemTypeId, decoTypeId, petTypeId;
        int num = 1;

        template <class R>
        static constexpr Member MEMBERS[] = {
            member<&R::itemTypeId>("itemTypeId"),
            member<&R::decoTypeId>("decoTypeId"),
            member<&R::petTypeId>("petTypeId"),
            member<&R::num>("num"),
        };
    };

    std::vector<Goods> item, deco, pet;
    std::optional<JsonText> cp, notice; // a coupon, a notice: only their presence counts

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::item>("item"), member<&R::deco>("deco"),     member<&R::pet>("pet"),
        member<&R::cp>("cp"),     member<&R::notice>("notice"),
    };
};

}
