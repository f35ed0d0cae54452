// The player: their balances, level, and progress in the story. Every change is stored immediately, as part of the
// caller's unit of work if one is open. Events are raised after the commit.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "game/economy/currency.h"
#include "platform/base/event.h"
#include "platform/base/time.h"

namespace DeduzUrazod {
class IScheduledTimer;
}

namespace Game {

// Energy refills by one point per period, up to the cap. While it is infinite, nothing costs energy.
class IEnergyHandler {
  public:
    virtual ~IEnergyHandler() = default;
    virtual int Energy() const = 0;
    virtual int EnergyCap() const = 0;  // rewards may exceed it
    virtual bool InfiniteEnergy() const = 0;
    virtual std::shared_ptr<IScheduledTimer> EnergyTimer() const = 0;  // until the next point
    virtual std::shared_ptr<IScheduledTimer> InfEnergyTimer() const = 0;
    virtual void AddInfiniteEnergyTime(int seconds) = 0;
    virtual void UpdateEnergyCap() = 0;  // to be called when the settings behind the cap have changed
    virtual void UpdateEnergyFillTime(bool applyImmediately) = 0;

    Event<int> OnEnergyCapChanged;
    // The time until the next point or the end of infinite energy; none if no timer runs.
    Event<std::optional<TimeSpan>> OnEnergyTimerChanged;
    Event<int> OnInfiniteEnergyChanged;  // the seconds that were added, or 0 at the end
};

// The energy of the mining event, which sets the cap and the seconds per point.
class IEventEnergyHandler : public IEnergyHandler {
  public:
    virtual void Setup(int energyCap, int energyFillTime) = 0;
    virtual void SetAdditionalCapacity(int value) = 0;
};

class IXpPointsHandler {
  public:
    virtual ~IXpPointsHandler() = default;
    virtual int Level() const = 0;            // starting at 1
    virtual float CurLevelValue() const = 0;  // progress to the next level, from 0 to below 1
    virtual double LevelValue() const = 0;    // level and progress: 0.5 is halfway from level 1 to 2
    virtual int64_t Score() const = 0;        // total experience

    Event<int> OnLevelChanged;  // raised once per level
};

class IPlayerGame {
  public:
    virtual ~IPlayerGame() = default;
    virtual const std::string& Id() const = 0;
    virtual const std::string& Name() const = 0;
    virtual void SetName(const std::string& name) = 0;
    virtual const std::string& DefaultName() const = 0;

    virtual int64_t GetCurrencyValue(CurrencyType currency) const = 0;
    // Returns false and changes nothing if the balance would fall below 0. Prices and rewards go through
    // ICurrencyHelper.
    virtual bool ModifyCurrency(CurrencyType currency, int64_t amount) = 0;

    virtual IEnergyHandler& EnergyHandler() = 0;
    virtual IEventEnergyHandler& EventEnergyHandler() = 0;
    virtual IXpPointsHandler& XpPointsHandler() = 0;

    virtual int DayTask() const = 0;  // day of the story, starting at 0
    virtual void SetDayTask(int day) = 0;
    virtual int BoxDayTask() const = 0;  // last day whose emitters a story box gave
    virtual void SetBoxDayTask(int day) = 0;

    virtual int TotalTrophyCount() const = 0;
    virtual void AddTrophyItem(int rank) = 0;

    Event<std::string> OnNameChanged;
    Event<CurrencyType, int64_t, int64_t> OnCurrencyChanged;  // balance before and after
    // Likewise, but raised while each change is being stored: what listeners store is part of the same transaction.
    Event<CurrencyType, int64_t, int64_t> OnCurrencyChanging;
    Event<> OnDayTaskChanged;
    Event<> OnTrophyAdded;
};

}  // namespace Game
