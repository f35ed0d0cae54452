/*
 * Carries out HTTP requests on one background thread with libcurl, or hands those whose URL starts
 * with "peer:" to a function in this process that simulates the servers. Send and SendAndWait go
 * through Start, except that Send passes peer requests on directly. A real request becomes a
 * Transfer, which waits in a list guarded by a mutex until the network thread takes it over, runs
 * it and calls its callback. Send then brings the response to the main thread, while SendAndWait
 * blocks its caller until it comes. Failures arrive as fields of the Response.
 */
#include "platform/http/http.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <chrono>
#include <cmath>
#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <thread>

#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/texts.h"
#include "platform/base/threads.h"
#include "platform/outside/environment.h"

namespace pond::http {
namespace {

using Clock = std::chrono::steady_clock;

Problem ProblemOf(CURLcode code) {
    switch (code) {
        case CURLE_OK: return Problem::None;
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_RESOLVE_PROXY: return Problem::NameResolution;
        case CURLE_COULDNT_CONNECT: return Problem::Connect;
        case CURLE_RECV_ERROR:
        case CURLE_PARTIAL_FILE:
        case CURLE_GOT_NOTHING:
        case CURLE_SEND_ERROR: return Problem::Receive;
        // libcurl reports these two when a callback of Transfer ends the request. If the callback
        // has noted a reason, Transfer::End uses that instead.
        case CURLE_ABORTED_BY_CALLBACK:
        case CURLE_WRITE_ERROR: return Problem::Cancelled;
        case CURLE_SSL_CONNECT_ERROR:
        case CURLE_PEER_FAILED_VERIFICATION:
        case CURLE_SSL_CACERT_BADFILE: return Problem::SecureChannel;
        case CURLE_OPERATION_TIMEDOUT: return Problem::TimeOut;
        default: return Problem::Other;
    }
}

// Redirects count as errors too, if they aren't followed: such a request hasn't been carried out.
void JudgeStatus(Response& response) {
    if (response.status < 300) return;
    response.problem = Problem::Status;
    response.error = fmt::format("status {}", response.status);
}

// Only GET requests follow redirects, and only with headers that any host may receive: libcurl withholds
// "Authorization" from another host, but no other keys.
bool MayBeRedirected(const Request& request) {
    // Compared without regard to case. With a header such as "X-Key", a GET that is answered with
    // 302 isn't followed and ends as Problem::Status.
    constexpr std::string_view harmless[] = {"Accept", "Authorization", "Content-Type", "Range"};
    return request.method == "GET" && std::ranges::all_of(request.headers, [&](const auto& header) {
        return std::ranges::any_of(harmless, [&](auto name) { return EqualIgnoringCase(header.first, name); });
    });
}

// Returns a response with a problem if the request must end, else an empty one. `limits` are those that apply now.
Response ReasonToEnd(const Request& request, double waited, std::initializer_list<double> limits) {
    if (!TheEnvironment().HasNetwork())
        return {.problem = Problem::Receive, .error = "the network connection was lost"};
    if (request.progress && request.progress->abort) return {.problem = Problem::Cancelled, .error = "cancelled"};
    // A limit of 0 means none: after 31 s, {0, 30} has timed out because of the 30 alone.
    const auto isOver = [waited](double limit) { return limit > 0 && waited > limit; };
    if (std::ranges::any_of(limits, isOver)) return {.problem = Problem::TimeOut, .error = "timed out"};
    return {};
}

// One request in progress. Only the network thread accesses it between start and end.
class Transfer {
  public:
    Transfer(Request request, std::function<void(Response)> done)
        : request_(std::move(request)), done_(std::move(done)) {
        if (!request_.progress) request_.progress = std::make_shared<Progress>();
        SetOptions();
    }
    ~Transfer() {
        curl_slist_free_all(headers_);
        curl_easy_cleanup(easy_);
    }
    // libcurl holds pointers to this object, its message buffer and its body, so it mustn't be
    // copied or moved.
    Transfer(const Transfer&) = delete;

    CURL* Handle() const { return easy_; }

    // Called once, since it moves the response away. `done_` runs on the calling thread: the
    // network thread, or the one that starts a request after Stop.
    void End(CURLcode code) {
        long status = 0;
        curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
        response_.status = static_cast<int>(status);
        if (code == CURLE_OK) {
            JudgeStatus(response_);
        } else if (!end_.IsSuccess()) {
            // The reason noted by MustStop or OnBody is more exact than libcurl's code, which only
            // tells that a callback ended the transfer.
            response_.problem = end_.problem;
            response_.error = std::move(end_.error);
        } else {
            response_.problem = ProblemOf(code);
            response_.error = message_[0] ? message_ : curl_easy_strerror(code);
        }
        done_(std::move(response_));
    }

  private:
    void SetOptions() {
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_URL, request_.url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        bool secure = request_.url.starts_with("https:");
        // A request that began with https may not be redirected to plain http.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
        Set(CURLOPT_FOLLOWLOCATION, MayBeRedirected(request_) ? 1L : 0L);
        Set(CURLOPT_MAXREDIRS, 10L);
        // After a change of networks, libcurl would keep reusing a dead HTTP/2 connection, since time-outs don't close it.
        Set(CURLOPT_HTTP_VERSION, long{CURL_HTTP_VERSION_1_1});
        Set(CURLOPT_PROXY, "");
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_ERRORBUFFER, message_);
        // A part of a compressed body couldn't be unpacked.
        const bool isPart = std::ranges::any_of(
            request_.headers, [](const auto& header) { return EqualIgnoringCase(header.first, "Range"); });
        Set(CURLOPT_ACCEPT_ENCODING, isPart ? "identity" : "gzip,deflate");
        Set(CURLOPT_CONNECTTIMEOUT_MS, 30'000L);
        // Otherwise, a request that ends during its name lookup blocks the network thread until the name server answers.
        Set(CURLOPT_QUICK_EXIT, 1L);
        if (request_.limits.stall > 0) {
            Set(CURLOPT_LOW_SPEED_LIMIT, 100L);
            // libcurl gives up after this many seconds below 100 bytes per second. It counts whole
            // seconds, and 0 would switch the check off, so a limit of 0.4 becomes 1.
            Set(CURLOPT_LOW_SPEED_TIME, std::max(1L, std::lround(request_.limits.stall)));
        }
        Set(CURLOPT_TIMEOUT_MS, std::lround(request_.limits.total * 1000));

        if (request_.method == "HEAD") {
            Set(CURLOPT_NOBODY, 1L);
        } else if (request_.method != "GET") {
            Set(CURLOPT_CUSTOMREQUEST, request_.method.c_str());
            // If a reused connection breaks before the response, libcurl silently sends the request again, although the
            // server may have carried it out. The new connection isn't kept: after a change of networks, GET requests
            // would time out on each idle connection in turn.
            Set(CURLOPT_FRESH_CONNECT, 1L);
            Set(CURLOPT_FORBID_REUSE, 1L);
            // A POST or PUT without a body still announces a length of 0, but a DELETE without one
            // sends no body at all.
            if (!request_.body.empty() || request_.method != "DELETE") {
                // libcurl doesn't copy the body but reads it from request_ during the transfer.
                // The size is given because a body may contain null bytes.
                Set(CURLOPT_POSTFIELDS, request_.body.data());
                Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request_.body.size()));
            }
        }
        // libcurl takes "name;" for a header without a value; "name:" would remove the header
        // instead.
        for (auto& [name, value] : request_.headers) Append(value.empty() ? name + ";" : name + ": " + value);
        Append("Expect:");  // sends the body immediately
        Set(CURLOPT_HTTPHEADER, headers_);

        Set(CURLOPT_HEADERDATA, this);
        // The plus sign turns the lambda into a plain function pointer, which the variadic
        // curl_easy_setopt needs. A result other than `size` would end the transfer.
        Set(CURLOPT_HEADERFUNCTION, +[](char* data, size_t, size_t size, void* self) {
            static_cast<Transfer*>(self)->OnHeader({data, size});
            return size;
        });
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_WRITEFUNCTION, +[](char* data, size_t, size_t size, void* self) {
            return static_cast<Transfer*>(self)->OnBody({data, size}) ? size : 0;
        });
        Set(CURLOPT_XFERINFODATA, this);
        // Called during the transfer, even while no data comes; a result other than 0 ends it.
        Set(CURLOPT_XFERINFOFUNCTION, +[](void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
            return static_cast<Transfer*>(self)->MustStop() ? 1 : 0;
        });
        Set(CURLOPT_NOPROGRESS, 0L);
    }

    template <class V>
    void Set(CURLoption option, V value) {
        if (curl_easy_setopt(easy_, option, value) != CURLE_OK)
            LogError("http: option {} is not supported", static_cast<int>(option));
    }
    void Append(const std::string& header) { headers_ = curl_slist_append(headers_, header.c_str()); }

    void OnHeader(std::string_view line) {
        if (line.starts_with("HTTP/")) {  // redirects have several responses; the last one counts
            response_.headers.clear();
            return;
        }
        line = Trimmed(line);
        // The empty line ends the headers. Progress gets its numbers here, before the body, and
        // from now on the limit for headers is off.
        if (line.empty()) {
            headersCame_ = true;
            long status = 0;
            curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
            request_.progress->status = static_cast<int>(status);
            // libcurl unpacks compressed bodies, so `received` counts unpacked bytes and can't be
            // compared with Content-Length, the packed size. -1 stands for unknown.
            const std::string* length =
                response_.Header("Content-Encoding") ? nullptr : response_.Header("Content-Length");
            request_.progress->announced = length ? std::strtoll(length->c_str(), nullptr, 10) : -1;
            return;
        }
        size_t colon = std::min(line.find(':'), line.size());
        response_.headers.emplace_back(line.substr(0, colon), Trimmed(line.substr(std::min(colon + 1, line.size()))));
    }

    // Returning false ends the transfer. With `receive`, the caller gets the pieces, nothing is
    // collected, and the limit in bytes doesn't apply.
    bool OnBody(std::string_view bytes) {
        request_.progress->received += static_cast<int64_t>(bytes.size());
        if (request_.receive) return request_.receive(std::as_bytes(std::span(bytes)));
        const int64_t limit = request_.limits.bytes;
        response_.body += bytes;
        if (limit <= 0 || std::cmp_less_equal(response_.body.size(), limit)) return true;
        response_.body.clear();
        end_ = {.problem = Problem::Other, .error = fmt::format("the response is larger than {} bytes", limit)};
        return false;
    }

    // Keeps the first reason, even one set by OnBody. The limits for stalling and for the total
    // time are left to libcurl.
    bool MustStop() {
        const double waited = std::chrono::duration<double>(Clock::now() - start_).count();
        if (end_.IsSuccess()) end_ = ReasonToEnd(request_, waited, {headersCame_ ? 0 : request_.limits.headers});
        return !end_.IsSuccess();
    }

    CURL* easy_ = curl_easy_init();
    curl_slist* headers_ = nullptr;
    char message_[CURL_ERROR_SIZE] = "";
    Request request_;
    Response response_;
    Response end_;  // why this side has ended the transfer; a success if it hasn't
    std::function<void(Response)> done_;
    Clock::time_point start_ = Clock::now();
    bool headersCame_ = false;
};

class Network {
  public:
    Network() {
        // OpenSSL keeps memory for the thread that initialises it, until that thread ends.
        std::thread(&curl_global_init, CURL_GLOBAL_DEFAULT).join();
        multi_ = curl_multi_init();
        curl_multi_setopt(multi_, CURLMOPT_MAX_HOST_CONNECTIONS, 100L);
        thread_ = std::thread([this] { Run(); });
    }
    void Stop() {
        {
            // Because of the mutex, Start either sees isOver_ or has queued its transfer before
            // the last TakeNew in Run, so no request is left without an answer.
            std::lock_guard lock(mutex_);
            isOver_ = true;
        }
        curl_multi_wakeup(multi_);
        thread_.join();
    }

    void Start(std::unique_ptr<Transfer> transfer) {
        std::unique_lock lock(mutex_);
        if (isOver_) {
            // Unlocked first, since the callback may start another request, which would lock the
            // mutex again.
            lock.unlock();
            return transfer->End(CURLE_ABORTED_BY_CALLBACK);
        }
        new_.push_back(std::move(transfer));
        lock.unlock();
        // Interrupts the poll, which may otherwise sleep for 60 s when no transfer runs.
        curl_multi_wakeup(multi_);
    }

  private:
    void Run() {
        while (!isOver_) {
            TakeNew();
            int left = 0;
            curl_multi_perform(multi_, &left);
            EndFinished();
            // Waits are short while transfers run, so that aborts and limits are noticed soon. A
            // wake-up that comes before the poll isn't lost: the poll then returns at once.
            curl_multi_poll(multi_, nullptr, 0, left ? 100 : 60'000, nullptr);
        }
        // Ends all requests, since other threads may wait for them, and the program for those threads.
        TakeNew();
        // Callbacks that start new requests now get their answer within Start, so running_ doesn't
        // change during the loop.
        for (auto& [easy, transfer] : running_) {
            curl_multi_remove_handle(multi_, easy);
            transfer->End(CURLE_ABORTED_BY_CALLBACK);
        }
        running_.clear();
    }

    void TakeNew() {
        std::lock_guard lock(mutex_);
        for (auto& transfer : new_) {
            curl_multi_add_handle(multi_, transfer->Handle());
            running_[transfer->Handle()] = std::move(transfer);
        }
        new_.clear();
    }

    void EndFinished() {
        int left;
        while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            // Copied now, since the message becomes invalid when the handle is removed.
            CURLcode code = message->data.result;
            auto transfer = running_.extract(message->easy_handle);
            curl_multi_remove_handle(multi_, transfer.key());
            // The callback runs on the network thread, so a slow one holds up the other transfers.
            // The transfer is destroyed at the end of the round, after its handle has left multi_.
            transfer.mapped()->End(code);
        }
    }

    CURLM* multi_;
    std::mutex mutex_;
    std::vector<std::unique_ptr<Transfer>> new_;
    std::map<CURL*, std::unique_ptr<Transfer>> running_;
    std::atomic<bool> isOver_ = false;  // set while the mutex is locked
    std::thread thread_;
};

// --- Simulated servers

Peer thePeer;

// The owner of all requests to a peer. Never destroyed, so that requests continue after the end of a run.
Owner& ThePeerRequests() {
    static Owner& requests = *new Owner;
    return requests;
}

// Treats a simulated answer as Transfer treats a real one: it judges the status, drops the body of
// a HEAD request, fills in the progress, and applies the limit or calls `receive`.
Response Received(const Request& request, Response response) {
    JudgeStatus(response);
    if (request.method == "HEAD") response.body.clear();
    const int64_t size = static_cast<int64_t>(response.body.size());
    if (request.progress) {
        const std::string* length = response.Header("Content-Length");  // differs if the body was truncated
        request.progress->announced = length ? std::strtoll(length->c_str(), nullptr, 10) : size;
        request.progress->status = response.status;
    }
    if (!request.receive) {
        if (request.progress) request.progress->received = size;
        if (request.limits.bytes <= 0 || size <= request.limits.bytes) return response;
        return {.problem = Problem::Other, .status = response.status, .error = "the answer is too large"};
    }
    constexpr size_t piece = 1 << 16;
    // Taken out of the response, since `receive` gets it instead: 150,000 bytes arrive as 65,536,
    // 65,536 and 18,928.
    const std::string body = std::exchange(response.body, {});
    for (std::string_view left = body; !left.empty(); left.remove_prefix(std::min(piece, left.size()))) {
        const std::string_view next = left.substr(0, piece);
        if (request.progress) request.progress->received += static_cast<int64_t>(next.size());
        if (request.receive(std::as_bytes(std::span(next)))) continue;
        response.problem = Problem::Cancelled;
        response.error = "cancelled";
        break;
    }
    return response;
}

bool IsForPeer(const Request& request) { return request.url.starts_with("peer:"); }

Task<Response> SendToPeer(Owner& owner, Request request) {
    // The peer is looked up a frame later, so one that is set in between gets the request.
    co_await NextFrame();
    if (!thePeer || !TheEnvironment().HasNetwork())
        co_return Response{.problem = Problem::Connect,
                           .error = thePeer ? "no network connection" : "the local servers aren't running"};
    const double began = ThisFrame().real;
    Task<Response> answer = thePeer(request);
    while (!answer.IsDone()) {
        co_await NextFrame();
        const Limits limits = request.limits;
        // A peer's answer comes as a whole, so until then the limits for headers and stalling run
        // from the start as well.
        Response end = ReasonToEnd(request, ThisFrame().real - began, {limits.headers, limits.stall, limits.total});
        if (!end.IsSuccess()) co_return end;
    }
    co_return Received(request, std::move(answer).Result());
}

Task<> SendToPeer(Owner& owner, Request request, std::function<void(Response)> done) {
    Response response = co_await SendToPeer(owner, std::move(request));
    done(std::move(response));
}

// `done` may be called on the main thread, on the network thread or, if the request can't begin,
// right here before Start returns.
void Start(Request request, std::function<void(Response)> done) {
    if (IsForPeer(request)) return RunOnMainThread([=] { SendToPeer(ThePeerRequests(), request, done).RunDetached(); });
    if (!TheEnvironment().HasNetwork()) return done({.problem = Problem::Connect, .error = "no network connection"});
    // Never freed, since other threads may still use it; at the end of the program it is only stopped.
    static Network& network = *new Network;
    static const struct Stopping {
        ~Stopping() { network.Stop(); }
    } stopping;
    // The network must exist before the Transfer, since its constructor initialises libcurl.
    network.Start(std::make_unique<Transfer>(std::move(request), std::move(done)));
}

}  // namespace

const std::string* Find(const Headers& headers, std::string_view name) {
    auto found = std::ranges::find_if(headers, [&](auto& header) { return EqualIgnoringCase(header.first, name); });
    return found == headers.end() ? nullptr : &found->second;
}

void SetPeer(Peer peer) { thePeer = std::move(peer); }

// Works byte by byte: "a b&c" becomes "a%20b%26c", and é in UTF-8 becomes "%C3%A9". Slashes,
// colons, question marks and equals signs stay as they are.
std::string Escaped(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        const bool isPlain = c > ' ' && c < 0x7F && !std::string_view("\"#%&+<>\\^`{|}").contains(c);
        if (isPlain)
            escaped += c;
        else
            escaped += fmt::format("%{:02X}", static_cast<uint8_t>(c));
    }
    return escaped;
}

std::string Unescaped(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        const bool mayBeEscaped = text[i] == '%' && i + 2 < text.size();
        const auto byte = mayBeEscaped ? ParseNumber<uint8_t>(text.substr(i + 1, 2), 16) : std::nullopt;
        plain += byte ? static_cast<char>(*byte) : text[i];
        // Skips the two digits, so that nothing is decoded twice: "%2541" becomes "%41". An
        // incomplete "%4" at the end stays as it is.
        if (byte) i += 2;
    }
    return plain;
}

Task<Response> Send(Request request) {
    if (IsForPeer(request)) return SendToPeer(ThePeerRequests(), std::move(request));
    struct Waiting {
        Promise<Response> answer;
        ExternalWork untilDelivered;
    };
    auto waiting = std::make_shared<Waiting>();
    // Taken before Start, since `waiting` is moved into the callback, which may even run before
    // Start returns.
    auto task = waiting->answer.Wait();
    Start(std::move(request), [waiting = std::move(waiting)](Response response) mutable {
        RunOnMainThread([waiting = std::move(waiting), response = std::move(response)]() mutable {
            waiting->answer.Resolve(std::move(response));
        });
    });
    return task;
}

// Blocks the calling thread. On the main thread, a peer request would get no frames and wait until
// the program ends.
Response SendAndWait(Request request) {
    struct Waiting {
        std::mutex mutex;
        std::condition_variable came;
        std::optional<Response> response;
    };
    // Shared with the callback, which may still come after this function has given up.
    auto waiting = std::make_shared<Waiting>();
    Start(std::move(request), [waiting](Response response) {
        std::lock_guard lock(waiting->mutex);
        waiting->response = std::move(response);
        waiting->came.notify_one();
    });
    // Locked only after Start, whose callback may run at once on this thread and lock the mutex
    // itself.
    std::unique_lock lock(waiting->mutex);
    // Simulated servers need frames to answer.
    while (!waiting->came.wait_for(lock, std::chrono::milliseconds(100), [&] { return waiting->response.has_value(); }))
        if (IsProgramEnding()) return {.problem = Problem::Cancelled, .error = "the program ends"};
    return std::move(*waiting->response);
}

}  // namespace pond::http
