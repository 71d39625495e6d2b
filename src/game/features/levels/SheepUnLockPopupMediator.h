#pragma once
#include "common/records/types/Pet.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"

namespace game {

// Introduces a family of sheep that the player's progress has just unlocked; its parameter is the class id.
// What is unlocked at the first login of a run is taken as known.
class SheepUnLockPopupMediator : public Popup<common::Id> {
public:
    explicit SheepUnLockPopupMediator(Game& game);

private:
    void checkUnlocks();
    void onCreatePopup(const common::Id& unlockedClass);
    void onOpen() override;
    void onClose() override { isRunning_ = false; }
    void playFanfare();
    void onEffect();

    ListView<const common::PetType*> breeds_;
    bool isRunning_ = false; // a popup is open or waits
    int unlockedNum_ = 0;    // how many families the player knows to be unlocked
};

}
