#include "game/ads/start_ads.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/time/session_manager.h"
#include "game/ads/ad_analytics.h"
#include "game/ads/ad_manager.h"
#include "game/economy/lifetime_value.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"

namespace Game {
namespace {

// Returns the delay in seconds before the ad service starts; nothing if it starts with the first ad requested.
std::optional<float> WhenToBegin() {
    constexpr int64_t day = 24 * 60 * 60, tooLong = 3651 * day;  // only possible with a wrong clock
    const bool isFirst = Container::Get<ISessionManager>()->FirstSession();
    const float later = isFirst ? 45 : 15;
    const Value last = DataAccess::GlobalValueGet(LastAdTimeKey);
    if (last.IsNothing()) return isFirst ? std::optional(later) : std::nullopt;
    const int64_t passed = UnixNow() - DataAccess::GlobalValueGetAs<int64_t>(LastAdTimeKey);
    if (passed < 2 * day || passed >= tooLong) return 0;
    if (passed < 4 * day) return later;
    return {};
}

}  // namespace

void StartAds() {
    // Players who have paid for something only see rewarded ads.
    const AdKinds kinds{.hasInterstitials = !Container::Get<ILtvHelper>()->HasPaid()};
    const std::shared_ptr<IAdManager> ads = Make<AdManager>(kinds);
    Container::Register(ads);
    SubscribeToAdManagerEvents(*ads, app::TheApp().GetPreferences(), Container::Get<IAnalyticsProvider>());
    CountAdRevenue(*ads);
    const std::optional<float> delay = WhenToBegin();
    if (!delay) return LogInfo("GameAdManager: AdManager will use lazy init");
    if (*delay > 0) LogInfo("GameAdManager: AdManager init will be delayed");
    ads->Init(*delay);
}

}  // namespace Game
