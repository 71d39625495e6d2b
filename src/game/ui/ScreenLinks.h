#pragma once
#include "game/lib/Module.h"

#include <map>
#include <optional>

namespace game {

// A link such as "ui://shop/gold/1", as its lower-case pieces.
class ScreenLink {
public:
    explicit ScreenLink(std::string_view text); // any other text has no pieces

    // Piece 0 is the menu word. Empty beyond the last one.
    std::string word(std::size_t index) const { return index < pieces_.size() ? pieces_[index] : ""; }
    std::optional<int> number(std::size_t index) const; // empty unless the piece is a number

private:
    std::vector<std::string> pieces_;
};

// Takes the player to the screen that a link names, so that a quest goal or a price can lead to a screen of a
// feature that it doesn't know. Links that only switch the input mode are known from the start.
class ScreenLinks : public Module {
public:
    // Sent before a link's screen opens, for windows that are no popups.
    static constexpr Notice<> CLOSE_SHOP_POPUPS{"ScreenLinks/closeShopPopups"};

    explicit ScreenLinks(Game& game);

    // Away from home it only tells the player to go back first.
    void questGotoUrlParser(std::string_view text) const;
    // The player's own screens open only at home: elsewhere it says so, and is false.
    bool checkAtHome() const;

    // The path is a menu word ("battle") or one with its first argument ("friendlist/npc01"), which is looked
    // up first. It replaces an earlier entry of that path.
    using Opener = std::function<void(const ScreenLink&)>;
    void add(std::string path, Opener open) { openers_[std::move(path)] = std::move(open); }

private:
    std::map<std::string, Opener> openers_;
};

}
