/*
 * Tests the network layer's HTTP queries, over real sockets for what goes over the wire and with
 * answers made in the process for matters of order and lifetime. OneAnswer listens on a free local
 * port, and ask sends a query and runs the app until its callback has come. Callbacks must never
 * run inside the call that asks, must not outlive a restart of the game, and must report an error
 * when the connection is cut.
 */
#include "lanholm/network/AsyncURL.h"

#include "NativeTest.h"
#include "lanholm/App.h"

#include <arpa/inet.h>
#include <future>
#include <unistd.h>

using namespace Lanholm;

namespace {

// A real server that answers one request with any text.
class OneAnswer {
public:
    explicit OneAnswer(const std::string& text) {
        // Port 0 lets the system choose a free one, which getsockname then reads back for the url.
        // Listening starts before the url is known to anyone, so a client may connect before
        // accept runs.
        sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        EXPECT_EQ(bind(socket_, reinterpret_cast<sockaddr*>(&address), size), 0);
        listen(socket_, 1);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        request = std::async(std::launch::async, [this, text] {
            const int peer = accept(socket_, nullptr, nullptr);
            const std::string asked = read(peer);
            // The client may hang up early, as with an answer that is too long; without
            // MSG_NOSIGNAL that could end the test process with SIGPIPE.
            send(peer, text.data(), text.size(), MSG_NOSIGNAL);
            close(peer);
            return asked;
        });
    }
    // The future's own destructor then waits for the thread, so a server that nobody asked would
    // hang here if accept weren't ended first.
    ~OneAnswer() {
        shutdown(socket_, SHUT_RDWR); // ends accept
        close(socket_);
    }

    std::string url;
    std::future<std::string> request;

private:
    // Reads until the head is complete and then as many bytes as its Content-Length says, or none
    // without one. For "GET / HTTP/1.1" and an empty line the head ends at 14, so 18 bytes are
    // enough. Until then size is npos, which keeps the loop going.
    static std::string read(int peer) {
        std::string text;
        std::size_t size = std::string::npos;
        char part[4096];
        for (ssize_t got; text.size() < size && (got = recv(peer, part, sizeof part, 0)) > 0;) {
            text.append(part, got);
            const auto head = text.find("\r\n\r\n"), length = text.find("Content-Length: ");
            if (head != std::string::npos)
                size = head + 4 + (length < head ? std::stoul(text.substr(length + 16)) : 0);
        }
        return text;
    }

    const int socket_ = socket(AF_INET, SOCK_STREAM, 0);
};

class Network : public NativeTest {
protected:
    HttpAnswer ask(const std::string& url, const std::string& parameters = {}) {
        std::optional<HttpAnswer> answer;
        app.network().HTTPQueryAsync(url, [&](const HttpAnswer& a) { answer = a; }, parameters,
                                     {{"LANG", "ja"}});
        EXPECT_FALSE(answer) << "called back inside the call";
        EXPECT_TRUE(until([&] { return answer.has_value(); })) << url;
        // After a timeout this gives an empty answer, so the test goes on to its own checks
        // instead of throwing.
        return answer.value_or(HttpAnswer{});
    }

    App app;
};

}

TEST_F(Network, TellsGoodAnswersFromBadOnes) {
    struct Case {
        std::string answer;
        int status;
        bool good;
        const char* body;
    };
    // Good means that the answer arrived whole, whatever its status: a 503 with a body is good,
    // while a 200 is bad if it is cut short, can't be unpacked or has 32 MiB. The redirect to a
    // file is not followed and keeps its 302.
    for (const auto& [text, status, good, body] : {
             Case{"200 OK\r\n\r\nhello", 200, true, "hello"},
             Case{"503 Closed\r\n\r\nback soon", 503, true, "back soon"},
             Case{"200 OK\r\nContent-Length: 1000\r\n\r\nonly this", 200, false, nullptr},
             Case{"200 OK\r\nContent-Encoding: gzip\r\n\r\nthis was never packed", 200, false, nullptr},
             Case{"200 OK\r\n\r\n" + std::string(32 << 20, '.'), 200, false, nullptr},
             Case{"302 Found\r\nLocation: file:///etc/passwd\r\n\r\n", 302, false, nullptr},
         }) {
        // Shortened so that a failure doesn't print the 32 MiB body.
        const std::string name = text.substr(0, 60);
        // The temporary server lives until the end of the full expression, hence throughout ask.
        const HttpAnswer answer = ask(OneAnswer("HTTP/1.1 " + text).url);
        EXPECT_EQ(answer.status, status) << name;
        EXPECT_EQ(answer.error == 0, good) << name << ": " << answer.message;
        if (body) {
            EXPECT_EQ(answer.body, body) << name;
        }
    }
}

TEST_F(Network, LongParametersAreABody) {
    const auto requestWith = [&](const std::string& parameters) {
        // A server answers only once, so each request gets its own; get waits for the text it
        // received.
        OneAnswer server("HTTP/1.1 200 OK\r\n\r\n");
        ask(server.url, parameters);
        return server.request.get();
    };
    // The parameters arrive exactly as given, with neither + nor %2c encoded a second time.
    const std::string query = requestWith("p=a+b%2c");
    EXPECT_TRUE(query.starts_with("GET /?p=a+b%2c ")) << query;
    EXPECT_NE(query.find("\r\nLANG: ja\r\n"), std::string::npos) << query;
    const std::string letters(5000, 'p'), body = requestWith(letters);
    EXPECT_TRUE(body.starts_with("POST / ") && body.ends_with("\r\n\r\n" + letters)) << body;
}

TEST_F(Network, SpeaksInTheClearToThisMachineOnly) {
    // What stands before an @ is a user name and password, so the host of those addresses is
    // example.com and not this machine.
    for (const char* url :
         {"http://example.com/", "http://localhost.example.com/", "http://127.0.0.1@example.com/",
          "http://127.0.0.1:80@example.com/", "file:///etc/passwd", "ftp://localhost/"}) {
        const HttpAnswer answer = ask(url);
        EXPECT_EQ(answer.error, 1) << url << ": " << answer.message; // a protocol that isn't allowed
    }
}

TEST_F(Network, AnAnswerAfterARestartReachesNobody) {
    std::vector<std::string> heard;
    const auto note = [&](const HttpAnswer& answer) { heard.push_back(answer.body); };
    app.network().answerBy("game:", [](const HttpRequest& request) {
        // The delay makes sure that this answer is ready only after the restart.
        if (request.url == "game:slow") std::this_thread::sleep_for(std::chrono::milliseconds(30));
        return HttpAnswer{request.url, 200};
    });
    app.makeRun = [&](const std::string& entry) {
        app.network().HTTPQueryAsync("game:" + entry, note);
        return std::make_shared<int>();
    };
    engine.post([&] { // within a frame, which would else wait for the answer first
        app.network().HTTPQueryAsync("game:slow", note);
        app.restartGame("updater");
        app.restartGame("main");
    });
    engine.frame(0);
    until([&] { return !heard.empty(); });
    // Nothing of the slow request is heard, and of the two restarts within one frame it is the
    // first whose run gets its answer.
    EXPECT_EQ(heard, std::vector<std::string>{"game:updater"});
}

TEST_F(Network, APulledPlugEndsWhatIsUnderWay) {
    app.network().answerBy("game:", [&](const HttpRequest&) { return HttpAnswer{"done", 200}; });
    std::vector<int> errors;
    app.network().HTTPQueryAsync("game:", [&](const HttpAnswer& answer) { errors.push_back(answer.error); });
    app.network().setOnline(false);
    until([&] { return !errors.empty(); });
    EXPECT_NE(ask("game:").error, 0);
    app.network().setOnline(true);
    EXPECT_EQ(ask("game:").body, "done");
    // Still one: the interrupted query doesn't call back again once the network has returned.
    EXPECT_EQ(errors.size(), 1u);
}
