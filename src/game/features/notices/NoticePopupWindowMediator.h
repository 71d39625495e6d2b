#pragma once
#include "game/features/notices/NoticeInfoListProxy.h"
#include "game/ui/Popup.h"

namespace game {

struct UiEvent;

enum class NoticeForm { AUTOMATIC, OPTION_WINDOW, CANDY_WINDOW, DAILY_GIFT };

// Whether the player has asked not to see the notices again, on which day, and which ones they were.
struct NoticeCheck {
    bool state = false;
    std::string ostime;
    NoticeInfoListProxy::Pictures notice;

    template <class R>
    static constexpr common::Member MEMBERS[] = {common::member<&R::state>("state"),
                                                 common::member<&R::ostime>("ostime"),
                                                 common::member<&R::notice>("notice")};
};

// The announcements, a page each, and the calendar of daily gifts. Both come by themselves after a load of
// the player's farm: the calendar until the day's gift is taken, the announcements once a day and when there
// are new ones.
class NoticePopupWindowMediator : public Popup<NoticeForm> {
public:
    explicit NoticePopupWindowMediator(Game& game);

    void onTouchNoticeBtn(NoticeForm form = NoticeForm::AUTOMATIC);
    bool checkNoticeTime() const; // whether the announcements may still open by themselves
    void DailyRewardBtn();

private:
    void onOpen() override;
    void onClose() override;
    std::string today() const;
    bool isHiddenForToday(NoticeForm form);

    void loadNotice();
    bool areDue() const;
    void showPage(int page);
    void openLink(const std::string& address) const;
    void onTouchPrevNoticeBtn() { showPage(currentPage_ - 1); }
    void onTouchNextNoticeListBtn() { showPage(currentPage_ + 1); }
    void CheckBoxCallBack();
    void onTouchEndCloseNoticePopupBtn();
    void initOptionButton(const UiEvent& event);
    void onOptionButton();

    void dailygiftPopup();
    void fillCalendar() const;
    void wriggleToday(engine::Node& frame) const;
    bool isUnusableBill(int day) const;

    bool isRuning_ = false; // a page of notices is open or waits in the queue
    int currentPage_ = 1;
    NoticeCheck noticeCheck_;
};

}
