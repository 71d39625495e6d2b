/*
 * Turns gains into flying pictures and counts them in as they arrive. ITEM_GET brings the won
 * records and the node that gave them; onItemGet splits each record with piecesOf, fly sends one
 * sprite per piece, and land passes the piece's amount to ItemListProxy and lets the bars show it.
 * A gain whose source is off the stage, or a piece whose picture is missing, is landed at once
 * without a flight.
 */
#include "game/hud/TakableItemMediator.h"

#include "engine/Engine.h"
#include "engine/Sprite.h"
#include "game/hud/LeftTopUIMediator.h"
#include "game/hud/RightTopUIMediator.h"
#include "game/hud/TakableItemProxy.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/ItemListProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/itemPicture.h"

namespace game {

using common::ItemRecord;
namespace ItemType = common::ItemType;

namespace {

constexpr float SCALE = 0.6f;
constexpr engine::Point BESIDE{8, 0};
// At most so many pictures fly for one gain; more would still fly when the player has long gone on.
constexpr int64_t MOST = 50;

// Must run from large to small, as piecesOf takes as many of each value as fit, and must include
// 100 as the last, where the rest is gathered. Candies are split by the same values but keep their
// own picture.
constexpr struct {
    int value;
    const char* gold;
} COINS[] = {
    {5000, "item/item6_3__50p.png"},
    {1000, "item/item6_2__50p.png"},
    {500, "item/item6_1__50p.png"},
    {100, "item/item6__50p.png"},
};

bool isMoney(const common::Id& type) { return type == ItemType::MONEY || type == ItemType::CASH; }

}

TakableItemMediator::TakableItemMediator(Game& game)
    : Module(game) {
    observe(ItemListProxy::ITEM_GET,
            [this](const auto& won, const engine::NodePtr& from) { onItemGet(won, from); });
}

// Gold and candies in coins, experience as one star, everything else piece by piece.
std::vector<TakableItemMediator::Piece> TakableItemMediator::piecesOf(const ItemRecord& won) {
    const std::string picture = itemPicture(won.itemTypeId);
    if (won.itemTypeId == ItemType::EXP && won.lastAddedNum > 0)
        return {{won.itemTypeId, won.lastAddedNum, picture}};
    // Count and value: a gain of 3 gives three equal pieces of 1, and a gain of 0 or less gives
    // none.
    if (!isMoney(won.itemTypeId))
        return {static_cast<std::size_t>(std::clamp<int64_t>(won.lastAddedNum, 0, MOST)),
                {won.itemTypeId, 1, picture}};
    std::vector<Piece> coins;
    int64_t left = won.lastAddedNum;
    for (const auto& coin : COINS) {
        const std::string look = won.itemTypeId == ItemType::MONEY ? coin.gold : picture;
        // One place is kept free for the coin that takes the rest. 7,350 gold gives one coin of
        // 5000, two of 1000, three of 100 and one of 50. 300,000 would need 60 of the largest; it
        // gets 49, and the 50th coin carries the remaining 55,000.
        const int64_t room = MOST - 1 - static_cast<int64_t>(coins.size());
        const int64_t count = std::clamp<int64_t>(left / coin.value, 0, room);
        coins.insert(coins.end(), static_cast<std::size_t>(count), {won.itemTypeId, coin.value, look});
        left -= count * coin.value;
        if (coin.value == 100 && left > 0) coins.push_back({won.itemTypeId, left, look}); // all the rest
    }
    return coins;
}

void TakableItemMediator::onItemGet(const std::vector<ItemRecord>& won, const engine::NodePtr& from) const {
    if (!from || !from->onStage()) { // the object that gave them is gone
        for (const ItemRecord& item : won) use<ItemListProxy>().land(item.itemTypeId, item.lastAddedNum);
        return;
    }
    // Taken once, in the coordinates of the layer that the sprites fly in, so the pieces don't
    // need the giving node afterwards.
    const engine::Point start = use<GameSceneMediator>().itemLayer->toLocal(from->toWorld({0, 0}));
    int flying = 0;
    for (const ItemRecord& item : won) {
        // Coins lie side by side and don't wait for what flew before them.
        const bool coins = isMoney(item.itemTypeId);
        // Coins count their turns anew for each record, other items go on from all pieces so far.
        // After three coins with turns 1 to 3, lying 8, 16 and 24 to the right, two other items
        // get turns 4 and 5 at the start point itself.
        int turn = coins ? 0 : flying;
        for (const Piece& piece : piecesOf(item)) {
            ++turn;
            ++flying;
            fly(piece, item.lastAddedNum, coins ? start + BESIDE * static_cast<float>(turn) : start, turn);
        }
    }
}

void TakableItemMediator::fly(const Piece& piece, int64_t gained, engine::Point start, int turn) const {
    const auto picture = engine::pictures().get(piece.picture);
    if (picture->missing()) return use<ItemListProxy>().land(piece.itemTypeId, piece.amount);
    const auto sprite = use<GameSceneMediator>().itemLayer->add(engine::make<engine::Sprite>(picture));
    sprite->setScale(SCALE);
    sprite->setPosition(start);
    sprite->setVisible(false);
    // The goal is handed over as a function, so the action can ask for it when needed instead of
    // having it fixed now. The callback holds the sprite weakly, since the sprite runs the action
    // and a strong pointer would make the two keep each other alive. The callback also carries the
    // delay of the popups, which thus lasts as long as the callback does.
    sprite->run(CustomAction::getItemGetAction(
        game(), sprite,
        [this, type = piece.itemTypeId] { return use<TakableItemProxy>().getItemGoalPoint(type); }, turn,
        // A letter or thanks that open by themselves would hide what the player has just won.
        [this, piece, gained, weak = std::weak_ptr(sprite), noPopups = use<PopupWindowManager>().delay()] {
            weak.lock()->removeFromParent();
            land(piece, gained);
        }));
}

void TakableItemMediator::land(const Piece& piece, int64_t gained) const {
    use<ItemListProxy>().land(piece.itemTypeId, piece.amount);
    // Candies show their text on any farm and need the whole gain for it. Gold and experience show
    // theirs only on the player's own farm, each piece with its own amount.
    if (piece.itemTypeId == ItemType::CASH) return use<RightTopUIMediator>().updateCandy(gained);
    if (!use<CurrentFarmInfoProxy>().isMyFarm()) return;
    if (piece.itemTypeId == ItemType::MONEY) use<RightTopUIMediator>().updateGold(piece.amount);
    if (piece.itemTypeId == ItemType::EXP) use<LeftTopUIMediator>().updateExp(piece.amount);
}

}
