#include "lanholm/network/AsyncURL.h"

#include "NativeTest.h"
#include "lanholm/App.h"

#include <httplib.h>

using namespace Lanholm;

namespace {

// A real server that misbehaves in every way that matters.
class BadServer {
public:
    BadServer() {
        server_.Get("/good", [](const auto& request, auto& answer) {
            answer.set_content("hello " + request.get_param_value("p") + request.get_header_value("LANG"),
                               "");
        });
        server_.Post("/good", [](const auto& request, auto& answer) {
            answer.set_content(std::to_string(request.body.size()), "");
        });
        server_.Get("/closed", [](const auto&, auto& answer) {
            answer.status = 503;
            answer.set_content("back soon", "");
        });
        server_.Get("/cut", [](const auto&, auto& answer) {
            answer.set_content_provider(1000, "", [](std::size_t, std::size_t, httplib::DataSink& sink) {
                return sink.write("only this", 9) && false;
            });
        });
        server_.Get("/damaged", [](const auto&, auto& answer) {
            answer.set_header("Content-Encoding", "gzip");
            answer.set_content("this was never packed", "");
        });
        server_.Get("/endless", [](const auto&, auto& answer) {
            answer.set_chunked_content_provider("", [](std::size_t, httplib::DataSink& sink) {
                static const std::string MUCH(1 << 20, '.');
                return sink.write(MUCH.data(), MUCH.size());
            });
        });
        server_.Get("/elsewhere",
                    [](const auto&, auto& answer) { answer.set_redirect("file:///etc/passwd"); });
        server_.set_keep_alive_max_count(1); // else its end takes seconds
        port_ = server_.bind_to_any_port("127.0.0.1");
        thread_ = std::thread([this] { server_.listen_after_bind(); });
    }
    ~BadServer() {
        server_.stop();
        thread_.join();
    }
    std::string address() const { return "http://127.0.0.1:" + std::to_string(port_); }

private:
    httplib::Server server_;
    int port_ = 0;
    std::thread thread_;
};

class Network : public NativeTest {
protected:
    HttpAnswer ask(const std::string& url, const std::string& parameters = {}) {
        std::optional<HttpAnswer> answer;
        app.network().HTTPQueryAsync(url, [&](const HttpAnswer& a) { answer = a; }, parameters,
                                     {{"LANG", "ja"}});
        EXPECT_FALSE(answer) << "called back inside the call";
        EXPECT_TRUE(until([&] { return answer.has_value(); })) << url;
        return answer.value_or(HttpAnswer{});
    }

    App app;
};

}

TEST_F(Network, TellsGoodAnswersFromBadOnes) {
    const BadServer server;
    struct Case {
        const char* path;
        int status;
        bool good;
        const char* body;
    };
    for (const auto& [path, status, good, body] : {
             Case{"/good", 200, true, "hello a b,ja"},
             Case{"/closed", 503, true, "back soon"},
             Case{"/cut", 200, false, nullptr},
             Case{"/damaged", 200, false, nullptr},
             Case{"/endless", 200, false, nullptr},
             Case{"/elsewhere", 302, false, nullptr},
         }) {
        const HttpAnswer answer = ask(server.address() + path, "p=a+b%2c");
        EXPECT_EQ(answer.status, status) << path;
        EXPECT_EQ(answer.error == 0, good) << path << ": " << answer.message;
        if (body) {
            EXPECT_EQ(answer.body, body) << path;
        }
    }
    EXPECT_EQ(ask(server.address() + "/good", std::string(5000, 'p')).body, "5000") << "long ones are a body";
}

TEST_F(Network, SpeaksInTheClearToThisMachineOnly) {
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
    EXPECT_EQ(errors.size(), 1u);
}
