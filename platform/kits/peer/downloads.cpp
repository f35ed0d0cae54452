// Downloads: new content as written by `content_builder --publish`. It is expected in the folder `content` beside the
// servers' data, or in a folder that the settings name. Serves only this game.
//     "hosts": { "content": "peer://content" },
//     "answers": { "peer.Content": "/tmp/published",
//                  "peer.CutAfter": [5000, 0, null] }    bytes after which the connection breaks, for each pack sent
#include "platform/base/numbers.h"
#include "platform/files/files.h"
#include "platform/kits/peer/peer.h"
#include "platform/kits/store.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace pond::peer {
namespace {

constexpr Kit kit("peer");

std::optional<std::string> Published(const std::string& name) {
    const std::string folder = kit.Get("Content", std::string());
    const auto file = files::StaysInside(name)
                          ? files::Read((folder.empty() ? Folder() / "content" : std::filesystem::path(folder)) / name)
                          : std::unexpected(files::Error{});
    return file ? std::optional(*file) : std::nullopt;
}

// Returns 500 for a request with the range "bytes=500-".
std::optional<size_t> RangeStart(const Call& call) {
    constexpr std::string_view prefix = "bytes=";
    const std::string header = call.Header("Range");
    std::string_view range = header;
    if (!range.starts_with(prefix)) return {};
    range.remove_prefix(prefix.size());
    return TakeNumber<size_t>(range);
}

http::Response Send(const Call& call) {
    auto file = Published(call.Rest("/"));
    if (!file) return {.status = 404};
    const auto from = RangeStart(call);
    if (!from) return {.status = 200, .body = *std::move(file)};
    if (*from >= file->size())
        return {.status = 416, .headers = {{"Content-Range", fmt::format("bytes */{}", file->size())}}};
    const std::string range = fmt::format("bytes {}-{}/{}", *from, file->size() - 1, file->size());
    return {.status = 206, .headers = {{"Content-Range", range}}, .body = file->substr(*from)};
}

http::Response SendPack(const Call& call) {
    http::Response response = Send(call);
    const int64_t limit = kit.Get("CutAfter", int64_t{-1});
    if (limit < 0 || response.body.size() <= static_cast<size_t>(limit)) return response;
    response.headers.emplace_back("Content-Length", fmt::to_string(response.body.size()));
    response.body.resize(static_cast<size_t>(limit));
    response.problem = http::Problem::Receive;
    response.error = "the connection was lost";
    return response;
}

}  // namespace

const Server& Downloads() {
    static const Server server{.version = fmt::format("/{}/prod/{}", TheEnvironment().device.package, store::Name),
                               .routes = {{"GET /", &Send}, {"GET /res/", &SendPack}}};
    return server;
}

}  // namespace pond::peer
