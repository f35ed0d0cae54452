// A live event in the running game, enabled by remote settings for three hours out of every six.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/container.h"
#include "game/economy/player_game.h"
#include "game/events/game_events.h"
#include "game/shop/delivery.h"
#include "tests/game/full_game.h"

// Both times are in days: 0.125 is three hours and 0.25 is six. `more` is pasted in before the
// closing brace, so it must begin with a comma, as in ,"key":1.
struct SwitchedOn {
    explicit SwitchedOn(const std::string& event, const std::string& more = "") {
        pond::TheEnvironment().remote[event] = R"({"active":1,"duration":0.125,"cadence":0.25)" + more + "}";
    }
};

// SwitchedOn has to stay the first base, so that the settings exist before FullGame starts.
// `event` is fetched after both.
template <class T>
struct PlayedEvent : SwitchedOn, FullGame {
    std::shared_ptr<T> event = Events().template GetActiveEvent<T>();

    explicit PlayedEvent(const std::string& name, const std::string& more = "") : SwitchedOn(name, more) {
        REQUIRE(event);
    }
    ~PlayedEvent() { event = nullptr; }
    // Takes hours, not days.
    void Sleep(double hours) {
        pond::TheEnvironment().Advance(pond::TimeSpan::Seconds(hours * 3600));
        Wait(0.2);
    }
    // Replaces `event`.
    void Restart() {
        // Let go before the game is rebuilt; pointers that a test has copied from `event` still
        // refer to the old one.
        event = nullptr;
        app->Restart();
        Wait(1);
        event = Events().template GetActiveEvent<T>();
        REQUIRE(event);
    }
    static const Game::GameEvents::IGameEventsManager& Events() {
        return *DeduzUrazod::Container::Get<Game::GameEvents::IGameEventsManager>();
    }
    static int64_t Has(Game::CurrencyType currency) {
        return DeduzUrazod::Container::Get<Game::IPlayerGame>()->GetCurrencyValue(currency);
    }
    // `stored` is the reward in the stored purchase attempt, if any.
    static bool Pay(const std::string& id, const std::string& sku, const Game::Reward* stored = nullptr) {
        return DeduzUrazod::Container::Get<Game::IDelivery>()->Deliver({id, sku, ""}, stored);
    }
};
