#include "server/HttpListener.h"
#include <httplib.h>

namespace server {
namespace {

constexpr const char* HOST = "127.0.0.1";

void send(const Response& response, httplib::Response& out) {
    std::this_thread::sleep_for(std::chrono::duration<double>(response.delay));
    out.status = response.status;
    if (!response.cutOff) return out.set_content(response.body, "application/octet-stream");
    out.set_content_provider(response.body.size() + 1, "application/octet-stream",
                             [half = response.body.substr(0, response.body.size() / 2)](
                                 std::size_t, std::size_t, httplib::DataSink& sink) {
                                 sink.write(half.data(), half.size());
                                 return false;
                             });
}

}

HttpListener::HttpListener(int port, Answer answer)
    : http_(std::make_unique<httplib::Server>()) {
    const auto handle = [answer = std::move(answer)](const httplib::Request& in, httplib::Response& out) {
        const auto question = in.target.find('?');
        send(answer({in.path, question == std::string::npos ? "" : in.target.substr(question + 1), in.body}),
             out);
    };
    http_->Get(".*", handle);
    http_->Post(".*", handle);
    http_->set_payload_max_length(2 << 20);
    http_->set_tcp_nodelay(true);
    // A keep-alive connection blocks a thread and delays shutdown; a new one is cheap on the loopback.
    http_->set_keep_alive_max_count(1);

    port_ = port == 0 ? http_->bind_to_any_port(HOST) : (http_->bind_to_port(HOST, port) ? port : -1);
    if (port_ <= 0) throw std::runtime_error("port " + std::to_string(port) + " is taken");
    thread_ = std::thread([this] { http_->listen_after_bind(); });
    // A stop that came before the thread listens would be lost.
    while (!http_->is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

HttpListener::~HttpListener() {
    http_->stop();
    thread_.join();
}

}
