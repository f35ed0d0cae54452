// Geolocation: the location from which a request is sent.
#include "platform/kits/peer/peer.h"

namespace pond::peer {

static http::Response GetLocation(const Call&) {
    return Reply(Json::Object{{"city", "Lisbon"}, {"country_name", "Portugal"}, {"country_code", "PT"}});
}

const Server& Geolocation() {
    static const Server server{.routes = {{"GET /json/", &GetLocation}}};
    return server;
}

}  // namespace pond::peer
