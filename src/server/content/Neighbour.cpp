/*
 * Turns the text of a neighbour's file into a Neighbour: its owner, its sheep, and a farm drawn as
 * two maps of letters, one for the floor and one for what stands on it. readLine takes one line at
 * a time and only collects keys and rows, so a key may come before or after the rows that use it.
 * finish must come last: it searches the maps for the letter of each key and has place turn each
 * block it finds into a field or a decoration. Mistakes in a line are thrown as SyntaxError, those
 * of the finished map go to the report.
 */
#include "server/content/Neighbour.h"

#include "common/Digest.h"
#include "common/TextReader.h"
#include "common/letters.h"
#include "common/records/Guestbook.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Shop.h"
#include "common/rules/Farms.h"
#include "common/rules/Pets.h"
#include "common/rules/Traps.h"

namespace server {
namespace {

using namespace common;

// Fields, decorations and sheep each count from FIRST_ID in their own list, so one of each can
// have the id 101.
constexpr int FIRST_ID = 101, CONTENT_FOR = 3600; // seconds until a grown sheep is hungry
constexpr char NOTHING = '.';

class NeighbourReader {
public:
    explicit NeighbourReader(const StaticData& data)
        : data_(data) {}

    void readLine(Words words);
    Neighbour finish(const Report& report);

private:
    // What a letter of the map stands for.
    struct Key {
        char letter = NOTHING;
        // Empty in a key for a decoration, which is how place tells the two kinds apart.
        std::optional<FieldRecord> field = {};
        DecoRecord deco = {};
        Footprint size = {};
        Layer layer = Layer::STANDING;
        bool isBait = false;
    };

    void readOwner(Words& words);
    void readSheep(Words& words);
    void readKey(Words& words);
    void readField(Words& words, Key& key) const;
    void readDeco(Words& words, Key& key) const;
    void place(const Key& key, int x, int y);
    // With a map for each layer, a floor tile and a standing thing can share a place without
    // hiding each other's letters.
    std::vector<std::string>& mapOf(Layer layer) { return layer == Layer::FLOOR ? floor_ : things_; }

    const StaticData& data_;
    Neighbour neighbour_;
    std::vector<Key> keys_;
    // Each "row" line adds to both, so they have the same number of rows; finish relies on this
    // when it uses one size for both.
    std::vector<std::string> things_, floor_;
};

void NeighbourReader::readLine(Words words) {
    if (words.accept("neighbour")) {
        readOwner(words);
    } else if (words.accept("level")) {
        neighbour_.user.level = words.integer();
    } else if (words.accept("says")) {
        neighbour_.user.state = words.next();
    } else if (words.accept("asks")) {
        neighbour_.asks = true;
    } else if (words.accept("refuses")) {
        neighbour_.refuses = true;
    } else if (words.accept("wolf")) {
        if (words.accept("prowls")) neighbour_.wolf = Neighbour::Wolf::PROWLS;
        if (words.accept("gone")) neighbour_.wolf = Neighbour::Wolf::GONE;
    } else if (words.accept("writes")) {
        const std::string& line = words.next();
        if (countLetters(line) > GUESTBOOK_LETTERS) throw SyntaxError("it is too long for a guestbook");
        neighbour_.guestbookLines.push_back(line);
    } else if (words.accept("gives")) {
        neighbour_.presentId = words.next();
        neighbour_.presentMessage = words.next();
        if (!data_.presentTypeList.find(neighbour_.presentId)) throw SyntaxError("there is no such present");
    } else if (words.accept("sheep")) {
        readSheep(words);
    } else if (words.accept("key")) {
        readKey(words);
    } else if (words.accept("row")) {
        const std::string &things = words.next(), &floor = words.next(); // throws before half a row is added
        things_.push_back(things);
        floor_.push_back(floor);
    }
    // Refuses words left over, and also a line whose first word none of the branches took.
    words.expectEnd();
}

void NeighbourReader::readOwner(Words& words) {
    UserRecord& user = neighbour_.user;
    user.userId = words.next();
    user.externalId = words.next();
    user.name = words.next();
    user.thumbnailURL = "neighbour_" + user.externalId + ".png";
}

void NeighbourReader::readSheep(Words& words) {
    const PetType* type = data_.petTypeList.find(words.next());
    if (!type) throw SyntaxError("there is no such breed");
    PetRecord& pet = neighbour_.pets.emplace_back();
    // The new sheep is already counted in size(), hence the -1: the first gets 101 + 1 - 1 = 101.
    pet.petId = FIRST_ID + neighbour_.pets.size() - 1;
    pet.petTypeId = type->id;
    pet.name = words.next();
    if (words.accept("lamb")) {
        // One second past the feeding interval of a lamb. The words for quality and dirt are not
        // looked for here, so after "lamb" they count as left over.
        pet.passFeedComplete = type->babyFeedInterval + 1;
        return;
    }
    pet.growPoint = type->maxGrowPoint;
    pet.lastAddedWoolGrowingTime = CONTENT_FOR;
    // Lies one full growth above lastAddedWoolGrowingTime: wool that takes 7200 gives 10800
    // against 3600. woolOf is given the sheep, so its breed and growPoint are set first.
    pet.woolGrowingTime = woolOf(pet, *type, data_).growingTime + CONTENT_FOR;
    if (words.accept("quality")) pet.quality = std::min(words.integer(), type->maxQuality);
    if (words.accept("dirty")) pet.passBath = type->bathInterval + 1;
}

void NeighbourReader::readKey(Words& words) {
    const std::string& letter = words.next();
    // The dot can't be a key, because it marks empty tiles and place writes it over the letters it
    // has used.
    if (letter.size() != 1 || letter[0] == NOTHING) throw SyntaxError("a key is one letter");
    Key key{letter[0]};
    if (words.accept("field"))
        readField(words, key);
    else if (words.accept("deco"))
        readDeco(words, key);
    else
        throw SyntaxError("a key is for a field or a deco");
    keys_.push_back(key); // also with a mistake in it: without this field, those after it would get other ids
    if (!key.field) return;
    if (key.field->cropTypeId != -1 && !data_.cropOn(*key.field)) throw SyntaxError("there is no such crop");
    if (key.field->useItemId != Id() && trapOf(key.field->useItemId, data_) == Trap::NONE)
        throw SyntaxError("there is no such trap");
}

// The optional words are looked for in one fixed order: crop, candy, trap, bait. One that comes
// too early is not taken and ends as a left-over word.
void NeighbourReader::readField(Words& words, Key& key) const {
    FieldRecord& field = key.field.emplace();
    const auto state = std::ranges::find(FIELD_STATE_NAMES, words.next());
    if (state == std::end(FIELD_STATE_NAMES)) throw SyntaxError("a field has no such state");
    // The position of the name becomes the enum value, so FIELD_STATE_NAMES must keep the order of
    // FieldState.
    field.state = static_cast<FieldState>(state - std::begin(FIELD_STATE_NAMES));
    if (words.isNumber()) field.cropTypeId = words.next();
    if (words.accept("candy")) field.fieldTypeId = FIELD_TYPE_CASH;
    if (words.accept("trap")) field.useItemId = words.next();
    key.isBait = words.accept("bait");
    key.size = footprintOf(field);
}

void NeighbourReader::readDeco(Words& words, Key& key) const {
    key.deco.decoTypeId = words.next();
    key.deco.direction = words.accept("turned");
    const DecoType* type = data_.typeOf(key.deco);
    if (!type) throw SyntaxError("there is no such decoration");
    // Direction and type are set by now, as the footprint is worked out from both.
    key.size = footprintOf(key.deco, *type);
    key.layer = layerOf(*type);
}

// Takes the thing's letters off the map, so that what is left in the end is a mistake.
void NeighbourReader::place(const Key& key, int x, int y) {
    std::vector<std::string>& rows = mapOf(key.layer);
    const auto left = static_cast<std::size_t>(x), width = static_cast<std::size_t>(key.size.sizeX);
    // A thing that would reach below the map is not placed. Its letters stay, and finish reports
    // them.
    if (y + key.size.sizeY > std::ssize(rows)) return;
    const std::span covered(rows.begin() + y, static_cast<std::size_t>(key.size.sizeY));
    // The whole block must hold the key's letter. At the right edge compare sees fewer than
    // `width` letters, which also counts as different.
    for (const std::string& row : covered)
        if (row.compare(left, width, std::string(width, key.letter)) != 0) return;
    // Keeps the length of the row, so the search in finish can go on in it. For a thing two tiles
    // wide, "aaaa" gives one at x = 0, and the next letter found is at x = 2.
    for (std::string& row : covered) row.replace(left, width, width, NOTHING);

    const auto add = [&](auto& list, auto record, auto id) {
        // Taken before the record is appended, so an empty list gives 101.
        record.*id = FIRST_ID + list.size();
        record.x = x;
        record.y = y;
        list.push_back(record);
    };
    if (key.field)
        add(neighbour_.fields, *key.field, &FieldRecord::fieldId);
    else
        add(neighbour_.decos, key.deco, &DecoRecord::decoId);
    // The field was appended just above, since only readField sets isBait. If the letter is on the
    // map several times, the last one placed is the bait.
    if (key.isBait) neighbour_.bait = neighbour_.fields.back().fieldId;
}

Neighbour NeighbourReader::finish(const Report& report) {
    // The number of rows sets the size, and each row has to be as long.
    const int size = neighbour_.farm.farmSize = static_cast<int>(things_.size());
    for (auto* rows : {&things_, &floor_})
        for (std::string& row : *rows) {
            if (std::ssize(row) != size) report("the map is not square");
            // After the report the row is cut or filled up with dots, so that a position means the
            // same tile in every row.
            row.resize(things_.size(), NOTHING);
        }
    // Ids follow the order of the keys, then the rows from the top, then the columns from the
    // left. A new key or thing therefore shifts the ids of those after it in the same list.
    for (const Key& key : keys_)
        for (int y = 0; y < size; ++y) {
            const std::string& row = mapOf(key.layer)[static_cast<std::size_t>(y)];
            for (auto x = row.find(key.letter); x != row.npos; x = row.find(key.letter, x + 1))
                place(key, static_cast<int>(x), y);
        }
    // What is left has no key, or its block is not a multiple of the key's footprint.
    for (const auto* rows : {&things_, &floor_})
        for (const std::string& row : *rows)
            if (row.find_first_not_of(NOTHING) != row.npos) report("no key fits the letters of " + row);
    // Moves the result out, so a reader serves for one file only.
    return std::move(neighbour_);
}

}

Neighbour readNeighbour(std::string_view text, const std::string& file, const StaticData& data,
                        const Report& report) {
    NeighbourReader reader(data);
    readLines(text, file, [&](const TextLine& line) { reader.readLine(Words(line.text)); }, report);
    Neighbour neighbour = reader.finish([&](const std::string& what) { report(file + ": " + what); });
    // Twelve hex digits are 48 bits, which fit into a signed 64-bit number and are never negative.
    neighbour.version = std::stoll(md5(std::string(text)).substr(0, 12), nullptr, 16);
    return neighbour;
}

}
