#pragma once
#include "common/Id.h"

#include <nlohmann/json_fwd.hpp>

#include <algorithm>
#include <cstddef>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// Records: plain structs that are serialised as JSON. Each lists its members once:
//
//     struct ItemRecord {
//         Id itemTypeId;
//         std::int64_t num = 0, lastAddedNum = 0;
//
//         template <class R> // so that the table is compiled only where it is used
//         static constexpr Member MEMBERS[] = {
//             member<&R::itemTypeId>("itemTypeId"),
//             member<&R::num>("num"),
//             member<&R::lastAddedNum>("lastAddedNum"),
//         };
//     };
//
//     auto items = read<std::vector<ItemRecord>>(answer["updatedItems"]);   // with <nlohmann/json.hpp>
//     nlohmann::json json = write(items);
//
// The reader is lenient, so that no other code has to be: numbers may arrive as strings and strings as
// numbers, a list as {"1": .., "2": ..} or as a string "3,4", nothing as null or "empty". A record may also
// arrive as a bare value (its first member) or as a list (its members in order): [7, 3] is a type and a
// count. An enum is written by name: namesOf(State) gives its names, the first stands for anything unknown.
// A record with a constant STRICT takes neither short form, nor a text for a list.
namespace common {

enum class Kind { INT, INT64, REAL, BOOL, TEXT, ID, ENUM, JSON, OPTIONAL, LIST, RECORD };

// Raw JSON, stored as text.
struct JsonText {
    std::string text = "null";
    bool operator==(const JsonText&) const = default;
};

struct Member;

// Type-erased description of a C++ type, for the reader and the writer.
struct Schema {
    Kind kind;
    void (*assign)(void* to, const void* from);
    std::span<const std::string_view> names = {}; // of an enum
    const Member* members = nullptr;              // of a record
    std::size_t memberCount = 0;
    bool strict = false;             // a record that is read only from an object, its lists never from text
    const Schema* element = nullptr; // of a list or an optional, which is a list of at most one
    std::size_t (*size)(const void* list) = nullptr;
    const void* (*at)(const void* list, std::size_t index) = nullptr;
    void* (*add)(void* list) = nullptr;
    void (*clear)(void* list) = nullptr;
};

struct Member {
    const char* name;
    const Schema* schema;
    void* (*place)(void* record);
    bool escaped = false; // a URL-encoded string
};

// How an answer is merged into an existing record.
enum class Merge {
    PRESENT, // only the members present; the others keep their values
    ALL      // every listed member; missing ones are reset to their defaults
};

// If `blank` is given, missing members are copied from it.
void readValue(void* value, const Schema& schema, const nlohmann::json& json, const void* blank = nullptr);
void writeValue(const void* value, const Schema& schema, nlohmann::json& json);
// From and to JSON text; malformed text changes nothing.
void readText(void* value, const Schema& schema, std::string_view text);
std::string writeText(const void* value, const Schema& schema);

namespace detail {

template <class T> struct IsList : std::false_type {};
template <class T> struct IsList<std::vector<T>> : std::true_type {};
template <class T> struct IsOptional : std::false_type {};
template <class T> struct IsOptional<std::optional<T>> : std::true_type {};

template <class T> void assign(void* to, const void* from) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

template <class T> constexpr Schema makeSchema();
template <class T> inline constexpr Schema SCHEMA = makeSchema<T>();

template <class T> constexpr Schema listSchema() {
    using Element = typename T::value_type;
    static_assert(!std::is_same_v<Element, bool>, "a list of bool has no places to write to");
    return {.kind = Kind::LIST,
            .assign = assign<T>,
            .element = &SCHEMA<Element>,
            .size = [](const void* list) { return static_cast<const T*>(list)->size(); },
            .at = [](const void* list, std::size_t index) -> const void* {
                return &(*static_cast<const T*>(list))[index];
            },
            .add = [](void* list) -> void* { return &static_cast<T*>(list)->emplace_back(); },
            .clear = [](void* list) { static_cast<T*>(list)->clear(); }};
}

template <class T> constexpr Schema optionalSchema() {
    return {.kind = Kind::OPTIONAL,
            .assign = assign<T>,
            .element = &SCHEMA<typename T::value_type>,
            .size = [](const void* list) -> std::size_t { return static_cast<const T*>(list)->has_value(); },
            .at = [](const void* list, std::size_t) -> const void* { return &**static_cast<const T*>(list); },
            .add = [](void* list) -> void* { return &static_cast<T*>(list)->emplace(); },
            .clear = [](void* list) { static_cast<T*>(list)->reset(); }};
}

// Whether a record has a constant STRICT: then it is read only from a JSON object.
template <class T>
concept Strict = requires { T::STRICT; };

template <class T> constexpr Schema makeSchema() {
    if constexpr (std::is_same_v<T, int>)
        return {Kind::INT, assign<T>};
    else if constexpr (std::is_same_v<T, std::int64_t>)
        return {Kind::INT64, assign<T>};
    else if constexpr (std::is_same_v<T, double>)
        return {Kind::REAL, assign<T>};
    else if constexpr (std::is_same_v<T, bool>)
        return {Kind::BOOL, assign<T>};
    else if constexpr (std::is_same_v<T, std::string>)
        return {Kind::TEXT, assign<T>};
    else if constexpr (std::is_same_v<T, Id>)
        return {Kind::ID, assign<T>};
    else if constexpr (std::is_same_v<T, JsonText>)
        return {Kind::JSON, assign<T>};
    else if constexpr (std::is_enum_v<T>) {
        static_assert(std::is_same_v<std::underlying_type_t<T>, int>);
        return {.kind = Kind::ENUM, .assign = assign<T>, .names = namesOf(T())};
    } else if constexpr (IsList<T>())
        return listSchema<T>();
    else if constexpr (IsOptional<T>())
        return optionalSchema<T>();
    else {
        return {.kind = Kind::RECORD,
                .assign = assign<T>,
                .members = T::template MEMBERS<T>,
                .memberCount = std::size(T::template MEMBERS<T>),
                .strict = Strict<T>};
    }
}

template <class M> struct MemberPointer;
template <class R, class V> struct MemberPointer<V R::*> {
    using Record = R;
    using Value = V;
};

template <auto POINTER> void* place(void* record) {
    using Record = typename MemberPointer<decltype(POINTER)>::Record;
    return &(static_cast<Record*>(record)->*POINTER);
}
}

template <class T> constexpr const Schema& schemaOf() { return detail::SCHEMA<T>; }

template <auto POINTER> constexpr Member member(const char* name) {
    using Value = typename detail::MemberPointer<decltype(POINTER)>::Value;
    return {name, &detail::SCHEMA<Value>, detail::place<POINTER>};
}

// A string that is URL-encoded in JSON and plain in the record.
template <auto POINTER> constexpr Member escapedMember(const char* name) {
    Member escaped = member<POINTER>(name);
    escaped.escaped = true;
    return escaped;
}

// The word for an enum's value, as JSON and requests spell it.
template <class Enum> std::string nameOf(Enum value) {
    return std::string(namesOf(value)[static_cast<std::size_t>(value)]);
}

// The value that a word names; the first for an unknown word.
template <class Enum> Enum valueOf(std::string_view word) {
    const std::span<const std::string_view> names = namesOf(Enum());
    const auto found = std::ranges::find(names, word);
    return found == names.end() ? Enum() : static_cast<Enum>(found - names.begin());
}

// Merges JSON into an existing record. A list is replaced, also one in the record.
template <class T> void read(T& value, const nlohmann::json& json, Merge merge = Merge::PRESENT) {
    static const T blank{};
    readValue(&value, detail::SCHEMA<T>, json, merge == Merge::ALL ? &blank : nullptr);
}

template <class T> T read(const nlohmann::json& json) {
    T value{};
    read(value, json);
    return value;
}

// From and to JSON text, for files and databases.
template <class T> T fromText(std::string_view text) {
    T value{};
    readText(&value, schemaOf<T>(), text);
    return value;
}
template <class T> std::string toText(const T& value) { return writeText(&value, schemaOf<T>()); }

// Absent optionals are left out.
template <class T, class Json = nlohmann::json> Json write(const T& value) {
    Json written;
    writeValue(&value, detail::SCHEMA<T>, written);
    return written;
}
}
