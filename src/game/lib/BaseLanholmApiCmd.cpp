/*
 * Collects the parameters of a request, whose texts are URL-encoded as soon as they are given.
 */
#include "game/lib/BaseLanholmApiCmd.h"

#include "common/Url.h"

namespace game {

BaseLanholmApiCmd::Parameter::Parameter(const char* name, const std::string& text)
    : name_(name)
    , escaped_(common::urlEncode(text)) {}

BaseLanholmApiCmd::Parameter::Parameter(const char* name, const std::vector<Id>& ids)
    : name_(name) {
    // The commas stay unescaped: 7 and 9 give "7,9". Comparing addresses finds the first element
    // even among equal ids.
    for (const Id& id : ids) escaped_ += (&id == &ids.front() ? "" : ",") + common::urlEncode(id.text());
}

BaseLanholmApiCmd::BaseLanholmApiCmd(const char* endpoint, std::vector<Parameter> parameters,
                                     const std::vector<Parameter>& more)
    : endpoint_(endpoint)
    , parameters_(std::move(parameters)) {
    parameters_.insert(parameters_.end(), more.begin(), more.end());
}

}
