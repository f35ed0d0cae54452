// Contests with other players.
#include "platform/kits/peer/peer.h"

namespace peer {

const Server& Tournaments() {
    static const Server server{.version = "/v1", .routes = {}};
    return server;
}

}  // namespace peer
