#pragma once
#include "common/Record.h"

#include <memory>

namespace game {

using common::Id;

// What the server said: a state, and records under their names. A part of an answer is an answer too, and
// what did not come is an empty one. Cheap to copy.
class Answer {
public:
    Answer();
    // Nothing for a text that is no answer.
    static std::optional<Answer> decode(std::string_view text);

    bool ok() const { return state() == "ok"; }
    std::string state() const { return get<std::string>("state"); }
    // The server's words when the state is "error".
    std::string error() const { return get<std::string>("error"); }

    Answer operator[](const char* name) const;
    explicit operator bool() const; // whether it came
    bool empty() const;             // it didn't come, or is a list without records

    template <class T> T get(const char* name) const { return (*this)[name].template as<T>(); }
    template <class Record> std::vector<Record> list(const char* name) const {
        return get<std::vector<Record>>(name);
    }
    template <class T> T as() const {
        T value{};
        takeInto(value);
        return value;
    }
    // Into a record that is already there.
    template <class T> void takeInto(T& value, common::Take take = common::Take::PRESENT) const {
        static const T first{};
        readInto(&value, common::typeOf<T>(), take == common::Take::ALL ? &first : nullptr);
    }

private:
    explicit Answer(std::shared_ptr<const nlohmann::json> json)
        : json_(std::move(json)) {}
    void readInto(void* value, const common::Type& type, const void* first) const;

    std::shared_ptr<const nlohmann::json> json_; // keeps the whole answer alive
};

}
