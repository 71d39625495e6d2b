/*
 * Fixes the exact wording of the refusals as named string constants, followed by the numeric codes
 * for coupons. Code that refuses a request and code that recognises the refusal meet on this text,
 * so changing a word here changes what is sent and looked up. The constants are plain pointers: ==
 * between two of them compares addresses, so text that arrives in an answer has to be compared as
 * a std::string or std::string_view.
 */
#pragma once

// Why the server refuses a request: the "error" of its answer. What the player reads for it stands in
// assets/text/errors*.txt.
namespace common {

// The names run in character-code order, in which a letter such as T comes before the underscore:
// that is why the NOT_ group stands ahead of the NO_ group. A new refusal goes in at its place.
// Inline makes each constant one object for the whole program, however many sources include it.
inline constexpr const char* ADD_ACTION_FAIL = "add action fail";
inline constexpr const char* ALREADY_EXIST = "already exist";
inline constexpr const char* ALREADY_HAVE_SAME_REQUEST = "already have same request";
inline constexpr const char* ALREADY_HELPED = "already helped";
inline constexpr const char* ARGUMENT = "argument"; // the log says what was wrong
inline constexpr const char* BLOCK_USER = "block user";
inline constexpr const char* CANNOT_ATTACK_MONSTER = "cannot attack monster";
inline constexpr const char* CANNOT_BUY_PET_TYPE = "cannot buy pet type";
inline constexpr const char* CANNOT_BUY_THERE = "cannot buy there";
// The wording cannot be derived from the constant's name: this one keeps candyInfo as one
// camel-case word, while NOT_FOUND_PET_TYPE_INFO spells its words apart in lower case. Use the
// constant instead of typing the text again.
inline constexpr const char* CANNOT_FIND_CANDY_INFO = "cannot find candyInfo";
inline constexpr const char* CANNOT_FIND_GOLD_TYPE_INFO = "cannot find goldTypeInfo";
inline constexpr const char* CANNOT_FIND_REQUEST = "cannot find request";
inline constexpr const char* CANNOT_MOVE_FIELD = "cannot move field";
inline constexpr const char* CANNOT_SELL_FIELD = "cannot sell field";
inline constexpr const char* CANNOT_SELL_PET = "cannot sell pet";
inline constexpr const char* CANNOT_STEAL_THERE = "cannot steal there";
inline constexpr const char* CANNOT_WRITE_MESSAGE = "cannot write message";
inline constexpr const char* COMBINATION_FAILED = "combination failed";
inline constexpr const char* DAMAGED_RECORD = "damaged record";
inline constexpr const char* EXPAND_LOCKED = "expand locked";
inline constexpr const char* EXPIRED_COUPON = "expired coupon";
inline constexpr const char* FIELD_HAS_CHANGED = "field has changed";
inline constexpr const char* INVALID_COUPON = "invalid coupon";
inline constexpr const char* INVALID_EXTERNAL_ID = "invalid externalId";
inline constexpr const char* INVALID_LOGIN_KEY = "invalid loginKey";
inline constexpr const char* INVALID_RECEIPT = "invalid receipt";
inline constexpr const char* LAST_PET = "last pet";
inline constexpr const char* MEAL_IS_OVER = "meal is over";
inline constexpr const char* MONSTER_IS_NOT_FINISHED = "monster is not finished";
inline constexpr const char* MY_FRIEND_NUM_IS_MAXIMUM = "my friend num is maximum";
inline constexpr const char* NOT_ENOUGH_CASH = "not enough cash";
// The full stop belongs to the text, and the other refusals have none. A comparison without it
// fails.
inline constexpr const char* NOT_ENOUGH_INVENTORY_SLOT = "not enough inventory slot.";
inline constexpr const char* NOT_ENOUGH_ITEM = "not enough item";
inline constexpr const char* NOT_ENOUGH_MONEY = "not enough money";
inline constexpr const char* NOT_FOUND_FIELD = "not found field";
inline constexpr const char* NOT_FOUND_FIELD_META_DATA = "not found field meta data";
inline constexpr const char* NOT_FOUND_FRIEND_AP = "not found friendAp";
inline constexpr const char* NOT_FOUND_ITEM = "not found item";
inline constexpr const char* NOT_FOUND_MONSTER = "not found monster";
inline constexpr const char* NOT_FOUND_PET = "not found pet";
inline constexpr const char* NOT_FOUND_PET_TYPE_INFO = "not found pet type info";
inline constexpr const char* NOT_FOUND_POSTBOX = "not found postbox";
inline constexpr const char* NO_BATTLE_TEAM = "no battle team";
inline constexpr const char* NO_DECO_SLOT = "no deco slot";
inline constexpr const char* NO_FREE_BATTLE = "no free battle";
inline constexpr const char* NO_FRIEND = "no friend";
// Has its own text beside NOT_ENOUGH_INVENTORY_SLOT, so code that handles one does not catch the
// other.
inline constexpr const char* NO_INVENTORY_CAPACITY = "no inventory capacity";
inline constexpr const char* NO_LONGER_FRIENDS = "no longer friends";
inline constexpr const char* NO_PRESENT_LEFT = "no present left";
inline constexpr const char* OVER_POPULATION = "over population";
inline constexpr const char* PET_IS_AWAY = "pet is away";
inline constexpr const char* PET_IS_EATING = "pet is eating";
inline constexpr const char* PET_IS_VISITING = "pet is visiting";
inline constexpr const char* PET_WENT_HOME = "pet went home";
inline constexpr const char* POSTBOX_IS_FULL = "postbox is full";
inline constexpr const char* QUEST_NOT_AVAILABLE = "quest not available";
inline constexpr const char* QUEST_NOT_COMPLETE = "quest not complete";
inline constexpr const char* TARGET_FRIEND_NUM_IS_MAXIMUM = "target friend num is maximum";
inline constexpr const char* TARGET_SOCIAL_FRIEND_NOT_FOUND = "target social friend not found";
inline constexpr const char* THIEF_IS_EATING = "thief is eating";
inline constexpr const char* TOO_MANY_COUPON_ATTEMPTS = "too many coupon attempts";
inline constexpr const char* TOO_MANY_FRIEND_REQUESTS = "too many friend requests";
inline constexpr const char* UNEXPECTED_USER_SOCIAL_FRIEND_STATE = "unexpected user social friend state";
inline constexpr const char* UNUSED_ENDPOINT = "unused endpoint";
inline constexpr const char* USED_COUPON = "used coupon";
inline constexpr const char* USER_NOT_REGISTERED = "user not registered";
inline constexpr const char* USER_SOCIAL_FRIEND_NOT_FOUND = "user social friend not found";

// Never sent by our own server; the game obeys them all the same.
inline constexpr const char* CANNOT_BUILD_THERE = "cannot build there";
inline constexpr const char* REQUEST_RESTART = "request restart";

// The "code" beside the error of a refused coupon.
enum CouponError {
    // Negative numbers, counted down from -1, do not suit nameOf and valueOf, which count names
    // from 0: COUPON_USED would become a huge index as a std::size_t. As the enum is unscoped, its
    // values turn into int without a cast, ready to be written as a number.
    COUPON_INVALID = -1,
    COUPON_UNKNOWN = -2,
    COUPON_EXPIRED = -3,
    COUPON_USED = -4,
    COUPON_RETRY_SOON = -5
};

}
