#pragma once
#include "game/model/screen/InputModeProxy.h"

namespace game {

// What the popup on another player's farm shows: a crop to steal, a page of sheep that could be sent for it,
// or a notice.
class FriendFarmPopupProxy : public Module {
public:
    static constexpr const char* POPUP_STATE_FRIENDFARM_STEAL_WINDOW = "friendFarmStealWindow";
    static constexpr const char* POPUP_STATE_FRIENDFARM_SHEEP_LIST = "friendFarmSheepList";
    static constexpr const char* POPUP_STATE_FRIENDFARM_NO_MORE_STEAL = "friendFarmNoMoreSteal";
    static constexpr const char* POPUP_STATE_FRIENDFARM_NO_MORE_HELP = "friendFarmNoMoreHelp";
    static constexpr const char* POPUP_STATE_FRIENDFARM_NO_MORE_STEAL_OR_HELP = "friendFarmCantStealOrHelp";
    static constexpr const char* POPUP_STATE_FRIENDFARM_NO_STEAL_NOTYET_FRIEND =
        "friendFarmCantStealNotYetFriend";
    static constexpr const char* POPUP_STATE_FRIENDFARM_NO_MORE_PRESENT = "friendFarmCantPresentSend";
    static constexpr const char* POPUP_STATE_FRIENDFARM_GIFT_SEND_CONFIRM = "friendFarmGiftSendConfirm";
    static constexpr const char* POPUP_STATE_FRIENDFARM_GIFT_SEND_DONE = "friendFarmGiftSendDone";

    static constexpr Notice<> CURRNET_PAGE_UPDATED{"FriendFarmPopupProxyCurrentPageUpdated"};
    static constexpr Notice<> SELECT_TO_STEAL_PET{"selectToStealPet"};

    using Module::Module;

    // Opens the popup, unless it is open. Only the steal window needs a field.
    void show(const char* state, std::optional<common::Id> fieldId = {}) const {
        use<InputModeProxy>().update(InputModeProxy::FRIEND_FARM_POPUP,
                                     InputModeProxy::FriendFarm{state, std::move(fieldId)});
    }

    // Pages count from 1.
    int getCurrentPetListPage() const { return page_; }
    void setCurrentPetListPage(int page) {
        page_ = page;
        send(CURRNET_PAGE_UPDATED);
    }
    int getMaxPetListPage() const { return pages_; }
    void setMaxPetListPage(int pages) { pages_ = pages; }

    // The field for which the popup was opened.
    const std::optional<common::Id>& getSlotInfo() const { return fieldId_; }
    void setSlotInfo(std::optional<common::Id> fieldId) { fieldId_ = std::move(fieldId); }

private:
    int page_ = 1, pages_ = 1;
    std::optional<common::Id> fieldId_;
};

}
