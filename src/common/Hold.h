#pragma once
#include "common/Token.h"

namespace common {

// A state that lasts as long as anybody holds one of its tokens.
class Hold {
public:
    [[nodiscard]] Token take() {
        Token token = taken_.lock();
        if (!token) taken_ = token = std::make_shared<bool>();
        return token;
    }
    bool isTaken() const { return !taken_.expired(); }

private:
    std::weak_ptr<void> taken_;
};

}
