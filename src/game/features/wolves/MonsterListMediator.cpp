/*
 * Keeps the figures of the wolves in step with the wolf list of the farm on screen, and animates
 * hits on them. Notices from the list and messages from the socket end in `draw`, `remove` or a
 * full redraw, which share one map of weak node pointers. A hit runs as a chain: the pose changes,
 * a punch plays, the health bar drains, and the popup opens if rewards came with the hit. The
 * chain reads the list again at its end, because the wolf's state may have changed while it
 * played.
 */
#include "game/features/wolves/MonsterListMediator.h"

#include "engine/Action.h"
#include "game/farm/CurrentFarmMediator.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/features/wolves/KickWolfPopupMediator.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmSocket.h"
#include "game/model/farm/FarmViewProxy.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

namespace {

using Lanholm::PimObject;

constexpr FarmSocket::Change UPDATED_MONSTERS{"FarmSocket/updatedMonsters"},
    REMOVED_MONSTERS{"FarmSocket/removedMonsters"};

// Frames of the health bar, by the health that is left: where it rests, and where a hit's drain begins.
constexpr int BAR_FRAME[] = {99, 66, 33, 1}, DRAIN_FROM[] = {67, 34, 0};

}

MonsterListMediator::MonsterListMediator(Game& game)
    : Module(game) {
    using List = CurrentFarmMonsterProxy;
    observe(List::UPDATE, [this] { update(); });
    observe(CurrentFarmInfoProxy::UPDATE, [this](bool) { update(); });
    // While the view is lent, only the drawing is taken down. The list stays as it is, so `update`
    // can draw everything again on return.
    observe(FarmViewProxy::LENT, [this] { removeAllMonster(); });
    observe(FarmViewProxy::RETURNED, [this] { update(); });
    observe(List::UPDATE_LIST, [this](const std::vector<Id>& types) {
        for (const Id& type : types)
            if (const MonsterInstanceInfo* wolf = use<List>().find(type)) draw(*wolf);
    });
    observe(List::REMOVE_LIST, [this](const std::vector<MonsterInstanceInfo>& wolves) {
        for (const MonsterInstanceInfo& wolf : wolves) remove(wolf.monsterType);
    });

    // The wolf stands at the lowest corner, which may be below the screen. At home a popup announces it.
    for (const auto* moment : {&TOUCHED, &LoadFriendDataCmd::COMPLETE, &NpcFarmVisitCmd::COMPLETE})
        observe(*moment, [this] { reveal(); });

    // Finds the wolf that a message's key names and gives it back as text, or nothing if the list
    // has no wolf of that type.
    const auto held = [this](const Answer& keys) -> std::optional<std::string> {
        const MonsterInstanceInfo* wolf = use<List>().find(keys.get<Id>("monsterType"));
        return wolf ? std::optional(common::toText(*wolf)) : std::nullopt;
    };
    use<FarmSocket>().addDataType("monster", {&UPDATED_MONSTERS, &REMOVED_MONSTERS, {"monsterType"}, held});
    observe(REMOVED_MONSTERS, [this](const Answer& changes) { use<DispatchResponseCmd>().run(changes); });
    observe(UPDATED_MONSTERS, [this](const Answer& changes) {
        if (!use<List>().getMonsterInfo()) return;
        // The records are dispatched before the effect starts, so that the list holds the new
        // health when the end of the effect looks the wolf up.
        use<DispatchResponseCmd>().run(changes);
        const MonsterInstanceInfo wolf = changes.list<MonsterInstanceInfo>("updatedMonsters").at(0);
        // `MonsterTouchHandler` sets `isAttack` on the record that it sends to the room. Passing
        // no rewards here makes the hit end without a popup, since another player made it.
        if (wolf.isAttack.value_or(false)) showAttackEffect(wolf, std::nullopt);
    });
}

// Clears first because `draw` creates nodes only for types that aren't in the map. Otherwise a
// wolf of the same type on the next farm would be taken for the one already drawn.
void MonsterListMediator::update() {
    removeAllMonster();
    for (const MonsterInstanceInfo& wolf : use<CurrentFarmMonsterProxy>().getList()) draw(wolf);
}

// A health of 2 rests at frame 33 and a health of 1 at frame 66. More than `FULL_HP` is shown as
// `FULL_HP`, which must stay a valid index of `BAR_FRAME`. At 0 the bar is left alone, as the
// drain has its own path to the last frame.
void MonsterListMediator::showHealth(const MonsterInstanceInfo& wolf, PimObject& bar) {
    if (wolf.hp > 0) bar.gotoAndStop(BAR_FRAME[std::min(wolf.hp, MonsterInstanceInfo::FULL_HP)]);
}

void MonsterListMediator::draw(const MonsterInstanceInfo& wolf) {
    if (const auto drawn = drawnMonsterList_.find(wolf.monsterType); drawn != drawnMonsterList_.end()) {
        // The entry stays in the map with its nodes hidden, so later news of this wolf doesn't
        // create a second set.
        if (!wolf.isAtLarge()) return setPose(drawn->second, Pose::GONE); // driven away, or its time is up
        // Only the bar is touched, not the pose, so that news arriving during a hit doesn't cut
        // the animation short.
        if (const auto bar = drawn->second.progressPim.lock()) showHealth(wolf, *bar);
        return;
    }
    // A player who has hit the wolf doesn't meet it again at the next visit.
    if (!wolf.isAtLarge() || use<CurrentFarmMonsterProxy>().checkAlreadyHitMonster(wolf) ||
        use<FarmViewProxy>().isGamePlaying())
        return;
    // With a farm size of 20, a is 10 and b is 9, so x is 50 and y is -475 less half a tile's
    // height. The difference of a and b is 1 at any size, so only y moves as the farm grows.
    const float a = static_cast<float>(use<CurrentFarmInfoProxy>()->farmSize) / 2, b = a - 1;
    const engine::Point place{50 * (a - b), -25 * (a + b) - farm().getTileSize().height / 2};
    const engine::NodePtr overlay = farm().getOuterTileOverLayer(a, b);
    overlay->removeAllChildren();

    // The type is written as a number, so that it can't name another folder.
    const auto addFigure = [&](const char* motion) {
        const auto figure = overlay->add(
            PimObject::create("monster/wolf" + std::to_string(wolf.monsterType.number()) + motion));
        figure->setPosition(place);
        figure->gotoAndStop(1);
        return figure;
    };
    const auto stand = addFigure("_stand.pim");
    const auto hit = addFigure("_hit.pim");
    const auto down = addFigure("_down.pim");
    stand->playLoop();

    const auto bar = overlay->add(PimObject::create("monster/wolf_progress.pim"));
    showHealth(wolf, *bar);
    bar->setPosition(place + engine::Point{-bar->getBoundary().size.width / 2, 35});

    // The button has the size of the standing figure but is a node of its own, so it stays in
    // place while the figures are swapped by `setPose`.
    const auto touchArea = overlay->add(
        engine::make<Lanholm::UIFlowButton>(stand->getBoundary().size, nullptr, [this] { send(TOUCHED); }));
    touchArea->setId("wolf");
    touchArea->setPosition(place);

    // Of the three figures just added, this leaves only the standing one visible.
    setPose(drawnMonsterList_[wolf.monsterType] = {overlay, stand, hit, down, bar, touchArea},
            Pose::STANDING);
}

// A wolf that is gone may still have its entry in the map, so the visibility of its touch area
// decides whether the camera moves.
void MonsterListMediator::reveal() const {
    for (const auto& [type, drawn] : drawnMonsterList_) {
        const auto wolf = drawn.touchArea.lock();
        if (!wolf || !wolf->visible()) continue;
        send(CurrentFarmMediator::RESTORE_FARM_POSITION);
        use<ZoomLayerControl>().reveal(*wolf);
    }
}

// Does nothing for a type that isn't drawn. If the overlay itself has been destroyed, only the
// entry goes.
void MonsterListMediator::remove(const Id& monsterType) {
    if (const auto entry = drawnMonsterList_.extract(monsterType))
        if (const auto overlay = entry.mapped().parent.lock()) overlay->removeAllChildren();
}

// The key is copied because `remove` takes the entry that holds it out of the map.
void MonsterListMediator::removeAllMonster() {
    while (!drawnMonsterList_.empty()) remove(Id(drawnMonsterList_.begin()->first));
}

// Shows one figure at most, and none for `GONE`. Nodes that no longer exist are skipped, so this
// may be called with an old copy of the pointers.
void MonsterListMediator::setPose(const DrawnMonster& drawn, Pose pose) {
    const auto show = [](const std::weak_ptr<engine::Node>& part, bool isShown) {
        if (const auto node = part.lock()) node->setVisible(isShown);
    };
    show(drawn.standPim, pose == Pose::STANDING);
    show(drawn.hitPim, pose == Pose::HIT);
    show(drawn.downPim, pose == Pose::DOWN);
    show(drawn.progressPim, pose != Pose::GONE);
    show(drawn.touchArea, pose != Pose::GONE);
}

// Each step is the callback of one of the wolf's nodes, so a wolf that is removed meanwhile ends the effect.
void MonsterListMediator::showAttackEffect(const MonsterInstanceInfo& wolf, const Rewards& updatedItems) {
    const auto found = drawnMonsterList_.find(wolf.monsterType);
    // Without a drawn wolf there is no effect, and so no popup with rewards either.
    if (found == drawnMonsterList_.end() || found->second.standPim.expired()) return;
    // A copy, because the callbacks run later, when the entry may have left the map.
    const DrawnMonster drawn = found->second;
    setPose(drawn, Pose::HIT);
    drawn.hitPim.lock()->play();
    // `draw` may have shown the new health already, but the bar falls when the punch has landed.
    if (wolf.hp > 0) drawn.progressPim.lock()->gotoAndStop(BAR_FRAME[std::min(wolf.hp, 2) + 1]);

    const auto punch = drawn.parent.lock()->add(PimObject::create("monster/hiteffect/punch.pim"));
    punch->setPosition(drawn.standPim.lock()->position());
    // Removing the punch comes last, since it can destroy the node together with this callback and
    // the values it has captured.
    punch->playWithCallback([=, this, self = punch.get()] {
        drainHealth(drawn, wolf, updatedItems);
        self->removeFromParent();
    });
}

// The health is the one after the hit. At 1 the bar runs from frame 34 to 66, which is 33 frames
// or 0.33 seconds. At 0 it runs from 67 to 99 while the figure falls.
void MonsterListMediator::drainHealth(const DrawnMonster& drawn, const MonsterInstanceInfo& wolf,
                                      const Rewards& updatedItems) const {
    const int hp = std::clamp(wolf.hp, 0, 2);
    setPose(drawn, hp > 0 ? Pose::STANDING : Pose::DOWN);
    if (hp == 0) drawn.downPim.lock()->play();

    constexpr float STEP = 0.01f; // seconds a frame
    const auto bar = drawn.progressPim.lock();
    bar->setUpdateInterval(STEP);
    bar->playRange(DRAIN_FROM[hp], BAR_FRAME[hp], 1, nullptr);
    // Not the end of the animation, which `draw` stops when there is fresh news of the wolf.
    const auto atEnd = [=, this] {
        const MonsterInstanceInfo* now = use<CurrentFarmMonsterProxy>().find(wolf.monsterType);
        // The wolf stands again only if this hit left it some health and the list still has it at
        // large. A later hit or the end of its time hides it here.
        setPose(drawn, hp > 0 && now && now->isAtLarge() ? Pose::STANDING : Pose::GONE);
        if (!updatedItems) return;
        const auto state = hp > 0 ? WolfNews::POPUP_STATE_AttackMonster : WolfNews::POPUP_STATE_SuccessFriend;
        tellOfHit({state, wolf, *updatedItems}, *drawn.progressPim.lock());
    };
    const auto frames = static_cast<float>(BAR_FRAME[hp] - DRAIN_FROM[hp] + 1);
    bar->run(action::sequence({action::delay(frames * STEP), action::callback(atEnd)}));
}

// Waits while another screen is open. The wolf's node does the waiting, so the news ends with the wolf.
void MonsterListMediator::tellOfHit(const WolfNews& news, engine::Node& wolf) const {
    if (use<InputModeProxy>().is({InputModeProxy::DEFAULT, InputModeProxy::HIDE_UI}))
        return use<KickWolfPopupMediator>().show(news);
    // Tries again every half second. The action runs on the very node that `wolf` refers to, so
    // the reference holds for as long as the callback can run.
    wolf.run(action::sequence(
        {action::delay(0.5f), action::callback([this, news, &wolf] { tellOfHit(news, wolf); })}));
}

}
