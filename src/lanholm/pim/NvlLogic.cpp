#include "lanholm/pim/NvlLogic.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "lanholm/FarmScriptProxy.h"
#include "lanholm/pim/PimObject.h"

#include <sstream>

namespace Lanholm {

namespace {

// What the rest of a line says; nothing when it makes no sense.
std::optional<NvlLogic::Step> readStep(std::string_view verb, std::istream& words) {
    NvlLogic::Step step{NvlLogic::Step::PLAY};
    if (verb == "play" || verb == "loop") {
        words >> step.from >> step.to;
        if (words && verb == "loop" && !(words >> step.times)) {
            step.times = 0;
            return step;
        }
    } else if (verb == "wait") {
        step.kind = NvlLogic::Step::WAIT;
        words >> step.seconds;
    } else if (verb == "go") {
        step.kind = NvlLogic::Step::GO;
        words >> step.name;
    } else if (verb == "send") {
        step.kind = NvlLogic::Step::SEND;
        std::getline(words >> std::ws, step.name);
    } else {
        return std::nullopt;
    }
    return words ? std::optional(step) : std::nullopt;
}

}

std::unique_ptr<NvlLogic> NvlLogic::load(std::string_view path, PimObject& owner) {
    const auto text = engine::Engine::get().files().readShipped(std::string("art/").append(path));
    if (!text) return nullptr;
    std::unique_ptr<NvlLogic> logic(new NvlLogic(owner));
    std::vector<Step>* section = nullptr;
    std::istringstream lines(*text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        std::istringstream words(line.substr(0, line.find('#')));
        std::string verb, name;
        if (!(words >> verb)) continue;
        if (verb == "section" && words >> name)
            section = &logic->sections_[name];
        else if (const auto step = section ? readStep(verb, words) : std::nullopt)
            section->push_back(*step);
        else
            common::log(std::string(path) + ":" + std::to_string(number) + ": \"" + line + "\" is no step");
    }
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

// Runs steps until one takes time. A section that only sends and goes would never end: one round a call.
void NvlLogic::next() {
    for (size_t steps = 0; steps_ && place_ < steps_->size() && steps <= steps_->size(); ++steps) {
        const Step& step = (*steps_)[place_++];
        switch (step.kind) {
        case Step::PLAY: return owner_.playRange(step.from, step.to, step.times, [this] { next(); });
        case Step::WAIT: wait_ = step.seconds; return;
        case Step::SEND: FarmScriptProxy::shared().send(step.name, owner_.weak_from_this()); break;
        case Step::GO:
            if (const auto found = sections_.find(step.name); found != sections_.end()) {
                steps_ = &found->second;
                place_ = 0;
            }
        }
    }
}

}
