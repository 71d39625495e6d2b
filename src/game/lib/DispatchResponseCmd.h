#pragma once
#include "engine/Node.h"
#include "game/lib/Answer.h"
#include "game/lib/Module.h"
#include "game/lib/NewestAnswers.h"

#include <map>

namespace game {

// Applies server responses to the model. Each list registers for the members it needs; members are dispatched
// in a fixed order, whatever their order in the response.
class DispatchResponseCmd : public Module {
public:
    using Module::Module;

    static constexpr Notice<> APPLIED{
        "DispatchResponseCmd/applied"}; // a list has taken its part of an answer
    // Sent half a second after changes were applied: the time to check goals.
    static constexpr Notice<Answer> DISPATCHED{"DispatchResponseCmd.dispatched"};
    // Sent right after DISPATCHED, whose observers have started their commands by then.
    static constexpr Notice<> CHECK_LEVEL_UP{"DispatchResponseCmd/checkLevelUp"};

    // An answer holds either changes or a full state: after a login, or of a visited farm.
    enum About { CHANGES, LOGIN, VISIT };
    using Take = std::function<void(const Answer& part)>;
    // The member must be a row of `about`'s table in DispatchResponseCmd.cpp, which also gives the order.
    void on(About about, std::string_view member, Take take);

    // Gained items fly from the node.
    void run(const Answer& changes, const std::weak_ptr<engine::Node>& node = {});
    const std::weak_ptr<engine::Node>& itemGenerateNode() const { return itemGenerateNode_; }
    void load(About about, const Answer& answer);
    // Applies one member of an answer that is not dispatched whole. Nothing flies, and no goals are checked.
    void applyMember(const Answer& changes, std::string_view member);

private:
    void apply(About about, std::size_t row, const Answer& answer);

    std::map<std::pair<About, std::size_t>, std::vector<Take>> takers_; // in the order of the members
    std::weak_ptr<engine::Node> itemGenerateNode_;
    // Keeps an outdated answer from replacing what a later one has brought. In lists of changes, the proxies
    // drop the outdated records themselves.
    NewestAnswers<std::string_view> newest_;
};

}
