/*
 * Forwards every question to the kit, with fallbacks that never grant tracking: an undetermined
 * status, a denied request and an empty advertising id.
 */
#include "platform/kits/tracking_consent.h"

#include "platform/outside/kit.h"

namespace pond::tracking_consent {

static constexpr Kit kit("tracking_consent");

bool IsSupported() { return kit.HasAnswer("GetStatus"); }
Status GetStatus() { return kit.Get("GetStatus", Status::NotDetermined); }
Task<Status> Request() { return kit.Request("Request", {}, Status::Denied); }
std::string GetAdvertisingId() { return kit.Get("GetAdvertisingId", std::string()); }

}  // namespace pond::tracking_consent
