#pragma once
#include "Farmer.h"
#include "game/loading/LoadFriendDataCmd.h"

// A player who reads and writes letters and guestbooks.
struct Correspondent : Farmer {
    using Farmer::Farmer;

    void confirm() { run("wait 0.5", "tap MessageBoxUI/FW_MessageBox_confirm", "wait 1"); }
    void visit(const common::Id& host) {
        use<game::LoadFriendDataCmd>().run(host);
        until([this] { return !use<game::LoadFriendDataCmd>().running(); });
        wait(2);
    }
};
