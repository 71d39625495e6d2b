#pragma once
#include "common/records/Postbox.h"
#include "common/records/types/Rows.h"
#include "server/core/Call.h"

namespace server {

template <> struct Shelf<common::PostBoxInfo> {
    static constexpr std::string_view KIND = "letter";
    static Id key(const common::PostBoxInfo& letter) { return letter.postboxId; }
    static ChangeLists lists(const common::PostBoxInfo&) { return {"updatedPostboxes", "removedPostboxes"}; }
    static void addToAnswer(Call& call, const common::PostBoxInfo&);
};

struct Letter {
    std::string sender, message;
    common::Attachment attached;

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::sender>("sender"), member<&R::message>("message"),
                                         member<&R::attached>("attached")};
};

common::Attachment attachmentOf(const common::PriceRow& gift);

// Puts a letter into a postbox. If it is the player's own, the answer carries the whole box.
void post(Call& call, const Id& recipient, const Letter& letter);
// Puts the player's whole postbox into the answer: the game replaces its list by it.
void answerPostbox(Call& call);

}
