#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"
#include "game/model/screen/InputModeProxy.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

// Leads through the first four quests: every third tick on an unchanged screen, an arrow bobs at the next
// thing to tap.
class GameGuideMeidator : public Module {
public:
    explicit GameGuideMeidator(Game& game);

    static constexpr float SCALE = 1.5f;
    // Shows an arrow whose tip is at the point `at` of the node, and which points down at 0 degrees. Does
    // nothing without a node.
    static void setPointer(engine::Node* node, float angle = 0, engine::Point at = {}, float scale = SCALE,
                           std::function<void()> onTap = nullptr);

private:
    struct Screen {
        InputModeProxy::Mode mode = InputModeProxy::DEFAULT;
        bool questWindow = false, noticePopup = false;
        bool operator==(const Screen&) const = default;
    };

    void onTimer();
    void help() const;
    void helpQuest1000() const;
    void helpQuest1004() const;
    void helpQuest1005() const;
    void helpQuest1006() const;
    void setPointer(const Lanholm::FarmObjectPtr& object, float angle, engine::Point at,
                    float scale = SCALE) const;
    void pointAtMenuEntry(const engine::NodePtr& entry, engine::Point at) const;
    void pointAtFirstPet() const;
    void pointAtCrop() const;
    bool isFarmInView() const;

    bool isInitialised_ = false, isRetired_ = false;
    int ticks_ = 0; // since the screen changed or an arrow was shown
    Screen screen_; // at the last tick
};

}
