#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/container.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/events/game_events.h"

namespace Game::GameEvents {

class GameEventInfo;

// Creates the events listed in events_config.lua. Whenever an event has become available or has ended, this class calls
// events_manager.lua, which decides whether one begins. In that script, `this` is the GameEventsManager.
class GameEventsManager final : public Owner, public IGameEventsManager, public IEventCurrencies, public IDisposable {
  public:
    using IGameEventsManager::GetEvent;
    // To be called once the player and the board's content are loaded.
    void Initialize();
    void Dispose() override;

    Events RegisteredGameEvents() const override { return events_; }
    Events ActiveEvents() const override;
    Events GetAvailableEvents() const;
    std::shared_ptr<IGameEventInfo> CurrentEventInfo() const override { return current_; }
    std::shared_ptr<IGameEventInfo> GetEvent(const std::string& name) const override;
    void ActivateEvent(const std::shared_ptr<GameEventInfo>& event);

    std::string CurrencyIcon(const RewardItemGameEventCurrency& item) const override;
    bool IsOn(const RewardItemGameEventCurrency& item) const override;
    void Receive(const RewardItemGameEventCurrency& item) override;
    static void Describe();

  private:
    void ReadConfig();
    void Add(const std::string& id, const std::string& name, const std::shared_ptr<LuaTable>& entry);
    void Update();
    Events FilterByScript(std::string_view function) const;
    std::shared_ptr<IGameEventInfo> Find(const RewardItemGameEventCurrency& item) const;

    Events events_;
    std::shared_ptr<IGameEventInfo> current_;
    mutable LuaScriptHelper script_;
};

}  // namespace Game::GameEvents
