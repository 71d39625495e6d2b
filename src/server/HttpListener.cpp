#include "server/HttpListener.h"

#include <httplib.h>

#include <poll.h>

namespace server {
namespace {

using Clock = std::chrono::steady_clock;

constexpr const char* HOST = "127.0.0.1";
constexpr std::size_t LONGEST_HEAD = 16 << 10; // request line and headers
constexpr std::size_t THREADS = 64;
constexpr std::size_t MOST_WAITING = THREADS - 16; // so that some threads are always at work
constexpr std::chrono::seconds LONGEST_WAIT(10);   // for one peer, in all
constexpr int UNSUPPORTED_ENCODING = 415;

// The connections that wait for their peer. When they are too many, the oldest is closed.
class WaitingRoom {
public:
    bool wait(socket_t socket, Clock::time_point openedAt, short event, Clock::duration longest) {
        const std::pair entry(openedAt, socket);
        enter(entry);
        pollfd wanted{socket, event, 0};
        const auto milliseconds = std::chrono::ceil<std::chrono::milliseconds>(longest).count();
        const bool isReady = poll(&wanted, 1, static_cast<int>(milliseconds)) > 0;
        const std::lock_guard lock(mutex_);
        return waiting_.erase(entry) > 0 && isReady;
    }

private:
    using Entry = std::pair<Clock::time_point, socket_t>;

    void enter(const Entry& entry) {
        const std::lock_guard lock(mutex_);
        waiting_.insert(entry);
        if (waiting_.size() <= MOST_WAITING) return;
        shutdown(waiting_.begin()->second, SHUT_RDWR);
        waiting_.erase(waiting_.begin());
    }

    std::mutex mutex_;
    std::set<Entry> waiting_;
};

// A socket that gives up after so many bytes and so much waiting. The library's own limits miss request
// lines, headers, chunked bodies and peers that send a byte now and then; this one lies beneath them all.
class Connection : public httplib::Stream {
public:
    Connection(socket_t socket, WaitingRoom& room)
        : socket_(socket)
        , room_(room) {}
    ~Connection() override { close(socket_); }

    void allow(std::size_t bytes) { allowed_ = bytes; }

    ssize_t read(char* to, std::size_t size) override {
        if (allowed_ == 0) return -1;
        if (unread_.empty()) {
            const ssize_t received =
                whenReady(POLLIN, [&] { return recv(socket_, buffer_, sizeof buffer_, MSG_DONTWAIT); });
            if (received <= 0) return received;
            unread_ = {buffer_, static_cast<std::size_t>(received)};
        }
        const std::size_t copied = unread_.copy(to, std::min(size, allowed_));
        unread_.remove_prefix(copied);
        allowed_ -= copied;
        return static_cast<ssize_t>(copied);
    }

    ssize_t write(const char* from, std::size_t size) override {
        return whenReady(POLLOUT, [&] { return ::send(socket_, from, size, MSG_DONTWAIT | MSG_NOSIGNAL); });
    }

    bool is_readable() const override { return true; }
    bool is_writable() const override { return true; }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return socket_; }

private:
    template <class Transfer> ssize_t whenReady(short event, Transfer transfer) {
        for (;;) {
            const ssize_t done = transfer();
            if (done >= 0 || errno != EAGAIN) return done;
            const auto start = Clock::now();
            if (waitLeft_.count() <= 0 || !room_.wait(socket_, openedAt_, event, waitLeft_)) return -1;
            waitLeft_ -= Clock::now() - start;
        }
    }

    const socket_t socket_;
    WaitingRoom& room_;
    const Clock::time_point openedAt_ = Clock::now();
    Clock::duration waitLeft_ = LONGEST_WAIT;
    std::size_t allowed_ = LONGEST_HEAD;
    char buffer_[4096];
    std::string_view unread_;
};

// One request a connection: a new one is cheap on the loopback.
class LimitedServer : public httplib::Server {
public:
    LimitedServer() {
        new_task_queue = [] { return new httplib::ThreadPool(THREADS); };
        set_tcp_nodelay(true);
        // By default a second server could bind the same port, and would get half of the requests.
        set_socket_options([](socket_t socket) {
            const int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        });
        // A compressed body can be a thousand times its size, and the game sends none.
        set_pre_routing_handler([](const httplib::Request& in, httplib::Response& out) {
            if (!in.has_header("Content-Encoding")) return HandlerResponse::Unhandled;
            out.status = UNSUPPORTED_ENCODING;
            return HandlerResponse::Handled;
        });
    }

    // The port, or -1.
    int bind(int port) {
        const int bound = port == 0 ? bind_to_any_port(HOST) : (bind_to_port(HOST, port) ? port : -1);
        if (bound > 0) ::listen(svr_sock_, SOMAXCONN); // the library's backlog is 5
        return bound;
    }

private:
    bool process_and_close_socket(socket_t socket) override {
        Connection connection(socket, room_);
        bool closed = false;
        return process_request(connection, true, closed, [&](httplib::Request& head) {
            connection.allow(LONGEST_REQUEST);
            head.ranges.clear();                // each would be another copy of the answer
            head.headers.erase("Content-Type"); // no body is parsed as a form
        });
    }

    WaitingRoom room_;
};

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

HttpListener::HttpListener(int port, Answer answer) {
    const auto handle = [answer = std::move(answer)](const httplib::Request& in, httplib::Response& out) {
        const auto question = in.target.find('?');
        send(answer({in.path, question == std::string::npos ? "" : in.target.substr(question + 1), in.body}),
             out);
    };
    auto http = std::make_unique<LimitedServer>();
    http->Get(".*", handle);
    http->Post(".*", handle);
    port_ = http->bind(port);
    if (port_ <= 0) throw std::runtime_error("port " + std::to_string(port) + " is taken");
    http_ = std::move(http);
    thread_ = std::thread([this] { http_->listen_after_bind(); });
    // A stop that came before the thread listens would be lost.
    while (!http_->is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

HttpListener::~HttpListener() {
    http_->stop();
    thread_.join();
}

}
