#pragma once
#include "engine/Geometry.h"

#include <filesystem>
#include <functional>
#include <iosfwd>
#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>

namespace common {
class Clock;
}

namespace engine {

class Engine;
class Node;

// UI automation: runs a script of one command a line, taps what is on screen with real touch events and steps
// frames as fast as possible. Tests use it too.
//
// A name is a layout ("LoadingScreenUI"), a layout in a state ("MainUI/default") or a component of a layout
// ("MessageBoxUI/FW_MessageBox_ok"). A row of a list is "MainUI/FW_shopListBase#3", and a component in that
// row "MainUI/FW_shopListBase#3/FW_shopSlot_house_btn"; these can be tapped. Points are those of the design
// area, y up, as `dump` prints them.
class Driver {
public:
    // A script command that can't be carried out; the message says what is on screen instead.
    struct Failure : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    Driver(Engine& engine, common::Clock& clock); // the clock advances with the frames

    // Returns the exit status. A failure aborts the script and is reported with file and line.
    int follow(const std::filesystem::path& script);
    void command(std::string_view line);

    // Commands registered by higher floors, matched by their first word or two; f gets the rest of the line.
    using Command = std::function<void(const std::string& rest)>;
    void add(std::string name, Command f) { commands_[std::move(name)] = std::move(f); }

    // Lists belong to a higher floor: f scrolls one to an index and returns that row's node, or fails.
    using RowFinder = std::function<Node&(Node& list, int index)>;
    void setRowFinder(RowFinder f) { rowFinder_ = std::move(f); }

    void wait(double seconds);
    void until(std::string_view name); // for at most a minute of game time
    bool sees(std::string_view name) const;
    std::set<std::string> layoutsOnStage() const; // hidden ones too
    // Taps like somebody who looks first, and so never as the second click of a double click.
    void tap(std::string_view name);
    void tap(Point at);
    void tapAgain(); // at the same place, as fast as a double click
    void drag(Point from, Point to);
    void type(std::string_view text);
    void shot(const std::filesystem::path& png);
    // Where `shot` puts a picture whose path is relative.
    void setShotFolder(std::filesystem::path folder) { shotFolder_ = std::move(folder); }
    std::string dump() const;
    void moveClock(double seconds);

private:
    struct Seen;
    enum Depth { SHOWN, HIDDEN_TOO };
    void look(Depth depth, const std::function<bool(const Seen&)>& f) const;
    Point touchable(const Seen& target, bool throughChildren = true) const;
    Node& find(std::string_view name) const;
    void tapInList(std::string_view list, std::string_view row);
    std::string nameOf(const Node& node) const;
    std::string layoutsOnScreen() const;
    std::string whyMissing(std::string_view name) const;
    void click(Point at);
    void frame();

    Engine& engine_;
    common::Clock& clock_;
    std::map<std::string, Command, std::less<>> commands_;
    RowFinder rowFinder_;
    std::filesystem::path shotFolder_;
    Point lastTap_;
};

}
