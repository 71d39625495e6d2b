#include "game/features/fields/FieldRow.h"

#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/features/pets/PetSelectHandler.h"
#include "game/lib/GameTimer.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/PopupWindowManager.h"

namespace game {

using Mode = InputModeProxy;

static constexpr int IDLE_TICKS = 5;
static constexpr float RHYTHM = 0.6f; // seconds from field to field, at most, for a brisk hand

static double now() { return engine::Engine::get().time(); }

FieldRow::FieldRow(Game& game)
    : Module(game) {
    observe(Mode::UPDATE, [this] { onMode(); });
    observe(PetSelectHandler::IN_ROW, [this] { breakOff(); });
    observe(GameSceneMediator::TOUCHED, [this] { onTouch(); });
    observe(GameTimer::PROXY_TIMER, [this](int) { tick(); });
}

// Hasty taps after the row's end aren't meant for the card, the shop or the question that they would meet
// now. There are none if the row ended because the player rested.
void FieldRow::onMode() {
    const auto& mode = use<Mode>();
    const bool wasGoingOn = std::exchange(isGoingOn_, mode.isInRow());
    if (wasGoingOn && mode.is({Mode::DEFAULT}) && idleTicks_ <= IDLE_TICKS)
        engine::Engine::get().touches().surprise(use<GameSceneMediator>().scene);
    idleTicks_ = 0;
    emptyFields_ = use<CurrentFieldListProxy>().getReadySlotNum();
    untilPause_.reset();
}

void FieldRow::end() {
    const bool isInRhythm = isGoingOn_ && now() - touchedAt_ <= RHYTHM;
    use<Mode>().update(Mode::DEFAULT);
    if (touchedAt_ < now()) tappedField_ = -1; // an answer has ended it, not a tap
    if (!isInRhythm) return;
    const Token pause = onRelease([noPopups = use<PopupWindowManager>().hold()] {});
    untilPause_ = pause;
    game().after(RHYTHM, [pause] {});
}

// A quick player goes on tapping along the row. What those taps would meet now takes none until they pause.
void FieldRow::breakOff() {
    constexpr double PAUSE = 0.4; // seconds without a tap
    onTouch();                    // now, as TOUCHED comes only after the tap
    end();
    engine::Engine::get().touches().surprise(use<GameSceneMediator>().scene, PAUSE);
}

void FieldRow::onTouch() {
    idleTicks_ = 0;
    touchedAt_ = now();
    if (const Token pause = untilPause_.lock()) game().after(RHYTHM, [pause] {});
}

bool FieldRow::stillTakes(const Id& fieldId) {
    onTouch(); // now, as TOUCHED comes only after the tap
    const bool isTappedAgain = std::exchange(tappedField_, fieldId) == fieldId;
    const FieldRecord* field = use<CurrentFieldListProxy>().find(fieldId);
    const bool isWorked =
        field && (field->state == common::FieldState::READY || field->state == common::FieldState::GROW);
    return isWorked && !isTappedAgain && !untilPause_.expired();
}

// A harvest ends when the player does nothing. Sowing goes on as long as there are empty fields, but whoever
// has sown some and then rests can read what has come meanwhile.
void FieldRow::tick() {
    if (++idleTicks_ <= IDLE_TICKS) return;
    auto& mode = use<Mode>();
    const int emptyFields = use<CurrentFieldListProxy>().getReadySlotNum();
    const bool hasSown =
        mode.is({Mode::PLANTING_FROM_SHOP}) && (emptyFields < emptyFields_ || emptyFields == 0);
    if (mode.isTidyingFields() || (hasSown && use<PopupWindowManager>().isWaiting()))
        mode.update(Mode::DEFAULT);
}

}
