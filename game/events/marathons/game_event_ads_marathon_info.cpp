/*
 * Runs a marathon whose rewards come from a script and are earned by watching ads. WatchAd()
 * starts a video and raises a flag; OnWatched() lowers it, claims the next reward, starts the
 * pause and tells the listeners. The flag also holds back the end of the run, so OnWatched() has
 * to catch up on an end that fell due during the ad. A purchase takes a separate path, through the
 * delivery callback registered in ReadSettings().
 */
#include "game/events/marathons/game_event_ads_marathon_info.h"

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/ads/ads.h"
#include "game/shop/delivery.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::GameEvents {

void GameEventAdsMarathonInfo::ReadSettings() {
    MarathonEvent::ReadSettings();
    const auto script = ReadScript();
    sku_ = script->LuaObject->Get("SKU").To<std::optional<std::string>>().value_or("");
    const auto list = TableOf(script->LuaObject->Get("rewards"));
    std::shared_ptr<LuaTable> reward;
    // Lua lists count from 1. Reading stops at the first entry that isn't a table, so a gap would
    // cut off the rewards behind it.
    for (int i = 1; list->Get(i).TryTo(reward) && reward; i++) AddReward(reward);
    LimitIndex();
    pause_ = Container::Get<ITimersScheduler>()->GetOrCreateTimer("WinAdsMarathon");
    // A payment that arrives after the last reward was granted brings all rewards again, so that nobody pays for
    // nothing.
    Container::Get<IDelivery>()->RegisterOwner(
        sku_, {*this, [this](const Payment&) { GivePaid(CurItemIndex() < Count() ? CurItemIndex() : 0, Count()); }});
}

void GameEventAdsMarathonInfo::WatchAd() {
    if (isAdShowing_ || !IsStarted("WatchAd")) return;
    isAdShowing_ = true;
    Container::Get<IAdManager>()->ShowRewardedVideo(Name(), {*this, &GameEventAdsMarathonInfo::OnWatched});
}

void GameEventAdsMarathonInfo::OnWatched(bool isWatched) {
    constexpr int secondsBetweenAds = 60;
    // Cleared first, because OnTimerFinish() does nothing while the flag is set, and the overdue
    // end of the run below would be skipped.
    isAdShowing_ = false;
    db::UnitOfWork work(DataRequesterLocal::Connection());
    const bool isGiven = isWatched && ClaimItem(CurItemIndex());
    // The last reward completes the run inside ClaimItem(), so no pause follows it.
    if (isGiven && State() == EventState::Started) pause_->Start(secondsBetweenAds);
    if (State() == EventState::Started && CurTime().ticks < 1) OnTimerFinish();
    work.CommitOrRestart();
    OnAdEnded.Raise(isGiven);
}

void GameEventAdsMarathonInfo::OnTimerFinish() {
    if (!isAdShowing_) MarathonEvent::OnTimerFinish();
}

void GameEventAdsMarathonInfo::Describe() {
    Class<GameEventAdsMarathonInfo> c("Game.GameEvents.GameEventAdsMarathonInfo");
    c.bases<MarathonEvent>();
    c.property("Sku", &GameEventAdsMarathonInfo::Sku);
    c.property("CurRewardIndex", &GameEventAdsMarathonInfo::CurItemIndex, &GameEventAdsMarathonInfo::SetCurItemIndex);
    c.property("Rewards", +[](const GameEventAdsMarathonInfo& event) { return Shared(event.Rewards()); });
    // Sets the flag alone: no ad is shown, but while it is set, WatchAd() returns at once and the
    // timer can't end the run.
    c.method("AdsShowing", +[](GameEventAdsMarathonInfo& event, bool isShowing) { event.isAdShowing_ = isShowing; });
    c.method("StopByTimer", &GameEventAdsMarathonInfo::OnTimerFinish);
    c.method("ClaimReward", +[](GameEventAdsMarathonInfo& event) {
        if (event.CurItemIndex() == event.Count()) {
            event.Log().Error("All rewards are claimed!");
            return false;
        }
        return event.ClaimItem(event.CurItemIndex());
    });
}

}  // namespace Game::GameEvents
