#pragma once
#include "common/Id.h"

#include <string>

namespace engine {
class Files;
}

namespace Lanholm {

// What this copy of the game knows of itself: which servers it belongs to, its version, and whose it is.
class Installation {
public:
    // With the address of one server for everything, the shipped ones don't count.
    explicit Installation(const engine::Files& files, std::string server = {});

    // A shipped file that names the servers; the choice outlives restarts.
    void setGameURLInfo(const std::string& file);
    const std::string& getApiBaseURL() const { return api_; } // ends in "/"; empty: none
    const std::string& getPatchBaseURL() const { return patch_; }
    // Pages for players; empty while there are none. The first takes more parameters after its own.
    const std::string& getCustomerServicePage() const { return customerService_; }
    const std::string& getHelpPage() const { return help_; }
    const std::string& getTermsPage() const { return terms_; }

    std::string getCurrentBuildVersion() const { return "1.1.0"; }
    // Of the last patch that was carried out.
    const std::string& getCurrentVersion() const { return version_; }
    void setCurrentVersion(const std::string& version);

    // Empty until an account was saved.
    const std::string& getSavedUserId() const { return userId_; }
    void setSavedUserId(const common::Id& userId);

private:
    void readAddresses();
    void save() const;

    const engine::Files& files_;
    const std::string server_;
    std::string urlInfo_ = "url_info_live.json", version_ = "1", userId_;
    std::string api_, patch_, customerService_, help_, terms_;
};

}
