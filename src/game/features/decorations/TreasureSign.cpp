/*
 * Now and then puts a hopping chest over a decoration that hides a treasure, and collects the
 * treasure when it is tapped. A timer looks for a suitable moment and picks one of the decorations
 * by chance. A tap on the sign is passed on as a tap on the decoration, and collect() sends the
 * command only while the sign is up. The weak pointer to the sign is the whole state: once the
 * node is gone, no sign is up and the timer may show the next.
 */
#include "game/features/decorations/TreasureSign.h"

#include "common/records/types/Deco.h"
#include "game/farm/FarmTaps.h"
#include "game/features/story/EventSceneMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/chance.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/LockConditions.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

namespace {

constexpr float SECONDS_BETWEEN = 30;
constexpr int HOPS = 5;
constexpr float SCALE = 1.5f; // large enough for a thumb
constexpr engine::Point ABOVE{0, 12};

}

TreasureSign::TreasureSign(Game& game)
    : Module(game) {
    game.schedule([this](float) { look(); }, SECONDS_BETWEEN);
}

void TreasureSign::look() {
    if (!isTime()) return;
    // The pointers lead into the current list and are used only within this call.
    std::vector<const DecoRecord*> places;
    for (const DecoRecord& deco : use<CurrentDecoListProxy>().getList())
        if (hidesTreasure(deco)) places.push_back(&deco);
    if (const auto place = chance::oneOf(places)) show(**place);
}

// There is at most one sign at a time, and none while an effect or a scene runs, on another
// player's farm, in other input modes, or before the findTreasure condition is unlocked.
bool TreasureSign::isTime() const {
    return !isTouchDecoSign() && use<CurrentFarmInfoProxy>().isMyFarm() &&
           !use<EffectStateProxy>().isRunning() && !use<EventSceneMediator>().running() &&
           use<InputModeProxy>().is({InputModeProxy::DEFAULT, InputModeProxy::HIDE_UI}) &&
           !use<LockConditions>().isLock(use<EnvironmentData>().settings.findTreasure);
}

bool TreasureSign::hidesTreasure(const DecoRecord& deco) const {
    const common::DecoType* type = use<EnvironmentData>().typeOf(deco);
    // A type without a touchTerm never hides anything. The time must be exceeded: with a term of
    // 3600, 3600 isn't enough and 3601 is.
    return type && type->touchTerm && deco.passTouchedAt > *type->touchTerm;
}

void TreasureSign::show(const DecoRecord& deco) {
    const auto node = farm().getDeco(deco.decoId);
    if (!node) return;
    const auto chest = Lanholm::PimObject::create("effect/animation/touchDecoSign.pim");
    const auto [origin, size] = chest->getBoundary();
    // The boundary counts y downwards, nodes count it upwards. An origin of (-20, -30) with a size
    // of 40 by 30 gives the lower left corner (-20, 0).
    const engine::Point corner{origin.x, -origin.y - size.height};

    const auto sign =
        node->add(engine::make<Lanholm::UIFlowButton>(size, nullptr, [this] { touchDecoSign(); }), 1);
    sign->setId("signPimBtn");
    sign->setAnchor({0, 0});
    sign->setScale(SCALE);
    sign->setPosition(corner * SCALE + ABOVE);
    // Shifts the chest back by the corner, so that its own origin ends up exactly at ABOVE: in the
    // example the button is at (-30, 12), and the chest at (20, 0) within it, times 1.5, comes to
    // (0, 12).
    sign->add(chest)->setPosition(engine::Point{0, 0} - corner);
    // The callback holds a plain pointer. A shared one would make the sign own itself through its
    // chest, and sign_ would never expire.
    chest->playWithCallback([it = sign.get()] { it->removeFromParent(); }, HOPS);
    sign_ = sign;
    touchDeco_ = deco.decoId;
    send(SoundMediator::PLAY_EFFECT, SoundMediator::FIND_TREASURE);
}

// A tap on the sign counts as one on the decoration. The sign goes, whatever that tap does.
void TreasureSign::touchDecoSign() {
    if (!isTouchDecoSign()) return;
    send(SoundMediator::STOP_EFFECT, SoundMediator::FIND_TREASURE);
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    use<FarmTaps>().onSelectGameObject(std::to_string(Lanholm::FARM_OBJECT_DECO) + "_" + touchDeco_.text());
    // Comes last, as collect() does nothing without a sign. If the tap has already removed it,
    // this has no effect.
    remove();
}

void TreasureSign::collect(const DecoRecord& deco) {
    if (!isTouchDecoSign() || deco.decoId != touchDeco_) return;
    // The sign goes before the command is sent, so another tap can't collect the same treasure
    // again.
    remove();
    runAsyncCmd(TouchDecoCmd(deco),
                {.lock = lockKey(deco), .node = farm().getDeco(deco.decoId), .seconds = EffectTime::ETC});
}

void TreasureSign::remove() {
    // Emptying sign_ first ends the state at once, even if something else still holds the node.
    if (const auto sign = std::exchange(sign_, {}).lock()) sign->removeFromParent();
}

}
