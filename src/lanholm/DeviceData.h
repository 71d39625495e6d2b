#pragma once
#include <string>
#include <string_view>

namespace engine {
class Files;
}

namespace Lanholm {

// The emulated phone.
class DeviceData {
public:
    DeviceData(const engine::Files& files, std::string platform, std::string marketName);

    // "platform", "marketName", "uuid", "modelName", "isJailbreak"; empty for all else.
    std::string getMeta(std::string_view key) const;
    // {"type": "screenLockDisabled", "option": true}: the screen stays on.
    void sendEvent(std::string_view json) const;

private:
    std::string platform_, marketName_, uuid_;
};

}
