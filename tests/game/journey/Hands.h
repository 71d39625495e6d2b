#pragma once
#include "Play.h"
#include "common/records/Deco.h"
#include "common/records/Field.h"
#include "common/records/Pet.h"
#include "common/records/types/Deco.h"
#include "game/model/EnvironmentData.h"

namespace game {
class Layout;
}

namespace journey {

using common::Id;

// How a player touches the game. Nothing here or above changes the game other than by a touch, the camera or
// the clock.
class Hands : public Launch {
public:
    // Plays the terms and the prologue, or whatever else lies between the start of the game and the farm.
    void comeToFarm();
    // Closes the game and opens it again so much later.
    void comeBackAfter(double seconds);
    // Stays on the farm meanwhile.
    void idle(double seconds);

    // Does something that begins on the bare farm, and returns there. Throws a Driver::Failure that names it.
    void deed(const std::string& what, const std::function<void()>& act);

    // All but tapMiddleOf wait a while for their target to be there and uncovered.
    void tap(const std::string& name);
    void tapRow(const std::string& list, int index, const std::string& button = "");
    void tapMiddleOf(const game::Layout& layout, const std::string& component);
    void tapButton(const std::string& id, int tag); // one of several of that name
    void openMenu(const std::string& entry) { run("menu " + entry); }
    void agree() { tap("MessageBoxUI/FW_MessageBox_ok"); }
    void confirm() { tap("MessageBoxUI/FW_MessageBox_confirm"); }
    void waitForWork(); // until no progress bar runs

    // False when it is hidden just now, behind a house or other sheep: then it has to wait for another time.
    bool touch(const common::FieldRecord& field);
    bool touch(const common::PetRecord& pet);
    bool touch(const common::DecoRecord& deco);
    void lookAt(engine::Node& onMap);
    void dragToFreeGround(const common::DecoType& beingPlaced);

    const game::EnvironmentData& data() { return use<game::EnvironmentData>(); }

protected:
    std::set<Id> questsSeen_; // that were open when a deed began or a sitting ended

private:
    void settle();
    bool isUndisturbed();
    void zoomIn();
    void persist(const std::function<void()>& attempt);
    bool touchOnMap(const engine::NodePtr& object, const std::string& tapText);
};

}
