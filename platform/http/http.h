// HTTP requests. They all run on one network thread; tasks that await them resume on the main thread.
//     http::Response answer = co_await http::Send({.url = url, .headers = {{"Accept", "application/json"}}});
//     if (!answer.IsSuccess()) log.Error(answer.error);
// Network problems don't throw: `problem` and `status` describe them. Certificates and host names are always verified.
#pragma once
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/task.h"

namespace pond::http {

// Callers store and report these numbers.
enum class Problem {
    None = 0,
    NameResolution = 1,
    Connect = 2,
    Receive = 3,
    Cancelled = 6,
    Status = 7,  // a response with an error status; it has a body and headers
    SecureChannel = 10,
    TimeOut = 14,
    Other = 15,
};

using Headers = std::vector<std::pair<std::string, std::string>>;
const std::string* Find(const Headers& headers, std::string_view name);  // case-insensitive; null if missing

struct Limits {          // in seconds; 0 is unlimited
    double headers = 0;  // until the response's headers have arrived
    double stall = 15;   // with less than 100 bytes per second, which could last forever
    double total = 0;
    int64_t bytes = 64 << 20;  // size of Response::body after unpacking, since a small response may unpack to gigabytes
};

// The state of a running request, and a way to abort it. Thread-safe.
struct Progress {
    std::atomic<int> status = 0;  // of the response; set before the first byte of its body
    std::atomic<int64_t> received = 0;
    std::atomic<int64_t> announced = -1;  // -1 if unknown, also for compressed bodies
    std::atomic<bool> abort = false;
};

struct Request {
    std::string method = "GET";
    std::string url;  // sent unchanged
    Headers headers = {};
    std::string body = {};
    Limits limits = {};
    // Receives the body in pieces, instead of Response::body, on any thread. Returning false ends the request. Also
    // receives the body of an error response: check Progress::status.
    std::function<bool(std::span<const std::byte>)> receive = {};
    std::shared_ptr<Progress> progress = {};
};

struct Response {
    Problem problem = Problem::None;
    int status = 0;  // 0 if there was no response
    Headers headers = {};
    std::string body = {};
    std::string error = {};  // a message for people; empty after a success

    bool IsSuccess() const { return problem == Problem::None; }
    const std::string* Header(std::string_view name) const { return Find(headers, name); }
};

Task<Response> Send(Request request);   // runs to its end even if nobody awaits it; Progress::abort ends it
Response SendAndWait(Request request);  // blocks; only for worker threads

// Simulates the servers for URLs that begin with "peer:", inside the program. Called on the main thread in the next
// frame, unless the device has no network. The returned task is the server: slow while it waits, unresponsive if it
// never ends. It sets status, headers and body; the other members follow from these, as with a real server.
using Peer = std::function<Task<Response>(Request)>;
void SetPeer(Peer peer);

// Replace characters that aren't allowed in a URL, or would end a value in it, by codes such as "%20", and back.
std::string Escaped(std::string_view text);
std::string Unescaped(std::string_view text);

}  // namespace pond::http
