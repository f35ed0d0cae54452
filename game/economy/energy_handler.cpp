/*
 * Refills energy by one point per fill time while it is below the cap, and suspends this while a
 * second timer grants infinite energy. The balance itself belongs to the player and is reached
 * through the two functions given to Initialize, which must run first because nearly all methods
 * use the timers it creates. Each change of the balance comes back through CurrencyChanged, which
 * starts or stops the refill timer. Events wait for the commit, so listeners don't hear of changes
 * that weren't stored.
 */
#include "game/economy/energy_handler.h"

#include <algorithm>

#include "engine/core/container.h"
#include "engine/core/handlers_holder.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_app_config.h"
#include "engine/ui/components/popup_info_prefab.h"
#include "game/settings/remote_config.h"
#include "game/settings/remote_models.h"
#include "platform/outside/environment.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("EnergyHandler");

int Clamped(int64_t number) { return static_cast<int>(std::clamp<int64_t>(number, INT32_MIN, INT32_MAX)); }

}  // namespace

template <class I>
void Refilling<I>::Initialize(std::function<int64_t()> getValue, std::function<void(int64_t)> setValue) {
    const auto scheduler = Container::Get<ITimersScheduler>();
    getValue_ = std::move(getValue);
    setValue_ = std::move(setValue);
    cap_ = Cap();
    auto& handlers = HandlersHolder::Instance();
    handlers.AddHandler(timerName_, Action<int>(player_, [this](int times) { OnPointsDue(times); }));
    handlers.AddHandler(infTimerName_, Action<int>(player_, [this](int) { OnInfiniteEnergyOver(); }));
    timer_ = scheduler->GetOrCreateTimer(timerName_, timerName_, 0, true);
    infTimer_ = scheduler->GetOrCreateTimer(infTimerName_, infTimerName_);

    // Infinite energy is still running, so no points are due and the refill timer has to rest
    // until OnInfiniteEnergyOver.
    if (InfiniteEnergy()) {
        if (timer_->IsActive()) timer_->Stop();
        return;
    }
    // Infinite energy ended while nobody was handling its timer, so the time since then counts as
    // refill time. With 180 seconds per point and an end 600 seconds ago, 600 / 180 gives 3
    // points. The length is checked first because it is the divisor, and a finish time in the
    // future gives 0 points instead of a negative number.
    if (infTimer_->GetAndResetHandlerCallsCount(infTimerName_) > 0 && timer_->TotalSeconds() > 0) {
        const TimeSpan elapsed = TheEnvironment().UtcNow() - infTimer_->FinishTime();
        OnPointsDue(std::max<int64_t>(elapsed.ticks / timer_->TotalTime().ticks, 0));
    }
    // The count is reset even if it isn't used, so the same runs can't be credited twice. Without
    // missed runs, the timer is only brought in line with the balance.
    const int missed = timer_->GetAndResetHandlerCallsCount(timerName_);
    if (timer_->IsActive() && missed > 0)
        OnPointsDue(missed);
    else
        CurrencyChanged(getValue_());
}

template <class I>
int Refilling<I>::Energy() const {
    return Clamped(getValue_());
}

template <class I>
void Refilling<I>::AddInfiniteEnergyTime(int seconds) {
    if (seconds < 1) {
        const VortaLog own = LogManager::GetLogger(ClassName(typeid(*this)));
        return own.Error("AddInfiniteEnergyTime: 'seconds' out of range! ({})!", seconds);
    }
    if (timer_->IsActive()) timer_->Stop();
    // Time that is bought during infinite energy extends the running timer: a total of 3600
    // seconds plus 1800 becomes 5400. The sum is built in 64 bits and then clamped, so it can't
    // overflow.
    if (infTimer_->IsActive())
        infTimer_->ChangeTime(Clamped(int64_t{infTimer_->TotalSeconds()} + seconds), true);
    else
        infTimer_->Start(seconds);
    RaiseTimerChanged();
    AfterCommit([this, seconds] { this->OnInfiniteEnergyChanged.Raise(seconds); });
}

template <class I>
void Refilling<I>::UpdateEnergyCap() {
    // The cap is cached, so a new value from Cap() takes effect only here. Energy above a lowered
    // cap isn't taken away; the refill just stops.
    cap_ = Cap();
    CurrencyChanged(getValue_());
    AfterCommit([this] { this->OnEnergyCapChanged.Raise(cap_); });
}

template <class I>
void Refilling<I>::CurrencyChanged(int64_t value) {
    // The second condition is true if the timer is already in the right state. With a cap of 5,
    // going from 5 to 4 starts it, going from 4 to 3 leaves it running so that the time already
    // waited isn't lost, and reaching 5 stops it.
    if (InfiniteEnergy() || (value < cap_) == timer_->IsActive()) return;
    if (value < cap_)
        timer_->Start(FillTime());
    else
        timer_->Stop();
    RaiseTimerChanged();
}

template <class I>
void Refilling<I>::OnPointsDue(int64_t points) {
    const int64_t energy = getValue_();
    if (InfiniteEnergy() || energy >= cap_) return;
    // The refill shouldn't show popups as a gain would, so they are disabled just around the
    // change and then get their former state back.
    const auto popups = Container::Find<UI::IPopupInfoHandler>();
    if (popups) {
        popups->SaveState();
        popups->SetDisabled(true);
    }
    // Points beyond the cap are lost: 4 plus 3 with a cap of 5 gives 5. The player's setter calls
    // CurrencyChanged, which stops the timer at the cap.
    setValue_(std::min<int64_t>(energy + points, cap_));
    if (popups) popups->RestoreState();
    UpdateEnergyFillTime(true);
    RaiseTimerChanged();
}

template <class I>
void Refilling<I>::OnInfiniteEnergyOver() {
    CurrencyChanged(getValue_());
    // The value 0 marks the end; AddInfiniteEnergyTime reports the seconds added, which are at
    // least 1.
    AfterCommit([this] { this->OnInfiniteEnergyChanged.Raise(0); });
}

template <class I>
void Refilling<I>::RaiseTimerChanged() {
    // The timer is picked when the callback runs, so listeners get the state after the commit. No
    // value means that the timer in question isn't running.
    AfterCommit([this] {
        const auto& timer = InfiniteEnergy() ? infTimer_ : timer_;
        this->OnEnergyTimerChanged.Raise(timer->IsActive() ? std::optional(timer->GetTimeRemains()) : std::nullopt);
    });
}

// The member functions are defined in this source file, so other files can link only against the
// instantiations listed here.
template class Refilling<IEnergyHandler>;
template class Refilling<IEventEnergyHandler>;

int EnergyHandler::Cap() const {
    int64_t cap = 0;
    LuaAppConfig::Helper().CallFunction("game_settings.MaxEnergy", Into(cap));
    return Clamped(cap);
}

// A remote value below 1 is logged and replaced by the length that the timer already has, or by
// 180 seconds if it has none.
int EnergyHandler::FillTime() const {
    const int seconds = Container::Get<IGameRemoteConfig>()->GetModel("energy", EnergyRemoteConfig::Default).FillTime;
    if (seconds > 0) return seconds;
    log.Error("GetEnergyFillTime: Incorrect fill time value {}", seconds);
    return EnergyTimer()->TotalSeconds() > 0 ? EnergyTimer()->TotalSeconds() : 180;
}

EventEnergyHandler::EventEnergyHandler(Owner& player)
    : Refilling(player, "EventEnergyTimerEvent", "EventInfEnergyTimerEvent"),
      baseCap_(DataAccess::GlobalValueGetAs("ev_energy_cap", 1)),
      addCap_(DataAccess::GlobalValueGetAs("ev_energy_add_cap", 0)),
      fillTime_(DataAccess::GlobalValueGetAs("ev_energy_fill_time", 1)) {}

int EventEnergyHandler::Cap() const { return Clamped(int64_t{baseCap_} + addCap_); }

void EventEnergyHandler::Setup(int energyCap, int energyFillTime) {
    // The member is replaced before UpdateEnergyCap, since that calls Cap(), which reads it. The
    // same holds for the fill time below.
    if (std::exchange(baseCap_, energyCap) != energyCap) {
        DataAccess::GlobalValueSet("ev_energy_cap", energyCap);
        UpdateEnergyCap();
    }
    if (std::exchange(fillTime_, energyFillTime) != energyFillTime) {
        DataAccess::GlobalValueSet("ev_energy_fill_time", energyFillTime);
        UpdateEnergyFillTime(true);
    }
}

void EventEnergyHandler::SetAdditionalCapacity(int value) {
    // Negative values are ignored, and an unchanged value causes neither a write nor an event.
    if (value < 0 || std::exchange(addCap_, value) == value) return;
    DataAccess::GlobalValueSet("ev_energy_add_cap", value);
    UpdateEnergyCap();
}

}  // namespace Game
