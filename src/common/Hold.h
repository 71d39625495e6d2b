#pragma once
#include "common/Token.h"

namespace common {

// A state that lasts as long as anybody holds one of its tokens.
class Hold {
public:
    [[nodiscard]] Token take() {
        Token token = token_.lock();
        if (!token) token_ = token = std::make_shared<bool>();
        return token;
    }
    bool isHeld() const { return !token_.expired(); }

private:
    std::weak_ptr<void> token_;
};

}
