// What a careless or hostile program on this machine can do to the server's port.
#include "common/Compression.h"
#include "server/HttpListener.h"

#include <arpa/inet.h>
#include <future>
#include <list>
#include <unistd.h>

namespace {

// A bare client socket on the loopback address. It sends whatever bytes it is given, so a test can
// leave a request unfinished, which an HTTP client would not do.
class Peer {
public:
    explicit Peer(int port) {
        const timeval limit{4, 0}; // less than the server would wait for a slow peer
        setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
        const sockaddr_in address{AF_INET, htons(static_cast<std::uint16_t>(port)), {htonl(INADDR_LOOPBACK)}};
        EXPECT_EQ(connect(socket_, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    }
    ~Peer() { close(socket_); }

    bool send(std::string_view text) const {
        // Without MSG_NOSIGNAL, writing to a connection that the server has closed would end the
        // test program with SIGPIPE. Here it returns false, as does a partial write.
        return ::send(socket_, text.data(), text.size(), MSG_NOSIGNAL) == static_cast<ssize_t>(text.size());
    }
    std::string ask(std::string_view request) const {
        send(request);
        std::string answer;
        char part[4096];
        // Reads until the server closes the connection (0) or the receive timeout strikes (-1), so
        // a silent server yields an empty or partial answer instead of a hanging test.
        for (ssize_t size; (size = recv(socket_, part, sizeof part, 0)) > 0;) answer.append(part, size);
        return answer;
    }

private:
    const int socket_ = socket(AF_INET, SOCK_STREAM, 0);
};

// The blank line that ends the headers is left out, so that tests can append more headers or never
// finish.
const std::string GET = "GET / HTTP/1.1\r\nHost: localhost\r\n";
const std::string POST = "POST / HTTP/1.1\r\nHost: localhost\r\n";

struct Limits : testing::Test {
    bool serves(const std::string& request = GET + "\r\n") const {
        return Peer(listener.port()).ask(request).starts_with("HTTP/1.1 200");
    }
    static std::string post(const std::string& body, const std::string& headers = "") {
        return POST + headers + "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }

    // Port 0 lets the system choose a free one. The body of 1000 letters is the measure for the
    // range test below.
    server::HttpListener listener{0,
                                  [](const auto&) { return server::Response{200, std::string(1000, 'a')}; }};
};

TEST_F(Limits, EndlessRequestsAreCutOff) {
    const std::string letters(0x1000, 'a');
    // Each pair is a valid beginning and a piece that can be repeated without completing the
    // request: path, header value, header lines, body without a length, body with a huge length,
    // and chunks. The chunk size 1000 is hexadecimal and equals the 0x1000 letters.
    const std::pair<std::string, std::string> CASES[] = {
        {"GET /", letters},
        {GET + "Name: ", letters},
        {GET, "Name: " + letters + "\r\n"},
        {POST + "\r\n", letters},
        {POST + "Content-Length: 999999999\r\n\r\n", letters},
        {POST + "Transfer-Encoding: chunked\r\n\r\n", "1000\r\n" + letters + "\r\n"},
    };
    constexpr std::size_t FAR_TOO_MUCH = 32 << 20; // more than the sockets' buffers hold
    for (const auto& [beginning, repeated] : CASES) {
        const Peer peer(listener.port());
        peer.send(beginning);
        // Sending stops at the first failure, which means that the server has hung up. Reaching
        // the full amount means that it went on reading.
        std::size_t sent = 0;
        while (sent < FAR_TOO_MUCH && peer.send(repeated)) sent += repeated.size();
        EXPECT_LT(sent, FAR_TOO_MUCH) << beginning;
    }
    // A body of exactly the permitted length must still be served, so the limit does not cut too
    // early.
    EXPECT_TRUE(serves(post(std::string(server::LONGEST_REQUEST, 'a'))));
}

TEST_F(Limits, NothingSmallIsBlownUp) {
    EXPECT_FALSE(serves(post(common::compress(std::string(4 << 20, 'a')), "Content-Encoding: gzip\r\n")));
    // Three copies of the 1000 letters would exceed 2000 bytes; one copy with its headers does
    // not.
    EXPECT_LT(Peer(listener.port()).ask(GET + "Range: bytes=0-,0-,0-\r\n\r\n").size(), 2000u);
}

TEST_F(Limits, SlowPeersBlockNobody) {
    // A list builds its elements in place and never moves them, so each socket is closed once, at
    // the end of the test. Until then all 200 unfinished requests stay open.
    std::list<Peer> slow;
    for (int i = 0; i < 200; ++i) slow.emplace_back(listener.port()).send("GET / HT");
    EXPECT_TRUE(serves());
}

TEST_F(Limits, TheEndWaitsForNobody) {
    // Tells the test that the handler has run. A promise can be fulfilled only once, so just one
    // of the two peers sends a request.
    std::promise<void> asked;
    auto late = std::make_unique<server::HttpListener>(0, [&](const auto&) {
        asked.set_value();
        return server::Response{.delay = 60};
    });
    const Peer silent(late->port()), patient(late->port());
    patient.send(GET + "\r\n");
    asked.get_future().wait();
    const auto before = std::chrono::steady_clock::now();
    // One connection has sent nothing and the other waits for an answer delayed by 60 seconds. The
    // destructor must wait for neither.
    late.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(5));
}

TEST_F(Limits, ASecondServerDoesNotGetThePort) {
    EXPECT_THROW(server::HttpListener(listener.port(), {}), std::runtime_error);
}

}
