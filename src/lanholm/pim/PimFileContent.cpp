#include "lanholm/pim/PimFileContent.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Files.h"

#include <charconv>
#include <stdexcept>

namespace Lanholm {

namespace {

// The words of a line, up to a "#" that stands by itself: "#fffaf0" is a colour.
std::vector<std::string_view> words(std::string_view line) {
    std::vector<std::string_view> found;
    while (true) {
        const size_t begin = line.find_first_not_of(" \t\r");
        if (begin == line.npos) return found;
        const size_t end = std::min(line.find_first_of(" \t\r", begin), line.size());
        const std::string_view word = line.substr(begin, end - begin);
        if (word == "#") return found;
        found.push_back(word);
        line.remove_prefix(end);
    }
}

float number(std::string_view word) {
    float value = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error != std::errc() || end != word.data() + word.size())
        throw std::invalid_argument("\"" + std::string(word) + "\" is no number");
    return value;
}

}

class PimFileContent::Reader {
public:
    Reader(PimFileContent& content, std::string_view text)
        : content_(content) {
        int line = 0;
        while (!text.empty()) {
            const size_t end = std::min(text.find('\n'), text.size());
            ++line;
            try {
                take(words(text.substr(0, end)));
            } catch (const std::exception& mistake) {
                common::log(content_.path_ + ":" + std::to_string(line) + ": " + mistake.what());
            }
            text.remove_prefix(std::min(end + 1, text.size()));
        }
        content_.frames_ = std::max(content_.frames_, 1);
    }

private:
    using Words = std::vector<std::string_view>;

    void take(const Words& line) {
        if (line.empty()) return;
        const std::string_view verb = line[0];
        if (verb == "part") return part(line);
        if (verb == "frames") return void(content_.frames_ = static_cast<int>(number(word(line, 1))));
        if (verb == "rate") return void(content_.rate_ = std::max(number(word(line, 1)), 0.1f));
        if (verb == "use") return use(word(line, 1));
        if (verb == "color") return color(word(line, 1), word(line, 2));
        if (verb == "look")
            return void(existing(word(line, 1)).looks[std::string(word(line, 2))] = picture(word(line, 3)));
        Part& moved = existing(word(line, 1));
        if (verb == "move") return keys(line, moved.move, 2);
        if (verb == "turn") return keys(line, moved.turn, 1);
        if (verb == "size") return keys(line, moved.size, 2);
        if (verb == "fade") return keys(line, moved.fade, 1);
        if (verb == "show") return keys(line, moved.show, 0);
        throw std::invalid_argument("\"" + std::string(verb) + "\" is no word of an animation");
    }

    static std::string_view word(const Words& line, size_t place) {
        if (place >= line.size()) throw std::invalid_argument("the line ends too early");
        return line[place];
    }

    Part& existing(std::string_view name) {
        for (Part& part : content_.parts_) {
            if (part.name == name) return part;
        }
        throw std::invalid_argument("no part \"" + std::string(name) + "\" above this line");
    }

    std::string picture(std::string_view key) const {
        return key == "-" ? "" : std::string(key) + content_.colors_;
    }

    // part NAME PICTURE [on PARENT] [at X Y] [pivot X Y] [under PART]; a part that is there already gets a
    // new picture or place.
    void part(const Words& line) {
        const std::string_view name = word(line, 1);
        auto place = std::find_if(content_.parts_.begin(), content_.parts_.end(),
                                  [&](const Part& p) { return p.name == name; });
        if (place == content_.parts_.end()) place = content_.parts_.insert(place, Part{std::string(name)});
        place->picture = picture(word(line, 2));
        for (size_t i = 3; i < line.size();) {
            const std::string_view verb = line[i];
            if (verb == "on") {
                place->parent = existing(word(line, i + 1)).name;
            } else if (verb == "under") {
                const auto upper =
                    content_.parts_.begin() + (&existing(word(line, i + 1)) - content_.parts_.data());
                if (upper < place) {
                    std::rotate(upper, place, place + 1);
                    place = upper;
                }
            } else {
                const engine::Point point{number(word(line, i + 1)), number(word(line, i + 2))};
                if (verb == "at")
                    place->at = point;
                else if (verb == "pivot")
                    place->pivot = point, place->pivotGiven = true;
                else
                    throw std::invalid_argument("\"" + std::string(verb) + "\" says nothing about a part");
                ++i;
            }
            i += 2;
        }
    }

    void use(std::string_view path) {
        const auto other = create(path);
        content_.frames_ = std::max(content_.frames_, other->frames_);
        content_.rate_ = other->rate_;
        for (Part part : other->parts_) {
            if (!part.picture.empty()) part.picture += content_.colors_;
            for (auto& [name, look] : part.looks) look += content_.colors_;
            content_.parts_.push_back(std::move(part));
        }
    }

    void color(std::string_view from, std::string_view to) {
        const std::string swap = std::string(from) + ">" + std::string(to);
        content_.colors_ += content_.colors_.empty() ? "?" + swap : "," + swap;
    }

    // FRAME: values ...  or  FRAME!: values ...  They replace what a used file said.
    static void keys(const Words& line, std::vector<Key>& keys, int values) {
        keys.clear();
        for (size_t i = 2; i < line.size();) {
            std::string_view frame = line[i++];
            if (!frame.ends_with(':'))
                throw std::invalid_argument("\"" + std::string(frame) + "\" should be a frame and \":\"");
            frame.remove_suffix(1);
            Key key{0, frame.ends_with('!'), 0, 0, {}};
            if (key.jump) frame.remove_suffix(1);
            key.frame = number(frame);
            if (!keys.empty() && (key.jump ? keys.back().frame > key.frame : keys.back().frame >= key.frame))
                throw std::invalid_argument("frames must rise");
            if (values == 0) key.look = word(line, i++);
            if (values >= 1) key.x = number(word(line, i++));
            if (values == 2) key.y = number(word(line, i++));
            keys.push_back(std::move(key));
        }
    }

    PimFileContent& content_;
};

namespace {

using Cache = std::map<std::string, std::shared_ptr<const PimFileContent>, std::less<>>;

// What was read stays read for the life of the program, like the pictures: files don't change while it runs.
Cache& cache() {
    static Cache files;
    return files;
}

}

std::shared_ptr<const PimFileContent> PimFileContent::parse(std::string_view text, const std::string& path) {
    auto content = std::make_shared<PimFileContent>();
    content->path_ = path;
    Reader(*content, text);
    return content;
}

std::shared_ptr<const PimFileContent> PimFileContent::create(std::string_view path) {
    if (path.starts_with("./")) path.remove_prefix(2);
    if (const auto known = cache().find(path); known != cache().end()) return known->second;
    const std::string name(path);
    const auto text = engine::Engine::get().files().readShipped("art/" + name);
    if (!text) common::log("no animation \"" + name + "\"");
    // A missing one is a single picture that is missing too: a placeholder that can be seen.
    auto content = parse(text ? *text : "part missing " + name.substr(0, name.rfind('.')), name);
    return cache()[name] = std::move(content);
}

void PimFileContent::releaseUnused() {
    std::erase_if(cache(), [](const auto& file) { return file.second.use_count() == 1; });
}

const PimFileContent::Part* PimFileContent::part(std::string_view name) const {
    for (const Part& part : parts_) {
        if (part.name == name) return &part;
    }
    return nullptr;
}

}
