// Replaces the tournament service. Tests set its responses by method and path, without the version.
#pragma once
#include <fmt/format.h>

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/services/tournaments/tournament.h"
#include "platform/http/http.h"
#include "platform/outside/environment.h"

// Answers the HTTP requests of the code under test without a network. The constructor registers a
// host, a key and a peer that hands each request to Answer, which records it and runs the function
// stored for its method and path. Paths then tells a test what was sent. The peer holds a pointer
// to this object, so the destructor has to remove it.
struct TournamentAnswers : pond::Owner {
    std::vector<pond::http::Request> requests;
    std::map<std::string, std::function<pond::http::Response()>> answers;
    int sessions = 0;

    TournamentAnswers() {
        pond::TheEnvironment().hosts["tournaments"] = "peer://tournaments";
        pond::TheEnvironment().keys["tournaments"] = "game";
        pond::http::SetPeer([this](pond::http::Request request) { return Answer(std::move(request)); });
        answers["POST /players/register"] = [] { return Reply(R"({"playerToken":"token","externalPlayerId":"me"})"); };
        // Each call takes the next number, s1 and then s2, so a renewed session differs from the
        // first.
        answers["POST /players/auth"] = [this] {
            const auto until =
                DeduzUrazod::ToUnixMilliseconds(pond::TheEnvironment().UtcNow() + pond::TimeSpan::Hours(24));
            return Reply(fmt::format(R"({{"sessionId":"s{}","sessionApiKey":"game","sessionExpirationDate":{}}})",
                                     ++sessions, until));
        };
    }
    ~TournamentAnswers() override { pond::http::SetPeer({}); }
    static pond::http::Response Reply(std::string body, int status = 200) {
        return {.status = status, .body = std::move(body)};
    }
    // Returns the requests since the last call.
    std::vector<std::string> Paths() {
        std::vector<std::string> paths;
        // The exchange empties the list for the next call. Queries stay in these paths.
        for (const auto& request : std::exchange(requests, {})) paths.push_back(request.method + " " + PathOf(request));
        return paths;
    }

  private:
    static std::string PathOf(const pond::http::Request& request) {
        // Cuts by length without comparing, so every URL must begin with this host and version.
        return request.url.substr(std::string_view("peer://tournaments/v1").size());
    }
    pond::Task<pond::http::Response> Answer(pond::http::Request request) {
        requests.push_back(request);
        const std::string path = PathOf(request);
        // The query doesn't count: "GET /cups?page=2" finds the answer "GET /cups".
        const auto answer = answers.find(request.method + " " + path.substr(0, path.find('?')));
        co_return answer != answers.end() ? answer->second() : Reply("", 404);
    }
};
