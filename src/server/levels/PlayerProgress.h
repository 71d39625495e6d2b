#pragma once
#include "common/rules/Locks.h"
#include "server/Call.h"

namespace server {

// How far the player has come, by their records.
class PlayerProgress : public common::Progress {
public:
    explicit PlayerProgress(Call& call)
        : call_(call) {}

    int level() const override;
    int farmSize() const override;
    int adultPetNum() const override;
    int babyPetNum() const override;
    int friendNum() const override { return 0; }                     // nobody can make friends yet
    bool isCompleteQuest(const Id&) const override { return false; } // no quests are given yet
    bool isDoingQuest(const Id&) const override { return false; }
    int petNum(const Id& petTypeId) const override;
    std::int64_t itemNum(const Id& itemTypeId) const override;
    int placedDecoNum(const Id& decoTypeId) const override;
    int actionNum(const Id& actionId) const override;

private:
    std::vector<common::PetRecord> pets() const;

    Call& call_;
};

// Whether something is still closed to the player.
inline bool isLock(const std::optional<common::LockBy>& lock, Call& call) {
    return common::isLock(lock, PlayerProgress(call));
}

}
