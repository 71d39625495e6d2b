#pragma once
#include "game/lib/Module.h"

namespace game {

// The login and logout buttons of the options window: they link the account to Twitter and unlink it, or move
// this device to the account that is linked already.
class TwitterLink : public Module {
public:
    explicit TwitterLink(Game& game);

private:
    void onTouchSNSLoginBtn();
    void registerTwitter();
    void offerLinkedAccount();
    void connectAccount() const;
    void onTouchSNSLogoutBtn();
    void saveTwitter() const { setGuest(false); }
    void removeTwitter() const { setGuest(true); }
    void setGuest(bool guest) const;
};

}
