#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/container.h"
#include "game/analytics/player_activity.h"
#include "game/economy/currency.h"
#include "platform/base/action.h"
#include "platform/base/owner.h"
#include "platform/types/persisted_json.h"

namespace Game {

class PlayerCustomActivityInspector final : public IPlayerCustomActivityInspector {
  public:
    PlayerCustomActivityInspector() = default;  // for reading from JSON
    PlayerCustomActivityInspector(std::string name, DateTime now)
        : name_(std::move(name)), start_(now), countedTo_(now) {}

    const std::string& Name() const override { return name_; }
    DateTime StartTime() const override { return start_; }
    TimeSpan PlayTime() const override { return playTime_; }
    int64_t SpentDiamonds() const override { return spentDiamonds_; }
    float GetItemsRate() override;
    void SendAnalytics() const override;

    void Count(DateTime now);  // counts the time up to now as played
    void Skip(DateTime now);   // leaves out the time up to now
    void AddItems(int count) { items_ += count; }
    void AddSpentDiamonds(int64_t count) { spentDiamonds_ += count; }
    Action<> save;  // set by the owner, which stores all counters together

    static void Describe();

  private:
    std::string name_;
    DateTime start_, countedTo_;
    TimeSpan playTime_;
    int64_t spentDiamonds_ = 0;
    int items_ = 0;
};

// To be created once IAppMain, the session and the player exist.
class PlayerActivityInspector final : public Owner, public IPlayerActivityInspector, public IDisposable {
  public:
    PlayerActivityInspector();
    void Dispose() override;  // counts the time since the game got the focus, which it may still have at the end

    DateTime StartTime() const override { return common_->start; }
    TimeSpan TotalPlayTime() const override { return common_->playTime; }
    int TotalItems() const override { return common_->items; }
    int SessionItems() const override { return sessionItems_; }
    float GetTotalItemsRate() override;
    float GetSessionItemsRate() override;
    void ReportTaskComplete(const std::vector<GivenItems>& items) override;

    std::shared_ptr<IPlayerCustomActivityInspector> GetInspector(const std::string& name,
                                                                 bool createIfMissing) override;
    std::shared_ptr<IPlayerCustomActivityInspector> CreateInspector(const std::string& name) override;
    void ReleaseInspector(const std::shared_ptr<IPlayerCustomActivityInspector>& inspector) override;

    static void Describe();

  private:
    struct Common {
        DateTime start;
        TimeSpan playTime;
        int items = 0;
        DateTime countedTo;
        TimeSpan largestJump;  // how far the clock was set back (negative); 0 once it has caught up
        bool hasJumped = false;
    };
    using Inspectors = std::vector<std::shared_ptr<PlayerCustomActivityInspector>>;

    void BeginWeek();
    void Report();
    void Update();
    void OnFocus(bool hasFocus);
    void OnNewSession();
    void OnCurrency(CurrencyType currency, int64_t before, int64_t now);
    std::shared_ptr<PlayerCustomActivityInspector> Find(const std::string& name) const;

    PersistedJson<Common> common_;
    PersistedJson<Inspectors> inspectors_;
    int sessionItems_ = 0;
    TimeSpan sessionTime_;
    bool hasFocus_ = true;
};

}  // namespace Game
