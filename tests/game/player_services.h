// The player's services as in the game: balances, energy with its timers, levels, remote settings, analytics.
#pragma once
#include <fmt/format.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "engine/scenes/scenes_service.h"
#include "engine/time/session_manager.h"
#include "engine/time/timers_scheduler.h"
#include "game/analytics/game_analytics_manager.h"
#include "game/economy/player.h"
#include "game/rewards/currency_helper.h"
#include "platform/base/frame.h"
#include "platform/preferences/preferences.h"
#include "tests/game/board_only.h"

namespace Game {

// To be created once the scripts and the database exist.
struct PlayerServices {
    // Outlives each run, so the next one finds the same preferences file. Declared before the
    // preferences, it is also destroyed after them.
    TemporaryFolder preferencesFolder;
    // Optional so that it can be made anew for each run. End leaves it in place, and emplace in
    // Begin destroys the old object before making the next.
    std::optional<Preferences> preferences;

    PlayerServices() { Begin(); }
    // Runs before the members are destroyed, so the preferences and the listener still exist while
    // the run ends.
    ~PlayerServices() { End(); }

    void Begin() {
        using DeduzUrazod::Container;
        StubServices::Register();
        preferences.emplace(preferencesFolder.path / "preferences.json");
        Container::Register(DeduzUrazod::MakeSessionManager(300, *preferences));
        Container::Register<DeduzUrazod::IScenesManager>(Make<DeduzUrazod::ScenesManager>());
        Container::Register(DeduzUrazod::MakeTimersScheduler());
        auto analytics = Make<GameAnalyticsManager>("somebody", true);
        // Attached before the player is made, so events sent during its creation are caught too.
        // One manager is then registered under both interfaces.
        analytics->Register(sent_);
        Container::Register<DeduzUrazod::IAnalyticsManager>(analytics);
        Container::Register<IGameAnalyticsManager>(analytics);
        Container::Register<IPlayerGame>(Make<PlayerGame>(*preferences));
        Container::Register<ICurrencyHelper>(std::make_shared<CurrencyHelper>());
    }
    // Ends the run; stored data is kept.
    void End() {
        DeduzUrazod::EndRun();
        FreeDestroyed();
    }

    static IPlayerGame& ThePlayer() { return *DeduzUrazod::Container::Get<IPlayerGame>(); }
    static ICurrencyHelper& Currencies() { return *DeduzUrazod::Container::Get<ICurrencyHelper>(); }
    static int64_t Has(CurrencyType currency) { return ThePlayer().GetCurrencyValue(currency); }
    // Returns the events sent to analytics since the last call.
    std::string Analytics() { return std::exchange(sent_->text, {}); }

  private:
    struct Listener : DeduzUrazod::IAnalyticsProvider {
        std::string text;
        // Writes the name, the chosen attributes in the sequence of this list, not the event's,
        // and then the quantity. An event "x" with a quantity of 5 becomes "x 5; ".
        void Send(const DeduzUrazod::AnalyticsEvent& event) override {
            text += event.Name();
            for (const char* key : {"load_type", "currency_name", "currency_source", "spent_on", "entity_name"}) {
                for (const auto& [name, value] : event.Attributes()) text += name == key ? " " + value : "";
            }
            for (const auto& [name, value] : event.Metrics())
                text += name == "quantity" ? fmt::format(" {}", value) : "";
            text += "; ";
        }
    };
    // One listener serves all runs: Begin hands it to each new manager, so unread text survives
    // CloseFor.
    std::shared_ptr<Listener> sent_ = std::make_shared<Listener>();
};

// The sequence of the bases matters: the board is built first, as the services need its scripts
// and database, and is destroyed last.
struct BoardAndPlayer : MergeGames::BoardOnly, PlayerServices {
    // Ends the run, and starts the next one after this time.
    void CloseFor(double seconds) {
        End();
        // The clock moves between the runs, while the old services have ended and the new ones
        // don't exist yet. The database and scripts must be back before Begin.
        TheEnvironment().Advance(TimeSpan::Seconds(seconds));
        OpenDatabase();
        GameScripts::Register();
        Begin();
    }
};

}  // namespace Game
