#pragma once
#include "server/Server.h"

#include <functional>

namespace server {

struct HttpDaemon;

// HTTP on the loopback address, as long as it lives.
class HttpListener {
public:
    using Answer = std::function<Response(const Request&)>;

    HttpListener(int port, Answer answer);
    ~HttpListener();

    int port() const { return port_; }

private:
    const std::unique_ptr<HttpDaemon> daemon_;
    int port_ = 0;
};

}
