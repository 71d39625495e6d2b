#pragma once
#include "common/records/Item.h"
#include "game/model/LockConditions.h"
#include "game/ui/PopupWindowManager.h"

namespace game {

class Layout;
struct UiEvent;

// The player has gathered enough experience and rises to the next level. A window reveals what the level
// brings; then there is a party on the farm, and from the sheep jump gold and candies.
class LevelUpWindowMediator : public PopupMediator {
public:
    explicit LevelUpWindowMediator(Game& game);
    ~LevelUpWindowMediator() override;

private:
    struct Rise {
        int level;
        std::vector<common::ItemRecord> gains;
    };
    void checkLevelUp();

    engine::NodePtr getNode() override;
    void open(const Rise& rise);
    void showWholeFarm();
    void showLevel();
    void showUnlockItems(const UiEvent& event);
    void makeLevelUpListSlot(const UiEvent& event);
    void reveal();
    void showWindow();
    void onLvUpPopCloseBtn();
    void party();
    void letPetsJump() const;
    void reward() const;
    void end();
    void after(float seconds, std::function<void()> f) const;

    std::unique_ptr<Layout> window_;
    Rise rise_;
    std::vector<LockConditions::UnlockItem> presents_; // what the window shows
    std::weak_ptr<engine::Node> spot_;                 // at which the camera looks
    Token silence_;
};

}
