#include "game/lib/Answer.h"

#include <nlohmann/json.hpp>

namespace game {

using Json = nlohmann::json;

namespace {

const std::shared_ptr<const Json>& nothing() {
    static const auto json = std::make_shared<const Json>();
    return json;
}

}

Answer::Answer()
    : json_(nothing()) {}

std::optional<Answer> Answer::decode(std::string_view text) {
    auto json = std::make_shared<const Json>(Json::parse(text, nullptr, false));
    if (!json->is_object()) return std::nullopt;
    return Answer(std::move(json));
}

Answer Answer::operator[](const char* name) const {
    if (!json_->is_object()) return {};
    const auto found = json_->find(name);
    return found == json_->end() ? Answer() : Answer(std::shared_ptr<const Json>(json_, &*found));
}

Answer::operator bool() const { return !json_->is_null(); }

bool Answer::empty() const { return json_->is_null() || (json_->is_array() && json_->empty()); }

void Answer::readInto(void* value, const common::Type& type, const void* first) const {
    if (!json_->is_null()) common::readValue(value, type, *json_, first);
}

}
