// Requests to other machines. All of them run on one thread of their own; whoever waits goes on on the main thread.
//     http::Response answer = co_await http::Send({.url = url, .headers = {{"Accept", "application/json"}}});
//     if (!answer.IsSuccess()) log.Error(answer.error);
// Nothing throws for what the network does: problem and status tell it. Certificates and host names are always checked.
#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/task.h"

namespace http {

// The numbers are the ones that callers store and report.
enum class Problem {
    None = 0,
    NameResolution = 1,
    Connect = 2,
    Receive = 3,
    Cancelled = 6,
    Status = 7,  // an answer, but with an error status: its body and headers are there
    SecureChannel = 10,
    TimeOut = 14,
    Other = 15,
};

using Headers = std::vector<std::pair<std::string, std::string>>;
const std::string* Find(const Headers& headers, std::string_view name);  // ignoring case; null without one

struct Limits {          // in seconds, 0 for none
    double headers = 0;  // until the answer's headers are there
    double stall = 15;   // with less than 100 bytes a second: a server may go on like that for ever
    double whole = 0;
    int64_t bytes = 64 << 20;  // of the unpacked body in Response::body: a small answer may unpack to gigabytes
};

// While a request runs: how far it is, and a way to end it. Any thread may use it.
struct Progress {
    std::atomic<int> status = 0;  // of the answer, before the first byte of its body
    std::atomic<int64_t> received = 0;
    std::atomic<int64_t> announced = -1;  // -1: unknown, also when the body comes compressed
    std::atomic<bool> abort = false;
};

struct Request {
    std::string method = "GET";
    std::string url;  // sent as it is
    Headers headers = {};
    std::string body = {};
    Limits limits = {};
    // Takes the body in pieces instead of Response::body, on a thread of the network's choice. False ends the request.
    // It also gets the page of an error: Progress::status tells.
    std::function<bool(std::span<const std::byte>)> receive = {};
    std::shared_ptr<Progress> progress = {};
};

struct Response {
    Problem problem = Problem::None;
    int status = 0;  // 0 without an answer
    Headers headers = {};
    std::string body = {};
    std::string error = {};  // for people, empty when all is well

    bool IsSuccess() const { return problem == Problem::None; }
    const std::string* Header(std::string_view name) const { return Find(headers, name); }
};

Task<Response> Send(Request request);   // goes on to its end even if nobody waits; Progress::abort ends it
Response SendAndWait(Request request);  // for worker threads, never for the main one

// What answers requests to addresses that begin with "peer:", inside the program: it is asked on the main thread in the
// next frame, unless the phone has no network. Its task is the server: slow while it waits, silent if it never ends.
// It tells status, headers and body; what they mean for whoever asked follows from that, as with any server.
using Peer = std::function<Task<Response>(Request)>;
void SetPeer(Peer peer);

// What can't stand in an address, or would end a value there, as "%20"; and back.
std::string Escaped(std::string_view text);
std::string Unescaped(std::string_view text);

}  // namespace http
