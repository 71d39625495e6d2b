/*
 * Runs libcurl's multi interface on one thread of its own. Other threads never touch the multi
 * handle's transfers: start and stop queue an order under the mutex and wake the loop, which
 * carries the orders out, lets libcurl work, reports what has ended and then sleeps until there is
 * more to do. A Transfer owns everything that its easy handle points to, so it has to stay at one
 * address and leave the multi handle before it is destroyed. The listener is called on this
 * thread, without the mutex held.
 */
#include "lanholm/network/CurlThread.h"

#include <curl/curl.h>

#include <chrono>

namespace Lanholm {

namespace {

constexpr long SECONDS_TO_CONNECT = 10;
constexpr std::chrono::milliseconds BETWEEN_REPORTS{30};

// Plain HTTP is allowed only to localhost.
const char* protocolsFor(const std::string& url) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> address(curl_url(), curl_url_cleanup);
    char* host = nullptr;
    // A URL that can't be parsed leaves host null, so the name is empty and only https is allowed.
    curl_url_set(address.get(), CURLUPART_URL, url.c_str(), 0);
    curl_url_get(address.get(), CURLUPART_HOST, &host, 0);
    const std::string name = host ? host : "";
    curl_free(host);
    return name == "127.0.0.1" || name == "localhost" ? "http,https" : "https";
}

}

// One request in flight, and its response so far.
class CurlThread::Transfer {
public:
    // Runs on the thread that calls start; the network thread gets the finished object with the
    // order. The header list must be complete before setBody passes it to libcurl.
    Transfer(int id, HttpRequest request, const TransferLimits& limits, const Listener& listener)
        : id_(id)
        , request_(std::move(request))
        , limits_(limits)
        , listener_(listener) {
        for (const auto& [name, value] : request_.headers)
            headers_ = curl_slist_append(headers_, (name + ": " + value).c_str());
        setAddress();
        setBody();
        setLimits();
    }
    // The easy handle goes first, as it still refers to the header list.
    ~Transfer() {
        curl_easy_cleanup(curl_);
        curl_slist_free_all(headers_);
    }
    Transfer(const Transfer&) = delete;

    CURL* handle() const { return curl_; }

    // Moves the answer out, so it can be called only once. The status stays 0 if no response came.
    // The text in error_ is preferred because it is more specific than the general one for the
    // code.
    HttpAnswer takeAnswer(CURLcode result) {
        long status = 0;
        curl_easy_getinfo(curl_, CURLINFO_RESPONSE_CODE, &status);
        answer_.status = int(status);
        answer_.error = result;
        if (result != CURLE_OK) answer_.message = *error_ ? error_ : curl_easy_strerror(result);
        return std::move(answer_);
    }

private:
    template <class Value> void set(CURLoption option, Value value) {
        curl_easy_setopt(curl_, option, value);
    }

    void setAddress() {
        // The address, the error buffer and this object are passed as pointers. Signals are off
        // because libcurl's timeouts must not use them in a program with several threads. A
        // redirect may lead only to https, even from localhost.
        const char* protocols = protocolsFor(request_.url);
        set(CURLOPT_URL, request_.url.c_str());
        set(CURLOPT_PROTOCOLS_STR, protocols);
        set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_NOPROXY, "localhost,127.0.0.1");
        set(CURLOPT_PRIVATE, reinterpret_cast<char*>(this));
        set(CURLOPT_ERRORBUFFER, error_);
        set(CURLOPT_NOSIGNAL, 1L);
    }
    void setBody() {
        // libcurl doesn't copy POSTFIELDS but reads it from request_ during the transfer. The
        // explicit size lets a body contain zero bytes. Without the header, libcurl would declare
        // the body as a web form.
        if (!request_.body.empty()) {
            headers_ = curl_slist_append(headers_, "Content-Type: application/octet-stream");
            set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request_.body.size()));
            set(CURLOPT_POSTFIELDS, request_.body.c_str());
        }
        set(CURLOPT_HTTPHEADER, headers_);
        set(CURLOPT_WRITEFUNCTION, &Transfer::onBytes);
        set(CURLOPT_WRITEDATA, this);
        set(CURLOPT_ACCEPT_ENCODING, "");
    }
    // Fewer than 1 byte a second for stalledSeconds counts as stalled. MAXFILESIZE works on the
    // announced length, and onBytes counts what really comes. Without NOPROGRESS at 0, onProgress
    // would not be called.
    void setLimits() {
        set(CURLOPT_CONNECTTIMEOUT, SECONDS_TO_CONNECT);
        set(CURLOPT_TIMEOUT, long(limits_.seconds));
        set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        set(CURLOPT_LOW_SPEED_TIME, long(limits_.stalledSeconds));
        set(CURLOPT_MAXFILESIZE_LARGE, curl_off_t(limits_.bytes));
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &Transfer::onProgress);
        set(CURLOPT_XFERINFODATA, this);
    }

    // Enforces the size limit on responses that are compressed or have no Content-Length.
    static std::size_t onBytes(const char* bytes, std::size_t, std::size_t count, void* self) {
        auto* const transfer = static_cast<Transfer*>(self);
        std::string& body = transfer->answer_.body;
        // Returning fewer bytes than were given makes libcurl abort the transfer. With a limit of
        // 100 and 90 bytes stored, a block of 10 still fits and one of 11 fails.
        if (body.size() + count > transfer->limits_.bytes) return 0;
        body.append(bytes, count);
        return count;
    }
    static int onProgress(void* self, curl_off_t total, curl_off_t done, curl_off_t, curl_off_t) {
        static_cast<Transfer*>(self)->report(std::size_t(total), std::size_t(done));
        // Anything but 0 would abort the transfer.
        return 0;
    }
    void report(std::size_t total, std::size_t done) {
        const auto now = std::chrono::steady_clock::now();
        // libcurl calls this far more often than anyone can see. Reports without new bytes, or
        // within 30 ms of the last one, are skipped, so the final size may go unreported: only
        // `ended` tells that a transfer is over.
        if (done == reported_ || now < lastReport_ + BETWEEN_REPORTS) return;
        reported_ = done;
        lastReport_ = now;
        listener_.progress(id_, total, done);
    }

    const int id_;
    const HttpRequest request_;
    const TransferLimits limits_;
    // Refers to CurlThread's own listener_, its first member, which outlives the transfers.
    const Listener& listener_;
    CURL* const curl_ = curl_easy_init();
    curl_slist* headers_ = nullptr;
    char error_[CURL_ERROR_SIZE] = "";
    HttpAnswer answer_;
    std::size_t reported_ = 0;
    std::chrono::steady_clock::time_point lastReport_;
};

CurlThread::CurlThread(Listener listener)
    : listener_(std::move(listener))
    , multi_((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init()))
    , thread_([this] { loop(); }) {}

// Once the thread is joined, transfers_ may be used from here. Handles are removed before their
// transfers are destroyed, and the multi handle goes last. Transfers cut off this way aren't
// reported.
CurlThread::~CurlThread() {
    {
        const std::lock_guard lock(mutex_);
        ended_ = true;
    }
    curl_multi_wakeup(multi_);
    thread_.join();
    for (const auto& [id, transfer] : transfers_) curl_multi_remove_handle(multi_, transfer->handle());
    transfers_.clear();
    curl_multi_cleanup(multi_);
}

void CurlThread::start(int id, HttpRequest request, const TransferLimits& limits) {
    give({id, std::make_unique<Transfer>(id, std::move(request), limits, listener_)});
}

void CurlThread::stop(int id) { give({id, nullptr}); }

void CurlThread::give(Order order) {
    {
        const std::lock_guard lock(mutex_);
        orders_.push_back(std::move(order));
    }
    // Ends the wait in loop. If the loop isn't waiting yet, its next poll returns at once, so the
    // order doesn't have to wait out the second.
    curl_multi_wakeup(multi_);
}

void CurlThread::loop() {
    while (true) {
        std::vector<Order> orders;
        {
            const std::lock_guard lock(mutex_);
            if (ended_) return;
            // Takes all orders at once, so that the mutex is free while libcurl works and
            // callbacks run.
            orders.swap(orders_);
        }
        carryOut(std::move(orders));
        int running = 0;
        curl_multi_perform(multi_, &running);
        reportEnded();
        curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
}

// Orders are carried out as they were given, so a stop after a start finds its transfer. A stop
// for one that has ended, or that never came here, does nothing.
void CurlThread::carryOut(std::vector<Order> orders) {
    for (auto& [id, transfer] : orders) {
        if (transfer) {
            curl_multi_add_handle(multi_, transfer->handle());
            transfers_[id] = std::move(transfer);
        } else if (const auto found = transfers_.find(id); found != transfers_.end()) {
            curl_multi_remove_handle(multi_, found->second->handle());
            transfers_.erase(found);
        }
    }
}

void CurlThread::reportEnded() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        CURL* const handle = message->easy_handle;
        const CURLcode result = message->data.result; // gone once the handle is removed
        curl_multi_remove_handle(multi_, handle);
        // The message names only the easy handle, so the id is looked up by it.
        const auto ended = std::find_if(transfers_.begin(), transfers_.end(),
                                        [&](const auto& t) { return t.second->handle() == handle; });
        listener_.ended(ended->first, ended->second->takeAnswer(result));
        transfers_.erase(ended);
    }
}

}
