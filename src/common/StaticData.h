#pragma once
#include "common/records/types/Settings.h"

#include <functional>
#include <map>
#include <unordered_map>

namespace common {

// Rows and records. A file that reads their members includes their header from common/records/ or its folder
// types/.
struct CandyInfo;
struct ChargeBonusType;
struct CropType;
struct DecoRecord;
struct DecoType;
struct DecoTypicalType;
struct EtcItemType;
struct ExtendCost;
struct FieldRecord;
struct GoldInfo;
struct GotchaType;
struct InviteReward;
struct MonsterType;
struct MysteryBoxType;
struct NpcFarm;
struct NpcInfo;
struct PetClassType;
struct PetRecord;
struct PetType;
struct PresentType;
struct QuestType;
struct UiLockInfo;

// An ordered table of game data, indexed by the member that a row names as its KEY, or else by its id.
template <class T> class Table {
public:
    using Row = T;

    Table() = default;
    explicit Table(std::vector<Row> rows)
        : rows_(std::move(rows)) {
        for (std::size_t i = 0; i < rows_.size(); ++i) index_[keyOf(rows_[i])] = i;
    }

    static Id keyOf(const Row& row) {
        if constexpr (requires { Row::KEY; })
            return std::invoke(Row::KEY, row);
        else
            return row.id;
    }

    // Null for an unknown key. Of two rows with one key the later counts.
    const Row* find(const Id& key) const {
        const auto found = index_.find(key);
        return found == index_.end() ? nullptr : &rows_[found->second];
    }

    // The rows for which a function or a member is true, in the order of the document.
    template <class Test> std::vector<const Row*> where(Test test) const {
        std::vector<const Row*> found;
        for (const Row& row : rows_)
            if (std::invoke(test, row) && find(keyOf(row)) == &row) found.push_back(&row);
        return found;
    }

    auto begin() const { return rows_.begin(); }
    auto end() const { return rows_.end(); }
    std::size_t size() const { return rows_.size(); }
    const Row& operator[](std::size_t index) const { return rows_[index]; }

private:
    std::vector<Row> rows_;
    std::unordered_map<Id, std::size_t> index_;
};

using Translations = std::map<std::string, std::string>; // one text, by language code

// A pet's special move in a charm battle.
struct CharmSkill {
    Translations name, description;
};

// The static game data: breeds, crops, items, quests, prices, settings. The same for every player.
struct StaticData {
    StaticData();
    // Reads the document; a missing list is an empty table.
    explicit StaticData(const nlohmann::json& document);
    // Defined out of line, or every user would instantiate all the tables again.
    StaticData(StaticData&&) noexcept;
    StaticData& operator=(StaticData&&) noexcept;
    ~StaticData();

    // The type of a record, and the crop on a field; null when the data lacks it.
    const PetType* typeOf(const PetRecord& pet) const;
    const DecoType* typeOf(const DecoRecord& deco) const;
    const CropType* cropOn(const FieldRecord& field) const;

    Settings settings;
    std::vector<StickerMultiple> stickerMultiple;
    CharmBattleSettings charmBattle;
    std::map<std::string, CharmSkill> charmSkills; // by a breed's charmSkill
    std::vector<Translations> rankingTexts;        // names of the ranking's tiers: "Top 1%"
    Table<QuestType> questTypeList;
    Table<CropType> cropTypeList;
    Table<DecoType> decoTypeList;
    Table<PetType> petTypeList;
    Table<PetClassType> petClassTypeList;
    Table<EtcItemType> itemTypeList;
    Table<ExtendCost> extendCostList;
    Table<MonsterType> monsterTypeList;
    Table<MysteryBoxType> mysteryBoxTypeList;
    Table<CandyInfo> candyInfoList;
    Table<GoldInfo> goldInfoList;
    Table<UiLockInfo> uiLockInfoList;
    Table<NpcInfo> npcList;
    Table<NpcFarm> npcFarmList;
    Table<DecoTypicalType> decoTypicalTypeList;
    Table<QuestType> craftQuestTypeList;
    Table<GotchaType> gotchaTypeList;
    Table<PresentType> presentTypeList;
    Table<ChargeBonusType> chargeBonusTypeList;
    Table<InviteReward> inviteRewardList;
};

}
