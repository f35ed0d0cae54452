#pragma once
#include <memory>

class Preferences;
namespace DeduzUrazod {
class IAnalyticsProvider;
}

namespace Game {

struct AdEvents;

// From now on analytics hear of all ads: asked for, shown, paid, failed. What an ad brought in is told to `revenue` alone,
// if there is one. The preferences count the rewards of this phone.
void SubscribeToAdManagerEvents(AdEvents& ads, Preferences& preferences,
                                const std::shared_ptr<DeduzUrazod::IAnalyticsProvider>& revenue = {});

// What ads bring in: told to metrics, and summed up as facts about the player.
void CountAdRevenue(AdEvents& ads);

}  // namespace Game
