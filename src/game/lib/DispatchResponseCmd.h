#pragma once
#include "engine/Node.h"
#include "game/lib/Answer.h"
#include "game/lib/Module.h"

#include <map>

namespace game {

// Brings what the server says into the lists of the game. Each list names the members of an answer that it
// takes in; they come in one order, whatever their order in the answer.
class DispatchResponseCmd : public Module {
public:
    using Module::Module;

    // Half a second after changes were taken in: the moment to look whether a goal is reached.
    static constexpr Notice<Answer> DISPATCHED{"DispatchResponseCmd.dispatched"};

    // An answer tells of changes, or of all there is: after a login, or on a friend's farm.
    enum About { CHANGES, LOGIN, VISIT };
    using Take = std::function<void(const Answer& part)>;
    // Among changes, a list without records is passed over.
    void on(About about, std::string_view member, Take take);

    // Items that were won fly from the node.
    void run(const Answer& changes, const std::weak_ptr<engine::Node>& node = {});
    const std::weak_ptr<engine::Node>& itemGenerateNode() const { return itemGenerateNode_; }
    void load(About about, const Answer& answer) const;

private:
    std::map<std::pair<About, std::size_t>, std::vector<Take>> takers_; // in the order of the members
    std::weak_ptr<engine::Node> itemGenerateNode_;
};

}
