/*
 * Sends an encrypted query to an endpoint of the game's API and reduces the answer to a yes or no
 * for `done`.
 */
#include "lanholm/ServerReports.h"

#include "common/Record.h"
#include "common/Url.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"

namespace Lanholm {

namespace {

struct Answer {
    std::string state;
    template <class R> static constexpr common::Member MEMBERS[] = {common::member<&R::state>("state")};
};

}

void ServerReports::send(const std::string& endpoint, const std::string& query,
                         std::function<void(bool)> done) const {
    // URL encoding keeps the encrypted text a single form value, whichever characters it holds.
    network_.HTTPQueryAsync(
        installation_.getApiBaseURL() + endpoint,
        [done = std::move(done)](const HttpAnswer& http) {
            done(common::fromText<Answer>(http.body).state == "ok");
        },
        "p=" + common::urlEncode(cipher_.encrypt(query)));
}

}
