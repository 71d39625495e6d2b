/*
 * Parses the text of an animation line by line into parts and keyframes, and keeps the results in
 * a cache by path. create() looks in the cache, reads the file if needed and hands the text to
 * parse(), whose Reader fills the new object; a `use` line calls create() again and copies the
 * other file's parts. Lines act in order: a part must stand above the lines that name it, and
 * colour swaps touch only pictures added later. Callers share the finished objects as const.
 */
#include "lanholm/pim/PimFileContent.h"

#include "common/TextReader.h"
#include "engine/Engine.h"
#include "engine/Files.h"

namespace Lanholm {

using common::inQuotes;
using common::SyntaxError;
using common::Words;

class PimFileContent::Reader {
public:
    Reader(PimFileContent& content, std::string_view text)
        : content_(content) {
        common::readLines(text, content_.path_,
                          [this](const common::TextLine& line) { take(Words(line.text)); });
        content_.frames_ = std::max(content_.frames_, 1);
    }

private:
    void take(Words words) {
        const std::string& verb = words.next();
        if (verb == "part") return part(words);
        if (verb == "frames") return void(content_.frames_ = words.integer());
        if (verb == "rate") return rate(words.number());
        if (verb == "use") return use(words.next());
        if (verb == "color") return color(words);
        Part& named = existing(words.next());
        if (verb == "look") return look(words, named);
        if (verb == "move") return keys(words, named.move, 2);
        if (verb == "turn") return keys(words, named.turn, 1);
        if (verb == "size") return keys(words, named.size, 2);
        if (verb == "fade") return keys(words, named.fade, 1);
        if (verb == "show") return keys(words, named.show, 0);
        throw SyntaxError(inQuotes(verb) + " is no word of an animation");
    }

    Part& existing(std::string_view name) {
        for (Part& part : content_.parts_) {
            if (part.name == name) return part;
        }
        throw SyntaxError("no part " + inQuotes(name) + " above this line");
    }

    std::string picture(std::string_view key) const {
        return key == "-" ? "" : std::string(key) + content_.colors_;
    }

    // part NAME PICTURE [on PARENT] [at X Y] [pivot X Y] [under PART]; a part that is there already gets a
    // new picture or place.
    void part(Words& words) {
        const std::string& name = words.next();
        auto place = std::find_if(content_.parts_.begin(), content_.parts_.end(),
                                  [&](const Part& p) { return p.name == name; });
        // insert() may move the whole list, so `place` is taken anew from its result.
        if (place == content_.parts_.end()) place = content_.parts_.insert(place, Part{std::string(name)});
        place->picture = picture(words.next());
        while (!words.atEnd()) {
            const std::string& verb = words.next();
            if (verb == "on") {
                place->parent = existing(words.next()).name;
            } else if (verb == "under") {
                // Parts lie in drawing order, so this one moves to just before the other, and
                // those between shift up by one: body, head, cape with `under body` on the cape
                // becomes cape, body, head. A part that is already below stays. Parents are kept
                // by name, so the shift doesn't break them.
                const auto upper =
                    content_.parts_.begin() + (&existing(words.next()) - content_.parts_.data());
                if (upper < place) {
                    std::rotate(upper, place, place + 1);
                    place = upper;
                }
            } else if (verb == "at") {
                // Braces make the two reads happen from left to right, x before y.
                place->at = {words.number(), words.number()};
            } else if (verb == "pivot") {
                place->pivot = {words.number(), words.number()};
                place->pivotGiven = true;
            } else {
                throw SyntaxError(inQuotes(verb) + " is no property of a part");
            }
        }
    }

    void look(Words& words, Part& part) const {
        const std::string& name = words.next();
        part.looks[name] = picture(words.next());
    }

    void rate(float framesASecond) {
        // A rate of zero or less is raised to 0.1, so that a frame has a finite length.
        content_.rate_ = std::max(framesASecond, 0.1f);
        hasOwnRate_ = true;
    }

    void use(std::string_view path) {
        const auto other = create(path);
        content_.frames_ = std::max(content_.frames_, other->frames_);
        if (!hasOwnRate_) content_.rate_ = other->rate_;
        // Copies, as the other file is cached and shared. Its pictures keep their own swaps and
        // get those in force here behind them.
        for (Part part : other->parts_) {
            if (!part.picture.empty()) part.picture += content_.colors_;
            for (auto& [name, look] : part.looks) look += content_.colors_;
            content_.parts_.push_back(std::move(part));
        }
    }

    void color(Words& words) {
        const std::string& from = words.next();
        const std::string swap = from + ">" + words.next();
        // The first swap opens the suffix with "?", later ones follow after commas: "?a>b,c>d".
        content_.colors_ += content_.colors_.empty() ? "?" + swap : "," + swap;
    }

    // FRAME: values ...  or  FRAME!: values ...  They override the keys of a `use`d file.
    static void keys(Words& words, std::vector<Key>& keys, int values) {
        keys.clear();
        while (!words.atEnd()) {
            std::string_view frame = words.next();
            if (!frame.ends_with(':')) throw SyntaxError(inQuotes(frame) + " should be a frame and \":\"");
            frame.remove_suffix(1);
            Key key{0, frame.ends_with('!'), 0, 0, {}};
            if (key.jump) frame.remove_suffix(1);
            key.frame = common::toNumber(frame);
            // A normal key must lie after the one before it, as the interpolation divides by their
            // distance. A jump may share its frame: `8: 1 8!: 0` rises towards 1 and is 0 from
            // frame 8 on.
            if (!keys.empty() && (key.jump ? keys.back().frame > key.frame : keys.back().frame >= key.frame))
                throw SyntaxError("frames must rise");
            // No values means the name of a look; one value fills x, two fill x and y.
            if (values == 0) key.look = words.next();
            if (values >= 1) key.x = words.number();
            if (values == 2) key.y = words.number();
            keys.push_back(std::move(key));
        }
    }

    PimFileContent& content_;
    bool hasOwnRate_ = false; // not that of a file it uses
};

namespace {

using Cache = std::map<std::string, std::shared_ptr<const PimFileContent>, std::less<>>;

// Cached until `releaseUnused`, like the pictures: only downloads change files while the program runs.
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
    // "./a.pim" and "a.pim" share one entry.
    if (path.starts_with("./")) path.remove_prefix(2);
    if (const auto known = cache().find(path); known != cache().end()) return known->second;
    const std::string name(path);
    const auto text = engine::Engine::get().files().readShipped("art/" + name);
    if (!text) common::log("no animation \"" + name + "\"");
    // A missing file becomes one missing picture, which shows as a placeholder.
    auto content = parse(text ? *text : "part missing " + name.substr(0, name.rfind('.')), name);
    return cache()[name] = std::move(content);
}

void PimFileContent::releaseUnused() {
    // A count of one means that only the cache holds the file. Parts taken over by `use` are
    // copies and don't keep it.
    std::erase_if(cache(), [](const auto& file) { return file.second.use_count() == 1; });
}

// The pointer leads into this object and lives as long as it does; null when no part has the name.
const PimFileContent::Part* PimFileContent::part(std::string_view name) const {
    for (const Part& part : parts_) {
        if (part.name == name) return &part;
    }
    return nullptr;
}

}
