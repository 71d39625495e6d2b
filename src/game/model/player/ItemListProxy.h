#pragma once
#include "common/records/Item.h"
#include "game/model/ListProxy.h"

namespace game {

// The player's item counts; money and experience are items too. The HUD shows counters of its own for the
// currencies, which leave out a fresh gain until its flying icon has landed.
class ItemListProxy : public ListProxy<ItemListProxy, common::ItemRecord, &common::ItemRecord::itemTypeId> {
public:
    using Items = std::vector<common::ItemRecord>;

    static constexpr ListNotices NOTICES{"ItemListProxyUpdate", "ItemListProxyUpdateList",
                                         "ItemListProxyRemoveList"};
    // `land` has changed a shown counter. Its other changes come with UPDATE and UPDATE_LIST.
    static constexpr Notice<> UPDATE_SHOW_VALUE{"ItemListProxyUpdateShowValue"};
    // These items were gained at a map object, from where they fly.
    static constexpr Notice<Items, engine::NodePtr> ITEM_GET{"itemGet_Notice"};

    explicit ItemListProxy(Game& game);

    // For a login. Types that `all` doesn't name keep their counts; the shown counters catch up at once.
    void update(const Items& all);
    // Without `showAtOnce`, gains of gold, candy and experience are held back for their flights.
    void updateItemList(const Items& changed, bool showAtOnce = true);
    void removeItemList(const Items& gone) { removeList(gone); }

    const common::ItemRecord* getItem(const common::Id& itemTypeId) const { return find(itemTypeId); }
    int64_t getItemNum(const common::Id& itemTypeId) const;
    // Without the items in slots that the player doesn't own (any more).
    int64_t getAvailableItemNum(const common::Id& itemTypeId) const;
    bool isHaveItemCount(const common::Id& itemTypeId, int64_t num) const;
    bool isHaveItem(const common::Id& itemTypeId) const { return isHaveItemCount(itemTypeId, 1); }
    Items eatableItem() const;

    int64_t getMoney() const { return getItemNum(common::ItemType::MONEY); }
    int64_t getCash() const { return getItemNum(common::ItemType::CASH); }
    int64_t getEXP() const { return getItemNum(common::ItemType::EXP); }
    int64_t getBill() const { return getItemNum(common::ItemType::BILL); }
    int64_t getMagic() const { return getItemNum(common::ItemType::MAGIC); }
    int64_t getHeal() const { return getItemNum(common::ItemType::HEAL); }
    int64_t getJjujju() const { return getItemNum(common::ItemType::JJUJJU_MONEY); }
    int64_t getJjujjuCash() const { return getItemNum(common::ItemType::JJUJJU_CASH); }
    int64_t getGotchaTicket() const { return getItemNum(common::ItemType::GOTCHATICKET); }
    int64_t getBattleTicket() const { return getItemNum(common::ItemType::BATTLETICKET); }
    int64_t getPetClassExpByClassId(const common::Id& classId) const;

    // These ADD to a held count, ahead of the server's answer. They send no notice and move no shown counter.
    void setItemNum(const common::Id& itemTypeId, int64_t delta);
    void setMoney(int64_t delta) { setItemNum(common::ItemType::MONEY, delta); }

    // The count as the screen shows it.
    int64_t getShowNum(const common::Id& itemTypeId) const;
    int64_t getShowMoney() const { return getShowNum(common::ItemType::MONEY); }
    int64_t getShowCash() const { return getShowNum(common::ItemType::CASH); }
    int64_t getShowExp() const { return getShowNum(common::ItemType::EXP); }
    int64_t getShowBill() const { return getShowNum(common::ItemType::BILL); }

    // A shown counter never rises above the real count. These send no notice.
    void addShowMoney(int64_t amount) { addShowNum(common::ItemType::MONEY, amount); }
    void addShowCash(int64_t amount) { addShowNum(common::ItemType::CASH, amount); }
    void addShowExp(int64_t amount) { addShowNum(common::ItemType::EXP, amount); }
    // A flight has ended: adds its share to the shown counter, if the item has one, and tells the HUD.
    void land(const common::Id& itemTypeId, int64_t amount);

private:
    std::optional<common::ItemRecord> salvage(const common::ItemRecord& outdated) const override;
    void take(const Items& changed);
    void addShowNum(const common::Id& itemTypeId, int64_t amount);

    std::map<common::Id, int64_t> shown_; // of the currencies
};

}
