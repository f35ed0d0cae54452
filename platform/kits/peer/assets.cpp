// Copies of players' gardens.
#include "platform/kits/peer/peer.h"

namespace peer {

const Server& Assets() {
    static const Server server{.routes = {}};
    return server;
}

}  // namespace peer
