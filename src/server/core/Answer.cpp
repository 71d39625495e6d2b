#include "server/core/Answer.h"

#include <nlohmann/json.hpp>

namespace server {

using Json = nlohmann::json;

Answer::Answer()
    : json_(std::make_unique<Json>(Json::object())) {}
Answer::~Answer() = default;

void Answer::set(const char* name, const Answer& nested) { (*json_)[name] = *nested.json_; }

void Answer::setEmpty(const char* list) { (*json_)[list] = Json::array(); }

void Answer::setValue(const char* name, const void* value, const common::Type& type) {
    common::writeValue(value, type, (*json_)[name]);
}

void Answer::addValue(const char* list, const void* value, const common::Type& type) {
    Json& records = (*json_)[list];
    if (!records.is_array()) records = Json::array();
    common::writeValue(value, type, records.emplace_back());
}

std::size_t Answer::count(const char* list) const {
    const auto found = json_->find(list);
    return found != json_->end() && found->is_array() ? found->size() : 0;
}

void Answer::readRecord(const char* list, std::size_t index, void* value, const common::Type& type) const {
    common::readValue(value, type, (*json_)[list][index]);
}

bool Answer::empty() const { return json_->empty(); }
std::string Answer::text() const { return json_->dump(-1, ' ', false, Json::error_handler_t::replace); }

}
