#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "engine/time/timers_scheduler.h"
#include "game/economy/currency_handler.h"
#include "game/economy/player_game.h"

namespace Game {

// Energy that refills over time. `I` is the interface of the service.
template <class I>
class Refilling : public I, public ICurrencyHandler {
  public:
    // `player` owns this object and its timers' handlers. The names identify the stored timers and their handlers, also
    // after a restart.
    Refilling(Owner& player, std::string timerName, std::string infTimerName)
        : player_(player), timerName_(std::move(timerName)), infTimerName_(std::move(infTimerName)) {}

    // Adds the points that became due while the game was closed.
    void Initialize(std::function<int64_t()> getValue, std::function<void(int64_t)> setValue) override;
    bool IsModificationForbidden(int64_t delta) const override { return delta < 0 && InfiniteEnergy(); }
    void CurrencyChanged(int64_t value) override;

    int Energy() const override;
    int EnergyCap() const override { return cap_; }
    bool InfiniteEnergy() const override { return infTimer_->IsActive(); }
    std::shared_ptr<IScheduledTimer> EnergyTimer() const override { return timer_; }
    std::shared_ptr<IScheduledTimer> InfEnergyTimer() const override { return infTimer_; }
    void AddInfiniteEnergyTime(int seconds) override;
    void UpdateEnergyCap() override;
    void UpdateEnergyFillTime(bool applyImmediately) override { timer_->ChangeTime(FillTime(), applyImmediately); }

  protected:
    virtual int Cap() const = 0;
    virtual int FillTime() const = 0;  // seconds per point

  private:
    void OnPointsDue(int64_t points);
    void OnInfiniteEnergyOver();
    void RaiseTimerChanged();

    Owner& player_;
    std::string timerName_, infTimerName_;
    std::function<int64_t()> getValue_;
    std::function<void(int64_t)> setValue_;
    int cap_ = 0;
    std::shared_ptr<IScheduledTimer> timer_, infTimer_;
};

class EnergyHandler final : public Refilling<IEnergyHandler> {
  public:
    explicit EnergyHandler(Owner& player) : Refilling(player, "EnergyTimerEvent", "InfEnergyTimerEvent") {}

  private:
    int Cap() const override;       // from the configuration's script
    int FillTime() const override;  // from the remote configuration
};

class EventEnergyHandler final : public Refilling<IEventEnergyHandler> {
  public:
    explicit EventEnergyHandler(Owner& player);
    void Setup(int energyCap, int energyFillTime) override;
    void SetAdditionalCapacity(int value) override;

  private:
    int Cap() const override;
    int FillTime() const override { return fillTime_; }

    int baseCap_, addCap_, fillTime_;
};

}  // namespace Game
