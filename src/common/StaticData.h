#pragma once
#include "common/StaticRecords.h"
#include <map>
#include <unordered_map>

namespace common {

template <class Row, class Value> Row rowOf(Value Row::*);

// An ordered table of game data, indexed by key.
template <auto KEY> class Table {
public:
    using Row = decltype(rowOf(KEY));

    Table() = default;
    explicit Table(std::vector<Row> rows)
        : rows_(std::move(rows)) {
        for (std::size_t i = 0; i < rows_.size(); ++i) index_[rows_[i].*KEY] = i;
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
            if (std::invoke(test, row) && find(row.*KEY) == &row) found.push_back(&row);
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
    const PetType* typeOf(const PetRecord& pet) const { return petTypeList.find(pet.petTypeId); }
    const DecoType* typeOf(const DecoRecord& deco) const { return decoTypeList.find(deco.decoTypeId); }
    const CropType* cropOn(const FieldRecord& field) const { return cropTypeList.find(field.cropTypeId); }

    Settings settings;
    std::vector<StickerMultiple> stickerMultiple;
    CharmBattleSettings charmBattle;
    std::map<std::string, CharmSkill> charmSkills; // by a breed's charmSkill
    std::vector<Translations> rankingTexts;        // a tier each
    Table<&QuestType::id> questTypeList;
    Table<&CropType::id> cropTypeList;
    Table<&DecoType::id> decoTypeList;
    Table<&PetType::id> petTypeList;
    Table<&PetClassType::id> petClassTypeList;
    Table<&EtcItemType::id> itemTypeList;
    Table<&ExtendCost::sizeTo> extendCostList;
    Table<&MonsterType::id> monsterTypeList;
    Table<&MysteryBoxType::petTypeId> mysteryBoxTypeList;
    Table<&CandyInfo::id> candyInfoList;
    Table<&GoldInfo::id> goldInfoList;
    Table<&UiLockInfo::id> uiLockInfoList;
    Table<&NpcInfo::id> npcList;
    Table<&NpcFarm::id> npcFarmList;
    Table<&DecoTypicalType::type> decoTypicalTypeList;
    Table<&QuestType::id> craftQuestTypeList;
    Table<&GotchaType::id> gotchaTypeList;
    Table<&PresentType::id> presentTypeList;
    Table<&ChargeBonusType::id> chargeBonusTypeList;
    Table<&InviteReward::id> inviteRewardList;
};

}
