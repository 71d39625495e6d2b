#pragma once
#include "server/Server.h"
#include <functional>
#include <thread>

namespace httplib {
class Server;
}

namespace server {

// HTTP on the loopback address, as long as it lives.
class HttpRoad {
public:
    using Answer = std::function<Response(const Request&)>;

    HttpRoad(int port, Answer answer);
    ~HttpRoad();

    int port() const { return port_; }

private:
    std::unique_ptr<httplib::Server> http_;
    int port_ = 0;
    std::thread thread_;
};

}
