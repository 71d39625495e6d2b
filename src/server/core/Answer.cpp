/*
 * Collects an answer as one JSON object, whose members are written from records by means of their
 * schemas. The templates in the header pass each record on as a plain pointer with its schema, so
 * the JSON work is done here once for all types. Lists can also be read back as records before
 * text() writes the whole out.
 */
#include "server/core/Answer.h"

#include <nlohmann/json.hpp>

namespace server {

using Json = nlohmann::json;

AnswerBuilder::AnswerBuilder()
    : json_(std::make_unique<Json>(Json::object())) {}
AnswerBuilder::~AnswerBuilder() = default;

void AnswerBuilder::set(const char* name, const AnswerBuilder& nested) { (*json_)[name] = *nested.json_; }

void AnswerBuilder::setEmpty(const char* list) { (*json_)[list] = Json::array(); }

void AnswerBuilder::setValue(const char* name, const void* value, const common::Schema& schema) {
    common::writeValue(value, schema, (*json_)[name]);
}

void AnswerBuilder::addValue(const char* list, const void* value, const common::Schema& schema) {
    Json& records = (*json_)[list];
    // A name not used before gives null, which becomes a list here.
    if (!records.is_array()) records = Json::array();
    common::writeValue(value, schema, records.emplace_back());
}

std::size_t AnswerBuilder::count(const char* list) const {
    const auto found = json_->find(list);
    return found != json_->end() && found->is_array() ? found->size() : 0;
}

void AnswerBuilder::readRecord(const char* list, std::size_t index, void* value,
                               const common::Schema& schema) const {
    common::readValue(value, schema, (*json_)[list][index]);
}

bool AnswerBuilder::empty() const { return json_->empty(); }
std::string AnswerBuilder::text() const {
    // Replaces invalid UTF-8, where the default would throw.
    return json_->dump(-1, ' ', false, Json::error_handler_t::replace);
}

}
