// Advertisements. There is one ad service for the whole process; its events only reach current listeners. On the
// desktop it is simulated: ads are ready after a second, and platform/system_ui/ shows them. The settings file can make
// "ads.LoadRewarded" and "ads.LoadInterstitial" fail, and answer "ads.IsCapped", "ads.Revenue" and "ads.Show".
#pragma once
#include <optional>
#include <string>

#include "platform/base/event.h"
#include "platform/system_ui/system_ui.h"

namespace pond::ads {

using Kind = system_ui::AdKind;

struct Setup {
    std::string key;
    bool hasInterstitials = true, hasRewarded = true;
    bool loadsRewardedItself = true;  // otherwise Load() must be called, as for interstitials
    std::string userId;
    bool hasConsent = false;
};

// Details of an ad, and the revenue from it.
struct Info {
    std::string auctionId, adUnit, country, abGroup, segmentName, adNetwork, instanceName, instanceId;
    std::optional<double> revenue;
    std::string precision;
    std::optional<double> lifetimeRevenue;
    std::string encryptedCpm;
};
struct Reward {
    std::string placement, name;
    int amount = 0;
};

enum class AdEventKind { Ready, LoadFailed, ShowFailed, Opened, Clicked, Closed, Rewarded };
struct News {
    Kind kind;
    AdEventKind what;
    std::optional<Info> info;      // none if loading failed
    std::optional<Reward> reward;  // if a rewarded ad was clicked, or gives its reward
    int errorCode = 0;
    std::string error;  // empty unless something failed
};
// `Rewarded` may come before the ad's `Closed`, or up to a second after it.
Event<const News&>& OnNews();

// Completes when ads can be loaded. Only the first setup in a process is used; later calls wait for the same result.
Task<> Open(const Setup& setup);
bool IsOpen();
std::string AdvertiserId();     // by which the service recognises this device
void SetPaused(bool isPaused);  // call this when the app is paused or resumed

bool IsReady(Kind kind);
bool IsCapped(Kind kind, const std::string& placement);  // the limit for now is reached
void Load(Kind kind);                                    // does nothing if one is ready or loading
void Show(Kind kind, const std::string& placement);

}  // namespace pond::ads
