/*
 * Checks the wording of ages and remaining times at the values where it changes. Ages are dates
 * made from the clock of Play, while fields and houses carry the seconds passed since their last
 * change.
 */
#include "game/model/TimeTexts.h"

#include "Play.h"
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "game/model/EnvironmentData.h"

using namespace game;

TEST(TimeTexts, AgesAndCountdowns) {
    Play play;
    const auto& texts = play.use<TimeTexts>();
    EXPECT_EQ(texts.getTimeFormatBySec(90061, TimeTexts::Mode::CRAFT), "01:01:01");

    // Ages are rounded down, but to no less than a minute. After exactly a day the guestbook still
    // counts 24 hours where the login says 1 day. One second later the guestbook turns to the
    // date, for which the empty text stands.
    const struct {
        int age;
        std::string guestbook, login;
    } ages[] = {{-10, "1分前", "1分前"},
                {3599, "59分前", "59分前"},
                {7230, "2時間前", "2時間前"},
                {86400, "24時間前", "1日前"},
                {86401, "", "1日前"}};
    for (const auto& [age, guestbook, login] : ages) {
        const std::string then = common::dateText(play.clock.seconds() - age);
        EXPECT_EQ(texts.getGustbookTimeBySec(TimeTexts::strtotime(then), then),
                  guestbook.empty() ? then.substr(0, 10) : guestbook);
        EXPECT_EQ(texts.getLastLoginTimeBySec(texts.getLastLoginSec(then)), login);
    }

    const auto& data = play.use<EnvironmentData>();
    common::FieldRecord field{.state = common::FieldState::GROW, .cropTypeId = 101};
    // A minute before the end, then the end itself, which already has the text for nothing left.
    field.passUpdatedAt = data.cropOn(field)->growDuration - 60;
    EXPECT_EQ(texts.getRemainTimeTextForPlantInfoPop(field), "01分00秒");
    field.passUpdatedAt += 60;
    EXPECT_EQ(texts.getRemainTimeTextForPlantInfoPop(field), "00:00:00");

    common::DecoRecord house{.decoTypeId = 1, .state = common::DecoState::BUILDING};
    // Unlike a crop, a house is complete only once its duration has been exceeded.
    house.passStateUpdatedAt = data.typeOf(house)->buildingDuration;
    EXPECT_EQ(texts.getRemainTimeTextForDecoInfoPop(house), "00分00秒");
    ++house.passStateUpdatedAt;
    EXPECT_EQ(texts.getRemainTimeTextForDecoInfoPop(house), "Complete");
}
