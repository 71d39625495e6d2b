#pragma once
#include "common/StaticData.h"
#include "common/records/types/Settings.h"
#include "server/content/Neighbour.h"

#include <filesystem>

namespace server {

// The game data: a folder with one file for each list, joined to the one document that the server plays by
// and sends to every game. What only the server needs is in actions.txt and the subfolder "server".
class Content {
public:
    explicit Content(const std::filesystem::path& folder);

    common::StaticData data;
    FarmPlan firstFarm;                // of every new player
    std::vector<Neighbour> neighbours; // simulated players

    std::map<std::string, Id, std::less<>> actions; // what quests count, by the endpoint that does it

    std::string packed; // the document, compressed
    std::string digest; // MD5 of the packed document

    std::map<std::string, std::string> scenePacks;     // story scenes that games download, by file name
    std::map<std::string, std::string> noticePictures; // by file name

    // Mistakes in the game data, each with its file and line as far as they are known.
    std::vector<std::string> mistakes;

    // Reads the file Settings::FILE of the server's subfolder; a missing file or an unknown member is a
    // mistake.
    template <class Settings> const Settings& load() {
        const auto settings = std::make_shared<Settings>();
        readServerFile(Settings::FILE, settings.get(), common::schemaOf<Settings>());
        settings_[&common::schemaOf<Settings>()] = settings;
        return *settings;
    }
    // Throws when no feature has loaded these settings.
    template <class Settings> const Settings& get() const {
        return *static_cast<const Settings*>(settings_.at(&common::schemaOf<Settings>()).get());
    }

private:
    void readFarmPlans();
    void readServerFile(const char* name, void* value, const common::Schema& schema);
    void readActions(const std::filesystem::path& file);

    std::filesystem::path serverFolder_;
    std::map<const common::Schema*, std::shared_ptr<const void>> settings_;
};

}
