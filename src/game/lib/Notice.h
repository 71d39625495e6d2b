#pragma once

namespace game {

// What one part of the game tells the others, with the types that it carries: "the list of pets has changed"
// and which. The constant itself is the key, so a notice is declared once and passed by reference; its text
// is for the log and for the native layer, which sends by name.
template <class... Values> struct Notice {
    const char* text;

    constexpr explicit Notice(const char* name)
        : text(name) {}
    Notice(const Notice&) = delete;
};

}
