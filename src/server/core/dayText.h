#pragma once
#include "common/Clock.h"

namespace server {

// "YYYY-MM-DD" in local time: what is allowed once a day is stored with it.
inline std::string dayText(std::int64_t seconds) {
    return common::dateText(seconds).substr(0, std::size("YYYY-MM-DD") - 1);
}

}
