/*
 * Loads the saved settings, derives the server addresses from the asset file they name, and writes
 * the settings back when one changes. The addresses themselves aren't saved: `readAddresses` works
 * them out at each start and whenever another asset file is chosen.
 */
#include "lanholm/Installation.h"

#include "common/Json.h"
#include "common/Log.h"
#include "engine/Files.h"

#include <nlohmann/json.hpp>

namespace Lanholm {

namespace {

constexpr const char* FILE_NAME = "installation.json";

nlohmann::json parse(const std::optional<std::string>& text) { return common::parseJson(text.value_or("")); }

// Leaves `value` alone if the member is missing or not a string, so defaults set beforehand stay
// in force.
void take(const nlohmann::json& object, const char* name, std::string& value) {
    if (!object.is_object()) return;
    if (const auto found = object.find(name); found != object.end() && found->is_string())
        value = found->get<std::string>();
}

// Lets callers append a file name directly. An empty address stays empty, since "/" would no
// longer read as "none".
std::string asFolder(std::string address) {
    if (!address.empty() && address.back() != '/') address += '/';
    return address;
}

}

Installation::Installation(const engine::Files& files, std::string server)
    : files_(files)
    , server_(std::move(server)) {
    const nlohmann::json saved = parse(files_.read(FILE_NAME));
    // A file that can't be parsed is moved out of the way, and the defaults from the header apply.
    if (saved.is_discarded() && files_.setAside(FILE_NAME))
        common::log(std::string("a damaged file: ") + FILE_NAME);
    take(saved, "urlInfo", urlInfo_);
    take(saved, "version", version_);
    take(saved, "userId", userId_);
    // Must follow the lines above, as it reads the file named by `urlInfo_`.
    readAddresses();
}

void Installation::setGameURLInfo(const std::string& file) {
    if (file == urlInfo_) return;
    urlInfo_ = file;
    readAddresses();
    save();
}

void Installation::setCurrentVersion(const std::string& version) {
    if (version == version_) return;
    version_ = version;
    save();
}

void Installation::setSavedUserId(const common::Id& userId) {
    if (userId.text() == userId_) return;
    userId_ = userId.text();
    save();
}

void Installation::readAddresses() {
    nlohmann::json addresses = parse(files_.readShipped(urlInfo_));
    // A damaged update of this file would hide the address of the next update.
    if (!addresses.is_object() && files_.setAside("update/" + urlInfo_))
        addresses = parse(files_.readShipped(urlInfo_));
    if (!addresses.is_object()) common::log("no addresses in " + urlInfo_);
    // Cleared first, so that an address absent from the new file doesn't linger from the previous
    // one.
    for (std::string* address :
         {&api_, &patch_, &customerService_, &help_, &terms_, &farmPages_, &twitterPages_})
        address->clear();
    take(addresses, "api", api_);
    take(addresses, "patch", patch_);
    take(addresses, "customerService", customerService_);
    take(addresses, "help", help_);
    take(addresses, "terms", terms_);
    take(addresses, "farmPages", farmPages_);
    take(addresses, "twitter", twitterPages_);
    // The override replaces the API and patch addresses alone; the pages for players still come
    // from the file.
    api_ = asFolder(server_.empty() ? api_ : server_);
    patch_ = asFolder(server_.empty() ? patch_ : server_);
}

void Installation::save() const {
    files_.write(FILE_NAME,
                 nlohmann::json{{"urlInfo", urlInfo_}, {"version", version_}, {"userId", userId_}}.dump(2));
}

}
