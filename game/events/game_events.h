// Live events: limited-time activities beside the main game. events_config.lua lists them, and events_manager.lua
// decides when one begins. Each is implemented by a class derived from GameEventInfo (game_event_info.h).
//     if (const auto bank = Container::Get<IGameEventsManager>()->GetActiveEvent<GameEventPiggyBankInfo>()) ...
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/events.h"
#include "game/rewards/reward_item.h"
#include "platform/base/event.h"
#include "platform/base/log.h"
#include "platform/base/math.h"
#include "platform/base/time.h"

namespace Game::MergeGames {
class BaseTask;
struct BoardEvent;
}  // namespace Game::MergeGames

namespace Game::GameEvents {

enum class EventState { Inactive, Active, Started };  // off, offered, running

// The interface of an event for buttons, windows and screens. The object exists until the run of the game ends.
class IGameEventInfo {
  public:
    virtual ~IGameEventInfo() = default;
    virtual const std::string& Name() const = 0;
    virtual GameEventType Type() const = 0;  // flags
    virtual EventState State() const = 0;
    virtual TimeSpan Duration() const = 0;  // of a run; 0 if it has no time limit
    virtual TimeSpan CurTime() const = 0;   // time left in the run, below 0 once it is over; Duration() without a run
    virtual void OnMainButtonClickAction() = 0;  // called when the event's button was tapped

    Event<IGameEventInfo&> OnBecameAvailable;  // the event may be offered now
    Event<IGameEventInfo&, bool> OnFinish;     // whether the player completed it
    Event<> OnProgressSet;                     // a script has set the player's progress, which grants nothing
    virtual Events::ITavroEvent<TimeSpan>& TimerUpdateEvent() = 0;  // raised with CurTime() once a second
    Event<> TimerFinishEvent;

    // --- Called by the merge board while the event is active
    // Called while an order is being filled with these items, after its reward was granted. Changes made here are part
    // of the same transaction.
    virtual void OnOrderFilled(const MergeGames::BaseTask&, const std::vector<MergeGames::BoardEvent>&) {}
    // Called after OnOrderFilled(), when the guest throws the payment from this position on the screen, and after
    // OnBoardEvent() for points of an item that was cut there.
    virtual void OnGuestPays(Vector2) {}
    // Called while a drop or a tap on the board is being stored, if Type() has GrindInMainGame. Changes made here are
    // part of the same transaction. Returns whether it earned the player some of this event's currency.
    virtual bool OnBoardEvent(const MergeGames::BoardEvent&) { return false; }
    // Returns whether the event marks items on the board with points, which expire when it ends.
    virtual bool MarksBoardItems() const { return false; }

    // --- The event's currency, if it can be part of a reward
    virtual std::string CurrencyIcon() const { return {}; }
    virtual void AddCurrency(int) { LogError("Reward. Handler for game event '{}' is not implemented!", Name()); }
};

// An event with a screen of its own.
class IStandaloneGameEventInfo {
  public:
    virtual ~IStandaloneGameEventInfo() = default;
    virtual void Close() = 0;  // switches back to the main screen
    Event<IGameEventInfo&> OnOpenEvent, OnCloseEvent;
};

class IGameEventsManager {
  public:
    using Events = std::vector<std::shared_ptr<IGameEventInfo>>;
    virtual ~IGameEventsManager() = default;
    virtual Events RegisteredGameEvents() const = 0;  // in the order of events_config.lua, like all lists here
    virtual Events ActiveEvents() const = 0;          // offered or running, as decided by events_manager.lua
    // Returns the event whose own screen is open, or null.
    virtual std::shared_ptr<IGameEventInfo> CurrentEventInfo() const = 0;

    // Returns the event whether it is active or not. Logs an error and returns null if the name is unknown.
    virtual std::shared_ptr<IGameEventInfo> GetEvent(const std::string& name) const = 0;
    std::shared_ptr<IGameEventInfo> GetEvent(GameEventType flags) const;  // the first one with all these flags
    Events GetActiveEvents(GameEventType flags) const;                    // those with all these flags
    std::shared_ptr<IGameEventInfo> GetActiveEvent(const std::string& name) const;
    std::shared_ptr<IGameEventInfo> GetActiveEvent(GameEventType flags) const;
    template <class T>
    std::shared_ptr<T> GetEvent() const {
        return FirstOf<T>(RegisteredGameEvents());
    }
    template <class T>
    std::shared_ptr<T> GetActiveEvent() const {
        return FirstOf<T>(ActiveEvents());
    }
    // Logs an error and returns null if the first active event with these flags isn't a T.
    template <class T>
    std::shared_ptr<T> GetActiveEvent(GameEventType flags) const {
        const auto event = GetActiveEvent(flags);
        auto found = std::dynamic_pointer_cast<T>(event);
        if (event && !found) LogWrongType(flags, ClassName(typeid(T)));
        return found;
    }

    Event<IGameEventInfo&> OnEventActivate;  // an event has just been offered to the player

  private:
    static void LogWrongType(GameEventType flags, const std::string& type);
    template <class T>
    static std::shared_ptr<T> FirstOf(const Events& events) {
        for (const auto& event : events)
            if (auto found = std::dynamic_pointer_cast<T>(event)) return found;
        return nullptr;
    }
};

}  // namespace Game::GameEvents
