// The event that leads through the mine, as the mine itself knows it:
//     const auto event = Container::Get<IGameEventsManager>()->GetActiveEvent<IGameEventMergeMinerInfo>();
#pragma once
#include "game/mining/rules/mine_level.h"
#include "platform/base/event.h"

namespace Game::GameEvents {

class IGameEventMergeMinerInfo {
  public:
    virtual ~IGameEventMergeMinerInfo() = default;
    virtual bool IsOpen() const = 0;  // its run goes on
    virtual std::string AnalyticsId() const = 0;
    // The place of this run, made when it is first asked for. Whoever plays on it keeps it, also when the run ends.
    virtual std::shared_ptr<const MergeGames::MergeMiner::MineLevel> Level() = 0;

    // How far the player is on the way to the next prize. Without one it is the last prize, and reached.
    struct Progress {
        int Prize = 1;  // from 1 on
        int Keys = 0, Needed = 0;
    };
    virtual Progress GetProgress() const { return {}; }
    Event<> OnProgress;

    // --- Stored at once, as part of the caller's unit of work

    virtual void AddKeys(int count) = 0;  // towards the prizes
    virtual const std::vector<std::string>& RemovedBlockers() const = 0;
    virtual void RemoveBlocker(const std::string& key) = 0;
    virtual void ClearRemovedBlockers() = 0;

    // True when all prizes are reached and the player wasn't told yet. From then on that counts as told.
    virtual bool TakeAllObjectivesCompleted() = 0;
    virtual void SendAreaUnlockedEvent(int areaId) = 0;  // to analytics
};

}  // namespace Game::GameEvents
