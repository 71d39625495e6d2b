/*
 * Answers queries about breeds and their classes by filtering the shared type tables and sorting
 * the hits for the shop or the diary. Two members keep state between calls: the breed copies with
 * sticker values, made on first request, and a tally per class that getUnlockedNum() raises. The
 * tally stands in for unlock times, so it tells classes apart only if a count was taken between
 * their unlocks.
 */
#include "game/model/pets/PetTypeInfo.h"

#include "common/records/types/Pet.h"
#include "common/records/types/Settings.h"
#include "common/rules/Pets.h"
#include "game/model/player/LockConditions.h"

namespace game {

using common::PetClassType;
using common::PetType;

namespace {

// The classes of the story's own sheep, which no shop lists.
bool isSpecial(const PetClassType& type) { return type.id == 98 || type.id == 99; }

}

PetTypeInfoProxy::Types PetTypeInfoProxy::getPetListByClass(const Id& classId) const {
    return inShopOrder(data().petTypeList.where(
        [&](const PetType& type) { return type.opened && type.classId == classId; }));
}

PetTypeInfoProxy::Types PetTypeInfoProxy::getPetListByCollectionClass(const Id& classId) const {
    // Goes by the diary flag and not by opened, so a breed that the shop doesn't offer can still
    // be listed and counted.
    return inShopOrder(
        data().petTypeList.where([&](const PetType& type) { return type.diary && type.classId == classId; }));
}

int PetTypeInfoProxy::getPetCountByCollectionClass(const Id& classId) const {
    return countOf(getPetListByCollectionClass(classId));
}

PetTypeInfoProxy::Types PetTypeInfoProxy::getPetClassInfoListOnLevel(int level) const {
    // A breed whose class is missing from the table is left out, and so is one that is open at
    // this level while its class isn't.
    return inShopOrder(data().petTypeList.where([&](const PetType& type) {
        const PetClassType* family = data().petClassTypeList.find(type.classId);
        return type.opened && opensAt(level, type) && family && opensAt(level, *family);
    }));
}

PetTypeInfoProxy::Types PetTypeInfoProxy::getLimitedPetList() const {
    return inShopOrder(
        data().petTypeList.where([](const PetType& type) { return type.tradeLevel && !type.opened; }));
}

// Without a sticker the caller gets its own argument back, with one a reference to the cached
// copy. Map nodes don't move, so that reference survives later insertions.
const PetType& PetTypeInfoProxy::setStickerInfo(bool applySticker, const PetType& type) {
    if (!applySticker) return type;
    const auto [place, isNew] = stickerCopies_.try_emplace(type.id, type);
    PetType& copy = place->second;
    // The first call fixes the values: a later one with the same id gets this copy, whatever its
    // type argument holds by then.
    if (!isNew) return copy;
    const common::Wool wool = common::woolOf(type, true, data());
    copy.exp = wool.exp;
    copy.totalWoolGrowingTime = wool.growingTime;
    // Only the first price entry takes the sticker's amount; a breed without a price gets none.
    if (!copy.totalWoolPrice.empty()) copy.totalWoolPrice.front().amount = wool.price;
    return copy;
}

const PetClassType* PetClassInfoProxy::getPetClassInfoByClass(std::string_view key) const {
    const Classes found = data().petClassTypeList.where(
        [&](const PetClassType& type) { return !isSpecial(type) && type.type == key; });
    // If several classes share the key, the last match wins.
    return found.empty() ? nullptr : found.back();
}

PetClassInfoProxy::Classes PetClassInfoProxy::getAllTypicalList() const {
    return inShopOrder(data().petClassTypeList.where(std::not_fn(isSpecial)));
}

PetClassInfoProxy::Classes PetClassInfoProxy::getTypicalListNotBox() const {
    Classes classes = getAllTypicalList();
    std::erase_if(classes, [](const PetClassType* type) { return type->id == BOX_CLASS || !type->opened; });
    return classes;
}

PetClassInfoProxy::Classes PetClassInfoProxy::getAllTypicalListNotBoxByCollection() const {
    return sortedBy(&PetClassType::diaryOrder, data().petClassTypeList.where([](const PetClassType& type) {
        return type.id != BOX_CLASS;
    }));
}

int PetClassInfoProxy::getUnlockedNum() {
    const Classes unlocked = data().petClassTypeList.where([this](const PetClassType& type) {
        return type.opened && !use<LockConditions>().isLock(type.lockBy);
    });
    // A class unlocked later trails the older ones by the number of calls it missed.
    for (const PetClassType* type : unlocked) ++sightings_[type->id];
    return countOf(unlocked);
}

Id PetClassInfoProxy::getLastUnlockedId() {
    // Counts first, so that a class unlocked since the last call has an entry. If classes 1 and 2
    // stand at 3 and class 5 has just opened, the tally becomes 4, 4 and 1, and 5 is returned. On
    // a tie the first in id order wins.
    getUnlockedNum();
    const auto latest =
        std::ranges::min_element(sightings_, {}, [](const auto& entry) { return entry.second; });
    return latest == sightings_.end() ? Id(-1) : latest->first;
}

// Compares tallies without raising them; an id that was never counted gives an empty list.
std::vector<Id> PetClassInfoProxy::getSameUnlockedId(const Id& id) const {
    const auto wanted = sightings_.find(id);
    if (wanted == sightings_.end()) return {};
    std::vector<Id> ids;
    for (const auto& [other, sightings] : sightings_)
        if (sightings == wanted->second) ids.push_back(other);
    return ids;
}

const common::StickerMultiple* StickerTypeProxy::getStickerMultiple(int time) const {
    return common::getStickerMultiple(time, data());
}

}
