#pragma once
#include "engine/Node.h"
#include "game/lib/Answer.h"
#include "game/lib/Module.h"

#include <map>

namespace game {

// Applies server responses to the model. Each list registers for the members it needs; members are dispatched
// in a fixed order, whatever their order in the response.
class DispatchResponseCmd : public Module {
public:
    using Module::Module;

    // Sent half a second after changes were applied: the time to check goals.
    static constexpr Notice<Answer> DISPATCHED{"DispatchResponseCmd.dispatched"};

    // An answer holds either changes or a full state: after a login, or of a visited farm.
    enum About { CHANGES, LOGIN, VISIT };
    using Take = std::function<void(const Answer& part)>;
    // With CHANGES, empty lists are skipped.
    void on(About about, std::string_view member, Take take);

    // Gained items fly from the node.
    void run(const Answer& changes, const std::weak_ptr<engine::Node>& node = {});
    const std::weak_ptr<engine::Node>& itemGenerateNode() const { return itemGenerateNode_; }
    void load(About about, const Answer& answer) const;

private:
    std::map<std::pair<About, std::size_t>, std::vector<Take>> takers_; // in the order of the members
    std::weak_ptr<engine::Node> itemGenerateNode_;
};

}
