#pragma once
#include "common/records/types/Rows.h"

namespace common {

// Beginner protection: the owner levels up to which each rule applies.
struct NewbieAdvantage {
    int N1 = 0; // ripe crops never wither
    int N2 = 0; // nobody steals
    int N3 = 0; // pets never fall ill
    int N4 = 0; // nobody helps

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::N1>("N1"),
        member<&R::N2>("N2"),
        member<&R::N3>("N3"),
        member<&R::N4>("N4"),
    };
};

// The price of ten more slots, from a given page count on.
struct SlotPrice {
    int page = 0;
    std::vector<PriceRow> price;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::page>("page"),
        member<&R::price>("price"),
    };
};

// The prices of more slots.
struct InvenSlotPrices {
    std::vector<SlotPrice> deco, item;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::deco>("deco"),
        member<&R::item>("item"),
    };
};

// The daily refill of friend action points.
struct FriendApRecover {
    int writeMsg = 1;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::writeMsg>("writeMsg"),
    };
};

// The gift of one day.
struct DailyReward {
    DropRow reward;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::reward>("reward"),
    };
};

// A sticker's effect on breeds with this wool time.
struct StickerMultiple {
    int time = 0; // a breed's totalWoolGrowingTime
    double getMultiple = 1, timeMultiple = 1;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::time>("time"),
        member<&R::getMultiple>("getMultiple"),
        member<&R::timeMultiple>("timeMultiple"),
    };
};

// Tuning values for the rules, listed by name in the document.
struct Settings {
    std::vector<int> expTable;
    int maxLevel = 0;
    std::vector<int> levelSlotLimit;
    std::vector<NewbieAdvantage> newbieAdvantage;
    int defaultHouseLimit = 0;
    int fieldPrice = 0;
    int fieldSellPrice = 0;
    std::vector<int> cashFieldPrice;
    int cashFieldLimit = 0;
    int cashFieldLockBy = 0;
    int cashFieldSellPrice = 0;
    int fieldClearPrice = 0;
    InvenSlotPrices addInvenSlotPrice;
    std::vector<int> tradingPostPrice = {25, 25}; // candies for one more day, and for a new offer
    int tradeAddDayCost() const { return tradingPostPrice.empty() ? 25 : tradingPostPrice[0]; }
    int tradeResetCost() const { return tradingPostPrice.size() < 2 ? 25 : tradingPostPrice[1]; }
    std::string diarySortButtonVisible;
    FriendApRecover friendApRecover;
    std::vector<DropRow> reportRewards;
    std::vector<DailyReward> dailyReward;
    SellCheck dailyGiftWindow;
    SellCheck noticeWindow;
    LockBy achieveIcon;
    LockBy tradeCenter;
    LockBy findTreasure;
    std::optional<LockBy> craftQuest;
    std::optional<LockBy> craftQuestIcon;
    std::optional<LockBy> ads;
    std::vector<PriceRow> adReward;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::expTable>("EXP_TABLE2"),
        member<&R::maxLevel>("USER_INFO_MAXLV"),
        member<&R::levelSlotLimit>("LEVEL_SLOT_LIMIT_TABLE"),
        member<&R::newbieAdvantage>("NEWBIE_ADVENTAGE"),
        member<&R::defaultHouseLimit>("DEFAULT_HOUSE_LIMIT"),
        member<&R::fieldPrice>("FIELD_PRICE"),
        member<&R::fieldSellPrice>("FIELD_SELL_PRICE"),
        member<&R::cashFieldPrice>("CASH_FIELD_PRICE"),
        member<&R::cashFieldLimit>("CASH_FIELD_LIMIT"),
        member<&R::cashFieldLockBy>("CASH_FIELD_LOCKBY"),
        member<&R::cashFieldSellPrice>("CASH_FIELD_SELL_PRICE"),
        member<&R::fieldClearPrice>("FIELD_CLEAR_PRICE"),
        member<&R::addInvenSlotPrice>("ADD_INVEN_SLOT_PRICE"),
        member<&R::tradingPostPrice>("TRADING_POST_PRICE"),
        member<&R::diarySortButtonVisible>("DIARY_SORT_BUTTON_VISIBLE"),
        member<&R::friendApRecover>("FRIEND_AP_RECOVER"),
        member<&R::reportRewards>("REPORT_REWARDS"),
        member<&R::dailyReward>("DAILY_REWARD"),
        member<&R::dailyGiftWindow>("DAILY_GIFT_WINDOW_LOCKBY"),
        member<&R::noticeWindow>("NOTICE_WINDOW_LOCKBY"),
        member<&R::achieveIcon>("ACHIEVE_ICON_UNLOCK_CONDITION"),
        member<&R::tradeCenter>("BOTTOM_MENU_TRADECENTER_UNLOCK_CONDITION"),
        member<&R::findTreasure>("DECO_FIND_TREASURE_CONDITION"),
        member<&R::craftQuest>("CRAFT_QUEST_UNLOCK_CONDITION"),
        member<&R::craftQuestIcon>("CRAFT_QUEST_ICON_UNLOCK_CONDITION"),
        member<&R::ads>("AD_LOCK_BY"),
        member<&R::adReward>("AD_REWARD"),
    };
};

// The numbers of charm training and battles, which the document lists by name.
struct CharmBattleSettings {
    std::vector<int> upgradeCost, upgradeCandy; // gold for a training and candies for a retry, from level 1
    std::vector<double> upgradeProbability;     // 0 to 1, from level 1
    std::vector<PriceRow> rewardWin, rewardLose;
    std::vector<int> rankingReward; // candies for each tier of the ranking, the best first

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::upgradeCost>("BATTLE_UPGRADE_COST"),
        member<&R::upgradeCandy>("BATTLE_UPGRADE_CANDY"),
        member<&R::upgradeProbability>("BATTLE_UPGRADE_PROBABILITY"),
        member<&R::rewardWin>("BATTLE_REWARD_WIN"),
        member<&R::rewardLose>("BATTLE_REWARD_LOSE"),
        member<&R::rankingReward>("BATTLE_RANKING_REWARD"),
    };
};

}
