#pragma once
#include "game/events/marathons/marathon_event.h"

namespace Game::GameEvents {

// Film Night: each film that is watched brings the next present, with a minute between two films. All that are left can
// be bought at once.
class GameEventAdsMarathonInfo final : public MarathonEvent {
  public:
    GameEventAdsMarathonInfo() : MarathonEvent("event_ads_marathon") {}
    const std::string& Sku() const { return sku_; }

    // The event gives the present itself, whoever waits for it, and while the film is on its time isn't over.
    void WatchFilm();
    bool IsFilmOn() const { return isFilmOn_; }
    Event<bool> OnFilmEnded;  // whether it brought a present
    DeduzUrazod::IScheduledTimer& FilmPause() const { return *pause_; }
    static void Describe();

  protected:
    const char* WindowName() const override { return "WinAdsMarathon"; }
    void ReadEntry(const std::shared_ptr<LuaTable>& entry) override;
    void OnTimerFinish() override;

  private:
    void OnWatched(bool isWatched);

    std::string sku_;
    std::shared_ptr<DeduzUrazod::IScheduledTimer> pause_;
    bool isFilmOn_ = false;
};

}  // namespace Game::GameEvents
