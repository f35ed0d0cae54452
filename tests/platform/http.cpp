/*
 * Sends requests to a local server with canned answers, or to a coroutine in this process, and
 * checks how results, limits and failures reach the caller. The number at the end of the URL's
 * path selects the canned answer. Send returns a task that advances with the frames, which WaitFor
 * runs; SendAndWait blocks its thread instead. The network setting and the peer belong to the
 * whole process, so cases that change them restore them before they end.
 */
#include "platform/http/http.h"

#include <doctest/doctest.h>

#include "platform/base/frame.h"
#include "platform/outside/environment.h"
#include "tests/local_server.h"

using namespace pond;

namespace {

// Runs frames until the task is done. The pause gives real time to the sockets and to limits that
// are measured in it; without it the loop would only spin. There is no limit here, so a request
// that never ends would hang the test.
http::Response WaitFor(Task<http::Response> task) {
    while (!task.IsDone()) {
        RunFrame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return task.Result();
}

}  // namespace

TEST_CASE("responses contain status, headers and body, also for HTTP errors") {
    LocalServer server({"HTTP/1.1 200 OK\r\nContent-Length: 5\r\nX-Name: a b\r\n\r\nhello",
                        "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nnone",
                        "HTTP/1.1 307 Temporary Redirect\r\nLocation: /0\r\nContent-Length: 0\r\n\r\n"});
    auto progress = std::make_shared<http::Progress>();
    // Answer 0 comes with a query, which must reach the server as written: the %20 is neither
    // decoded nor escaped again.
    auto good = WaitFor(http::Send({.method = "PUT",
                                    .url = server.url + "0?y=%20",
                                    .headers = {{"Content-Type", "text/plain"}},
                                    .body = "body",
                                    .progress = progress}));
    CHECK(good.IsSuccess());
    CHECK(good.body == "hello");
    // Header names are compared without regard to case: the server wrote X-Name.
    REQUIRE(good.Header("x-name"));
    CHECK(*good.Header("x-name") == "a b");
    CHECK(progress->announced == 5);
    CHECK(progress->received == 5);
    CHECK(server.request.starts_with("PUT /0?y=%20 HTTP/1.1\r\n"));
    CHECK(server.request.ends_with("\r\n\r\nbody"));

    const auto second = std::make_shared<http::Progress>();
    int status = 0;
    // Returning false ends the transfer at the first piece; by then the progress must already hold
    // the status.
    const auto receive = [&](auto) {
        status = second->status;
        return false;
    };
    WaitFor(http::Send({.url = server.url + "1", .receive = receive, .progress = second}));
    CHECK(status == 404);  // known before the first byte of the body

    // An HTTP error is a problem for the caller, but its status and body are still delivered.
    auto missing = http::SendAndWait({.url = server.url + "1"});
    CHECK(missing.problem == http::Problem::Status);
    CHECK(missing.status == 404);
    CHECK(missing.body == "none");

    // Answer 2 redirects to answer 0. A plain GET follows it and gets "hello"; a PUT isn't sent a
    // second time and reports the 307 as a problem.
    CHECK(http::SendAndWait({.url = server.url + "2"}).body == "hello");
    CHECK(http::SendAndWait({.method = "PUT", .url = server.url + "2", .body = "a"}).problem == http::Problem::Status);
    // Another host must not receive the key.
    CHECK(http::SendAndWait({.url = server.url + "2", .headers = {{"X-Api-Key", "k"}}}).status == 307);
}

TEST_CASE("a request that changes something has a connection of its own, so that it can't arrive twice") {
    LocalServer server({"HTTP/1.1 200 OK\r\nConnection: keep-alive\r\nContent-Length: 2\r\n\r\nok"});
    // The answer offers keep-alive, which invites a client to use the connection again. The limit
    // turns a request that gets no answer into a failed check instead of a long wait.
    for (const char* method : {"PUT", "GET", "PUT"})
        CHECK(http::SendAndWait({.method = method, .url = server.url, .limits = {.headers = 5}}).IsSuccess());
}

TEST_CASE("each kind of transport error has its own code") {
    // Answer 0 is empty, so the client waits for headers in vain. Answer 1 announces 50 bytes but
    // has 4, and answer 2 is complete.
    LocalServer server(
        {"", "HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\nhalf", "HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nbody"});
    const http::Response silence = WaitFor(http::Send({.url = server.url + "0", .limits = {.headers = 0.2}}));
    CHECK(silence.problem == http::Problem::TimeOut);
    CHECK(silence.error == "timed out");

    auto progress = std::make_shared<http::Progress>();
    auto aborted = http::Send({.url = server.url + "0", .progress = progress});
    // Set before a single frame has run, so the flag has to work for a request that has barely
    // begun.
    progress->abort = true;
    CHECK(WaitFor(aborted).problem == http::Problem::Cancelled);

    CHECK(WaitFor(http::Send({.url = server.url + "1"})).problem == http::Problem::Receive);
    // Refusing a piece counts as cancelling, just like the abort flag, even though the server did
    // nothing wrong.
    CHECK(WaitFor(http::Send({.url = server.url + "2", .receive = [](auto) { return false; }})).problem ==
          http::Problem::Cancelled);
    CHECK(WaitFor(http::Send({.url = "http://127.0.0.1:1/"})).problem == http::Problem::Connect);
    CHECK(WaitFor(http::Send({.url = "file:///etc/hostname"})).problem == http::Problem::Other);
}

TEST_CASE("a stalled response times out") {
    LocalServer server({"HTTP/1.1 200 OK\r\n\r\n..."});
    const auto progress = std::make_shared<http::Progress>();
    // Without a Content-Length the body lasts until the connection closes, so a limit has to end
    // the wait. The stall limit is far below the total one.
    const auto answer = http::Send({.url = server.url, .limits = {.stall = 1, .total = 10}, .progress = progress});
    CHECK(WaitFor(answer).problem == http::Problem::TimeOut);
    CHECK(progress->received < 60);
}

TEST_CASE("a response that exceeds its limit is aborted and discarded") {
    LocalServer server({"HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n0123456789"});
    // The limit is inclusive: 10 bytes fail with a limit of 9 and pass with 10. After a failure no
    // partial body is left.
    const auto answer = WaitFor(http::Send({.url = server.url, .limits = {.bytes = 9}}));
    CHECK(answer.problem == http::Problem::Other);
    CHECK(answer.error == "the response is larger than 9 bytes");
    CHECK(answer.body.empty());
    CHECK(WaitFor(http::Send({.url = server.url, .limits = {.bytes = 10}})).IsSuccess());
}

TEST_CASE("without a network all requests fail, including running ones") {
    LocalServer server({"", "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok"});
    // Answer 0 is silent, so this request is still running when the network goes away.
    const auto waiting = http::Send({.url = server.url + "0"});
    TheEnvironment().SetNetwork("none");
    CHECK(WaitFor(waiting).problem == http::Problem::Receive);
    CHECK(WaitFor(http::Send({.url = server.url + "1"})).error == "no network connection");
    TheEnvironment().SetNetwork("carrier");
    CHECK(WaitFor(http::Send({.url = server.url + "1"})).body == "ok");
    TheEnvironment().SetNetwork("local");
    CHECK_THROWS_AS(TheEnvironment().SetNetwork("smoke"), std::invalid_argument);
}

TEST_CASE("a server in the process responds like an external one, also to threads and in pieces") {
    struct Server : Owner {
        // The request is taken by value because the coroutine can outlive the call; a reference
        // could dangle after the co_await.
        Task<http::Response> Answer(http::Request request) {
            ++requests;
            if (request.url == "peer:slow") co_await RealSeconds(5);
            const bool isKnown = request.url != "peer:nothing";
            co_return http::Response{.status = isKnown ? 200 : 404, .body = std::string(100'000, 'a')};
        }
        int requests = 0;
    } server;
    http::SetPeer([&](http::Request request) { return server.Answer(std::move(request)); });

    const auto first = http::Send({.url = "peer:all"});
    // Send alone doesn't reach the peer; the next frame calls it and delivers the answer.
    CHECK(server.requests == 0);
    RunFrame();
    CHECK(first.IsDone());
    CHECK(first.Result().body.size() == 100'000);
    CHECK(WaitFor(http::Send({.url = "peer:nothing"})).problem == http::Problem::Status);
    CHECK(WaitFor(http::Send({.url = "peer:all", .limits = {.bytes = 99}})).problem == http::Problem::Other);

    const auto late = http::Send({.url = "peer:slow", .limits = {.stall = 2}});
    // The answer needs 5 seconds but the limit is 2. The loop allows 180 frames, three seconds at
    // 60 frames a second, which is enough for the limit and too short for the answer.
    for (int i = 0; i < 3 * 60 && !late.IsDone(); ++i) RunFrame();
    CHECK(late.Result().problem == http::Problem::TimeOut);
    const auto cutOff = http::Send({.url = "peer:slow"});
    // This frame starts the request. Cut off after that, it fails with Receive, whereas one sent
    // without a network fails with Connect and never reaches the peer.
    RunFrame();
    TheEnvironment().SetNetwork("none");
    CHECK(WaitFor(cutOff).problem == http::Problem::Receive);
    const int before = server.requests;
    CHECK(WaitFor(http::Send({.url = "peer:all"})).problem == http::Problem::Connect);
    CHECK(server.requests == before);
    TheEnvironment().SetNetwork("local");

    size_t pieces = 0, bytes = 0;
    std::atomic<bool> isOver = false;
    // SendAndWait blocks the worker, but the peer answers in frames, so this thread has to run
    // them until the worker is finished. The two counters aren't atomic; they are read after the
    // join.
    std::thread worker([&] {
        const auto receive = [&](std::span<const std::byte> piece) {
            ++pieces;
            bytes += piece.size();
            return true;
        };
        // The pieces go to the callback, so the response itself has no body.
        CHECK(http::SendAndWait({.url = "peer:all", .receive = receive}).body.empty());
        isOver = true;
    });
    while (!isOver) RunFrame();
    worker.join();
    CHECK(pieces == 2);
    CHECK(bytes == 100'000);
    // The peer refers to the local server object and must be removed before that goes out of
    // scope.
    http::SetPeer({});
    CHECK(WaitFor(http::Send({.url = "peer:all"})).problem == http::Problem::Connect);
}

TEST_CASE("special characters in URLs are escaped, and can be restored") {
    // The é becomes its two UTF-8 bytes, C3 and A9. Square brackets stay as they are.
    CHECK(http::Escaped("a b&c=\"d\"#{é}%+[0]") == "a%20b%26c=%22d%22%23%7B%C3%A9%7D%25%2B[0]");
    for (const char* text : {"a b&c=\"d\"#{é}%+[0]", "", "%", "%zz"})
        CHECK(http::Unescaped(http::Escaped(text)) == text);
    // An incomplete escape is kept as text instead of being an error.
    CHECK(http::Unescaped("%4") == "%4");
}
