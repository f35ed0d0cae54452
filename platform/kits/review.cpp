#include "platform/kits/review.h"

#include "platform/outside/kit.h"

namespace review {

static constexpr Kit kit("review");

Task<> Request() { return kit.Ask("Request"); }
Task<> Launch() { return kit.Ask("Launch"); }

}  // namespace review
