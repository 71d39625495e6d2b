/*
 * Turns a text of sections into lists of steps and runs one section at a time on a PimObject. A
 * step that takes time ends the run: after a `play` the object calls next() when the range is
 * over, and after a `wait` advance() does so once the seconds are used up. `steps_` and `place_`
 * keep the position between those calls; they point into `sections_`, which stays unchanged after
 * load().
 */
#include "lanholm/pim/NvlLogic.h"

#include "common/TextReader.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "lanholm/FarmScriptProxy.h"
#include "lanholm/pim/PimObject.h"

namespace Lanholm {

namespace {

NvlLogic::Step readStep(common::Words& words) {
    NvlLogic::Step step{NvlLogic::Step::PLAY};
    const std::string& verb = words.next();
    if (verb == "play" || verb == "loop") {
        step.from = words.integer();
        step.to = words.integer();
        // 0 makes playRange() repeat for ever, so the steps after a bare `loop` are not reached.
        if (verb == "loop") step.times = words.atEnd() ? 0 : words.integer();
    } else if (verb == "wait") {
        step.kind = NvlLogic::Step::WAIT;
        step.seconds = words.number();
    } else if (verb == "go" || verb == "send") {
        step.kind = verb == "go" ? NvlLogic::Step::GO : NvlLogic::Step::SEND;
        step.name = words.next();
        while (!words.atEnd()) step.name += " " + words.next();
    } else {
        throw common::SyntaxError(common::inQuotes(verb) + " is no step");
    }
    return step;
}

}

std::unique_ptr<NvlLogic> NvlLogic::load(std::string_view path, PimObject& owner) {
    const auto text = engine::Engine::get().files().readShipped(std::string("art/").append(path));
    if (!text) return nullptr;
    std::unique_ptr<NvlLogic> logic(new NvlLogic(owner));
    // Map entries stay where they are when others join, so the pointer survives. A second
    // `section` line of the same name adds to the steps of the first.
    std::vector<Step>* section = nullptr;
    common::readLines(*text, path, [&](const common::TextLine& line) {
        common::Words words(line.text);
        if (words.accept("section"))
            section = &logic->sections_[words.next()];
        else if (section)
            section->push_back(readStep(words));
        else
            throw common::SyntaxError("no section stands above this line");
    });
    return logic;
}

void NvlLogic::play(std::string_view section) {
    const auto found = sections_.find(section);
    if (found == sections_.end()) return;
    steps_ = &found->second;
    place_ = 0;
    next();
}

void NvlLogic::stop() {
    steps_ = nullptr;
    wait_ = 0;
}

void NvlLogic::advance(float seconds) {
    if (wait_ <= 0) return;
    wait_ -= seconds;
    if (wait_ <= 0) next();
}

// Runs steps until one takes time. A section of only `send` and `go` would loop for ever: one pass per call.
void NvlLogic::next() {
    for (size_t steps = 0; steps_ && place_ < steps_->size() && steps <= steps_->size(); ++steps) {
        // The place moves on before the step runs, so a callback continues with the following
        // step.
        const Step& step = (*steps_)[place_++];
        switch (step.kind) {
        case Step::PLAY: return owner_.playRange(step.from, step.to, step.times, [this] { next(); });
        case Step::WAIT: wait_ = step.seconds; return;
        case Step::SEND: FarmScriptProxy::shared().send(step.name, owner_.weak_from_this()); break;
        case Step::GO:
            // An unknown target is passed over and the section goes on.
            if (const auto found = sections_.find(step.name); found != sections_.end()) {
                steps_ = &found->second;
                place_ = 0;
            }
        }
    }
}

}
