#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

// Now and then a ticket lies at the edge of the player's farm. It offers a video, for which the server gives
// one of a few rewards.
class AdsMediator : public Module {
public:
    explicit AdsMediator(Game& game);
    ~AdsMediator() override;

    // The video service's result.
    void onAdsFin(const std::string& json);

private:
    void onCheckTimer(int seconds);
    void onInputModeUpdate();
    void onFarmUpdate();
    void createTicket();
    void removeTicket();
    void onOpen();

    void goAds();
    void startViewing(std::string adKey);
    void giveViewBack();
    void showOutcome(bool watched, const Answer& answer) const;
    void endViewing();
    void onRequestFailed();

    int count_;             // videos watched today, as of the start or the last viewing
    int64_t totalTime_ = 0; // seconds towards the next ticket
    std::weak_ptr<engine::Node> ticket_, fadeLayer_;
    std::string adKey_;
    engine::Point zoomHome_; // where the zoom layer stood before the viewing
    engine::Point center_;   // the point of the map that was in the middle of the screen
    bool awaitsReward_ = false;
    Token noPopups_; // no popup opens by itself until the farm is seen as before
};

}
