#pragma once
#include "common/StaticData.h"
#include "server/content/ServerContent.h"
#include <filesystem>

namespace server {

// The game's content as people write it: a folder with one readable file for each list, joined to the one
// document that the server plays by and hands to every game. What only the server needs lies in a folder
// within.
class Content {
public:
    explicit Content(const std::filesystem::path& folder);

    common::StaticData data;
    ServerSettings settings;
    FarmPlan firstFarm;               // of every new player
    std::vector<FarmPlan> neighbours; // simulated players

    std::map<std::string, Id, std::less<>> actions; // what quests count, by the endpoint that does it

    std::string packed; // the document, compressed
    std::string digest; // MD5 of the packed document

    // What is wrong, each with file and line.
    std::vector<std::string> mistakes;

private:
    void readServerFolder(const std::filesystem::path& folder);
    template <class T> void readServerFile(const std::filesystem::path& file, T& value);
    void readActions(const std::filesystem::path& file);
};

}
