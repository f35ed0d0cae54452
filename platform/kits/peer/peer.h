// The makers' servers, inside the program itself: without a port or a thread, with the game's clock and chance, and as
// strict as real ones. They answer for each service for which the settings file names no host, and keep what they know in
// `peer` of the player's folder. Two players' folders with one peer are two phones that may share an account.
//
//     "answers": {
//         "peer.Folder": "/tmp/both",
//         "peer.PUT /assets": {"after": 3, "code": 500},       refused, after three seconds
//         "peer.GET /assets/save": {"after": 1000},            done, but nobody waits so long for the answer
//         "peer.POST /user/token": [{"code": 200, "answer": "no JSON"}, null]        wrong once, then as always
//     }
//
// A server is a file of its own with a table of what it answers, and a line in peer.cpp.
#pragma once
#include <filesystem>
#include <map>

#include "platform/http/http.h"
#include "platform/types/json.h"

namespace peer {

// Once, before the settings file is read.
void Open();

struct Call {
    http::Request request;
    std::string path;                                  // without host and version
    std::map<std::string, std::string> values;         // of the address
    Json body;                                         // null when it is no JSON
    std::string Value(const std::string& name) const;  // of the address; empty without one
    std::string Header(std::string_view name) const;   // likewise
    // Behind "/files/".
    std::string Rest(std::string_view beginning) const { return path.substr(std::min(beginning.size(), path.size())); }
};
using Answer = http::Response (*)(const Call&);

struct Server {
    std::string version;                   // how each path begins: "/prod"
    std::map<std::string, Answer> routes;  // "POST /user/token"; one that ends with "/" takes all below it, too
};

// --- What answers are made of
http::Response Reply(const Json& body);
http::Response Refuse(int status, const std::string& message);  // as {"error": ...}

// --- What a server keeps: documents by name. Another phone may have written since, so each request reads them anew.
std::filesystem::path Folder();
Json Read(const std::string& name);  // null when there is none
void Write(const std::string& name, const Json& document);

// What is kept of passwords and tokens: nobody can sign in with it.
std::string Kept(const std::string& secret);

// Who sent it, by the token that the accounts' server gave out: the name of the account, empty when there is none or it
// has expired. All servers ask this.
std::string Sender(const Call& call);

const Server& Accounts();
std::map<std::string, Answer> LeaderboardRoutes();  // a part of it
const Server& Assets();
const Server& Tournaments();
const Server& Places();
const Server& Time();
const Server& Downloads();

}  // namespace peer
