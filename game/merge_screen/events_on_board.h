// Live events that are played on the merge board: each hears what the player does there and makes of it what it wants.
#pragma once
#include "game/merge_screen/lua_api.h"

namespace Game::MergeGames {

class EventsOnBoard final : public Owner {
  public:
    explicit EventsOnBoard(LuaApi& script) : script_(script) {}
    // From now on: those that are on, and those that begin later.
    void Follow();

    // An order is being filled, which takes these items. What comes of it is stored with the order.
    void OnFillOrder(const BaseTask& order, const BoardEvents& taken);
    void OnGuestPays(Vector2 from);  // the same order, as it is seen
    // Something else happened on the board, and is stored. Whether the player got a piece of an event's currency for it.
    bool Hear(const BoardEvent& event);

    Event<> OnMarksOver;  // what an event has written on items means nothing any more

  private:
    void OnActivate(GameEvents::IGameEventInfo& event);
    void OnFinish(GameEvents::IGameEventInfo& event, bool isCompleted);

    LuaApi& script_;
    std::vector<GameEvents::IGameEventInfo*> events_;  // the manager keeps them
};

}  // namespace Game::MergeGames
