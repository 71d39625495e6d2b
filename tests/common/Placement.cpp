/*
 * Tests a 10 by 10 farm where footprints collide only within their layer, and the search for an
 * empty place near a wish. One farm lives through the whole test, so each expectation rests on the
 * puts and removes before it.
 */
#include "common/Placement.h"

using namespace common;

namespace {

TEST(Placement, KeepsObjectsInsideAndApart) {
    Placement farm(10);
    farm.put({4, 4, 2, 2}, Layer::STANDING);
    // Edges may touch: from 2 with width 2 an object ends right before the one at 4. From 9 it
    // would reach column 10, which is outside.
    struct {
        Footprint object;
        Layer layer;
        bool isFree;
    } const cases[] = {
        {{0, 0, 2, 2}, Layer::STANDING, true},   {{8, 8, 2, 2}, Layer::STANDING, true},
        {{9, 8, 2, 2}, Layer::STANDING, false},  {{-1, 0, 2, 2}, Layer::STANDING, false},
        {{3, 3, 2, 2}, Layer::STANDING, false},  {{2, 4, 2, 2}, Layer::STANDING, true},
        {{4, 4, 2, 2}, Layer::FLOOR, true},      {{2000000000, 0, 2, 2}, Layer::STANDING, false},
        {{0, 0, 11, 1}, Layer::STANDING, false}, {{0, -2000000000, 2, 2}, Layer::STANDING, false},
    };
    for (const auto& [object, layer, isFree] : cases)
        EXPECT_EQ(farm.isFree(object, layer), isFree) << object.x << "," << object.y;

    EXPECT_EQ(farm.getEmptyArea({4, 4, 2, 2}, Layer::STANDING), (Tile{2, 4}));
    // A wish outside is first brought in: 10 - 2 = 8 is the last column for width 2, and -3
    // becomes 0.
    EXPECT_EQ(farm.getEmptyArea({50, -3, 2, 2}, Layer::STANDING), (Tile{8, 0}));
    EXPECT_EQ(farm.getEmptyArea({5, 5}, Layer::FLOOR), (Tile{5, 5}));
    farm.put({4, 3}, Layer::FLOOR);
    EXPECT_EQ(farm.getEmptyArea({4, 3}, Layer::FLOOR), (Tile{5, 3})) << "neither below it nor behind";
    farm.remove({4, 4, 2, 2}, Layer::STANDING);
    EXPECT_EQ(farm.getEmptyArea({4, 4, 2, 2}, Layer::STANDING), (Tile{4, 4}));

    farm.put({0, 0, 10, 10}, Layer::STANDING);
    // With no place free the wish comes back merely moved inside: 10 - 3 = 7.
    EXPECT_EQ(farm.getEmptyArea({9, 9, 3, 3}, Layer::STANDING), (Tile{7, 7}));
    farm.remove({9, 9}, Layer::STANDING);
    EXPECT_EQ(farm.getEmptyArea({4, 3}, Layer::FLOOR), (Tile{4, 4})) << "only the far corner is in sight";
}

}
