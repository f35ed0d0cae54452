// Geolocation: the place from which a request is sent.
#include "platform/kits/peer/peer.h"

namespace pond::peer {

static http::Response GetPlace(const Call&) {
    return Reply(Json::Object{{"city", "Lisbon"}, {"country_name", "Portugal"}, {"country_code", "PT"}});
}

const Server& Places() {
    static const Server server{.routes = {{"GET /json/", &GetPlace}}};
    return server;
}

}  // namespace pond::peer
