/*
 * Passes both steps of the rating dialog to the kit, as requests to await.
 */
#include "platform/kits/review.h"

#include "platform/outside/kit.h"

namespace pond::review {

static constexpr Kit kit("review");

Task<> Request() { return kit.Request("Request"); }
Task<> Launch() { return kit.Request("Launch"); }

}  // namespace pond::review
