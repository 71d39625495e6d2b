/*
 * Fills a slot with thumbnails and looks at the node that attachThumbnail puts there: its opacity,
 * its picture and what becomes of it when another follows. Ids of the game's tables are answered
 * at once, while a player's portrait comes from the network and changes later.
 */
#include "game/ui/SlotThumbnail.h"

#include "Play.h"
#include "engine/Sprite.h"

using namespace game;

TEST(SlotThumbnail, PetsThatCantBeHadYetAreDark) {
    Play play;
    engine::Node slot(engine::Node::Placing::CORNER, {60, 60});
    const std::pair<int, bool> classes[] = {{1, false}, {2, true}, {98, true}}; // 2 opens at level 3
    for (const auto& [petClass, dark] : classes) {
        attachThumbnail(play.game, slot, Thumbnail::PET_CLASS, petClass);
        // The slot is used three times and still has one child, so a new thumbnail takes the place
        // of the old one.
        ASSERT_EQ(slot.children().size(), 1);
        EXPECT_EQ(slot.children()[0]->opacity() < 255, dark) << petClass;
    }
}

TEST(SlotThumbnail, AnUnknownIdGivesAPlainPicture) {
    using enum Thumbnail;
    Play play;
    engine::Node slot(engine::Node::Placing::CORNER, {60, 60});
    // 987654 stands in no table. The kinds must still give a sprite with a real picture of a
    // visible size, so that a list with newer content than the game knows can be drawn.
    for (const Thumbnail kind : {CROP, DECO, PET, PET_CLASS, ITEM, NPC, PLAYER}) {
        const auto sprite =
            std::dynamic_pointer_cast<engine::Sprite>(attachThumbnail(play.game, slot, kind, 987654));
        ASSERT_TRUE(sprite);
        EXPECT_FALSE(sprite->picture()->missing());
        EXPECT_GT(sprite->size().width, 10);
    }
}

TEST(SlotThumbnail, APortraitThatCantBeHadIsNotAskedForAgain) {
    const std::string address = "http://127.0.0.1:1/faces/somebody.png";
    Play play;
    const auto slot = play.engine.root().add(engine::make<engine::Layer>(engine::Size{60, 60}));
    const auto pictureOf = [](const engine::NodePtr& portrait) {
        return dynamic_cast<engine::Sprite&>(*portrait->children().at(0)).picture();
    };
    const auto nobody = engine::pictures().get("UI/nobody.png");
    // The second call removes this portrait while its request is under way, so the answer must
    // cope with a node that no longer exists.
    attachThumbnail(play.game, *slot, Thumbnail::PLAYER, address); // gone before the answer
    const auto portrait = attachThumbnail(play.game, *slot, Thumbnail::PLAYER, address);
    // The two checks differ in time: a portrait being asked for doesn't show nobody.png yet, but
    // once the request has failed, a new one shows it from the start, without waiting for another
    // request.
    EXPECT_NE(pictureOf(portrait), nobody);
    play.until([&] { return pictureOf(portrait) == nobody; });
    EXPECT_EQ(pictureOf(attachThumbnail(play.game, *slot, Thumbnail::PLAYER, address)), nobody);
}
