#pragma once
#include <filesystem>
#include <map>
#include <string>

namespace server {

// Each subfolder NAME as the zip file "NAME.zip", which unpacks to that folder. None when there is no folder.
std::map<std::string, std::string> zipSubfolders(const std::filesystem::path& folder);

// The files of a folder, by name.
std::map<std::string, std::string> readFiles(const std::filesystem::path& folder);

}
