// Rewards for video ads. The game takes a key, the video service reports the view, the game hands the key in.
#include "common/Receipts.h"
#include "common/records/types/Rows.h"
#include "server/core/Calendar.h"
#include "server/core/Feature.h"
#include "server/model/Rewards.h"

namespace server {
namespace {

using namespace common;

constexpr std::int64_t KEY_LASTS = 10 * 60; // seconds
constexpr int VIEWS_A_DAY = 5;

// The ad that a player is watching. It passes through three requests: generateAdKey makes it,
// reportAdView marks it and completeVungleAd removes it.
struct Viewing {
    std::string adKey;
    bool isReported = false;
    std::int64_t madeAt = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::adKey>("adKey"),
        member<&R::isReported>("isReported"),
        member<&R::madeAt>("madeAt"),
    };
};

struct ViewsOfDay {
    // The count holds only for the day beside it; completeVungleAd starts a new one when the day
    // differs.
    int day = 0, rewarded = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::day>("day"),
        member<&R::rewarded>("rewarded"),
    };
};

// Kept so that no report counts twice.
struct ReportedView {
    std::string viewId;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::viewId>("viewId")};
};

}

template <> struct Shelf<Viewing> {
    static constexpr std::string_view KIND = "adViewing";
    // The same key for every viewing means one per player: a new ad key replaces the one before
    // it.
    static Id key(const Viewing&) { return {}; }
};

template <> struct Shelf<ViewsOfDay> {
    static constexpr std::string_view KIND = "adViewsOfDay";
    static Id key(const ViewsOfDay&) { return {}; }
};

template <> struct Shelf<ReportedView> {
    static constexpr std::string_view KIND = "adView";
    // Kept by view id, so that reportAdView can look up whether a view has been reported already.
    static Id key(const ReportedView& view) { return view.viewId; }
};

namespace {

void generateAdKey(Call& call) {
    const Viewing viewing{.adKey = randomToken(), .madeAt = call.now()};
    call.storage.save(call.player, viewing);
    call.answer.set("adKey", viewing.adKey);
}

// From the video service, which has no login key: its signature stands for one.
void reportAdView(Call& call) {
    const Id viewer = call.id("userId");
    const ReportedView view{call.text("viewId")};
    // The signature covers both the viewer and the view, so one made for a certain player or view
    // doesn't fit another.
    const Receipt report{viewText(viewer.text(), view.viewId), call.text("signature")};
    auto viewing = call.storage.find<Viewing>(viewer);
    // A bad signature, a viewer without an open viewing and a view reported before all end in the
    // same refusal, with nothing stored.
    if (!report.isSignedBy(call.world.keys, Receipt::VIDEO_SERVICE) || !viewing ||
        call.storage.find<ReportedView>(viewer, view.viewId))
        throw Refusal{ARGUMENT, "no view that the service has signed"};
    // The report carries no ad key, so it marks whichever viewing the player has open.
    viewing->isReported = true;
    call.storage.save(viewer, *viewing);
    call.storage.save(viewer, view);
}

// Also sent for a cancelled video.
void completeVungleAd(Call& call) {
    const auto viewing = call.storage.find<Viewing>(call.player);
    const std::vector<PriceRow>& rewards = call.data.settings.adReward;
    const bool isOpen = viewing && viewing->adKey == call.text("adKey");
    // Removed before the reward is decided, so a key can be handed in once, whether it earns
    // something or not. A wrong key leaves the open viewing in place.
    if (isOpen) call.storage.remove(call.player, *viewing);
    const int today = dayOf(call.now());
    ViewsOfDay views = call.storage.find<ViewsOfDay>(call.player).value_or(ViewsOfDay{});
    // Sets the day and puts rewarded back to 0.
    if (views.day != today) views = {today};
    // The order guards the access: viewing is read only if isOpen has shown that it exists. A key
    // made at second 1000 still counts at 1600, but not at 1601. The check for an empty list keeps
    // the random pick below from indexing into nothing.
    call.didNothing = !isOpen || !viewing->isReported || call.now() > viewing->madeAt + KEY_LASTS ||
                      views.rewarded >= VIEWS_A_DAY || rewards.empty();
    if (call.didNothing) return;
    // Counted only once all conditions are met, so cancelled or expired videos don't use up the
    // day's five.
    ++views.rewarded;
    call.storage.save(call.player, views);

    // One row is drawn, and the same row is granted and answered, so the game shows what the
    // player really got.
    const PriceRow& reward = rewards[static_cast<std::size_t>(call.random(rewards.size()))];
    grant(call, {reward});
    call.answer.set("selectedReward", reward);
}

constexpr Endpoint ENDPOINTS[] = {
    {"generateAdKey.php", generateAdKey},
    {.name = "reportAdView.php", .run = reportAdView, .needsLoginKey = false},
    {"completeVungleAd.php", completeVungleAd},
};

}

extern const Feature ADS{.endpoints = ENDPOINTS};

}
