#pragma once
#include "common/Cipher.h"
#include "common/Record.h"

// What the stand-ins for store, video service and social network confirm to the server.
namespace common {

// A product id is this, followed by the id of a candy pack.
inline constexpr std::string_view CANDY_PRODUCT = "lanholm.candy.";

// A paid order.
struct StoreOrder {
    std::string orderId, productId;
    std::int64_t purchaseTime = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::orderId>("orderId"),
        member<&R::productId>("productId"),
        member<&R::purchaseTime>("purchaseTime"),
    };
};

// Bytes with their signature.
struct Receipt {
    // Each signer has a key of its own, derived from the request key that game and server share.
    enum Signer { STORE, VIDEO_SERVICE, SOCIAL_NETWORK };

    std::string data, signature;

    static Receipt sign(const CipherKeys& keys, Signer signer, std::string bytes);
    bool isSignedBy(const CipherKeys& keys, Signer signer) const;

    // Signature and data in one text, as the store of "ios" gives them.
    std::string joined() const { return signature + '.' + data; }
    static Receipt split(std::string_view joined);
};

// What the video service signs when a player has watched a video.
inline std::string viewText(std::string_view account, std::string_view viewId) {
    return std::string(account) + '/' + std::string(viewId);
}

// What the social network signs for a login (the signature is its secret) and for a count of retweets.
inline std::string loginText(std::string_view twitterId, std::string_view token) {
    return "login/" + std::string(twitterId) + '/' + std::string(token);
}
inline std::string retweetText(std::string_view twitterId, int count) {
    return "retweets/" + std::string(twitterId) + '/' + std::to_string(count);
}

}
