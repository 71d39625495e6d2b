/*
 * Loads the game data and gathers mistakes in a list, so that one run shows many. The constructor
 * joins the JSON files to one document, checks its form, builds the StaticData from it and then
 * checks the references. The same document is compressed and digested for the games. Actions and
 * farm plans come last, because farms are checked against the finished data.
 */
#include "server/content/Content.h"

#include "common/Compression.h"
#include "common/Digest.h"
#include "common/TextReader.h"
#include "common/wholeFiles.h"
#include "server/content/Check.h"
#include "server/content/Packs.h"

#include <nlohmann/json.hpp>

namespace server {
namespace {

using Json = nlohmann::json;

// A file that cannot be read gives an empty text. That isn't valid JSON, so for JSON files it ends
// up as a parse mistake.
std::string textOf(const std::filesystem::path& file) { return common::readFile(file).value_or(""); }

// The line on which each record of a list begins. The text is valid JSON.
std::vector<std::size_t> linesOfRecords(std::string_view text) {
    std::vector<std::size_t> lines;
    std::size_t line = 1;
    int depth = 0;
    bool quoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '\n') ++line;
        // Skips the character after a backslash, so that an escaped quote doesn't end the string.
        if (quoted && c == '\\')
            ++i;
        else if (c == '"')
            quoted = !quoted;
        // Brackets inside strings must not change the depth.
        if (quoted) continue;
        if (c == '{' || c == '[') {
            if (depth == 1) lines.push_back(line);
            ++depth;
        } else if (c == '}' || c == ']') {
            --depth;
        }
    }
    return lines;
}

}

// The value must be of the type that the schema describes, as the void pointer hides it from the
// compiler. If the text cannot be parsed, the value stays as it was.
void Content::readServerFile(const char* name, void* value, const common::Schema& schema) {
    const std::filesystem::path file = serverFolder_ / name;
    const Report report = [&](const std::string& what) { mistakes.push_back(file.string() + ": " + what); };
    try {
        const Json json = Json::parse(textOf(file));
        checkForm(json, schema, "", report);
        common::readValue(value, schema, json);
    } catch (const Json::parse_error& error) {
        report(error.what());
    }
}

// A line holds an id and then its commands: "7 feed wash" maps feed.php and wash.php to 7. If a
// command comes twice, emplace() keeps the first id.
void Content::readActions(const std::filesystem::path& file) {
    if (!std::filesystem::exists(file)) mistakes.push_back(file.string() + ": is missing");
    const auto read = [this](const common::TextLine& line) {
        common::Words words(line.text);
        const std::string& id = words.next();
        for (const std::string& command : words.rest()) actions.emplace(command + ".php", id);
    };
    common::readLines(textOf(file), file.string(), read,
                      [this](const std::string& error) { mistakes.push_back(error); });
}

// The first members use the folder itself because serverFolder_ is declared after them and isn't
// set yet.
Content::Content(const std::filesystem::path& folder)
    : scenePacks(zipSubfolders(folder / "server/eventScene"))
    , noticePictures(readFiles(folder / "server/notices"))
    , serverFolder_(folder / "server") {
    Json document = Json::object();
    std::map<std::string, std::vector<std::size_t>, std::less<>> lines;
    // With an error code, a missing folder gives an empty loop instead of an exception, and the
    // empty document is reported below.
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(folder, missing)) {
        if (entry.path().extension() != ".json") continue;
        const std::string list = entry.path().stem();
        const std::string text = textOf(entry.path());
        try {
            document[list] = Json::parse(text);
            // Comes after the parsing, since linesOfRecords() relies on valid JSON.
            lines[list] = linesOfRecords(text);
        } catch (const Json::parse_error& error) {
            mistakes.push_back(entry.path().string() + ": " + error.what());
        }
    }
    if (document.empty()) mistakes.push_back(folder.string() + ": no content");

    const ReportInList reportInList = [&](std::string_view list, std::size_t index, const std::string& what) {
        const auto found = lines.find(list);
        std::string place = (folder / list).string() + ".json";
        // Indexes past the last known line get the file name alone.
        if (found != lines.end() && index < found->second.size())
            place += ":" + std::to_string(found->second[index]);
        mistakes.push_back(place + ": " + what);
    };
    checkForm(document, reportInList);
    data = common::StaticData(document);
    checkReferences(data, reportInList);
    packed = common::compress(document.dump(-1, ' ', false, Json::error_handler_t::replace));
    // Taken from the compressed bytes, so it must follow the packing.
    digest = common::md5(packed);

    readActions(folder / "actions.txt");
    readFarmPlans();
}

void Content::readFarmPlans() {
    const auto check = [this](const FarmPlan& farm, const std::string& file) {
        checkFarm(farm, data, [&](const std::string& what) { mistakes.push_back(file + ": " + what); });
    };
    // Needs data to be complete, as check() looks up the types there.
    readServerFile("firstFarm.json", &firstFarm, common::schemaOf<FarmPlan>());
    check(firstFarm, (serverFolder_ / "firstFarm.json").string());
    for (const auto& [name, text] : readFiles(serverFolder_ / "neighbours")) {
        if (!name.ends_with(".farm")) continue;
        const std::string file = (serverFolder_ / "neighbours" / name).string();
        neighbours.push_back(
            readNeighbour(text, file, data, [this](const std::string& what) { mistakes.push_back(what); }));
        check(neighbours.back(), file);
    }
}

}
