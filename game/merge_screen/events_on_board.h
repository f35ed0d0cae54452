// Passes the player's actions on the merge board to live events.
#pragma once
#include <vector>

#include "game/merge_screen/lua_api.h"

namespace Game::MergeGames {

class EventsOnBoard final : public Owner {
  public:
    explicit EventsOnBoard(LuaApi& script) : script_(script) {}
    // Starts with the events that are active now, and adds those that begin later.
    void Follow();

    // Called while an order is being filled with these items. What the events store is part of the same transaction.
    void OnFillOrder(const BaseTask& order, const BoardEvents& taken);
    void OnGuestPays(Vector2 from);  // for the same order, once the player sees it
    void OnPointsCut(Vector2 from);  // an item was cut that an event had marked with points
    // Called while a drop or a tap is being stored. What the events store is part of the same transaction, too. Returns
    // whether a live event gave some of its currency for it.
    bool OnBoardEvent(const BoardEvent& event);

    Event<> OnMarksExpired;  // the marks that an event left on items have become invalid

  private:
    void OnActivate(GameEvents::IGameEventInfo& event);
    void OnFinish(GameEvents::IGameEventInfo& event, bool isCompleted);

    LuaApi& script_;
    std::vector<GameEvents::IGameEventInfo*> events_;  // owned by the events' manager
};

}  // namespace Game::MergeGames
