#pragma once
#include <memory>

#include "platform/base/namespace.h"

namespace pond {
class Preferences;
}
namespace DeduzUrazod {
class IAnalyticsProvider;
}

namespace Game {

struct AdEvents;

// Reports all ads to analytics from now on: requested, shown, rewarded and failed ones. Their revenue is only sent to
// `revenue`, if given. The preferences, which must outlive `ads`, count the rewards on this device.
void SubscribeToAdManagerEvents(AdEvents& ads, Preferences& preferences,
                                const std::shared_ptr<IAnalyticsProvider>& revenue = {});

// Reports the revenue of ads to metrics, and sums it up in player properties.
void CountAdRevenue(AdEvents& ads);

}  // namespace Game
