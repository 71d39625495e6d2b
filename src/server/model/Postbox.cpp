/*
 * Builds letters with their gifts and stores them. A change to the player's postbox is answered
 * with the whole box, while other recipients get it through their outbox.
 */
#include "server/model/Postbox.h"

#include "common/records/types/Rows.h"
#include "server/model/Outbox.h"

namespace server {

using namespace common;

Attachment attachmentOf(const PriceRow& gift) {
    if (gift.attr == Attr::DECO) return {.deco = {{.decoTypeId = gift.id, .num = gift.amount}}};
    if (gift.attr == Attr::PET) return {.pet = {{.petTypeId = gift.id, .num = gift.amount}}};
    // Any other attr is treated as an item.
    return {.item = {{.itemTypeId = gift.id, .num = gift.amount}}};
}

void post(Call& call, const Id& recipient, const Letter& letter) {
    const PostBoxInfo entry{call.storage.nextId("letter"), letter.sender, letter.message,
                            toText(letter.attached)};
    call.storage.save(recipient, entry);
    // Needed because notify skips the player who sent the request.
    if (recipient == call.player) answerPostbox(call);
    notify(call, recipient, entry);
}

void Shelf<PostBoxInfo>::addToAnswer(Call& call, const PostBoxInfo&) { answerPostbox(call); }

void answerPostbox(Call& call) {
    call.answer.set("updatedPostboxes", call.storage.all<PostBoxInfo>(call.player));
}

}
