#include "engine/services/requests/service_client.h"

#include <doctest/doctest.h>

#include "engine/extras/network/http_connection.h"
#include "engine/extras/network/server_time_provider.h"
#include "platform/base/frame.h"
#include "platform/outside/environment.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

// A server that answers as each test requires, and records the requests.
struct Servers : Owner {
    std::vector<http::Request> requests;
    // While set, requests are recorded but stay unanswered, which gives a test time to cancel
    // them.
    bool isSilent = false;
    std::function<http::Response(const http::Request&)> answer = [](const http::Request&) {
        return http::Response{.status = 200};
    };

    Servers() {
        TheEnvironment().hosts["games"] = "peer://games";
        http::SetPeer([this](http::Request request) { return Answer(std::move(request)); });
    }
    // The peer refers to this object, so it must be removed before the object is gone.
    ~Servers() override { http::SetPeer({}); }
    // Takes the request by value: the coroutine keeps its own copy while it waits for frames, when
    // a reference could have expired.
    Task<http::Response> Answer(http::Request request) {
        requests.push_back(request);
        while (isSilent) co_await NextFrame();
        co_return answer(request);
    }
};

class Client final : public ServiceClient {
  public:
    Client() : ServiceClient("games", "/v1") {}
    std::string token = "old";
    int sessions = 0;

  private:
    std::string Token() const override { return token; }
    Task<bool> NewSession() override {
        ++sessions;
        // renews is off because this request is itself the renewal: a rejected one must not ask
        // for yet another session.
        const ServiceResponse answer = co_await Send({.method = "POST", .path = "/token", .renews = false});
        if (answer.IsSuccess()) token = "new";
        co_return answer.IsSuccess();
    }
};

ServiceResponse ResultOf(const Task<ServiceResponse>& task) {
    // The limit turns a task that never ends into a failed test instead of a hang.
    for (int i = 0; i < 30 && !task.IsDone(); ++i) RunFrame();
    REQUIRE(task.IsDone());
    return task.Result();
}

// Compares names exactly, including case, and returns "none" for a missing header, so the tables
// can also require that a header is absent.
std::string HeaderOf(const http::Request& request, std::string_view name) {
    for (const auto& [header, value] : request.headers) {
        if (header == name) return value;
    }
    return "none";
}

}  // namespace

TEST_CASE("request members are sent in the URL or in the body, depending on the method") {
    Servers servers;
    Client client;
    const Json::Object members{{"name", "Ann & Bob=é"}, {"zero", 0},
                               {"no", false},           {"nothing", Json()},
                               {"half", 0.5},           {"in", Json::Object{{"list", Json::List{1, "b"}}}}};
    // In the URL a space, "&" and "é" are escaped but "=" isn't, false is written "False", and
    // nested members get paths such as in.list[0]. Null is left out, zero and false are not.
    const std::string values = "?name=Ann%20%26%20Bob=%C3%A9&zero=0&no=False&half=0.5&in.list[0]=1&in.list[1]=b";
    // The body leaves out zero and false as well as null.
    const std::string body = R"({"name":"Ann & Bob=é","half":0.5,"in":{"list":[1,"b"]}})";
    struct Case {
        ServiceRequest request;
        std::string method, target, body, authorization;
    };
    // PATCH travels as POST and names the real method in a header. If no member is left, POST has
    // an empty body but PUT sends "{}". sendsZeros keeps zeros, though not null. Raw bytes take up
    // the body, so the members move to the URL. A token in the address replaces the Authorization
    // header, and follows "?" or "&" depending on whether members come first.
    const Case cases[] = {
        {{"GET", "/a", members}, "GET", "/a" + values, "", "Bearer old"},
        {{"DELETE", "/a", members}, "DELETE", "/a" + values, "", "Bearer old"},
        {{"POST", "/a", members}, "POST", "/a", body, "Bearer old"},
        {{"PATCH", "/a", members}, "POST", "/a", body, "Bearer old"},
        {{"POST", "/a", {{"zero", 0}}}, "POST", "/a", "", "Bearer old"},
        {{"PUT", "/a", {{"zero", 0}}}, "PUT", "/a", "{}", "Bearer old"},
        {{.method = "PUT", .path = "/a", .members = {{"zero", 0}, {"nothing", Json()}}, .sendsZeros = true},
         "PUT",
         "/a",
         R"({"zero":0})",
         "Bearer old"},
        {{.method = "PUT", .path = "/a", .members = members, .bytes = "zip", .tokenInAddress = true},
         "PUT",
         "/a" + values + "&auth=old",
         "zip",
         "none"},
        {{.method = "GET", .path = "/a", .tokenInAddress = true}, "GET", "/a?auth=old", "", "none"},
    };
    for (const Case& each : cases) {
        CHECK(ResultOf(client.Send(each.request)).IsSuccess());
        // Refers into the vector, so it is valid just until the next request is recorded.
        const http::Request& request = servers.requests.back();
        CHECK(request.method == each.method);
        CHECK(request.url == "peer://games/v1" + each.target);
        CHECK(request.body == each.body);
        CHECK(HeaderOf(request, "Authorization") == each.authorization);
        CHECK(HeaderOf(request, "X-HTTP-Method-Override") == (each.request.method == "PATCH" ? "PATCH" : "none"));
        CHECK(HeaderOf(request, "Content-Type") ==
              (each.request.bytes.empty() ? "application/json" : "application/octet-stream"));
    }
}

TEST_CASE("every response becomes one of three results, and an error logs one line without secrets") {
    Servers servers;
    Client client;
    struct Case {
        int status;
        std::string body;
        RequestResult result;
        // The status that the caller gets, which can differ from the one sent: a 200 with the body
        // "null" is reported as 0.
        int seen;
        std::string line;  // expected in the log; empty: nothing is logged
    };
    const std::string said = "Client: [GET] /v1/a - ", address = "] peer://games/v1/a";
    // An empty body or a bare line break counts as success, and with 204 the body isn't parsed. A
    // 400 logs the server's message, or "Unknown Error" if there is none. The RequestTimeout text
    // is silent with 400, but with 500 it is treated as broken JSON.
    const Case cases[] = {
        {200, R"({"n":7})", RequestResult::Success, 200, ""},
        {200, "", RequestResult::Success, 200, ""},
        {200, "\r\n", RequestResult::Success, 200, ""},
        {204, "what?", RequestResult::Success, 204, ""},
        {200, "null", RequestResult::ApiError, 0, ""},
        {200, "<html>", RequestResult::ApiError, 200, "Client: JSON deserialization exception [200" + address},
        {404, "", RequestResult::ApiError, 404, "Client: status 404. Request [404" + address},
        {400, R"({"message":"no such thing"})", RequestResult::ApiError, 400, said + "no such thing"},
        {400, "{}", RequestResult::ApiError, 400, said + "Unknown Error"},
        {400, "<Code>RequestTimeout</Code>", RequestResult::ApiError, 400, ""},
        {500, "<Code>RequestTimeout</Code>", RequestResult::ApiError, 500,
         "Client: JSON deserialization exception [500" + address + " -> <Code>RequestTimeout</Code>"},
    };
    for (const Case& each : cases) {
        CAPTURE(each.body);
        servers.answer = [&](const auto&) { return http::Response{.status = each.status, .body = each.body}; };
        Errors errors;
        // As a GET, this puts the member into the URL. The expected lines end the address before
        // the "?", so the value must not appear in the log.
        const ServiceResponse answer =
            ResultOf(client.Send({.method = "GET", .path = "/a", .members = {{"secret", "s3cret"}}}));
        CHECK(answer.result == each.result);
        CHECK(answer.status == each.seen);
        CHECK(errors.lines == (each.line.empty() ? std::vector<std::string>{} : std::vector{each.line}));
    }

    TheEnvironment().SetNetwork("none");
    CHECK(ResultOf(client.Send({.method = "GET", .path = "/a"})).result == RequestResult::NetworkError);
    TheEnvironment().SetNetwork("local");
    // The host is looked up for each request, so removing it affects a client that already exists.
    // An unknown host counts as a network error, like a missing network.
    TheEnvironment().hosts.erase("games");
    CHECK(ResultOf(client.Send({.method = "GET", .path = "/a"})).result == RequestResult::NetworkError);
}

TEST_CASE("an HTTP connection has its data only during the callback, which each request calls once") {
    Servers servers;
    http::Response response;
    servers.answer = [&](const http::Request& request) {
        CHECK(request.method == "POST");
        CHECK(request.body == "question");
        return response;
    };
    using States = HttpConnection::States;
    std::vector<std::pair<States, std::string>> ends;
    // State and data are copied inside the callback, because the connection drops its data
    // afterwards.
    const auto connection = Make<HttpConnection>(
        Action<HttpConnection&>([&](HttpConnection& ended) { ends.emplace_back(ended.State(), ended.Data()); }), 5);
    const auto send = [&](const Action<>& meanwhile) {
        const Task<> request = connection->Request("peer://games/a", "POST", {}, "question");
        // The request doesn't end within the call, and what the previous one left, such as a
        // progress of 1, is already reset.
        CHECK(connection->State() == States::None);
        CHECK(connection->Progress() == 0);
        meanwhile();
        for (int i = 0; i < 30 && !request.IsDone(); ++i) RunFrame();
        CHECK(request.IsDone());
        CHECK(connection->Progress() == 1);
        CHECK(connection->Data().empty());
    };
    // 200, 400 and 404 lead to three different states, and the callback can read the body in all
    // of them.
    for (const int status : {200, 400, 404}) {
        response = {.status = status, .body = "answer"};
        send({});
    }
    const Errors errors;
    servers.isSilent = true;
    // Disconnecting still calls the callback, with no state and no data.
    send([&] { connection->Disconnect(); });
    const std::vector<std::pair<States, std::string>> expected{{States::DataReceived, "answer"},
                                                               {States::RequestError, "answer"},
                                                               {States::Error, "answer"},
                                                               {States::None, ""}};
    CHECK(ends == expected);
    // Disposing ends the request without the callback, so there are still four entries.
    send([&] { connection->Dispose(); });
    CHECK(ends.size() == 4);
    connection->Dispose();
    const std::string aborted = "##### HttpConnection Error: cancelled";
    // One line for the disconnect, one for the dispose during a request, and one for disposing
    // again.
    CHECK(errors.lines == std::vector<std::string>{aborted, aborted, "HttpConnection already disposed."});
}

TEST_CASE("a rejected client requests one new session for all waiting requests") {
    Servers servers;
    Client client;
    bool givesTokens = true;
    servers.answer = [&](const http::Request& request) {
        if (request.url.ends_with("/token")) return http::Response{.status = givesTokens ? 200 : 401};
        return http::Response{.status = HeaderOf(request, "Authorization") == "Bearer new" ? 200 : 401};
    };
    // All three are sent with the old token before the test runs a frame, so their rejections can
    // share one renewal.
    const Task<ServiceResponse> waiting[] = {client.Send({"GET", "/a"}), client.Send({"GET", "/b"}),
                                             client.Send({"GET", "/c"})};
    for (const Task<ServiceResponse>& one : waiting) CHECK(ResultOf(one).IsSuccess());
    CHECK(client.sessions == 1);
    // Three rejected requests, one for the token and three repeats: 3 + 1 + 3 = 7.
    CHECK(servers.requests.size() == 7);

    client.token = "old";
    givesTokens = false;
    Errors errors;
    CHECK(ResultOf(client.Send({"GET", "/a"})).status == 401);
    // One more attempt and no loop: when the renewal is refused, the caller gets the original 401.
    CHECK(client.sessions == 2);
    CHECK(errors.lines == std::vector<std::string>{"Client: Can't create new session."});
}

TEST_CASE("a server's time is read in milliseconds, and forgotten if the next response has none") {
    Servers servers;
    http::Response response;
    servers.answer = [&](const http::Request&) { return response; };
    // One provider serves all cases, so a failure that follows a success shows that the old time
    // is dropped.
    const auto time = Make<ServerTimeProvider>("peer://time");
    struct Case {
        http::Response response;
        std::string time, error;
    };
    // The text is a count of milliseconds since 1970: 1700000000123 ends in .123, and -1 is the
    // last millisecond of 1969. The largest 64-bit number is too big for a date and fails like
    // "soon". With status 500 the body isn't used, even though "0" alone would be valid.
    const Case cases[] = {
        {{.status = 200, .body = "1700000000123\n"}, "2023-11-14 22:13:20.123", ""},
        {{.status = 200, .body = "soon"}, "", "ServerTimeProvider: Can't get server time."},
        {{.status = 200, .body = "-1"}, "1969-12-31 23:59:59.999", ""},
        {{.status = 200, .body = "9223372036854775807"}, "", "ServerTimeProvider: Can't get server time."},
        {{.status = 200, .body = "0"}, "1970-01-01 00:00:00.000", ""},
        {{.status = 500, .body = "0"}, "", "ServerTimeProvider: Request error. peer://time"},
    };
    for (const Case& each : cases) {
        CAPTURE(each.response.body);
        response = each.response;
        const Errors errors;
        const Task<> reading = time->GetTime();
        for (int i = 0; i < 30 && !reading.IsDone(); ++i) RunFrame();
        CHECK((time->ServerTime() ? time->ServerTime()->ToText("yyyy-MM-dd HH:mm:ss.fff") : "") == each.time);
        CHECK(errors.lines == (each.error.empty() ? std::vector<std::string>() : std::vector{each.error}));
    }
}
