#pragma once
#include "game/model/friends/SocialFriendInfoProxy.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"

namespace game {

// The window in which the player asks recommended players to be friends, answers requests, parts from
// friends, and switches all of that off or on. Its parameter is the layout state in which it opens.
class SocialFriendWindowMediator : public Popup<std::string> {
public:
    static constexpr const char *POPUP_STATE_SOCIAL_FRIEND_ON = "SocialFriendOn",
                                *POPUP_STATE_SOCIAL_FRIEND_OFF = "SocialFriendOff";

    explicit SocialFriendWindowMediator(Game& game);

    // Fetches the recommendations, and then opens.
    void socialFriendBtnOnClick();

private:
    void onOpen() override;
    void onClose() override;
    void onRefresh() override { update(); }
    void hide();
    void update();
    bool isSwitchedOn() const;

    void addSocialFriendOnFactory(Cell& slot, const SocialFriendInfo& info);
    void request(const SocialFriendInfo& info);
    void controlSocialFriendOnFactory(Cell& slot, const SocialFriendInfo& info);
    void runAndRefresh(const BaseLanholmApiCmd& command, std::function<void()> then = {});
    void askToRemove(const SocialFriendInfo& info);
    void visit(Id friendId);

    void changeControlSocialFriendLock();
    void switchOff();
    void switchOn();
    void askToSwitch(const char* question, std::function<void()> onYes);
    bool refusesForPets(const Id& friendId) const;

    ListView<SocialFriendInfo> addSocialFriendList_, controlSocialFriendList_;
    int scrollIndex_ = 0, lastRows_ = 0; // of controlSocialFriendList_, when last closed
    Id asked_;                           // who was asked last since the window opened
};

}
