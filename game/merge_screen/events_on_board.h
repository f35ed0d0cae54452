// Live events that are played on the merge board: each has its own idea of what the player's doings are worth.
#pragma once
#include "game/merge_screen/lua_api.h"

namespace Game {
class IGameEventMergeTournamentInfo;
}

namespace Game::MergeGames {

class EventsOnBoard final : public Owner {
  public:
    explicit EventsOnBoard(LuaApi& script) : script_(script) {}
    // From now on: those that are on, and those that begin later.
    void Follow();

    // An order is being filled, which takes these items. What comes of it is stored with the order.
    void OnFillOrder(const BaseTask& order, const BoardEvents& taken);
    // Something else happened on the board, and is stored. Whether the player got a ticket of the board game for it.
    bool Hear(const BoardEvent& event);

    Event<> OnTournamentOver;  // what is left of it on the board means nothing any more

  private:
    void OnActivate(IGameEventInfo& event);
    void OnFinish(IGameEventInfo& event, bool isCompleted);
    void PostScore(int score);

    LuaApi& script_;
    std::vector<IGameEventInfo*> events_;  // the manager keeps them until they are over
};

}  // namespace Game::MergeGames
