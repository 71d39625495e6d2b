#pragma once
#include "common/Id.h"

#include <string>

namespace engine {
class Files;
}

namespace Lanholm {

// The persistent settings of this installation: server URLs, version and user id.
class Installation {
public:
    // A server URL given here overrides all shipped ones.
    explicit Installation(const engine::Files& files, std::string server = {});

    // Selects the asset file that lists the server URLs; the choice survives restarts.
    void setGameURLInfo(const std::string& file);
    const std::string& getApiBaseURL() const { return api_; } // ends in "/"; empty: none
    const std::string& getPatchBaseURL() const { return patch_; }
    // Pages for players; empty while there are none. The address of the customer service ends in a query, to
    // which the caller adds parameters.
    const std::string& getCustomerServicePage() const { return customerService_; }
    const std::string& getHelpPage() const { return help_; }
    const std::string& getTermsPage() const { return terms_; }
    const std::string& getFarmPages() const { return farmPages_; }       // a farm's address word follows
    const std::string& getTwitterPages() const { return twitterPages_; } // ends in "/"

    std::string getCurrentBuildVersion() const { return "1.1.0"; }
    // The version of the last patch applied.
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
    std::string api_, patch_, customerService_, help_, terms_, farmPages_, twitterPages_;
};

}
