#pragma once
#include "game/lib/Answer.h"
#include "game/lib/Module.h"
#include "lanholm/LhTwitter.h"

#include <list>

namespace game {

// What all screens that post to Twitter do alike.
class TwitterFlow : public Module {
public:
    explicit TwitterFlow(Game& game);

    // True for a guest, who is told to log in first, in the options.
    bool refusesGuest() const;

    // Makes the callback for a request to LhTwitter. The busy indicator covers the screen until `handle` gets
    // the reply, at the first tick of the GameTimer after it: never while a farm loads or a command runs.
    Lanholm::LhTwitter::Reply awaitText(Lanholm::LhTwitter::Reply handle);
    // The same for a reply in JSON. One without a text is empty.
    Lanholm::LhTwitter::Reply awaitAnswer(std::function<void(const Answer&)> handle);

private:
    struct Wait {
        Lanholm::LhTwitter::Reply handle;
        Token busy;
        std::optional<std::string> text = {};
        bool hasReply = false;
    };
    void handleReplies();

    std::list<Wait> waits_;
};

}
