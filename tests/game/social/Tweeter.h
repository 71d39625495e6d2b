/*
 * Gives the social tests a player who can log in to Twitter, along with lookups of nodes by name.
 */
#pragma once
#include "Farmer.h"
#include "lanholm/LhTwitter.h"

// A player who can link their account.
struct Tweeter : Farmer {
    explicit Tweeter(const std::string& plan = R"({"level": 10})")
        : Farmer(plan) {}

    // Ends without going back to the farm, because a question about an already linked account may
    // be open now.
    void logIn() {
        run("menu option", "until OptionWindowUI", "wait 2", "tap OptionWindowUI/btn_login",
            "tap social_login", "wait 1");
    }
    void link() {
        logIn();
        run("farm");
    }

    // Throws instead of returning null, so a misspelt id fails where it is looked up.
    engine::Node& node(std::string_view id) {
        engine::Node* found = engine.root().findChild(id);
        if (!found) throw std::runtime_error(std::string(id) + " isn't there");
        return *found;
    }
    std::string textOf(std::string_view id) { return std::string(node(id).text()); }

    // Waits for the box, and confirms it.
    void expectMessage(const char* key) {
        run("until MessageBoxUI/FW_MessageBox_confirm", "wait 2");
        EXPECT_TRUE(says(key)) << key;
        run("tap MessageBoxUI/FW_MessageBox_confirm", "wait 1");
    }

    Lanholm::LhTwitter& twitter = app.twitter();
};
