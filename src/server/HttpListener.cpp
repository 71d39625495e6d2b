#include "server/HttpListener.h"

#include "common/Log.h"

#include <microhttpd.h>

#include <arpa/inet.h>
#include <atomic>
#include <cstring>
#include <list>
#include <poll.h>

namespace server {
namespace {

constexpr std::size_t LONGEST_HEAD = 16 << 10; // request line and headers
constexpr unsigned LONGEST_SILENCE = 10;       // seconds
constexpr std::size_t MANY_CONNECTIONS = 200;  // with so many open, a new one closes the slowest

// Each connection has a thread and carries one request: a new one is cheap on the loopback.
struct Connection {
    const int socket;
    std::atomic<bool> isWaiting = true; // the server waits for its peer
    bool hasHead = false;
    Request request = {};
};

}

struct HttpDaemon {
    const HttpListener::Handler answer;
    std::mutex mutex = {};
    std::list<Connection> connections = {}; // the oldest first
    std::unique_ptr<MHD_Daemon, decltype(&MHD_stop_daemon)> handle{nullptr, MHD_stop_daemon};
};

namespace {

void onConnection(void* self, MHD_Connection* peer, void** context, MHD_ConnectionNotificationCode code) {
    auto& [answer, mutex, connections, handle] = *static_cast<HttpDaemon*>(self);
    const std::lock_guard lock(mutex);
    if (code == MHD_CONNECTION_NOTIFY_CLOSED) {
        connections.remove_if([&](const Connection& each) { return &each == *context; });
        return;
    }
    if (connections.size() >= MANY_CONNECTIONS) {
        const auto slowest = std::ranges::find_if(
            connections, [](Connection& each) { return each.isWaiting.exchange(false); });
        if (slowest != connections.end()) shutdown(slowest->socket, SHUT_RDWR);
    }
    *context = &connections.emplace_back(
        MHD_get_connection_info(peer, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd);
}

// Called before the library unescapes the target. The result becomes onRequest's context.
void* onTarget(void*, const char* target, MHD_Connection* peer) {
    void* const context = MHD_get_connection_info(peer, MHD_CONNECTION_INFO_SOCKET_CONTEXT)->socket_context;
    Request& request = static_cast<Connection*>(context)->request;
    request.path.assign(target, std::strcspn(target, "?"));
    if (target[request.path.size()] == '?') request.query = target + request.path.size() + 1;
    return context;
}

ssize_t breakOff(void*, std::uint64_t position, char* to, std::size_t) {
    if (position > 0) return MHD_CONTENT_READER_END_WITH_ERROR;
    *to = '{';
    return 1;
}

MHD_Result send(Response response, MHD_Connection* peer) {
    const std::unique_ptr<MHD_Response, decltype(&MHD_destroy_response)> out(
        response.cutOff ? MHD_create_response_from_callback(2, 1, breakOff, nullptr, nullptr)
                        : MHD_create_response_from_buffer(response.body.size(), response.body.data(),
                                                          MHD_RESPMEM_MUST_COPY),
        MHD_destroy_response);
    MHD_add_response_header(out.get(), "Connection", "close");
    return MHD_queue_response(peer, response.status, out.get());
}

// Called with the head, with each part of the body, and at the end.
MHD_Result onRequest(void* self, MHD_Connection* peer, const char*, const char* method, const char*,
                     const char* part, std::size_t* size, void** context) try {
    auto& [socket, isWaiting, hasHead, request] = *static_cast<Connection*>(*context);
    if (!std::exchange(hasHead, true)) {
        const bool isKnown = std::strcmp(method, "GET") == 0 || std::strcmp(method, "POST") == 0;
        const bool isPacked = MHD_lookup_connection_value(peer, MHD_HEADER_KIND, "Content-Encoding");
        return isKnown && !isPacked ? MHD_YES : MHD_NO;
    }
    if (*size > 0) {
        if (request.body.size() + *size > LONGEST_REQUEST) return MHD_NO;
        request.body.append(part, std::exchange(*size, 0));
        return MHD_YES;
    }
    isWaiting = false;
    Response response = static_cast<HttpDaemon*>(self)->answer(request);
    pollfd hangUp{socket, 0, 0}; // a delay ends with the listener, but not when only the peer hangs up
    poll(&hangUp, 1, static_cast<int>(response.delay * 1000));
    isWaiting = true;
    return send(std::move(response), peer);
} catch (const std::exception& error) {
    common::log(std::string("server: ") + error.what());
    return MHD_NO;
}

}

HttpListener::HttpListener(int port, Handler answer)
    : daemon_(new HttpDaemon{std::move(answer)}) {
    const sockaddr_in address{AF_INET, htons(static_cast<std::uint16_t>(port)), {htonl(INADDR_LOOPBACK)}};
    // Without MHD_USE_ITC, a connection that has ended is only closed when the next one comes.
    daemon_->handle.reset(MHD_start_daemon(
        MHD_USE_INTERNAL_POLLING_THREAD | MHD_USE_THREAD_PER_CONNECTION | MHD_USE_ITC, 0, nullptr, nullptr,
        onRequest, daemon_.get(), MHD_OPTION_SOCK_ADDR, &address, MHD_OPTION_CONNECTION_MEMORY_LIMIT,
        LONGEST_HEAD, MHD_OPTION_CONNECTION_TIMEOUT, LONGEST_SILENCE, MHD_OPTION_NOTIFY_CONNECTION,
        onConnection, daemon_.get(), MHD_OPTION_URI_LOG_CALLBACK, onTarget, nullptr, MHD_OPTION_END));
    if (!daemon_->handle) throw std::runtime_error("port " + std::to_string(port) + " is taken");
    port_ = MHD_get_daemon_info(daemon_->handle.get(), MHD_DAEMON_INFO_BIND_PORT)->port;
}

HttpListener::~HttpListener() = default;

}
