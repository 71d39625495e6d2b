#pragma once
#include <memory>

namespace game {

// A farm load in progress; the game timer pauses meanwhile. The token goes along with each request of the
// load, so that the load is over when one of them is never answered.
class FarmLoad {
public:
    using Token = std::shared_ptr<std::shared_ptr<void>>;

    Token begin(std::shared_ptr<void> hold) {
        Token token = std::make_shared<std::shared_ptr<void>>(std::move(hold));
        now_ = token;
        return token;
    }
    bool running() const { return !now_.expired(); }
    // False for a late response to a load that has ended.
    bool isNow(const Token& token) const { return now_.lock() == token; }
    void end() {
        if (const Token token = now_.lock()) token->reset();
        now_.reset();
    }

    // Pictures that only the last farm needed.
    static void releaseUnusedData();

private:
    std::weak_ptr<std::shared_ptr<void>> now_;
};

}
