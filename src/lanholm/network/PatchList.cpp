/*
 * Turns the server's XML into a PatchList, all or nothing: one bad entry discards the whole list,
 * so that an update never works from half of it.
 */
#include "lanholm/network/PatchList.h"

#include <pugixml.hpp>

#include <charconv>

namespace Lanholm {

namespace {

std::optional<PatchList::File> readFile(const pugi::xml_node& node) {
    if (node.name() != std::string_view("file")) return std::nullopt;
    PatchList::File file{node.attribute("path").value(), node.attribute("sha256").value()};
    const std::string_view size = node.attribute("size").value();
    const auto [end, error] = std::from_chars(size.data(), size.data() + size.size(), file.size);
    // A missing size, a negative one or one too large is an error. Comparing the end also rejects
    // "812 kB", where the number stops early.
    if (error != std::errc() || end != size.data() + size.size()) return std::nullopt;
    return file;
}

}

std::optional<PatchList> PatchList::parse(std::string_view xml) {
    pugi::xml_document document;
    if (!document.load_buffer(xml.data(), xml.size())) return std::nullopt;
    const pugi::xml_node packed = document.document_element();
    // Nothing may follow the root element.
    if (packed.name() != std::string_view("packed") || packed.next_sibling()) return std::nullopt;
    PatchList list{.version = packed.attribute("version").value()};
    for (const pugi::xml_node& node : packed) {
        const auto file = readFile(node);
        if (!file) return std::nullopt;
        list.files.push_back(*file);
    }
    return list;
}

}
