#pragma once
#include "server/Server.h"

#include <functional>
#include <thread>

namespace httplib {
class Server;
}

namespace server {

// HTTP on the loopback address, as long as it lives.
class HttpListener {
public:
    using Answer = std::function<Response(const Request&)>;

    HttpListener(int port, Answer answer);
    ~HttpListener();

    int port() const { return port_; }

private:
    std::unique_ptr<httplib::Server> http_;
    int port_ = 0;
    std::thread thread_;
};

}
