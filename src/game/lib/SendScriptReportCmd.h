#pragma once
#include "game/lib/Module.h"

#include <set>

namespace game {

// The texts that were reported in this run.
class ScriptErrorMessageProxy : public Module {
public:
    using Module::Module;

    // Whether the text was sent before; from now on it counts as sent.
    bool checkAlreadySendMessage(const std::string& text) { return !sendMsgList_.insert(text).second; }

private:
    std::set<std::string> sendMsgList_;
};

// Tells the log and the server what went wrong, such as an exception or a damaged answer.
class SendScriptReportCmd : public Module {
public:
    using Module::Module;

    // Each text once per run, with keys, tokens and secrets redacted. The answer is not read.
    void run(const std::string& text) const;
};

}
