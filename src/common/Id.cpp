#include "common/Id.h"

#include <charconv>
#include <ostream>

namespace common {

Id::Id(std::string_view text) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number_);
    const bool whole = error == std::errc() && end == text.data() + text.size();
    // An order number such as "0012" keeps its zeros, so it stays a string.
    if (whole && std::to_string(number_) == text) return;
    number_ = 0;
    text_ = text;
}

std::ostream& operator<<(std::ostream& out, const Id& id) { return out << id.text(); }

}
