/*
 * Adds to the scripted player what visits need: a plan with ready friends, steps that wait out the
 * loading screen, and a look at whose farm is shown.
 */
#pragma once
#include "../Play.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/InputModeProxy.h"

// A player who goes visiting.
struct Visitor : Play {
    using Play::Play;

    // With so many friends: 501, 502 ..
    static std::string withFriends(int count) {
        std::string others;
        for (int i = 0; i < count; ++i) others += (i ? "," : "") + std::string(R"({"link": "accept"})");
        return R"({"others": [)" + others + "]}";
    }

    // The short wait lets the loading screen appear; without it, the check could pass before the
    // journey has begun.
    void arrive() {
        wait(0.2);
        until([&] { return !driver.sees("LoadingScreenUI"); });
    }
    template <class... Lines> void go(const Lines&... lines) {
        run(lines...);
        arrive();
    }
    common::Id host() { return use<game::CurrentFarmInfoProxy>()->userId; }
    // Confirms the message box if it has that text.
    bool isTold(const char* key) {
        // Without the text it returns false and leaves the box open.
        wait(0.5);
        if (!shows(use<game::LocalizeManager>().getString(key, ""))) return false;
        run("tap MessageBoxUI/FW_MessageBox_confirm", "wait 0.5");
        return true;
    }
};
