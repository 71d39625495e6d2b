#pragma once
#include <functional>
#include <string>

namespace Lanholm {

// In-app purchases of candies.
class InappManager {
public:
    // Receives the store's result as a JSON object.
    using Handler = std::function<void(const std::string& json)>;

    explicit InappManager(std::string marketName)
        : marketName_(std::move(marketName)) {}

    void registScriptHandler(Handler handler) { handler_ = std::move(handler); }
    void init();
    void endRun() { handler_ = nullptr; }

private:
    std::string marketName_;
    Handler handler_;
};

}
