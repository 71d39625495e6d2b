#pragma once
#include "common/records/Deco.h"
#include "common/records/Field.h"
#include "game/lib/Module.h"

namespace game {

// Durations, ages and dates as nearly every screen shows them. A time text is the server's
// "2014-09-06 00:00:00", in local time.
class TimeTexts : public Module {
public:
    using Module::Module;

    enum class Mode {
        UNITS, // the two largest: "01時間05分"
        CRAFT, // "01:05:00", without whole days
    };
    std::string getTimeFormatBySec(int seconds, Mode mode = Mode::UNITS) const;

    // The pieces of a time text as written; those that it lacks are empty.
    struct TimeTable {
        std::string year, month, day, hour, minute, second;
    };
    static TimeTable getTimeTableWithTimeString(std::string_view timeText);
    static std::string getTimeFormatWithTimeString(std::string_view timeText); // its date
    static int64_t strtotime(const std::string& timeText); // seconds since 1970; 0 for any other text

    // Minutes or hours ago, and the date once it is older than a day.
    std::string getGustbookTimeBySec(int64_t epochSeconds, std::string_view timeText) const;
    int64_t getLastLoginSec(const std::string& timeText) const; // seconds since then
    std::string getLastLoginTimeBySec(int64_t seconds) const;   // minutes, hours or days ago

    // The time until the field's state changes; "00:00:00" when nothing is running.
    std::string getRemainTimeTextForPlantInfoPop(const common::FieldRecord& field) const;
    // The time until the building is finished, then COMPLETE; empty when it is not under construction.
    std::optional<std::string> getRemainTimeTextForDecoInfoPop(const common::DecoRecord& deco) const;
    static constexpr const char* COMPLETE = "Complete";

private:
    std::string hoursAgo(int64_t seconds) const;
};

}
