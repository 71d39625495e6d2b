#pragma once
#include "common/records/types/Pet.h"
#include "common/records/types/Settings.h"
#include "common/records/types/Shop.h"
#include "game/model/TypeInfoProxy.h"

namespace game {

// The breeds. Lists are in shop order.
class PetTypeInfoProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;
    using Types = TypeList<common::PetType>;

    // The breed of this id, despite the name; null when unknown.
    const common::PetType* getPetClassInfo(const Id& id) const { return data().petTypeList.find(id); }

    Types getPetListByClass(const Id& classId) const;           // those that the shop offers
    Types getPetListByCollectionClass(const Id& classId) const; // those of the collection book
    int getPetCountByCollectionClass(const Id& classId) const;
    Types getPetClassInfoListOnLevel(int level) const; // those that open together with their class
    Types getLimitedPetList() const;                   // those that only the trade center offers

    // The breed as it holds for a pet: a sticker changes its experience, wool price and wool time.
    const common::PetType& setStickerInfo(bool applySticker, const common::PetType& type);

private:
    std::map<Id, common::PetType> stickerCopies_;
};

// The families of breeds, and which of them were unlocked last. Lists are in shop order.
class PetClassInfoProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;
    using Classes = TypeList<common::PetClassType>;

    static constexpr int BOX_CLASS = 100;

    const common::PetClassType* getPetClassInfo(const Id& id) const {
        return data().petClassTypeList.find(id);
    }
    const common::PetClassType* getPetClassInfoByClass(std::string_view key) const;

    // The shop's pet tab: all but the special classes, opened or not.
    Classes getAllTypicalList() const;
    Classes getAllPetClassInfo() const { return getAllTypicalList(); }
    int getNum() const { return countOf(getAllTypicalList()); }
    Classes getTypicalListNotBox() const;                // the opened ones, without the boxes
    Classes getAllTypicalListNotBoxByCollection() const; // with the special ones, in diary order

    // getUnlockedNum and getLastUnlockedId count a sighting of every unlocked class, so the latest has been
    // seen least often.
    int getUnlockedNum();
    Id getLastUnlockedId();                                // -1 when there is none
    std::vector<Id> getSameUnlockedId(const Id& id) const; // unlocked together with it, itself included

private:
    std::map<Id, int> sightings_;
};

// What stickers do.
class StickerTypeProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    // For breeds with this wool time; null when there is no such row.
    const common::StickerMultiple* getStickerMultiple(int time) const;
};

// The boxes that hide a lamb.
class MysteryBoxTypeInfoProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    const common::MysteryBoxType* getBox(const Id& petTypeId) const {
        return data().mysteryBoxTypeList.find(petTypeId);
    }
    bool isBox(const Id& petTypeId) const { return getBox(petTypeId) != nullptr; }
};

}
