/*
 * Converts between C++ values and JSON by walking a Schema, which gives a value's kind and the
 * functions to reach its parts. readText() and writeText() handle whole texts; readValue() and
 * writeValue() switch on the kind and recurse into optionals, lists and records. Reading is
 * lenient: a value of the wrong type is converted or becomes zero or empty, and members that the
 * JSON lacks keep what they had unless a blank record supplies them. The untyped pointers carry no
 * check, so a schema's kind has to match the C++ type behind it.
 */
#include "common/Record.h"

#include "common/Json.h"
#include "common/Url.h"

#include <nlohmann/json.hpp>

#include <charconv>
#include <cmath>
#include <limits>

namespace common {
namespace {

using Json = nlohmann::json;

template <class T> T& as(void* value) { return *static_cast<T*>(value); }
template <class T> const T& as(const void* value) { return *static_cast<const T*>(value); }

std::span<const Member> membersOf(const Schema& schema) { return {schema.members, schema.memberCount}; }

// The string "empty" means the same as null: it leaves a list or an optional without content.
bool isNothing(const Json& json) { return json.is_null() || (json.is_string() && json == "empty"); }

double real(const Json& json) {
    if (json.is_number()) return json.get<double>();
    if (json.is_boolean()) return json.get<bool>() ? 1 : 0;
    if (!json.is_string()) return 0;
    const auto& text = json.get_ref<const std::string&>();
    double value = 0;
    // Reads as far as the number goes: "12px" gives 12, "px" stays 0. "inf" and "nan" parse too
    // and are turned into 0 below.
    std::from_chars(text.data(), text.data() + text.size(), value);
    return std::isfinite(value) ? value : 0;
}

template <class Whole> Whole whole(const Json& json) {
    using Limits = std::numeric_limits<Whole>;
    if (json.is_number_integer()) {
        // Checked before the signed conversion, where a value above the int64 maximum would turn
        // negative. 3000000000 read as int gives 2147483647.
        if (json.is_number_unsigned() && json.get<std::uint64_t>() > std::uint64_t(Limits::max()))
            return Limits::max();
        return static_cast<Whole>(
            std::clamp<std::int64_t>(json.get<std::int64_t>(), Limits::min(), Limits::max()));
    }
    if (json.is_string()) {
        // Keeps all digits of an integer in a string: as a double, "9007199254740993" would end in
        // 2. "0012" isn't a number id and goes through real() to 12.
        const Id id(json.get_ref<const std::string&>());
        if (id.isNumber()) return whole<Whole>(Json(id.number()));
    }
    const double value = std::trunc(real(json));
    // Compares with >= because the int64 maximum rounds up to 2^63 as a double, which no longer
    // fits the cast.
    if (value >= static_cast<double>(Limits::max())) return Limits::max();
    if (value <= static_cast<double>(Limits::min())) return Limits::min();
    return static_cast<Whole>(value);
}

bool toBool(const Json& json) {
    if (json.is_string()) return json == "true" || real(json) != 0;
    return json.is_boolean() ? json.get<bool>() : real(json) != 0;
}

// A value that isn't a string gives its JSON, so 7 becomes "7".
std::string text(const Json& json) {
    return json.is_string() ? json.get<std::string>()
                            : json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

Id id(const Json& json) {
    if (json.is_number_integer()) return json.get<std::int64_t>();
    if (json.is_number()) return whole<std::int64_t>(json);
    return json.is_string() ? Id(json.get_ref<const std::string&>()) : Id();
}

// The values of {"1": .., "2": ..} in the order of their numbers.
std::vector<const Json*> inOrder(const Json& object) {
    std::vector<std::pair<Id, const Json*>> entries;
    for (const auto& [key, value] : object.items()) entries.emplace_back(key, &value);
    // As text, the key "10" would come before "2"; as ids they sort 2, 10.
    std::ranges::sort(entries, {}, &std::pair<Id, const Json*>::first);
    std::vector<const Json*> values;
    for (const auto& entry : entries) values.push_back(entry.second);
    return values;
}

void readList(void* list, const Schema& schema, const Json& json) {
    schema.clear(list);
    if (isNothing(json)) return;
    const auto add = [&](const Json& element) {
        // A null is dropped before the list grows, so it leaves no blank element.
        if (!element.is_null()) readValue(schema.add(list), *schema.element, element);
    };
    if (json.is_array()) {
        for (const auto& element : json) add(element);
    } else if (json.is_object()) {
        for (const auto* element : inOrder(json)) add(*element);
    } else if (json.is_string()) {
        std::string_view rest = json.get_ref<const std::string&>();
        while (!rest.empty()) {
            // "3,,5," gives three elements, the middle one from an empty text; the trailing comma
            // adds none.
            const auto comma = std::min(rest.find(','), rest.size());
            add(std::string(rest.substr(0, comma)));
            rest.remove_prefix(std::min(comma + 1, rest.size()));
        }
    }
}

// The part of a record's JSON that belongs to its member at this index; null when there is none.
const Json* valueOf(const Member& member, std::size_t index, bool strict, const Json& json) {
    if (json.is_object()) {
        const auto found = json.find(member.name);
        if (found == json.end()) return nullptr;
        return strict && member.schema->kind == Kind::LIST && found->is_string() ? nullptr : &*found;
    }
    if (strict) return nullptr;
    // Without names, an element's position picks the member, so reordering the members of a
    // non-strict record changes what an array means.
    if (json.is_array()) return index < json.size() ? &json[index] : nullptr;
    // A bare value stands for the first member alone.
    return index == 0 && !isNothing(json) ? &json : nullptr;
}

void readRecord(void* record, const Schema& schema, const Json& json, const void* blank) {
    std::size_t index = 0;
    for (const Member& member : membersOf(schema)) {
        void* place = member.place(record);
        const void* first = blank ? member.place(const_cast<void*>(blank)) : nullptr;
        const Json* value = valueOf(member, index, schema.strict, json);
        if (value && !value->is_null()) {
            readValue(place, *member.schema, *value, first);
            // Only a value from the JSON is decoded; the blank's is copied as it is.
            if (member.escaped) as<std::string>(place) = urlDecode(as<std::string>(place));
        } else if (first) {
            member.schema->assign(place, first);
        }
        ++index;
    }
}

}

void readValue(void* value, const Schema& schema, const Json& json, const void* blank) {
    switch (schema.kind) {
    case Kind::INT: as<int>(value) = whole<int>(json); break;
    case Kind::INT64: as<std::int64_t>(value) = whole<std::int64_t>(json); break;
    case Kind::REAL: as<double>(value) = real(json); break;
    case Kind::BOOL: as<bool>(value) = toBool(json); break;
    case Kind::TEXT: as<std::string>(value) = text(json); break;
    case Kind::ID: as<Id>(value) = id(json); break;
    case Kind::JSON: as<JsonText>(value).text = json.dump(); break;
    case Kind::ENUM: {
        const auto found = std::ranges::find(schema.names, text(json));
        // An unknown name selects value 0, the first name.
        as<int>(value) = found == schema.names.end() ? 0 : static_cast<int>(found - schema.names.begin());
        break;
    }
    case Kind::OPTIONAL:
        schema.clear(value);
        if (!isNothing(json)) readValue(schema.add(value), *schema.element, json);
        break;
    case Kind::LIST: readList(value, schema, json); break;
    case Kind::RECORD: readRecord(value, schema, json, blank); break;
    }
}

void writeValue(const void* value, const Schema& schema, Json& json) {
    switch (schema.kind) {
    case Kind::INT: json = as<int>(value); break;
    case Kind::INT64: json = as<std::int64_t>(value); break;
    case Kind::REAL: json = as<double>(value); break;
    case Kind::BOOL: json = as<bool>(value); break;
    case Kind::TEXT: json = as<std::string>(value); break;
    case Kind::ID:
        if (as<Id>(value).isNumber())
            json = as<Id>(value).number();
        else
            json = as<Id>(value).text();
        break;
    case Kind::JSON: json = parseJson(as<JsonText>(value).text); break;
    // The value indexes the names, so they have to follow the enum's order from 0 and cover its
    // values.
    case Kind::ENUM: json = schema.names[static_cast<std::size_t>(as<int>(value))]; break;
    case Kind::OPTIONAL:
        if (schema.size(value)) writeValue(schema.at(value, 0), *schema.element, json);
        break;
    case Kind::LIST:
        // Set first, so that an empty list is written as [] and not as null.
        json = Json::array();
        for (std::size_t i = 0; i < schema.size(value); ++i)
            writeValue(schema.at(value, i), *schema.element, json.emplace_back());
        break;
    case Kind::RECORD:
        json = Json::object();
        for (const Member& member : membersOf(schema)) {
            const void* place = member.place(const_cast<void*>(value));
            // An empty optional is left out of a record, whereas in a list it stays as null.
            if (member.schema->kind == Kind::OPTIONAL && !member.schema->size(place)) continue;
            if (member.escaped)
                json[member.name] = urlEncode(as<std::string>(place));
            else
                writeValue(place, *member.schema, json[member.name]);
        }
        break;
    }
}

void readText(void* value, const Schema& schema, std::string_view text) {
    const Json json = parseJson(text);
    // Text that doesn't parse leaves the value untouched.
    if (!json.is_discarded()) readValue(value, schema, json);
}

std::string writeText(const void* value, const Schema& schema) {
    Json json;
    writeValue(value, schema, json);
    // Replaces invalid UTF-8, for which dump() would otherwise throw.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

}
