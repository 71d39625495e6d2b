/*
 * Wraps nodes of a parsed JSON tree, so that a chain of lookups needs no checks: a missing member
 * gives an answer that holds null. Members and records point into the tree they come from and
 * share its ownership.
 */
#include "game/lib/Answer.h"

#include "common/Json.h"

#include <nlohmann/json.hpp>

namespace game {

using Json = nlohmann::json;

namespace {

// Gives default answers a null value to point to, so the methods can dereference json_ unchecked.
const std::shared_ptr<const Json>& nothing() {
    static const auto json = std::make_shared<const Json>();
    return json;
}

}

Answer::Answer()
    : json_(nothing()) {}

std::optional<Answer> Answer::decode(std::string_view text) {
    auto json = std::make_shared<const Json>(common::parseJson(text));
    if (!json->is_object()) return std::nullopt;
    return Answer(std::move(json), {});
}

Answer Answer::refusal(std::string_view error) {
    return Answer(std::make_shared<const Json>(Json{{"state", "error"}, {"error", error}}), {});
}

Answer Answer::operator[](const char* name) const {
    if (!json_->is_object()) return {};
    const auto found = json_->find(name);
    // The aliasing pointer refers to the member but keeps the whole tree alive.
    return found == json_->end() ? Answer() : Answer({json_, &*found}, order_);
}

// A missing member is still written, as null.
Answer Answer::only(const char* name) const {
    return Answer(std::make_shared<const Json>(Json::object({{name, *(*this)[name].json_}})), order_);
}

Answer::operator bool() const { return !json_->is_null(); }

// An empty object, an empty text and 0 don't count as empty.
bool Answer::empty() const { return json_->is_null() || (json_->is_array() && json_->empty()); }

bool Answer::isList() const { return json_->is_array(); }

std::vector<Answer> Answer::records() const {
    std::vector<Answer> records;
    if (isList())
        for (const Json& record : *json_) records.push_back(Answer({json_, &record}, order_));
    return records;
}

void Answer::readInto(void* value, const common::Schema& schema, const void* first) const {
    if (!json_->is_null()) common::readValue(value, schema, *json_, first);
}

}
