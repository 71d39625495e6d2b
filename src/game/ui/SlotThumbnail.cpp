/*
 * Builds small pictures for slots and puts them into the middle of a node. Both attachThumbnail
 * functions first make the picture, scaled to the node's size, and then hand it to attach, which
 * replaces the node's children. pictureOf chooses the maker by kind: farm objects come from the
 * farm's facade, people from the "npc" folder or the web, and fields and the expansion from fixed
 * pictures. Where a farm object or a person on the device has no picture, a stand-by picture is
 * fitted instead, so those makers still return a node.
 */
#include "game/ui/SlotThumbnail.h"

#include "common/isPlainFileName.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Pet.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Sprite.h"
#include "game/lib/Game.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetRules.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/LockConditions.h"
#include "game/ui/WebPictures.h"
#include "lanholm/App.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::Id;
using engine::NodePtr;
using engine::Size;
using engine::Sprite;

namespace {

constexpr float PET_SCALE = 0.75f; // leaves room for name and price
constexpr const char *UNKNOWN_THING = "farm/deco/unknown.png", *UNKNOWN_PERSON = "UI/nobody.png";

// A box of a few points only marks a place.
float fittingScale(Size picture, Size box) {
    // The empty picture is caught here too, since its size is divided by below.
    if (box.width <= 5 || box.height <= 5 || picture.empty()) return 1;
    // The smaller ratio keeps the whole picture inside: 200 by 100 in a box of 100 by 100 gives
    // min(0.5, 1), so 0.5.
    return std::min(box.width / picture.width, box.height / picture.height);
}

NodePtr fitted(const std::string& picture, Size box, float scale) {
    const auto sprite = engine::make<Sprite>(picture);
    sprite->setScale(scale * fittingScale(sprite->size(), box));
    return sprite;
}

NodePtr farmObject(Game& game, const char* kind, const Id& typeId, Size box, float scale) {
    const auto picture = game.app().farm().getFarmObjectThumbnail(kind, typeId, box, scale);
    // A thumbnail no wider than 1 counts as missing, and the unknown picture takes its place.
    const bool isKnown = picture->size().width > 1;
    return isKnown ? picture : fitted(UNKNOWN_THING, box, scale);
}

// A class can be had when it is opened, its lock doesn't hold and it has at least one breed in the
// list.
bool canBeHad(Game& game, const common::PetClassType& petClass) {
    return petClass.opened && !game.use<LockConditions>().isLock(petClass.lockBy) &&
           !game.use<PetTypeInfoProxy>().getPetListByClass(petClass.id).empty();
}

NodePtr petClass(Game& game, const Id& classId, Size box, float scale) {
    const auto* type = game.use<EnvironmentData>().petClassTypeList.find(classId);
    if (!type) return fitted(UNKNOWN_THING, box, scale);
    // A class has no picture of its own: the breed named by typicalShape stands for it.
    const NodePtr picture = farmObject(game, "pet", type->typicalShape, box, scale);
    if (!canBeHad(game, *type)) {
        // Black at about half opacity leaves just a silhouette of the pet.
        picture->setColor({0, 0, 0});
        picture->setOpacity(128);
    }
    return picture;
}

// An animation draws around its origin: the holder gives it a box and a middle.
NodePtr fittedAnimation(const std::string& file, Size box, float scale) {
    const auto animation = Lanholm::PimObject::create(file);
    const auto [origin, size] = animation->getBoundary();
    const auto holder = engine::make<engine::Node>(engine::Node::Placing::ANCHOR, size);
    // Moves the drawn area into the holder's box. With a boundary at (-20, -30) and a size of 40
    // by 40, the animation goes to (20, 10).
    holder->add(animation)->setPosition({-origin.x, origin.y + size.height});
    // The scale goes on the holder, so the offset inside it shrinks along with the animation.
    holder->setScale(scale * fittingScale(size, box));
    return holder;
}

NodePtr npc(Game& game, const Id& id, Size box, float scale) {
    const auto* known = game.use<EnvironmentData>().npcList.find(id);
    // An id that isn't in the list is itself taken as the file name, so "npc01.png" becomes
    // "npc/npc01.png". This is how player passes portraits in.
    const std::string file = "npc/" + (known ? known->thumb : id.text());
    // An animation is looked up as a file below "art/", a picture through the picture store. An
    // animation that isn't found falls through to the check below.
    if (file.ends_with(".pim") && engine::Engine::get().files().find("art/" + file))
        return fittedAnimation(file, box, scale);
    return fitted(engine::pictures().exists(file) ? file : UNKNOWN_PERSON, box, scale);
}

// The neighbours who come with the game have their portraits on the device.
NodePtr player(Game& game, const std::string& address, Size box, float scale) {
    if (address.find("://") != address.npos)
        return game.use<WebPictures>().getSpriteWithURL({address, box * scale});
    // Keeps what follows the last slash: "a/npc01.png" gives "npc01.png". Without a slash, rfind
    // gives npos, and npos + 1 wraps to 0, so the whole text is kept.
    return npc(game, address.substr(address.rfind('/') + 1), box, scale);
}

// Takes no box: the scale applies to the picture's own size.
NodePtr asDrawn(const char* picture, float scaleX, float scaleY) {
    const auto sprite = engine::make<Sprite>(picture);
    sprite->setScale(scaleX, scaleY);
    return sprite;
}

NodePtr pictureOf(Game& game, Thumbnail kind, const Id& id, Size box, std::optional<float> asked) {
    // Pets have their own default, so the asked scale must stay optional up to here: an explicit 1
    // makes a pet fill the box, while none gives 0.75.
    const float scale = asked.value_or(1), petScale = asked.value_or(PET_SCALE);
    switch (kind) {
    case Thumbnail::CANDY_FIELD: return asDrawn("UI/shop/high_slot___50p.png", scale, scale);
    case Thumbnail::GOLD_FIELD: return asDrawn("UI/shop/slot__50p.png", scale, scale);
    // Unless a scale is asked for, this one is narrowed to 0.9 in width and keeps its full height.
    case Thumbnail::EXPANSION: return asDrawn("UI/shop/expend_thumb__50p.png", asked.value_or(0.9f), scale);
    case Thumbnail::CROP: return farmObject(game, "plant", id, box, scale);
    case Thumbnail::DECO: return farmObject(game, "deco", id, box, scale);
    case Thumbnail::PET: return farmObject(game, "pet", id, box, petScale);
    case Thumbnail::PET_CLASS: return petClass(game, id, box, petScale);
    case Thumbnail::ITEM: return farmObject(game, "item", id, box, scale);
    case Thumbnail::CANDY: return farmObject(game, "candy", id, box, scale);
    case Thumbnail::GOLD: return farmObject(game, "gold", id, box, scale);
    case Thumbnail::GOTCHA: return farmObject(game, "gotcha", id, box, scale);
    case Thumbnail::NPC: return npc(game, id, box, scale);
    case Thumbnail::PLAYER: return player(game, id.text(), box, scale);
    }
    return fitted(UNKNOWN_THING, box, scale);
}

NodePtr attach(engine::Node& node, const NodePtr& picture) {
    // Removes all children, not just an earlier thumbnail, so the node should hold nothing else
    // that must stay.
    node.removeAllChildren();
    picture->setPosition(node.box().center());
    picture->setTag(TAG_SLOT_THUMBNAIL);
    return node.add(picture);
}

}

NodePtr attachThumbnail(Game& game, engine::Node& node, Thumbnail kind, const Id& id,
                        std::optional<float> scale) {
    return attach(node, pictureOf(game, kind, id, node.size(), scale));
}

NodePtr attachThumbnail(Game& game, engine::Node& node, const common::PetRecord& pet,
                        std::optional<float> scale) {
    // The growth state's text takes the place of "pet" as the kind, which selects the box, the
    // lamb or the grown picture of the same type.
    return attach(node, farmObject(game, game.use<PetRules>().getPetGrowStateText(pet), pet.petTypeId,
                                   node.size(), scale.value_or(PET_SCALE)));
}

// Unlike npc, this neither consults the list nor falls back to another picture, so callers must
// expect null. The kind is told by "png" or "pim" anywhere in the name, with "png" tested first.
NodePtr getNPCthumbnail(const std::string& fileName) {
    if (!common::isPlainFileName(fileName)) return nullptr;
    if (fileName.find("png") != fileName.npos) return engine::make<Sprite>("npc/" + fileName);
    if (fileName.find("pim") != fileName.npos) return Lanholm::PimObject::create("npc/" + fileName);
    return nullptr;
}

}
