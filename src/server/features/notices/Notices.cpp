// Notices and the daily gift.
#include "common/records/NoticeInfo.h"
#include "common/records/types/Rows.h"
#include "server/core/Calendar.h"
#include "server/core/Feature.h"
#include "server/model/Rewards.h"

namespace server {

struct LastGift {
    std::string date;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::date>("date")};
};

template <> struct Shelf<LastGift> {
    static constexpr std::string_view KIND = "lastGift";
    static Id key(const LastGift&) { return {}; }
};

// The day of the player's last login, which their calendar shows until the next.
struct LastLogin {
    std::string date;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::date>("date")};
};

template <> struct Shelf<LastLogin> {
    static constexpr std::string_view KIND = "lastLogin";
    static Id key(const LastLogin&) { return {}; }
};

namespace {

using namespace common;

struct NoticeSettings {
    static constexpr const char* FILE = "notices.json";
    std::vector<NoticeInfo> notices;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::notices>("notices")};
};

// Another page stands first each day, and the others follow it round.
void getNoticeList(Call& call) {
    auto notices = call.settings<NoticeSettings>().notices;
    std::ranges::stable_sort(notices, {}, &NoticeInfo::order);
    if (!notices.empty())
        std::ranges::rotate(notices, notices.begin() + dayOf(call.now()) % std::ssize(notices));
    int place = 0;
    for (NoticeInfo& notice : notices) notice.order = ++place;
    call.answer.set("updatedNotices", notices);
}

// The player as of today. A run of days begins again after a missed day or its last gift.
UserRecord withTodaysGift(Call& call) {
    const std::string last = call.storage.find<LastGift>(call.player).value_or(LastGift()).date;
    const auto& days = call.data.settings.dailyReward;
    UserRecord user = call.user(call.player);
    user.loginBonus = !days.empty() && last < dayText(call.now());
    if (user.loginBonus && (last < yesterdayText(call.now()) || user.dailyRewardCount >= std::ssize(days)))
        user.dailyRewardCount = 0;
    return user;
}

void addToLogin(Call& call) {
    call.save(withTodaysGift(call));
    const LastLogin today{dayText(call.now())};
    const auto last = call.storage.find<LastLogin>(call.player);
    if (!last || last->date != today.date) call.storage.save(call.player, today);
}

// The calendar may lie open past midnight: it gives what it shows.
void loginReward(Call& call) {
    UserRecord user = call.user(call.player);
    if (!user.loginBonus) throw Refusal{ARGUMENT, "today's gift has been taken"};
    const DropRow& gift =
        call.data.settings.dailyReward.at(static_cast<std::size_t>(user.dailyRewardCount)).reward;
    user.loginBonus = false;
    ++user.dailyRewardCount;
    call.save(user);
    const auto login = call.storage.find<LastLogin>(call.player);
    call.storage.save(call.player, LastGift{login ? login->date : dayText(call.now())});
    grant(call, {{Attr::ITEM, gift.itemId, gift.num}});
}

constexpr Endpoint ENDPOINTS[] = {
    {.name = "getNoticeList.php", .run = getNoticeList, .player = "", .needsLoginKey = false},
    {"loginReward.php", loginReward},
};

}

extern const Feature NOTICES{
    .endpoints = ENDPOINTS, .load = loadSettings<NoticeSettings>, .addToLogin = addToLogin};

}
