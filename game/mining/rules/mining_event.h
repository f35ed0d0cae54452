// The event that leads through the mine, as far as the mine itself needs it:
//     const auto event = Container::Get<IGameEventsManager>()->GetActiveEvent<IGameEventMergeMinerInfo>();
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/mining/rules/mine_level.h"
#include "platform/base/event.h"

namespace Game::GameEvents {

class IGameEventMergeMinerInfo {
  public:
    virtual ~IGameEventMergeMinerInfo() = default;
    virtual bool IsOpen() const = 0;  // whether the current run is still on
    virtual std::string AnalyticsId() const = 0;
    // Returns the location of the current run, loading it on first use. It may also be used after the run has ended.
    virtual std::shared_ptr<const MergeMiner::MineLevel> Level() = 0;

    // The player's progress towards the next prize. Once all are reached, the last prize with all of its points.
    struct Progress {
        int Prize = 1;  // starts at 1
        int Keys = 0, Needed = 0;
    };
    virtual Progress GetProgress() const { return {}; }
    Event<> OnProgress;

    // --- Stored at once, as part of the caller's unit of work

    virtual void AddKeys(int count) = 0;  // points towards the prizes
    virtual const std::vector<std::string>& RemovedBlockers() const = 0;
    virtual void RemoveBlocker(const std::string& key) = 0;
    virtual void ClearRemovedBlockers() = 0;

    // Returns true if all prizes are reached, but only once: later calls return false.
    virtual bool TakeAllObjectivesCompleted() = 0;
    virtual void SendAreaUnlockedEvent(int areaId) = 0;  // to analytics
};

}  // namespace Game::GameEvents
