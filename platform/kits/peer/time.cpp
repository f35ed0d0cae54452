// The current time in milliseconds, in the body and in a header, for HEAD requests.
#include <fmt/format.h>

#include "platform/kits/peer/peer.h"
#include "platform/outside/environment.h"

namespace pond::peer {

static http::Response GetTime(const Call&) {
    const std::string now = fmt::to_string((TheEnvironment().UtcNow() - DateTime::FromUnix(0)).ticks / 10'000);
    return {.status = 200, .headers = {{"unix-time", now}}, .body = now};
}

const Server& Time() {
    static const Server server{.version = "/prod", .routes = {{"HEAD /time", &GetTime}, {"GET /time", &GetTime}}};
    return server;
}

}  // namespace pond::peer
