#include "platform/kits/peer/peer.h"

#include <ranges>

#include "platform/base/log.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace pond::peer {
namespace {

constexpr Kit kit("peer");

struct Host {
    const char* name;
    // A function rather than a reference, so that a server's table is built when the first request
    // reaches it. This matters for Downloads, whose version is made from the device's package.
    const Server& (*server)();
    bool isAlwaysThere;  // others need a line like "content": "peer://content" in the settings file
};
constexpr Host hosts[] = {
    {"accounts", &Accounts, true}, {"assets", &Assets, true}, {"tournaments", &Tournaments, true},
    {"geo", &Geolocation, true},   {"time", &Time, true},     {"content", &Downloads, false},
};

Owner& TheServers() {
    static Owner& servers = *new Owner;
    return servers;
}

std::map<std::string, std::string> ValuesOf(std::string_view query) {
    std::map<std::string, std::string> values;
    // Splits before unescaping, so that an escaped & or = stays part of its value. "a=1&b" gives a
    // = "1" and b = ""; if a name is repeated, the last value wins.
    while (!query.empty()) {
        const std::string_view pair = query.substr(0, query.find('&'));
        query.remove_prefix(std::min(pair.size() + 1, query.size()));
        const size_t equals = std::min(pair.find('='), pair.size());
        values[http::Unescaped(pair.substr(0, equals))] =
            http::Unescaped(pair.substr(std::min(equals + 1, pair.size())));
    }
    return values;
}

Json BodyOf(const http::Request& request) {
    try {
        return request.body.empty() ? Json() : Json::Parse(request.body);
    } catch (const JsonError&) {
        return {};
    }
}

// Returns a request's route, such as "POST /user/token", which the settings file uses too. Empty if there is none.
std::string RouteOf(const Server& server, const std::string& method, const std::string& path) {
    const std::string whole = method + " " + path;
    if (server.routes.contains(whole)) return whole;
    // Of two routes that begin the same path, the longer one sorts later in the map, hence the
    // reverse order: "GET /res/x" meets "GET /res/" before "GET /".
    for (const auto& [route, answer] : std::views::reverse(server.routes)) {  // finds the longest match
        if (route.ends_with('/') && whole.starts_with(route)) return route;
    }
    return {};
}

// Text is sent as it stands, so the settings can also supply a body that isn't JSON. Without a
// code, the status is 200.
http::Response ResponseFromSettings(const KitReply& reply) {
    http::Response response{.status = reply.code ? reply.code : 200};
    if (const std::string* text = reply.answer.AsText())
        response.body = *text;
    else if (!reply.answer.IsNull())
        response.body = reply.answer.ToText();
    return response;
}

struct Answered {
    http::Response response;
    int frames = 0;  // until the response arrives
    double seconds = 0;
};

Answered AnswerTo(const http::Request& request) {
    const std::string_view address = std::string_view(request.url).substr(std::string_view("peer://").size());
    const std::string_view target = address.substr(std::min(address.find('/'), address.size()));
    const std::string_view name = address.substr(0, address.size() - target.size());
    const auto host = std::ranges::find(hosts, name, &Host::name);
    if (host == std::end(hosts)) return {{.status = 502}};

    const Server& server = host->server();
    const size_t question = std::min(target.find('?'), target.size());
    std::string path(target.substr(0, question));
    if (!path.starts_with(server.version)) return {{.status = 404}};
    path.erase(0, server.version.size());
    const std::string* meant = http::Find(request.headers, "X-HTTP-Method-Override");
    const std::string method = meant ? *meant : request.method;
    const std::string route = RouteOf(server, method, path);
    if (route.empty()) return {Refuse(404, "there is no route " + method + " " + path)};

    kit.LogCall(route);
    const KitReply settings = kit.NextReply(route);
    Answered answered{.frames = settings.frames, .seconds = settings.seconds};
    // A code or an answer in the settings takes the server's place, so its function isn't called
    // and stores nothing. Settings with only a delay leave the response to the server.
    if (settings.code != 0 || !settings.answer.IsNull()) {
        answered.response = ResponseFromSettings(settings);
    } else {
        const std::string_view query = target.substr(std::min(question + 1, target.size()));
        answered.response = server.routes.at(route)({request, path, ValuesOf(query), BodyOf(request)});
    }
    return answered;
}

// The server handles requests immediately; only its response is delayed.
Task<http::Response> Reach(Owner& servers, http::Request request) {
    Answered answered = AnswerTo(request);
    for (int i = 0; i < answered.frames; ++i) co_await NextFrame();
    if (answered.seconds > 0) co_await RealSeconds(answered.seconds);
    co_return std::move(answered.response);
}

}  // namespace

void Open() {
    for (const Host& host : hosts) {
        // AnswerTo finds the other hosts as well; they just aren't registered here.
        if (host.isAlwaysThere) TheEnvironment().hosts.emplace(host.name, std::string("peer://") + host.name);
    }
    http::SetPeer([](http::Request request) { return Reach(TheServers(), std::move(request)); });
}

std::string Call::Value(const std::string& name) const {
    const auto value = values.find(name);
    return value == values.end() ? std::string() : value->second;
}

std::string Call::Header(std::string_view name) const {
    const std::string* value = http::Find(request.headers, name);
    return value ? *value : std::string();
}

http::Response Reply(const Json& body) {
    return {.status = 200, .headers = {{"Content-Type", "application/json"}}, .body = body.ToText()};
}

http::Response Refuse(int status, const std::string& message) {
    http::Response response = Reply(Json::Object{{"error", message}});
    response.status = status;
    return response;
}

// The same secret gives the same hash each time, which lets the tournaments find a player by the
// hash of a token.
std::string HashOf(const std::string& secret) { return digests::Hex(digests::Of(digests::Kind::Sha256, secret)); }

std::filesystem::path Folder() {
    const std::string folder = kit.Get("Folder", std::string());
    return folder.empty() ? KitsPlayersFolder() / "peer" : std::filesystem::path(folder);
}

Json Read(const std::string& name) {
    const auto text = files::Read(Folder() / (name + ".json"));
    if (!text) return {};
    try {
        return Json::Parse(*text);
    } catch (const JsonError& error) {
        // A broken document is logged and then counts as missing, so the next Write replaces it.
        LogException(error, "peer: " + name);
        return {};
    }
}

void Write(const std::string& name, const Json& document) {
    const auto written = files::Write(Folder() / (name + ".json"), document.ToText());
    if (!written) LogError(written.error().text);
}

}  // namespace pond::peer
