/*
 * Stores typed records as text, each under its kind, owner and key. The templates take kind, key
 * and mark from the Shelf of the record's type and pass plain text on to the private methods,
 * which know nothing of the types; on the way back revive() rebuilds the record and lets the
 * elapsed time pass. A new type needs a Shelf with KIND and key(), and a mark() if marked() is to
 * find it. Changing a KIND or the form of a key puts records already in the file out of reach.
 */
#pragma once
#include "common/records/Deco.h"
#include "common/records/Field.h"
#include "common/records/Item.h"
#include "common/records/Pet.h"
#include "common/records/User.h"
#include "common/rules/Farms.h"
#include "common/rules/Pets.h"
#include "server/Database.h"

namespace server {

using common::Id;

// How records of a kind are kept: their name, the key within their owner's records, and for some a mark by
// which they are found without knowing the owner.
template <class Record> struct Shelf;

// All records of all players. A record that counts seconds since some moment comes back with the time that
// has passed meanwhile.
class Storage {
public:
    explicit Storage(const std::filesystem::path& file);

    // The time of the request under way.
    std::int64_t now = 0;

    // The empty default key suits kinds with one record per owner, such as user and farm, whose
    // key() is empty as well. The result stays empty when no record is found.
    template <class Record> std::optional<Record> find(const Id& owner, const Id& key = {}) {
        std::optional<Record> found;
        read(Shelf<Record>::KIND, owner, key,
             [&](auto age, auto body) { found = revive<Record>(age, body); });
        return found;
    }

    template <class Record> std::vector<Record> all(const Id& owner) {
        std::vector<Record> found;
        // The body is a view into the current row and lasts only until the next one, so the record
        // is built inside the callback.
        readAll(Shelf<Record>::KIND, owner,
                [&](auto age, auto body) { found.push_back(revive<Record>(age, body)); });
        return found;
    }

    // Searches across owners. Several records may share a mark, so callers must be ready for more
    // than one.
    template <class Record> std::vector<Record> marked(const std::string& mark) {
        std::vector<Record> found;
        readMarked(Shelf<Record>::KIND, mark,
                   [&](auto age, auto body) { found.push_back(revive<Record>(age, body)); });
        return found;
    }

    // The key is taken from the record itself. Saving a field after changing its fieldId writes
    // under the new key and leaves the old record behind, so remove that one first.
    template <class Record> void save(const Id& owner, const Record& record) {
        using Kind = Shelf<Record>;
        std::string mark;
        // A kind whose Shelf has no mark() is written with an empty mark.
        if constexpr (requires { Kind::mark(record); }) mark = Kind::mark(record);
        write(Kind::KIND, owner, Kind::key(record), mark, common::toText(record));
    }

    // Only the key members of the record matter here; the others may be out of date.
    template <class Record> void remove(const Id& owner, const Record& record) {
        erase(Shelf<Record>::KIND, owner, Shelf<Record>::key(record));
    }

    // 1, 2, 3 .. for each name; the first comes after `from`.
    std::int64_t nextId(std::string_view name, std::int64_t from = 0);

    Database& database() { return database_; }

private:
    using Found = std::function<void(int age, std::string_view body)>;

    template <class Record> static Record revive(int age, std::string_view body) {
        auto record = common::fromText<Record>(body);
        // Types without a matching passTime() come back just as they were saved. The check is
        // silent, so an overload that doesn't fit or isn't visible here simply goes unused.
        if constexpr (requires { passTime(record, age); }) passTime(record, age);
        return record;
    }

    void read(std::string_view kind, const Id& owner, const Id& key, const Found& found);
    void readAll(std::string_view kind, const Id& owner, const Found& found);
    void readMarked(std::string_view kind, std::string_view mark, const Found& found);
    void write(std::string_view kind, const Id& owner, const Id& key, std::string_view mark,
               const std::string& body);
    void erase(std::string_view kind, const Id& owner, const Id& key);
    void tell(Database::Row row, const Found& found) const;

    Database database_;
};

template <> struct Shelf<common::UserRecord> {
    static constexpr std::string_view KIND = "user";
    static Id key(const common::UserRecord&) { return {}; }
    // Lets a user be found by externalId when their Id isn't known.
    static std::string mark(const common::UserRecord& user) { return user.externalId; }
};

template <> struct Shelf<common::FarmRecord> {
    static constexpr std::string_view KIND = "farm";
    static Id key(const common::FarmRecord&) { return {}; }
};

template <> struct Shelf<common::FieldRecord> {
    static constexpr std::string_view KIND = "field";
    static Id key(const common::FieldRecord& field) { return field.fieldId; }
};

template <> struct Shelf<common::DecoRecord> {
    static constexpr std::string_view KIND = "deco";
    static Id key(const common::DecoRecord& deco) { return deco.decoId; }
};

// Pets are also found by the farm on which they stand.
template <> struct Shelf<common::PetRecord> {
    static constexpr std::string_view KIND = "pet";
    static Id key(const common::PetRecord& pet) { return pet.petId; }
    // save() takes the mark anew, so a pet that moves is found on its new farm only once it has
    // been saved. Its owner, the other way to find it, is independent of this.
    static std::string mark(const common::PetRecord& pet) { return pet.currentUserId.text(); }
};

template <> struct Shelf<common::PetCollectionRecord> {
    static constexpr std::string_view KIND = "collection";
    // One entry per owner and pet type; saving the same type again addresses the same entry.
    static Id key(const common::PetCollectionRecord& entry) { return entry.petTypeId; }
};

template <> struct Shelf<common::ItemRecord> {
    static constexpr std::string_view KIND = "item";
    static Id key(const common::ItemRecord& item) { return item.itemTypeId; }
};

template <> struct Shelf<common::InventoryRecord> {
    static constexpr std::string_view KIND = "inventory";
    static Id key(const common::InventoryRecord& slot) {
        // Type and index together name a slot: "a" and 3 give "a3". This tells slots apart as long
        // as no invenType ends in a digit, since "a1" with 2 and "a" with 12 would both give
        // "a12".
        return slot.invenType + std::to_string(slot.slotIndex);
    }
};

template <> struct Shelf<common::TempInventoryRecord> {
    static constexpr std::string_view KIND = "tempInventory";
    static Id key(const common::TempInventoryRecord& entry) { return entry.itemTypeId; }
};

}
