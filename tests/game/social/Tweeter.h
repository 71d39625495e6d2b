#pragma once
#include "Play.h"
#include "game/lib/LocalizeManager.h"
#include "game/ui/MessageBox.h"
#include "game/ui/layout/Layout.h"
#include "lanholm/LhTwitter.h"

// A player who can link their account.
struct Tweeter : Play {
    explicit Tweeter(const std::string& plan = R"({"level": 10})")
        : Play(plan) {}

    void logIn() {
        run("menu option", "until OptionWindowUI", "wait 2", "tap OptionWindowUI/btn_login",
            "tap social_login", "wait 1");
    }
    void link() {
        logIn();
        run("farm");
    }

    engine::Node& node(std::string_view id) {
        engine::Node* found = engine.root().findChild(id);
        if (!found) throw std::runtime_error(std::string(id) + " isn't there");
        return *found;
    }
    std::string textOf(std::string_view id) { return std::string(node(id).text()); }

    // Waits for the box, and confirms it.
    void expectMessage(const char* key) {
        run("until MessageBoxUI/FW_MessageBox_confirm", "wait 2");
        const std::string text = use<game::LocalizeManager>().getString(key);
        const auto& parts = use<game::MessageBox>().layout().components();
        EXPECT_TRUE(std::ranges::any_of(parts, [&](const auto& part) { return part.second->text() == text; }))
            << key;
        run("tap MessageBoxUI/FW_MessageBox_confirm", "wait 1");
    }

    Lanholm::LhTwitter& twitter = app.twitter();
};
