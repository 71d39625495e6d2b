/*
 * Keeps the fields of the farm on screen and those of the player, fed by server answers and
 * filtered by owner. On a timer tick the first list advances its times, reports crops that have
 * reached a new growth step and fetches fields whose stage has run out, held back by locks and a
 * backoff. The player's list has no timer; it catches up when getPushList() works out the
 * reminders for ripe and withering crops.
 */
#include "game/model/FieldLists.h"

#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/OwnerInfoProxy.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

using common::FieldState;

CurrentFieldListProxy::CurrentFieldListProxy(Game& game)
    : ListProxy(game) {
    const auto isHere = [this](const FieldRecord& field) {
        return field.userId == use<CurrentFarmInfoProxy>()->userId;
    };
    updateFrom(DispatchResponseCmd::LOGIN, "updatedFields");
    updateFrom(DispatchResponseCmd::VISIT, "updatedFields");
    updateListFrom("updatedFields", isHere);
    removeListFrom("removedFields", isHere);
    observe(GameTimer::PROXY_TIMER, [this] { tick(); });
}

// Time stands still on the farm of an NPC: tick() stops at this check, so nothing there grows or
// is fetched.
bool CurrentFieldListProxy::timePasses() const { return !use<CurrentUserInfoProxy>().isNpc(); }

Lanholm::PlantState CurrentFieldListProxy::getGrowStep(const FieldRecord& field) const {
    const common::CropType* crop = use<EnvironmentData>().cropOn(field);
    // The share of the growing time that has passed; the maximum avoids a division by zero. Of 100
    // seconds, 30 still give the first step, 31 the second and 61 the third. Without a crop it is
    // the first.
    const double grown = crop ? field.passUpdatedAt / double(std::max(crop->growDuration, 1)) : 0;
    if (grown <= 0.3) return Lanholm::PLANT_STATE_GROW_1;
    return grown <= 0.6 ? Lanholm::PLANT_STATE_GROW_2 : Lanholm::PLANT_STATE_GROW_3;
}

// Beginners' crops don't wither.
bool CurrentFieldListProxy::isStageOver(const FieldRecord& field) const {
    const auto& data = use<EnvironmentData>();
    const auto& newbie = data.settings.newbieAdvantage;
    // Level N1 itself still has the advantage, and an empty setting gives it to nobody. Only
    // BEARED is exempt, so beginners' crops still go on from GROW.
    if (field.state == FieldState::BEARED && !newbie.empty() &&
        use<CurrentUserInfoProxy>()->level <= newbie.front().N1)
        return false;
    const auto duration = stateDuration(field, data);
    // A state without a duration doesn't run out. With a duration of 100 the stage lasts through
    // second 100 and is over at 101.
    return duration && field.passUpdatedAt > *duration;
}

void CurrentFieldListProxy::tick() {
    if (!timePasses()) return;
    std::map<Id, Lanholm::PlantState> steps;
    // Taken before the time advances, to compare with afterwards: a crop going from 30 to 31 of
    // 100 seconds changes its step and is reported.
    for (const FieldRecord& field : getList()) steps[field.fieldId] = getGrowStep(field);
    advanceTime();

    std::vector<Id> grown;
    std::vector<FieldRecord> over;
    for (const FieldRecord& field : getList()) {
        // A locked field has a command under way, so it is neither reported nor fetched in this
        // tick.
        if (use<CommandLauncher>().isLocked(lockKey(field))) continue;
        if (field.state == FieldState::GROW && steps[field.fieldId] != getGrowStep(field))
            grown.push_back(field.fieldId);
        // A field whose stage is running starts afresh, so earlier attempts don't delay the fetch
        // at the end of this stage.
        if (!isStageOver(field))
            backoff_.reset(field.fieldId);
        else if (backoff_.shouldTry(field.fieldId, use<GameTimer>().now()))
            over.push_back(field);
    }
    notify(grown);
    // Runs on copies after the loop, so the list may change meanwhile.
    for (const FieldRecord& field : over) refresh(field);
}

void CurrentFieldListProxy::refresh(const FieldRecord& field) {
    const engine::NodePtr slot = farm().getSlot(field.fieldId);
    runAsyncCmd(UpdateSlotCmd(field), {.lock = lockKey(field), .node = slot, .seconds = EffectTime::ETC});
}

OwnerFieldListProxy::OwnerFieldListProxy(Game& game)
    : ListProxy(game) {
    const auto isMine = [this](const FieldRecord& field) {
        return field.userId == use<OwnerInfoProxy>()->userId;
    };
    updateFrom(DispatchResponseCmd::LOGIN, "updatedFields");
    updateListFrom("updatedFields", isMine);
    removeListFrom("removedFields", isMine);
}

OwnerFieldListProxy::Pushes OwnerFieldListProxy::getPushList() {
    constexpr int WARNING = 300; // seconds before a crop withers
    // No timer advances this list, so the times are brought up to date before they are used.
    advanceTime();
    Pushes pushes;
    for (const FieldRecord& field : getList()) {
        const common::CropType* crop = use<EnvironmentData>().cropOn(field);
        const bool grows = field.state == FieldState::GROW;
        if (!crop || (!grows && field.state != FieldState::BEARED)) continue;
        const auto& texts = use<LocalizeManager>();
        // For a ripe crop the time counts from its ripening, so the value is zero or negative:
        // ripe for 800 seconds gives -800.
        const int untilRipe = grows ? crop->growDuration - field.passUpdatedAt : -field.passUpdatedAt;
        if (grows)
            pushes.harvest.push_back({untilRipe, texts.getString("PUSH_GROWED_PLANT", crop->name),
                                      "harvestCrop_" + crop->id.text()});
        // With 200 seconds until ripe and a freshDuration of 1000, the warning is due in 900. For
        // a crop ripe for 800 seconds it comes to -100, which is past, and no reminder is added.
        if (const int warning = untilRipe + crop->freshDuration - WARNING; warning > 0)
            pushes.withered.push_back({warning, texts.getString("PUSH_WITHER_PLANT", crop->name),
                                       "witheredCrop_" + crop->id.text()});
    }
    return pushes;
}

}
