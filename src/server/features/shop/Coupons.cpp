// Coupon codes, whose gifts go to the postbox.
#include "common/records/types/Rows.h"
#include "server/core/Feature.h"
#include "server/model/Postbox.h"

namespace server {
namespace {

using namespace common;

struct Coupon {
    std::string code, sender, message;
    std::string lastDay; // "2027-01-31"; without one it never expires
    std::vector<PriceRow> rewards;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::code>("code"),       member<&R::sender>("sender"),   member<&R::message>("message"),
        member<&R::lastDay>("lastDay"), member<&R::rewards>("rewards"),
    };
};

struct CouponSettings {
    static constexpr const char* FILE = "coupons.json";

    std::vector<Coupon> coupons;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::coupons>("coupons"),
    };
};

// One for each player.
struct CouponHistory {
    std::vector<std::string> used;
    std::vector<std::int64_t> wrongAt; // when they last tried codes that don't exist

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::used>("used"),
        member<&R::wrongAt>("wrongAt"),
    };
};

}

// The key is constant, so all codes and wrong tries of a player are in one row.
template <> struct Shelf<CouponHistory> {
    static constexpr std::string_view KIND = "couponHistory";
    static Id key(const CouponHistory&) { return {}; }
};

namespace {

constexpr std::size_t WRONG_CODES_A_MINUTE = 5;

// A code in capitals of normal width: a keyboard set to Japanese may write wide letters.
std::string plainCode(std::string_view typed) {
    // Works byte by byte on UTF-8. Wide "ａ" is EF BD 81: 0x40 + 0x81 - 0x60 gives 0x61, "a", which
    // then becomes "A". Wide "Ａ" is EF BC A1 and gives 0x41 directly.
    std::string code;
    for (std::size_t i = 0; i < typed.size(); ++i) {
        // Without the cast, a signed char would make bytes above 0x7F negative, and the comparison
        // with 0xEF would never hold.
        const auto byte = [&](std::size_t next) { return static_cast<unsigned char>(typed[i + next]); };
        int letter = byte(0);
        // The length test keeps a sequence that is cut off at the end from being read past it;
        // such bytes are copied as they are.
        if (letter == 0xEF && i + 2 < typed.size() && (byte(1) == 0xBC || byte(1) == 0xBD)) {
            letter = (byte(1) == 0xBC ? 0 : 0x40) + byte(2) - 0x60; // U+FF01 to U+FF5E: "!" to "~"
            i += 2;
        }
        code += static_cast<char>(letter >= 'a' && letter <= 'z' ? letter - 'a' + 'A' : letter);
    }
    return code;
}

// Not a Refusal, which would roll the count back.
void countWrongCode(Call& call, CouponHistory history) {
    // The history comes without the tries older than a minute, since useCoupon has removed them,
    // so the list stays short.
    history.wrongAt.push_back(call.now());
    call.storage.save(call.player, history);
    call.didNothing = true;
    call.answer.set("state", "error");
    call.answer.set("error", INVALID_COUPON);
    call.answer.set("code", int{COUPON_INVALID});
}

void useCoupon(Call& call) {
    auto history = call.storage.find<CouponHistory>(call.player).value_or(CouponHistory{});
    // Only the last 60 seconds count: at time 1000, a try at 940 is forgotten and one at 941 still
    // counts.
    std::erase_if(history.wrongAt, [&](std::int64_t time) { return time <= call.now() - 60; });
    // Tested before the code is looked up, so after 5 wrong codes even a right one must wait. The
    // refused request isn't counted and doesn't prolong the wait.
    if (history.wrongAt.size() >= WRONG_CODES_A_MINUTE)
        throw Refusal{.error = TOO_MANY_COUPON_ATTEMPTS, .code = COUPON_RETRY_SOON};

    const auto& coupons = call.settings<CouponSettings>().coupons;
    // Both sides are brought to the same form, so the settings may spell a code in small letters,
    // too.
    const auto coupon = std::ranges::find(coupons, plainCode(call.text("couponNo")),
                                          [](const Coupon& one) { return plainCode(one.code); });
    if (coupon == coupons.end()) return countWrongCode(call, std::move(history));
    // Compared as text, which works because year, month and day come in that order with fixed
    // widths. A coupon for "2027-01-31" is good through the last second of that day.
    if (!coupon->lastDay.empty() && dateText(call.now()) > coupon->lastDay + " 23:59:59")
        throw Refusal{.error = EXPIRED_COUPON, .code = COUPON_EXPIRED};
    // The history holds the code as the settings spell it. Changing that spelling, even only to
    // capitals, makes the coupon new to everybody.
    if (std::ranges::count(history.used, coupon->code) > 0)
        throw Refusal{.error = USED_COUPON, .code = COUPON_USED};

    history.used.push_back(coupon->code);
    call.storage.save(call.player, history);
    // One letter for each reward, so a coupon with 3 rewards brings 3 letters that can be taken
    // separately.
    for (const PriceRow& gift : coupon->rewards)
        post(call, call.player, {coupon->sender, coupon->message, attachmentOf(gift)});
}

constexpr Endpoint ENDPOINTS[] = {
    {"useCoupon.php", useCoupon},
};

}

extern const Feature COUPONS{.endpoints = ENDPOINTS, .load = loadSettings<CouponSettings>};

}
