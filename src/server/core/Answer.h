#pragma once
#include "common/Record.h"
#include "common/Refusals.h"

#include <memory>

namespace server {

// The answer to a request, put together from records.
class AnswerBuilder {
public:
    AnswerBuilder();
    ~AnswerBuilder();
    AnswerBuilder(const AnswerBuilder&) = delete;
    AnswerBuilder& operator=(const AnswerBuilder&) = delete;

    template <class T> void set(const char* name, const T& value) {
        setValue(name, &value, common::schemaOf<T>());
    }
    void set(const char* name, const char* text) { set<std::string>(name, text); }
    void set(const char* name, const AnswerBuilder& nested);

    // A list without records, which is not the same to the game as no list.
    void setEmpty(const char* list);
    // Appends a record to a list.
    template <class Record> void add(const char* list, const Record& record) {
        addValue(list, &record, common::schemaOf<Record>());
    }

    template <class Record> std::vector<Record> list(const char* name) const {
        std::vector<Record> records(count(name));
        for (std::size_t i = 0; i < records.size(); ++i)
            readRecord(name, i, &records[i], common::schemaOf<Record>());
        return records;
    }
    bool empty() const;
    std::string text() const;

private:
    std::size_t count(const char* list) const;
    void readRecord(const char* list, std::size_t index, void* value, const common::Schema& schema) const;
    void setValue(const char* name, const void* value, const common::Schema& schema);
    void addValue(const char* list, const void* value, const common::Schema& schema);

    std::unique_ptr<nlohmann::json> json_;
};

// Thrown to refuse a request, whose changes are then undone.
struct Refusal {
    const char* error;       // one of common/Refusals.h
    const char* detail = ""; // for the log
    std::optional<int> code = {};
    const char* denied = nullptr; // a member that the answer carries as false
};

}
