#include "lanholm/network/PatchList.h"

#include <charconv>
#include <map>

namespace Lanholm {

namespace {

struct Broken {};

// Reads tag after tag; there is no text between them.
class TagReader {
public:
    struct Tag {
        std::string_view name; // "/packed" closes "packed"
        std::map<std::string_view, std::string_view> values;
        bool closed = false; // <.../>
    };

    explicit TagReader(std::string_view xml)
        : left_(xml) {}

    bool atEnd() {
        skipBlanks();
        return left_.empty();
    }
    Tag next() {
        expect('<');
        Tag tag;
        tag.name = upTo(" \t\r\n/>", left_.starts_with('/') ? 1 : 0);
        while (true) {
            skipBlanks();
            if (left_.starts_with('/')) {
                left_.remove_prefix(1);
                tag.closed = true;
            }
            if (left_.starts_with('>') || tag.closed) break;
            const std::string_view name = upTo("=");
            expect('=');
            expect('"');
            tag.values[name] = upTo("\"");
            expect('"');
        }
        expect('>');
        return tag;
    }

private:
    void skipBlanks() { left_.remove_prefix(std::min(left_.find_first_not_of(" \t\r\n"), left_.size())); }
    void expect(char c) {
        skipBlanks();
        if (!left_.starts_with(c)) throw Broken();
        left_.remove_prefix(1);
    }
    std::string_view upTo(std::string_view ends, std::size_t from = 0) {
        const std::size_t end = left_.find_first_of(ends, from);
        if (end == left_.npos) throw Broken();
        const std::string_view text = left_.substr(0, end);
        left_.remove_prefix(end);
        return text;
    }

    std::string_view left_;
};

std::size_t readSize(std::string_view text) {
    std::size_t size = 0;
    const char* end = text.data() + text.size();
    if (text.empty() || std::from_chars(text.data(), end, size).ptr != end) throw Broken();
    return size;
}

}

std::optional<PatchList> PatchList::parse(std::string_view xml) {
    try {
        TagReader reader(xml);
        TagReader::Tag packed = reader.next();
        if (packed.name != "packed") return std::nullopt;
        PatchList list{.version = std::string(packed.values["version"])};
        while (!packed.closed) {
            TagReader::Tag tag = reader.next();
            if (tag.name == "/packed") break;
            if (tag.name != "file" || !tag.closed) return std::nullopt;
            list.files.push_back({std::string(tag.values["path"]), std::string(tag.values["sha256"]),
                                  readSize(tag.values["size"])});
        }
        if (!reader.atEnd()) return std::nullopt;
        return list;
    } catch (const Broken&) {
        return std::nullopt;
    }
}

}
