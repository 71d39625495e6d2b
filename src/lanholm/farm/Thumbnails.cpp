/*
 * Supplies the small pictures of pets, decorations and items as sprites. `pictureOf` chooses the
 * source by kind; pets and decorations are composed to the standard size by `fitted`, while item
 * pictures are taken as they are. A source that isn't found comes back as null and ends as an
 * empty picture, so the sprite has something to show in either case.
 */
#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Sprite.h"
#include "lanholm/farm/FarmImpl.h"
#include "lanholm/pim/PimObject.h"

namespace Lanholm {

using engine::PicturePtr;

namespace {

constexpr engine::Rect THUMB{{0, 0}, {75, 75}};
constexpr float AIR = 8; // below a decoration: a pond in the middle would hover over the meadow of its card

// The map look of an object, composed into one picture of the standard size.
PicturePtr fitted(const std::string& key, const engine::Rect& figure,
                  std::function<void(engine::Canvas&)> draw, float mostAir = THUMB.size.height) {
    // The smaller ratio keeps the proportions and the whole figure: 150 by 100 is scaled by 0.5 to
    // 75 by 50.
    const float scale =
        std::min(THUMB.size.width / figure.size.width, THUMB.size.height / figure.size.height);
    engine::Point at = THUMB.center() - figure.center() * scale;
    // Centred, that figure would have 12.5 below it; a decoration is lowered to 8. The default
    // limit of 75 changes nothing for a centred figure.
    at.y = std::min(at.y, mostAir - figure.bottom() * scale);
    return engine::pictures().compose(
        key, THUMB, [scale, at, draw = std::move(draw)](engine::Canvas& canvas) {
            const engine::Canvas::Scope place(canvas, {scale, 0, 0, scale, at.x, at.y});
            draw(canvas);
        });
}

PicturePtr petPicture(const std::string& skin) {
    const auto pet = PimObject::create("bone/pet/FrontStandUp.pim");
    pet->addOverridePimFileContent(PimFileContent::create(skin));
    // The pose has to be set before the boundary is measured.
    pet->gotoAndStop(0);
    const auto [origin, size] = pet->getBoundary();
    // Turns the y axis over: a figure from -50 to 10, counted downwards, has its lower edge at
    // -10.
    return fitted("thumbnail " + skin, {{origin.x, -origin.y - size.height}, size},
                  [pet](engine::Canvas& canvas) { pet->visit(canvas); });
}

PicturePtr decoPicture(const Looks::Deco& look) {
    const PicturePtr picture = engine::pictures().get(look.picture);
    return fitted(
        "thumbnail " + look.picture, {{0, 0}, picture->size()},
        [picture](engine::Canvas& canvas) { canvas.draw(*picture, {}); }, AIR);
}

PicturePtr pictureOf(std::string_view kind, const common::Id& typeId, const Looks& looks) {
    const std::string id = typeId.text();
    const auto& files = engine::Engine::get().files();
    const auto pet = [&](const std::string& skin) {
        // A missing skin gives null here, before `petPicture` tries to load it.
        return files.find("art/" + skin) ? petPicture(skin) : nullptr;
    };
    const auto item = [&](const std::string& name) {
        const std::string key = "item/item" + name + "__50p";
        return engine::pictures().exists(key) ? engine::pictures().get(key) : nullptr;
    };
    const auto pack = [&](const std::string& content) {
        // Gold with the id 3 tries "item/item6_pack3__50p" first, then the plain
        // "item/item6__50p".
        const PicturePtr own = item(content + "_pack" + id);
        return own ? own : item(content);
    };
    PicturePtr picture;
    if (kind == "pet" || kind == "box") picture = pet("sheep/" + id + ".pim");
    // The skin is part of the kind here: "pet_12" leads to "sheep/12.pim", whatever the type id.
    if (kind.starts_with("pet_")) picture = pet("sheep/" + std::string(kind.substr(4)) + ".pim");
    if (kind == "deco" && looks.knows(typeId)) picture = decoPicture(looks.deco(typeId));
    if (kind == "item" || kind == "plant") picture = item(id);
    if (kind == "gold") picture = pack("6");
    if (kind == "candy") picture = pack("8");
    if (kind == "gotcha") picture = item("401");
    return picture ? picture
                   : engine::pictures().compose("nothing", {{0, 0}, {1, 1}}, [](engine::Canvas&) {});
}

}

std::shared_ptr<engine::Sprite> FarmFacade::getFarmObjectThumbnail(std::string_view kind,
                                                                   const common::Id& typeId, engine::Size box,
                                                                   float scale) const {
    const PicturePtr picture = pictureOf(kind, typeId, impl_->looks);
    const auto thumbnail = engine::make<engine::Sprite>(picture);
    const engine::Size size = picture->size();
    // A box of 5 or less either way counts as no box, and `scale` then applies to the picture's
    // own size.
    const bool fits = box.width > 5 && box.height > 5;
    thumbnail->setScale(fits ? scale * std::min(box.width / size.width, box.height / size.height) : scale);
    return thumbnail;
}

}
