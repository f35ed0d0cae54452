// Cloud saves: copies of players' gardens. They are found by any account with which the player's devices are signed in,
// the best garden first. Each device has one save per set of accounts, so that an upload after signing out replaces none
// that an account finds. Saves of the kind "sync" are for support: players can't find them; none is replaced.
// A real backend must list the best garden first, too: after a log-in that was cut short, this device's own save would
// otherwise hide the better one. Payments mustn't depend on the order:
//     "answers": { "peer.SavesListed": "newest" }       the newest garden first
#include <fmt/format.h>

#include <algorithm>

#include "platform/digests/digests.h"
#include "platform/digests/scrambled.h"
#include "platform/files/files.h"
#include "platform/kits/peer/peer.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace pond::peer {
namespace {

constexpr Kit kit("peer");

Json Metadata(const Call& call) {
    const auto text = digests::Unscrambled(call.Value("m"));
    try {
        return text ? Json::Parse(*text) : Json();
    } catch (const JsonError&) {
        return {};
    }
}

// Returns the account ids, such as "facebook_id": everything that isn't about the garden.
Json::Object AccountsIn(const Json& metadata) {
    Json::Object accounts = metadata.AsObject() ? *metadata.AsObject() : Json::Object();
    std::erase_if(accounts, [](const Json::Entry& entry) { return entry.name == "asset"; });
    return accounts;
}

bool SharesAccount(const Json::Object& accounts, const Json& save) {
    return std::ranges::any_of(accounts,
                               [&](const Json::Entry& one) { return save["accounts"][one.name] == one.value; });
}

Json::List Saves() {
    const Json saves = Read("saves");
    return saves.AsList() ? *saves.AsList() : Json::List();
}

std::filesystem::path FileOf(const Json& save) { return Folder() / "saves" / (*save["hash"].AsText() + ".zip"); }

// Deletes the archives of all other saves.
void Keep(const Json::List& saves) {
    Write("saves", saves);
    std::error_code ignored;
    for (const auto& file : files::List(Folder() / "saves")) {
        if (std::ranges::find(saves, file, FileOf) == saves.end()) std::filesystem::remove(file, ignored);
    }
}

http::Response Upload(const Call& call) {
    const std::string player = Sender(call);
    if (player.empty()) return Refuse(401, "the token has expired");
    const Json metadata = Metadata(call);
    if (player != call.Value("uid") || metadata["asset"].IsNull() || call.request.body.empty())
        return Refuse(400, "the asset is missing, or it belongs to another player");

    const Json save = Json::Object{{"player", player},
                                   {"kind", call.Value("ct")},
                                   {"accounts", AccountsIn(metadata)},
                                   {"hash", digests::Hex(digests::Of(digests::Kind::Md5, call.request.body))},
                                   {"key", digests::Hex(digests::RandomBytes(16))},
                                   {"ver", call.Value("v")},
                                   {"time", UnixNow()},
                                   {"meta", metadata["asset"]}};
    if (const auto written = files::Write(FileOf(save), call.request.body); !written)
        return Refuse(500, written.error().text);
    Json::List saves = Saves();
    std::erase_if(saves, [&](const Json& old) {
        const bool isKept = *old["kind"].AsText() == "sync" && old["hash"] != save["hash"];
        return !isKept && std::ranges::all_of(std::array{"player", "kind", "accounts"},
                                              [&](const char* name) { return old[name] == save[name]; });
    });
    saves.push_back(save);
    Keep(saves);
    return {.status = 204};
}

auto Worth(const Json& save) {
    return std::pair(save["meta"]["ltv"].To<int64_t>(0), save["meta"]["level"].To<int64_t>(0));
}

http::Response Find(const Call& call) {
    if (Sender(call).empty()) return Refuse(401, "the token has expired");
    Json::List saves = Saves();
    const Json::Object accounts = AccountsIn(Metadata(call));
    std::erase_if(
        saves, [&](const Json& save) { return *save["kind"].AsText() != "saves" || !SharesAccount(accounts, save); });
    std::ranges::reverse(saves);
    if (kit.Get("SavesListed", std::string()) != "newest") std::ranges::stable_sort(saves, std::greater(), Worth);
    Json::List items;
    for (const Json& save : saves) {
        const std::string url =
            fmt::format("peer://assets/prod/files/{}?key={}", *save["hash"].AsText(), *save["key"].AsText());
        items.push_back(Json::Object{{"ver", save["ver"]},
                                     {"time", save["time"]},
                                     {"hash", save["hash"]},
                                     {"getUrl", url},
                                     {"meta", save["meta"]}});
    }
    return Reply(Json::Object{{"items", items}});
}

http::Response Download(const Call& call) {
    for (const Json& save : Saves()) {
        if (*save["hash"].AsText() != call.Rest("/files/") || *save["key"].AsText() != call.Value("key")) continue;
        const auto archive = files::Read(FileOf(save));
        if (archive) return {.status = 200, .body = *archive};
    }
    return {.status = 404};
}

// Includes saves of the player's other devices; otherwise the old garden would come back with the next sign-in.
http::Response Remove(const Call& call) {
    const std::string player = Sender(call);
    if (player.empty() || player != call.Rest("/assets/")) return Refuse(401, "the token has expired");
    Json::List saves = Saves();
    Json::Object accounts;
    for (const Json& save : saves) {
        if (*save["player"].AsText() == player)
            std::ranges::copy(*save["accounts"].AsObject(), std::back_inserter(accounts));
    }
    std::erase_if(
        saves, [&](const Json& save) { return *save["player"].AsText() == player || SharesAccount(accounts, save); });
    Keep(saves);
    return {.status = 204};
}

}  // namespace

const Server& Assets() {
    static const Server server{.version = "/prod",
                               .routes = {{"PUT /assets", &Upload},
                                          {"GET /assets/save", &Find},
                                          {"GET /files/", &Download},
                                          {"DELETE /assets/", &Remove}}};
    return server;
}

}  // namespace pond::peer
