#pragma once
#include "common/records/Field.h"
#include "game/lib/Module.h"
#include "game/model/RetryBackoff.h"

namespace game {

// Fetches a field from the server when its stage is over. In edit mode only the selected one, which is put
// down first, even half-way through a drag.
class FieldRefresher : public Module {
public:
    explicit FieldRefresher(Game& game);

private:
    void onStageOver(const common::Id& fieldId);
    void refresh(const common::Id& fieldId) const;
    void holdInEditMode(const common::Id& fieldId, std::function<void()> then = {}) const;
    bool canBePutDown(const common::Id& fieldId) const;
    bool isEditing() const;

    RetryBackoff<std::pair<common::Id, common::FieldState>> backoff_;
};

}
