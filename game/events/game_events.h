// Live events: what is on for some days beside the main game. Scripts make the manager early, because rewards look for
// it, and initialize it once the player and the board's content stand.
//     if (auto event = Container::Get<IGameEventsManager>()->GetActiveEvent(GameEventType::Tournament)) ...
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/rewards/reward_item.h"
#include "platform/base/event.h"

namespace Game {

class IGameEventInfo {
  public:
    virtual ~IGameEventInfo() = default;
    virtual const std::string& Name() const = 0;
    virtual GameEventType Type() const = 0;  // flags

    Event<IGameEventInfo&, bool> OnFinish;  // whether the player completed it
};

// --- Events that are played beside the merge board, as the board sees them

class IGameEventCollectRewardsInfo : public IGameEventInfo {
  public:
    virtual void AddValue(int value) = 0;
};
class IGameEventPiggyBankInfo : public IGameEventInfo {
  public:
    virtual void AddValue(int value) = 0;
};
class IGameEventBoardGameInfo : public IGameEventInfo {
  public:
    virtual void AddTickets(int count) = 0;
};

class IGameEventsManager {
  public:
    virtual ~IGameEventsManager() = default;
    virtual std::vector<std::shared_ptr<IGameEventInfo>> ActiveEvents() const = 0;
    // Whether it is on or not. Null with an error line when there is none of that name.
    virtual std::shared_ptr<IGameEventInfo> GetEvent(const std::string& name) const = 0;
    virtual std::shared_ptr<IGameEventInfo> GetEvent(GameEventType type) const = 0;
    virtual std::shared_ptr<IGameEventInfo> GetActiveEvent(const std::string& name) const = 0;
    virtual std::shared_ptr<IGameEventInfo> GetActiveEvent(GameEventType type) const = 0;
    // The active event of this kind: GetActiveEvent<IGameEventPiggyBankInfo>(). Null when there is none.
    template <class T>
    std::shared_ptr<T> GetActiveEvent() const {
        for (const auto& event : ActiveEvents())
            if (auto found = std::dynamic_pointer_cast<T>(event)) return found;
        return nullptr;
    }

    Event<IGameEventInfo&> OnEventActivate;
};

// There are no events yet.
class GameEventsManager final : public IGameEventsManager {
  public:
    void Initialize() {}
    std::vector<std::shared_ptr<IGameEventInfo>> ActiveEvents() const override { return {}; }
    std::shared_ptr<IGameEventInfo> GetEvent(const std::string&) const override { return nullptr; }
    std::shared_ptr<IGameEventInfo> GetEvent(GameEventType) const override { return nullptr; }
    std::shared_ptr<IGameEventInfo> GetActiveEvent(const std::string&) const override { return nullptr; }
    std::shared_ptr<IGameEventInfo> GetActiveEvent(GameEventType) const override { return nullptr; }
};

}  // namespace Game
