// Simulates the game's backend inside the program: without a port or a thread, with the game's clock and random
// numbers, and as strict as real servers. It handles accounts, gardens, tournaments, countries and the time, unless the
// settings file names other hosts for them, and stores its data in `peer` in the player's folder. Two players' folders
// that share one `peer` act as two devices, which may share an account.
//
//     "answers": {
//         "peer.Folder": "/tmp/both",
//         "peer.PUT /assets": {"after": 3, "code": 500},       refused, after three seconds
//         "peer.GET /assets/save": {"after": 1000},            processed, but the response comes too late
//         "peer.POST /user/token": [{"code": 200, "answer": "no JSON"}, null]        wrong once, then normal
//     }
//
// A new server needs a file with the table of its routes, and a line in peer.cpp.
#pragma once
#include <algorithm>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "platform/http/http.h"
#include "platform/types/json.h"

namespace pond::peer {

// Called once, before the settings file is read.
void Open();

struct Call {
    http::Request request;
    std::string path;                                  // without host and version
    std::map<std::string, std::string> values;         // query parameters
    Json body;                                         // null if it isn't JSON
    std::string Value(const std::string& name) const;  // query parameter; empty if missing
    std::string Header(std::string_view name) const;   // empty if missing
    // Returns the path after a prefix such as "/files/".
    std::string Rest(std::string_view prefix) const { return path.substr(std::min(prefix.size(), path.size())); }
};
using Answer = http::Response (*)(const Call&);

struct Server {
    std::string version;                   // prefix of all paths: "/prod"
    std::map<std::string, Answer> routes;  // "POST /user/token"; with "/" at its end, it matches all longer paths too
};

// --- Responses
http::Response Reply(const Json& body);
http::Response Refuse(int status, const std::string& message);  // with {"error": ...} as body

// --- Stored documents, by name. Other processes may change them, so each request must read them again.
std::filesystem::path Folder();
Json Read(const std::string& name);  // null if there is none
void Write(const std::string& name, const Json& document);

// Returns the hash that is stored instead of a password or token, so that it can't be used to sign in.
std::string HashOf(const std::string& secret);

// Returns the name of the account that sent the request, by the token from the accounts server. Empty if the token is
// missing or has expired.
std::string Sender(const Call& call);

const Server& Accounts();
std::map<std::string, Answer> LeaderboardRoutes();  // part of Accounts()
const Server& Assets();
const Server& Tournaments();
const Server& Geolocation();
const Server& Time();
const Server& Downloads();

}  // namespace pond::peer
