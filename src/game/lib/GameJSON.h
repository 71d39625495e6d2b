#pragma once
#include "common/Record.h"
#include "game/lib/Module.h"

#include <optional>
#include <string>

namespace game {

class Answer;

// The small files that the game keeps on the player's device, each a record: options, marks, snapshots.
class GameJSON : public Module {
public:
    using Module::Module;

    // Nothing when there is no such file. A damaged one is reported and moved aside; then there is none.
    template <class Record> std::optional<Record> loadTable(const std::string& name) const {
        const auto text = read(name);
        if (!text) return std::nullopt;
        return common::fromText<Record>(*text);
    }
    template <class Record> void saveTable(const std::string& name, const Record& record) const {
        write(name, common::toText(record));
    }
    // For whoever reads a file in a way of their own and finds it damaged.
    void setAside(const std::string& name) const;

    // A table that comes with the game. A mistake in it is logged, with its line.
    Answer loadStageTable(const std::string& path) const;

private:
    std::optional<std::string> read(const std::string& name) const;
    void write(const std::string& name, const std::string& text) const;
};

}
