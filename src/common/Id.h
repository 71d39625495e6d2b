/*
 * Holds an id as a number where its text is the plain decimal form, otherwise as a string, so that
 * equality, order and hash agree on one form.
 */
#pragma once
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <iosfwd>
#include <string>
#include <string_view>

namespace common {

// An id: a number or any other string. 7 and "7" are the same id.
class Id {
public:
    Id() = default;
    template <std::integral Number>
    Id(Number number)
        : number_(static_cast<std::int64_t>(number)) {}
    Id(std::string_view text);
    Id(const std::string& text)
        : Id(std::string_view(text)) {}
    Id(const char* text)
        : Id(std::string_view(text)) {}

    bool isNumber() const { return text_.empty(); }
    // 0 for a string id.
    std::int64_t number() const { return number_; }
    std::string text() const { return isNumber() ? std::to_string(number_) : text_; }

    bool operator==(const Id&) const = default;
    // Numbers compare by value. A string id has number 0, so it sorts after 0 and before 1, then
    // by its text.
    std::strong_ordering operator<=>(const Id&) const = default;

private:
    std::int64_t number_ = 0;
    // Empty for a number; an empty text therefore becomes the number 0.
    std::string text_;
};

std::ostream& operator<<(std::ostream& out, const Id& id);

}

template <> struct std::hash<common::Id> {
    std::size_t operator()(const common::Id& id) const {
        return id.isNumber() ? std::hash<std::int64_t>()(id.number()) : std::hash<std::string>()(id.text());
    }
};
