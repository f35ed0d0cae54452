// The game on the merge screen, without any view: all services of a run, and the board with its script. It can be
// closed, and opened again on the stored data.
#pragma once
#include <cstddef>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "game/decor/decor_locations_manager.h"
#include "game/economy/every_day_event.h"
#include "game/merge_screen/board_session.h"
#include "game/merge_screen/lua_api.h"
#include "game/orders/order_sources.h"
#include "game/tasks/game_tasks.h"
#include "tests/game/player_services.h"

namespace Game {

// Member order matters here: the database, scripts, content and player are built before the
// constructor calls BeginScreen, which uses the last two, and they are destroyed in reverse after
// EndScreen.
class GameWithoutView {
  public:
    GameDatabase database;

    // A new object is already open. Open is only for use after Close, and the pair restarts the
    // game on what was stored.
    GameWithoutView() { BeginScreen(); }
    ~GameWithoutView() { EndScreen(); }

    void Open() {
        database.OpenDatabase();
        MergeGames::GameScripts::Register();
        content_.emplace();
        player_->Begin();
        BeginScreen();
    }
    // Undoes Open in reverse order. Fetch the session, content, orders and garden again after the
    // next Open, which creates new ones.
    void Close() {
        EndScreen();
        player_->End();
        content_.reset();
    }

    MergeGames::BoardSession& Session() const { return *session_; }
    MergeGames::MergeGameResourceManager& Content() const { return *content_->manager; }
    // The cast is unchecked and relies on BeginScreen having set the result of CreateSources.
    MergeGames::OrderSources& Orders() const { return static_cast<MergeGames::OrderSources&>(*Content().Orders()); }
    IDecorLocationsManager& Garden() const { return *decor_; }

  private:
    void BeginScreen() {
        using DeduzUrazod::Container;
        decor_ = Make<DecorLocationsManager>();
        Container::Register<IDecorLocationsManager>(decor_);
        Container::Register<IEveryDayEvent>(Make<EveryDayEvent>(*player_->preferences));
        Container::Register<GameTasks::IGameTasksManager>(Make<GameTasks::GameTasksManager>());
        Content().SetOrders(MergeGames::IOrderSources::CreateSources(Content()));
        script_.emplace("merge_game/merge_game.lua");
        hooks_.emplace();
        // The session is built on the hooks, so they come first. Setup needs the session's board,
        // so it has to come last.
        session_ = std::make_unique<MergeGames::BoardSession>(*hooks_);
        cells_.resize(static_cast<size_t>(session_->GetBoard()->CellsCount()));
        hooks_->Setup(*script_, session_->GetBoard(), cells_);
    }
    // The session goes before the hooks that it was given, and the hooks before the script that
    // Setup gave them.
    void EndScreen() {
        session_ = nullptr;
        hooks_.reset();
        script_.reset();
        decor_ = nullptr;
    }

    MergeGames::GameScripts scripts_;
    std::optional<MergeGames::MergeServices> content_{std::in_place};
    std::optional<PlayerServices> player_{std::in_place};
    std::shared_ptr<IDecorLocationsManager> decor_;
    std::optional<DeduzUrazod::LuaScriptHelper> script_;
    std::vector<Ref<MergeGames::Cell>> cells_;  // nothing is shown
    std::optional<MergeGames::LuaApi> hooks_;
    std::unique_ptr<MergeGames::BoardSession> session_;
};

}  // namespace Game
