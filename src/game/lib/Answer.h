#pragma once
#include "common/Record.h"

#include <memory>

namespace game {

using common::Id;

// A parsed server response: a state and named records. A member of an answer is an Answer too; a missing one
// is empty. Cheap to copy.
class Answer {
public:
    Answer();
    // Empty when the text is not a valid response.
    static std::optional<Answer> decode(std::string_view text);

    // A refusal that the game makes up, in place of a request that it didn't send.
    static Answer refusal(std::string_view error);

    bool ok() const { return state() == "ok"; }
    std::string state() const { return get<std::string>("state"); }
    // Why the server refuses, when the state is "error": one of common/Refusals.h.
    std::string error() const { return get<std::string>("error"); }
    int errorCode() const { return get<int>("code"); }

    // When the server gave this answer: by its serial number, or else by its arrival. Members inherit it.
    struct Order {
        std::int64_t serial = 0, arrival = 0;
        auto operator<=>(const Order&) const = default;
    };
    Order order() const { return order_; }
    Answer withOrder(Order order) const { return Answer(json_, order); }

    Answer operator[](const char* name) const;
    Answer only(const char* name) const; // an answer with this member alone
    explicit operator bool() const;      // whether it is present
    bool empty() const;                  // missing, or an empty list
    bool isList() const;
    std::vector<Answer> records() const; // of a list; none otherwise

    template <class T> T get(const char* name) const { return (*this)[name].template as<T>(); }
    template <class Record> std::vector<Record> list(const char* name) const {
        return get<std::vector<Record>>(name);
    }
    template <class T> T as() const {
        T value{};
        mergeInto(value);
        return value;
    }
    // Merges into an existing record.
    template <class T> void mergeInto(T& value, common::Merge merge = common::Merge::PRESENT) const {
        static const T first{};
        readInto(&value, common::schemaOf<T>(), merge == common::Merge::ALL ? &first : nullptr);
    }

private:
    Answer(std::shared_ptr<const nlohmann::json> json, Order order)
        : json_(std::move(json))
        , order_(order) {}
    void readInto(void* value, const common::Schema& schema, const void* first) const;

    std::shared_ptr<const nlohmann::json> json_; // keeps the whole answer alive
    Order order_;
};

}
