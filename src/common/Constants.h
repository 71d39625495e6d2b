#pragma once
#include <string_view>

// Words and numbers that the server and the game data use, in their own spelling. The states of a record
// stand beside that record.
namespace common {

// The actions that the game reports itself; the server counts all others.
namespace ACTION_TYPE {
inline constexpr int ACTION_CARE_FRIEND_CROP = 105, ACTION_JJUJJU_FRIEND_PET = 110,
                     ACTION_REPORT_STEAL_PET = 111, ACTION_CHECK_ANNOUNCE = 117, ACTION_BATH_FRIEND_PET = 168;
}

namespace LANGUAGE_TYPE {
inline constexpr std::string_view KOREAN = "ko", ENGLISH = "en", JAPANESE = "ja";
}

namespace SocialFriend {
inline constexpr int OFF = 0, ON = 1;
}

namespace discount {
inline constexpr int inven[] = {9, 19, 39, 50}; // candies for the four packs of inventory slots during a sale
}

}
