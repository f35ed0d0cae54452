// Live events: what is on for some days beside the main game. events_config.lua names them, events_manager.lua says when
// one begins, and each kind is a GameEventInfo (game_event_info.h).
//     if (const auto bank = Container::Get<IGameEventsManager>()->GetActiveEvent<GameEventPiggyBankInfo>()) ...
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/events.h"
#include "game/rewards/reward_item.h"
#include "platform/base/event.h"
#include "platform/base/math.h"
#include "platform/base/time.h"

namespace Game::MergeGames {
class BaseTask;
struct BoardEvent;
}  // namespace Game::MergeGames

namespace Game::GameEvents {

enum class EventState { Inactive, Active, Started };  // off, offered, running

enum class GameEventId {
    PiggyBank,
    CollectRewards,
    EndgameTournament,
    EndgameTournamentB,
    GoldenPass,
    RewardsMarathon,
    MergeTournament,
    MergeMiner,
    BoardGame,
    AdsMarathon,
};

// An event as buttons, windows and screens see it. It stands as long as the run of the game.
class IGameEventInfo {
  public:
    virtual ~IGameEventInfo() = default;
    virtual const std::string& Name() const = 0;
    virtual GameEventType Type() const = 0;  // flags
    virtual EventState State() const = 0;
    virtual TimeSpan Duration() const = 0;  // of a run; 0: it has no end
    virtual TimeSpan CurTime() const = 0;  // what is left of the run, below 0 once it is over; the duration without one
    virtual void OnMainButtonClickAction() = 0;  // its button was pressed

    Event<IGameEventInfo&> OnBecameAvailable;                                    // it may be offered now
    Event<IGameEventInfo&, bool> OnFinish;                                       // whether the player completed it
    virtual DeduzUrazod::Events::ITavroEvent<TimeSpan>& TimerUpdateEvent() = 0;  // CurTime, once a second
    Event<> TimerFinishEvent;

    // --- What happens on the merge board, while the event is active and if it is GrindInMainGame
    // A guest is given these items. What the event makes of it is stored with the order.
    virtual void OnOrderFilled(const MergeGames::BaseTask&, const std::vector<MergeGames::BoardEvent>&) {}
    // Now that guest has everything, and what they give for it leaves this place of the screen. Also for other events.
    virtual void OnGuestPays(Vector2) {}
    // Something else happened, and is stored. Whether the player got a piece of the event's currency for it.
    virtual bool OnBoardEvent(const MergeGames::BoardEvent&) { return false; }
    virtual bool MarksBoardItems() const { return false; }  // with what they bring; at its end that is wiped off

    // --- What it counts, if rewards can be paid in that
    virtual std::string CurrencyIcon() const { return {}; }
    virtual void AddCurrency(int) {}
};

// An event with a screen of its own.
class IStandaloneGameEventInfo {
  public:
    virtual ~IStandaloneGameEventInfo() = default;
    virtual void Close() = 0;  // leads back to the main screen
    Event<IGameEventInfo&> OnOpenEvent, OnCloseEvent;
};

class IGameEventsManager {
  public:
    using Events = std::vector<std::shared_ptr<IGameEventInfo>>;
    virtual ~IGameEventsManager() = default;
    virtual Events RegisteredGameEvents() const = 0;  // in the order of events_config.lua, as all lists here
    virtual Events ActiveEvents() const = 0;          // offered or running, as events_manager.lua says
    virtual std::shared_ptr<IGameEventInfo> CurrentEventInfo() const = 0;  // whose own screen is open; null without one

    // Whether it is on or not. Null with an error line when there is none of that name.
    virtual std::shared_ptr<IGameEventInfo> GetEvent(const std::string& name) const = 0;
    std::shared_ptr<IGameEventInfo> GetEvent(GameEventType flags) const;  // the first that has them all
    Events GetActiveEvents(GameEventType flags) const;                    // all that have them all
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

    Event<IGameEventInfo&> OnEventActivate;  // it is offered to the player

  private:
    template <class T>
    static std::shared_ptr<T> FirstOf(const Events& events) {
        for (const auto& event : events)
            if (auto found = std::dynamic_pointer_cast<T>(event)) return found;
        return nullptr;
    }
};

}  // namespace Game::GameEvents
