#pragma once
#include "game/lib/Module.h"

namespace game {

// What the features before features/notices, which can't include it, know of the announcements.
class NoticeBoard : public Module {
public:
    static constexpr Notice<> CLOSED{"NoticeBoard/closed"}; // the player has read what is new, if anything

    struct Notices {
        std::function<bool()> isDue;           // new ones may be still to come
        std::function<bool()> haveCandyWindow; // there is one about candy
        std::function<void()> openCandyWindow;
    };

    using Module::Module;

    void setNotices(Notices notices) { notices_ = std::move(notices); }

    bool isDue() const { return notices_.isDue && notices_.isDue(); }
    bool haveCandyWindow() const { return notices_.haveCandyWindow && notices_.haveCandyWindow(); }
    void openCandyWindow() const {
        if (notices_.openCandyWindow) notices_.openCandyWindow();
    }

private:
    Notices notices_;
};

}
