#pragma once
#include "game/lib/Notice.h"

#include <functional>
#include <memory>
#include <type_traits>
#include <unordered_map>
#include <vector>

namespace game {

// The event bus that decouples the parts of the game. Observers are called synchronously with the notice's
// values. Sends may nest, and handlers may be added or removed during a send: a removed one is not called any
// more.
class NoticeLib {
    struct Handler {
        virtual ~Handler() = default;
        bool active = true;
    };

public:
    // An RAII subscription: destroying it removes the handler.
    class Observation {
    public:
        Observation() = default;
        Observation(Observation&& o) noexcept = default;
        Observation& operator=(Observation&& o) noexcept {
            end();
            handler_ = std::move(o.handler_);
            return *this;
        }
        ~Observation() { end(); }
        void end() {
            if (handler_) handler_->active = false;
            handler_.reset();
        }

    private:
        friend class NoticeLib;
        explicit Observation(std::shared_ptr<Handler> handler)
            : handler_(std::move(handler)) {}
        std::shared_ptr<Handler> handler_;
    };

    template <class... Values, class F>
    [[nodiscard]] Observation observe(const Notice<Values...>& notice, F f) {
        auto handler = std::make_shared<Typed<Values...>>();
        if constexpr (std::is_invocable_v<F, const Values&...>)
            handler->call = std::move(f);
        else
            handler->call = [f = std::move(f)](const Values&...) { f(); }; // a handler may ignore the values
        handlers_[&notice].push_back(handler);
        return Observation(std::move(handler));
    }

    template <class... Values>
    void send(const Notice<Values...>& notice, const std::type_identity_t<Values>&... values) {
        const auto found = handlers_.find(&notice);
        if (found == handlers_.end()) return;
        std::erase_if(found->second, [](const auto& handler) { return !handler->active; });
        const auto present = found->second; // a copy: handlers may be added or removed meanwhile
        for (const auto& handler : present) {
            if (handler->active) static_cast<Typed<Values...>&>(*handler).call(values...);
        }
    }

private:
    template <class... Values> struct Typed : Handler {
        std::function<void(const Values&...)> call;
    };

    std::unordered_map<const void*, std::vector<std::shared_ptr<Handler>>> handlers_;
};

}
