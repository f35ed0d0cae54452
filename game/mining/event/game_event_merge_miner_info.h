#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/events/passes/pass_event.h"
#include "game/mining/rules/mining_event.h"
#include "game/settings/remote_models.h"

namespace Game::GameEvents {

struct MergeMinerRemoteSettings : PassSettings {
    MergeMinerRemoteSettings() {
        StartLevel = 11;
        Duration = 3;
        Cadence = 7;
    }
    static void Describe();
};

// A pass that leads through the mine: each run has a location of its own, and clearing it brings the points for its
// prizes. There is no further run after the sixth location.
class GameEventMergeMinerInfo final : public PassEvent, public IGameEventMergeMinerInfo {
  public:
    static constexpr int PlacesCount = 6;

    GameEventMergeMinerInfo();
    GameEventType Type() const override { return GameEventType::Standalone; }
    std::string AnalyticsId() const override;
    bool IsAvailable() const override;
    void OnMainButtonClickAction() override;
    // To be called when the player sees how much energy the product contains. They get this amount even if the remote
    // settings have another amount or product by the time that the payment arrives. Returns false if the product belongs
    // to another event.
    bool OfferEnergy(const std::string& sku, int amount);
    bool GiveBoughtEnergy(int amount);  // returns false if it can't be given

    // --- For the mine
    bool IsOpen() const override { return State() == EventState::Started; }
    std::shared_ptr<const MergeMiner::MineLevel> Level() override;
    Progress GetProgress() const override;
    void AddKeys(int count) override { PassEvent::AddKeys(count); }
    const std::vector<std::string>& RemovedBlockers() const override { return removedBlockers_; }
    void RemoveBlocker(const std::string& key) override;
    void ClearRemovedBlockers() override;
    bool TakeAllObjectivesCompleted() override;
    void SendAreaUnlockedEvent(int areaId) override;
    static void Describe();

  protected:
    const PassSettings& PassInfo() const override { return *settings_; }
    std::string WindowName() const override { return "WinMergeMiner"; }
    std::vector<std::string> BadgeNames() const override { return {"merge_miner_new_item"}; }
    void SetEnergyBonus(int value) override;
    const char* ScriptName() const override { return "event_merge_miner.lua"; }
    std::shared_ptr<LuaTable> ReadPrizes(LuaScriptHelper& script) const override;
    bool HasLaterRuns() const override { return PassEvent::HasLaterRuns() && place_ + 1 < PlacesCount; }
    void Enter() override;
    void ReadSettings() override;
    void OnActivate() override;
    bool OnStarting() override;
    void Finish(EventEnd end) override;
    void GrantPaidAhead() override;
    void OnRunEnded(EventEnd end) override;

  private:
    int NextPlace() const;  // the next one that wasn't played, from the current one on; PlacesCount if none is left
    void RegisterEnergyProducts();
    void OnEnergyPaid(const Payment& payment);
    Task<> EnterMine();
    Task<> LeaveMine();

    RemoteConfigJson<MergeMinerRemoteSettings> settings_{"event_merge_miner"};
    RemoteConfigJson<EventEnergyRemoteConfig> energyOffer_{"event_energy"};
    // What each energy product contained when the player last saw it, by SKU.
    std::map<std::string, int> offeredEnergy_;
    int keptEnergy_ = 0;      // paid for while no run was on; added once the next run starts
    std::vector<int> plays_;  // how often each location was played
    int place_ = 0;           // of the current run, or of the last one
    std::vector<std::string> removedBlockers_;
    int isEndAnnounced_ = 0;
    std::shared_ptr<const MergeMiner::MineLevel> level_;
};

}  // namespace Game::GameEvents
