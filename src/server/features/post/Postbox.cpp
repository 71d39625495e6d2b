// The postbox: fetching its letters and taking what they carry.
#include "server/model/Postbox.h"

#include "common/records/types/Rows.h"
#include "server/core/Feature.h"
#include "server/features/pets/Pet.h"
#include "server/model/Rewards.h"

namespace server {
namespace {

using namespace common;

// Flattens the letter's three lists into rows for grant. An entry without a type id still makes a
// row, under a default Id.
std::vector<PriceRow> giftsIn(const Attachment& attached) {
    std::vector<PriceRow> gifts;
    for (const auto& item : attached.item)
        gifts.push_back({Attr::ITEM, item.itemTypeId.value_or(Id()), item.num});
    for (const auto& deco : attached.deco)
        gifts.push_back({Attr::DECO, deco.decoTypeId.value_or(Id()), deco.num});
    for (const auto& pet : attached.pet) gifts.push_back({Attr::PET, pet.petTypeId.value_or(Id()), pet.num});
    return gifts;
}

// The letter is looked up among the player's own, so the id of somebody else's letter ends in
// NOT_FOUND_POSTBOX, as does a second request for one already taken.
void receivePostbox(Call& call) {
    const auto letter = call.storage.find<PostBoxInfo>(call.player, call.id("postboxId"));
    if (!letter) throw Refusal{NOT_FOUND_POSTBOX};
    const auto attached = fromText<Attachment>(letter->attached);
    // Asked only when the letter carries a pet: a full stock must not hold back a letter of items
    // or decorations.
    if (!attached.pet.empty()) checkRoomInStock(call);
    grant(call, giftsIn(attached));
    // Comes after grant, so that a refusal there leaves the letter in the postbox.
    call.remove(*letter);
}

// "letters": [{"sender": "ケイティ", "message": "どうぞ", "attached": {"item": [{"itemTypeId": 6, "num":
// 5}]}}], the oldest first.
struct PostboxPlan {
    std::vector<Letter> letters;

    template <class R> static constexpr Member MEMBERS[] = {member<&R::letters>("letters")};
};

// Posts in the order of the plan, which is why the plan has to list the oldest letter first.
void fillPostbox(Call& call, const PostboxPlan& plan) {
    for (const Letter& letter : plan.letters) post(call, call.player, letter);
}

constexpr Endpoint ENDPOINTS[] = {
    {"getPostboxList.php", answerPostbox},
    {"receivePostbox.php", receivePostbox},
};

}

extern const Feature POSTBOX{
    .endpoints = ENDPOINTS, .addToLogin = answerPostbox, .plan = planPart<PostboxPlan, fillPostbox>()};

}
