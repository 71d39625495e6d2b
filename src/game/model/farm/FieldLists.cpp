#include "game/model/farm/FieldLists.h"

#include "common/records/types/Crop.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

using common::FieldState;

namespace {

Lanholm::PlantState growStepOf(const FieldRecord& field, const common::StaticData& data) {
    const common::CropType* crop = data.cropOn(field);
    const double grown = crop ? field.passUpdatedAt / double(std::max(crop->growDuration, 1)) : 0;
    if (grown <= 0.3) return Lanholm::PLANT_STATE_GROW_1;
    return grown <= 0.6 ? Lanholm::PLANT_STATE_GROW_2 : Lanholm::PLANT_STATE_GROW_3;
}

std::map<Id, Lanholm::PlantState> growStepsOf(const std::list<FieldRecord>& fields,
                                              const common::StaticData& data) {
    std::map<Id, Lanholm::PlantState> steps;
    for (const FieldRecord& field : fields)
        if (field.state == FieldState::GROW) steps[field.fieldId] = growStepOf(field, data);
    return steps;
}

bool suits(FieldState state, CurrentFieldListProxy::SlotCommand command) {
    using enum CurrentFieldListProxy::SlotCommand;
    switch (command) {
    case MAGIC: return state == FieldState::WITHERED;
    case HARVEST: return state == FieldState::BEARED;
    case SKIP_GROW: return state == FieldState::GROW;
    case CLEAN: return state == FieldState::DONE || state == FieldState::WITHERED;
    }
    return false;
}

int countOf(const std::list<FieldRecord>& fields, common::FieldType type) {
    return static_cast<int>(std::ranges::count(fields, type, &FieldRecord::fieldTypeId));
}

}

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

bool CurrentFieldListProxy::timePasses() const { return !use<CurrentUserInfoProxy>().isNpc(); }

Lanholm::PlantState CurrentFieldListProxy::getGrowStep(const FieldRecord& field) const {
    return growStepOf(field, use<EnvironmentData>());
}

Lanholm::PlantState CurrentFieldListProxy::getFieldState(const FieldRecord& field) const {
    switch (field.state) {
    case FieldState::READY: return Lanholm::PLANT_STATE_EMPTY;
    case FieldState::GROW: return getGrowStep(field);
    case FieldState::BEARED:
    case FieldState::INTERRUPTED: return Lanholm::PLANT_STATE_BEARED;
    case FieldState::WITHERED: return Lanholm::PLANT_STATE_WITHERED;
    case FieldState::DONE: return Lanholm::PLANT_STATE_DONE;
    }
    return Lanholm::PLANT_STATE_EMPTY;
}

int CurrentFieldListProxy::getGoldSlotNum() const { return countOf(getList(), common::FIELD_TYPE_GOLD); }

const FieldRecord* CurrentFieldListProxy::getFieldByState(FieldState state) const {
    const auto found = std::ranges::find(getList(), state, &FieldRecord::state);
    return found == getList().end() ? nullptr : &*found;
}

std::vector<FieldRecord> CurrentFieldListProxy::getFieldListByState(FieldState state) const {
    std::vector<FieldRecord> fields;
    std::ranges::copy_if(getList(), std::back_inserter(fields),
                         [state](const FieldRecord& field) { return field.state == state; });
    return fields;
}

int CurrentFieldListProxy::countIn(FieldState state) const {
    return static_cast<int>(std::ranges::count(getList(), state, &FieldRecord::state));
}

int CurrentFieldListProxy::getSlotListIndex(const Id& fieldId) const {
    const auto found = std::ranges::find(getList(), fieldId, &FieldRecord::fieldId);
    return found == getList().end() ? 1 : static_cast<int>(std::distance(getList().begin(), found)) + 1;
}

int CurrentFieldListProxy::getSlotListIndexByCmd(const FieldRecord& field, SlotCommand command) const {
    for (const FieldRecord& other : getList())
        if (other.fieldId != field.fieldId && suits(other.state, command) &&
            !use<CommandLauncher>().isLocked(lockKey(other)))
            return getSlotListIndex(other.fieldId);
    return -1;
}

const FieldRecord* CurrentFieldListProxy::at(int place) const {
    return place >= 1 && place <= std::ssize(getList()) ? &*std::next(getList().begin(), place - 1) : nullptr;
}

const FieldRecord* CurrentFieldListProxy::getNeighbour(const Id& fieldId, int places) const {
    const int count = static_cast<int>(getListN());
    if (count == 0) return nullptr;
    return at(((getSlotListIndex(fieldId) - 1 + places) % count + count) % count + 1);
}

void CurrentFieldListProxy::setPosition(const Id& fieldId, Lanholm::TilePosition tile) {
    const auto field = std::ranges::find(records(), fieldId, &FieldRecord::fieldId);
    if (field == records().end()) return;
    field->x = tile.x;
    field->y = tile.y;
}

void CurrentFieldListProxy::tick() {
    if (use<FarmViewProxy>().isGamePlaying() || !timePasses() || getList().empty()) return;
    const auto& data = use<EnvironmentData>();
    const int level = use<CurrentFarmInfoProxy>().isMyFarm() ? use<OwnerInfoProxy>()->level
                                                             : use<CurrentUserInfoProxy>()->level;
    const auto before = growStepsOf(getList(), data);
    advanceTime();

    std::vector<Id> grown, over;
    for (const FieldRecord& field : getList()) {
        if (use<CommandLauncher>().isLocked(lockKey(field))) continue;
        if (field.state == FieldState::GROW && before.at(field.fieldId) != getGrowStep(field))
            grown.push_back(field.fieldId);
        if (nextStage(field, level, data)) over.push_back(field.fieldId);
    }
    for (const Id& id : grown) send(GROW_STEP, id);
    send(UPDATE_LIST, grown);
    for (const Id& id : over) send(STAGE_OVER, id);
}

OwnerFieldListProxy::OwnerFieldListProxy(Game& game)
    : ListProxy(game) {
    const auto isMine = [this](const FieldRecord& field) {
        return field.userId == use<OwnerInfoProxy>()->userId;
    };
    updateFrom(DispatchResponseCmd::LOGIN, "updatedFields");
    updateListFrom("updatedFields", isMine);
    removeListFrom("removedFields", isMine);
    observe(GameTimer::PROXY_TIMER, [this] { currentFieldCheck(); });
}

int OwnerFieldListProxy::getCashFieldCount() const { return countOf(getList(), common::FIELD_TYPE_CASH); }

void OwnerFieldListProxy::currentFieldCheck() {
    if (getList().empty()) return;
    const auto& data = use<EnvironmentData>();
    const auto before = growStepsOf(getList(), data);
    advanceTime();

    std::vector<Id> grown;
    for (FieldRecord& field : records()) {
        const bool grew = field.state == FieldState::GROW;
        FieldRecord withoutTrap = field;
        withoutTrap.useItemId = {};
        if (const auto next = nextStage(withoutTrap, use<OwnerInfoProxy>()->level, data)) {
            field.state = *next;
            field.passUpdatedAt = 0;
        }
        if (grew && before.at(field.fieldId) != growStepOf(field, data)) grown.push_back(field.fieldId);
    }
    send(UPDATE_LIST, grown);
}

OwnerFieldListProxy::Pushes OwnerFieldListProxy::getPushList() const {
    constexpr int WARNING = 300; // seconds before a crop withers
    Pushes pushes;
    for (const FieldRecord& field : getList()) {
        const common::CropType* crop = use<EnvironmentData>().cropOn(field);
        const bool grows = field.state == FieldState::GROW;
        if (!crop || (!grows && field.state != FieldState::BEARED)) continue;
        const auto& texts = use<LocalizeManager>();
        const int untilRipe = grows ? crop->growDuration - field.passUpdatedAt : -field.passUpdatedAt;
        if (grows)
            pushes.harvest.push_back({untilRipe, texts.getString("PUSH_GROWED_PLANT", crop->name),
                                      "harvestCrop_" + crop->id.text()});
        if (const int warning = untilRipe + crop->freshDuration - WARNING; warning > 0)
            pushes.withered.push_back({warning, texts.getString("PUSH_WITHER_PLANT", crop->name),
                                       "witheredCrop_" + crop->id.text()});
    }
    return pushes;
}

}
