// What players download: newer content.
#include "platform/kits/peer/peer.h"

namespace peer {

const Server& Downloads() {
    static const Server server{.routes = {}};
    return server;
}

}  // namespace peer
