#pragma once
#include "server/Server.h"

#include <functional>

namespace server {

struct HttpDaemon;

// HTTP on the loopback address, as long as it lives. Port 0 takes a free one.
class HttpListener {
public:
    using Handler = std::function<Response(const Request&)>;

    HttpListener(int port, Handler answer);
    explicit HttpListener(Server& server, int port = 0)
        : HttpListener(port, [&server](const Request& request) { return server.answer(request); }) {}
    ~HttpListener();

    int port() const { return port_; }
    std::string url() const { return "http://127.0.0.1:" + std::to_string(port_) + "/"; }

private:
    const std::unique_ptr<HttpDaemon> daemon_;
    int port_ = 0;
};

}
