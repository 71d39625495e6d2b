#pragma once

namespace game {

// A typed event, such as "the list of pets has changed" with their keys. The constant's address is the key,
// so a notice is declared once and passed by reference; its name is for the native layer, which sends by
// name.
template <class... Values> struct Notice {
    const char* text;

    constexpr explicit Notice(const char* name)
        : text(name) {}
    Notice(const Notice&) = delete;
};

}
