// Advertisements. One agent serves the whole process; what it tells reaches whoever listens at that moment. The
// stand-in's ads are ready after a second, and what they show is platform/system_ui/. The settings file can answer
// "ads.LoadRewarded" and "ads.LoadInterstitial" with an error, "ads.IsCapped", "ads.Revenue" and "ads.Show".
#pragma once
#include <optional>

#include "platform/base/event.h"
#include "platform/system_ui/system_ui.h"

namespace ads {

using Kind = system_ui::AdKind;

struct Setup {
    std::string key;
    bool hasInterstitials = true, hasRewarded = true;
    bool loadsRewardedItself = true;  // otherwise they are loaded like interstitials, by Load()
    std::string userId;
    bool hasConsent = false;
};

// Which ad it was, and what it paid.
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

enum class Happening { Ready, LoadFailed, ShowFailed, Opened, Clicked, Closed, Rewarded };
struct News {
    Kind kind;
    Happening what;
    std::optional<Info> info;      // not when loading failed
    std::optional<Reward> reward;  // when a rewarded ad was clicked or paid
    int errorCode = 0;
    std::string error;  // when something failed
};
// A reward may come before its ad is closed, or up to a second after it.
Event<const News&>& OnNews();

// Until ads can be loaded. Only the first setup of the process counts; others wait for the same end.
Task<> Open(const Setup& setup);
bool IsOpen();
std::string AdvertiserId();
void SetPaused(bool isPaused);  // the program, by the player

bool IsReady(Kind kind);
bool IsCapped(Kind kind, const std::string& placement);  // shown often enough for now
void Load(Kind kind);                                    // nothing when one is ready or on its way
void Show(Kind kind, const std::string& placement);

}  // namespace ads
