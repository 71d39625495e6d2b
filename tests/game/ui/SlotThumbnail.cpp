#include "game/ui/SlotThumbnail.h"
#include "Play.h"

using namespace game;

TEST(SlotThumbnail, PetsThatCantBeHadYetAreDark) {
    Play play;
    engine::Node slot(engine::Node::Placing::CORNER, {60, 60});
    const std::pair<int, bool> classes[] = {{1, false}, {2, true}, {98, true}}; // 2 opens at level 3
    for (const auto& [petClass, dark] : classes) {
        attachThumbnail(play.game, slot, Thumbnail::PET_CLASS, petClass);
        ASSERT_EQ(slot.children().size(), 1);
        EXPECT_EQ(slot.children()[0]->opacity() < 255, dark) << petClass;
    }
}
