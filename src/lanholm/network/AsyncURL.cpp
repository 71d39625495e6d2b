/*
 * Sends HTTP requests and passes each answer back under the id that send gave out. A request goes
 * to the curl thread or, if its URL matches an answerBy prefix, to an in-process server run by the
 * worker. Either way the answer ends in finish and handOver, where the entry in waiting_ decides:
 * without one the answer is dropped, so erasing the entry is what cancels a request. Callbacks
 * from the curl thread only post to the engine and leave waiting_ alone until the posted function
 * runs.
 */
#include "lanholm/network/AsyncURL.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "lanholm/Worker.h"

namespace Lanholm {

namespace {

constexpr std::size_t LONGEST_QUERY = 4096; // servers refuse request lines over 8 KB
constexpr int NO_CONNECTION = 7;            // libcurl's error code

// A server's std::exception becomes a status 500 answer, so the request still ends through its
// handler.
HttpAnswer answerOf(const AsyncURL::Server& server, const HttpRequest& request) {
    try {
        return server(request);
    } catch (const std::exception& e) {
        return {.status = 500, .message = e.what()};
    }
}

HttpAnswer offline() { return {.error = NO_CONNECTION, .message = "the network is off"}; }

}

AsyncURL::AsyncURL(Worker& worker)
    : worker_(worker)
    , curl_({.ended = [this](int id, HttpAnswer answer) { postAnswer(id, std::move(answer)); },
             .progress =
                 [this](int id, std::size_t total, std::size_t done) {
                     engine::Engine::get().post([this, id, total, done, alive = std::weak_ptr(alive_)] {
                         if (alive.expired()) return;
                         const auto found = waiting_.find(id);
                         if (found == waiting_.end() || !found->second.progress) return;
                         const Progress progress = found->second.progress; // a copy: it may stop the transfer
                         progress(total, done);
                     });
                 }}) {}

// curl_ is the last member and so is destroyed first: its thread is joined while alive_ still
// exists. Functions posted before that find alive_ expired and do nothing.
AsyncURL::~AsyncURL() = default;

void AsyncURL::HTTPQueryAsync(std::string url, Handler handler, const std::string& parameters,
                              Headers headers) {
    HttpRequest request{std::move(url), std::move(headers), {}};
    // 4096 bytes still go into the URL, 4097 become the body, which turns the request into a POST.
    if (parameters.size() > LONGEST_QUERY)
        request.body = parameters;
    else if (!parameters.empty())
        request.url += '?' + parameters;
    send(std::move(request), {}, nullptr, std::move(handler));
}

int AsyncURL::download(std::string url, std::size_t sizeLimit, Progress progress, Handler handler) {
    const TransferLimits limits{.bytes = sizeLimit, .seconds = 0};
    return send({std::move(url), {}, {}}, limits, std::move(progress), std::move(handler));
}

int AsyncURL::send(HttpRequest request, const TransferLimits& limits, Progress progress, Handler handler) {
    const int id = ++lastId_;
    // Must come before the request starts, as an answer without an entry is dropped.
    waiting_[id] = {std::move(handler), std::move(progress), engine::Engine::get().busy()};
    if (!online_) {
        postAnswer(id, offline());
        return id;
    }
    if (const Server* server = serverFor(request.url))
        worker_.run([server = *server, request = std::move(request)] { return answerOf(server, request); },
                    [this, id](const HttpAnswer& answer) { finish(id, answer); });
    else
        curl_.start(id, std::move(request), limits);
    return id;
}

void AsyncURL::stop(int id) {
    // An answer already posted finds no entry later. For a request to an in-process server, the
    // curl thread ignores the unknown id.
    if (waiting_.erase(id)) curl_.stop(id);
}

void AsyncURL::stopAll() {
    for (const auto& [id, waiting] : waiting_) curl_.stop(id);
    waiting_.clear();
}

void AsyncURL::answerBy(std::string prefix, Server server) {
    servers_.emplace_back(std::move(prefix), std::move(server));
}

void AsyncURL::setOnline(bool on) {
    online_ = on;
    if (on) return;
    // The failures are posted, not handed over here, because a handler may start or stop requests
    // and so change the map during the loop.
    for (const auto& [id, waiting] : waiting_) {
        curl_.stop(id);
        postAnswer(id, offline());
    }
}

const AsyncURL::Server* AsyncURL::serverFor(const std::string& url) const {
    const auto found = std::find_if(servers_.rbegin(), servers_.rend(),
                                    [&](const auto& entry) { return url.starts_with(entry.first); });
    return found == servers_.rend() ? nullptr : &found->second;
}

void AsyncURL::postAnswer(int id, HttpAnswer answer) {
    engine::Engine::get().post([this, id, answer = std::move(answer), alive = std::weak_ptr(alive_)] {
        if (!alive.expired()) finish(id, answer);
    });
}

void AsyncURL::finish(int id, const HttpAnswer& answer) {
    const auto found = waiting_.find(id);
    // With a latency the entry stays in waiting_ until handOver, so stop still works during the
    // delay. Only the busy token is given up early.
    if (latency_ <= 0 || found == waiting_.end()) return handOver(id, answer);
    found->second.busy.reset();
    engine::Engine::get().root().run(action::sequence(
        {action::delay(latency_), action::callback([this, id, answer, alive = std::weak_ptr(alive_)] {
             if (!alive.expired()) handOver(id, answer);
         })}));
}

void AsyncURL::handOver(int id, const HttpAnswer& answer) {
    const auto found = waiting_.find(id);
    if (found == waiting_.end()) return;
    // Taken out before the call, since the handler may change waiting_ itself.
    const Waiting ended = std::move(found->second);
    waiting_.erase(found);
    if (ended.handler) ended.handler(answer);
}

}
