/*
 * Relays named notifications from native code to a single callback, through one instance shared by
 * the whole process. Senders needn't know whether a game is running: without a callback a
 * notification is dropped, not queued for later.
 */
#pragma once
#include "engine/Node.h"

#include <functional>
#include <string>
#include <variant>

namespace Lanholm {

// The bridge from the native layer to the game: notifications by name.
class FarmScriptProxy {
public:
    static constexpr const char* APPLICATION_ENTER_FOREGROUND = "APPLICATION_ENTER_FOREGROUND";
    static constexpr const char* APPLICATION_ENTER_BACKGROUND = "APPLICATION_ENTER_BACKGROUND";
    static constexpr const char* WINDOW_BACK_IN_FOCUS = "WINDOW_BACK_IN_FOCUS";
    static constexpr const char* APPLICATION_ZOOM_IN = "APPLICATION_ZOOM_IN";
    static constexpr const char* APPLICATION_ZOOM_OUT = "APPLICATION_ZOOM_OUT";
    static constexpr const char* SELECT_FARM_OBJECT = "_SELECT_FARM_OBJECT_NOTIFICATION_";
    static constexpr const char* SELECT_FARM_TILE = "_SELECT_FARM_TILE_NOTIFICATION_";

    // The payload: nothing, a string or a node.
    using Value = std::variant<std::monostate, std::string, std::weak_ptr<engine::Node>>;
    using Send = std::function<void(const std::string& name, const Value& value)>;

    static FarmScriptProxy& shared() {
        static FarmScriptProxy one;
        return one;
    }
    // Replaces the former callback, so there is one listener at a time. An empty function
    // disconnects it, as App does when a run ends.
    void setScriptNotificationCallback(Send send) { send_ = std::move(send); }
    void send(const std::string& name, const Value& value = {}) const {
        if (send_) send_(name, value);
    }

private:
    Send send_;
};

}
