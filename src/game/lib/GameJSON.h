#pragma once
#include "common/Record.h"
#include "game/lib/Module.h"

#include <optional>
#include <string>

namespace game {

class Answer;

// Small JSON save files on the player's device, one record each: options, marks, snapshots.
class GameJSON : public Module {
public:
    using Module::Module;

    // Empty when the file is missing. A corrupt file is reported, renamed and treated as missing.
    template <class Record> std::optional<Record> loadTable(const std::string& name) const {
        const auto text = read(name);
        if (!text) return std::nullopt;
        return common::fromText<Record>(*text);
    }
    template <class Record> void saveTable(const std::string& name, const Record& record) const {
        write(name, common::toText(record));
    }
    // The same, but members of the file that the record doesn't know stay in it.
    template <class Record> void updateTable(const std::string& name, const Record& record) const {
        write(name, common::toText(record), read(name).value_or("{}"));
    }
    // Reports and renames a corrupt file, for callers that parse it themselves.
    void setAside(const std::string& name) const;

    // Loads a table from the assets. A syntax error is logged with its line.
    Answer loadStageTable(const std::string& path) const;

private:
    std::optional<std::string> read(const std::string& name) const;
    void write(const std::string& name, const std::string& text, const std::string& onto = "{}") const;
};

}
