#include "game/ui/SlotThumbnail.h"

#include "engine/Sprite.h"
#include "game/lib/Game.h"
#include "game/model/EnvironmentData.h"
#include "game/model/LockConditions.h"
#include "lanholm/App.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr float PET_SCALE = 0.75f; // leaves room for name and price

bool canBeHad(Game& game, const common::PetClassType& petClass) {
    return petClass.opened && !game.use<LockConditions>().isLock(petClass.lockBy) &&
           std::ranges::any_of(game.use<EnvironmentData>().petTypeList, [&](const common::PetType& type) {
               return type.classId == petClass.id && type.opened;
           });
}

engine::NodePtr pictureOf(Game& game, Thumbnail kind, const common::Id& typeId, engine::Size box) {
    const auto onFarm = [&](const char* what, const common::Id& id, float scale = 1) {
        return game.app().farm().getFarmObjectThumbnail(what, id, box, scale);
    };
    switch (kind) {
    case Thumbnail::CANDY_FIELD: return engine::make<engine::Sprite>("UI/shop/high_slot___50p.png");
    case Thumbnail::GOLD_FIELD: return engine::make<engine::Sprite>("UI/shop/slot__50p.png");
    case Thumbnail::EXPANSION: return engine::make<engine::Sprite>("UI/shop/expend_thumb__50p.png");
    case Thumbnail::CROP: return onFarm("plant", typeId);
    case Thumbnail::DECO: return onFarm("deco", typeId);
    case Thumbnail::PET: return onFarm("pet", typeId, PET_SCALE);
    case Thumbnail::ITEM: return onFarm("item", typeId);
    case Thumbnail::CANDY: return onFarm("candy", typeId);
    case Thumbnail::GOLD: return onFarm("gold", typeId);
    case Thumbnail::GOTCHA: return onFarm("gotcha", typeId);
    case Thumbnail::PET_CLASS: {
        const auto& petClass = *game.use<EnvironmentData>().petClassTypeList.find(typeId);
        const auto picture = onFarm("pet", petClass.typicalShape, PET_SCALE);
        if (!canBeHad(game, petClass)) {
            picture->setColor({0, 0, 0});
            picture->setOpacity(128);
        }
        return picture;
    }
    }
    return nullptr;
}

}

void attachThumbnail(Game& game, engine::Node& node, Thumbnail kind, const common::Id& typeId) {
    node.removeAllChildren();
    node.add(pictureOf(game, kind, typeId, node.size()))->setPosition(node.box().center());
}

}
