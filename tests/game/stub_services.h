// Stubs of services that the game always has, but that most tests don't need.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/core/container.h"
#include "game/economy/energy_boost.h"
#include "game/rewards/reward_item.h"
#include "game/settings/balance_info.h"
#include "game/settings/remote_config.h"

namespace Game {

// Remote settings that a test can change while the game runs. There are none at first.
struct RemoteValues final : IGameRemoteConfig {
    // Writing to this map directly changes what the readers below return, but raises no event. Set
    // does both.
    std::map<std::string, std::string> texts;

    // The text is stored before the event is raised, so that a listener that reads the key in its
    // handler gets the new value.
    void Set(const std::string& key, const std::string& text) {
        texts[key] = text;
        OnActivateNewConfig.Raise();
    }
    bool HasParameter(const std::string& key) const override { return texts.contains(key); }
    void AddParameter(const std::string&, const Value&) override {}
    void FetchData(const Action<bool>&, float) override {}
    // A missing key and a key set to "" give the same result here. HasParameter tells them apart.
    std::string GetStringValue(const std::string& key) const override {
        const auto found = texts.find(key);
        return found == texts.end() ? "" : found->second;
    }
    // The getters of numbers and flags ignore the texts: after Set("n", "5") this still returns 0.
    // Settings for a test have to be read as strings or as models.
    int GetIntValue(const std::string&) const override { return 0; }
    int64_t GetLongValue(const std::string&) const override { return 0; }
    double GetDoubleValue(const std::string&) const override { return 0; }
    bool GetBoolValue(const std::string&) const override { return false; }
    std::vector<std::string> GetKeysByPrefix(const std::string&) const override { return {}; }
    // Without the key the model stays untouched, so the caller keeps its defaults. With it, the
    // text must be JSON.
    bool ReadModel(const std::string& key, const Type& type, void* model) const override {
        if (!HasParameter(key)) return false;
        FillFromJson(type, model, Json::Parse(GetStringValue(key)));
        return true;
    }
};

struct OneBalance final : IBalanceInfoProvider {
    BalanceName GetBalanceName(BalanceEntity) const override { return BalanceName::A; }
    bool SetActualBalanceName(BalanceEntity) override { return false; }
    int BalanceVersion() const override { return 1; }
    std::string GetBalanceNames() const override { return "a"; }
    bool FileExists(const std::string&) const override { return false; }
};

// The setter is ignored, so BoostEnabled stays false even after SetBoostEnabled(true).
struct NoBoost final : IEnergyBoost {
    bool IsAvailable() const override { return false; }
    bool BoostEnabled() const override { return false; }
    void SetBoostEnabled(bool) override {}
    void TutorialShown() override {}
};

// Orders may pay in the currencies of events. Here no event is active.
struct QuietEvents final : IEventCurrencies {
    std::string CurrencyIcon(const RewardItemGameEventCurrency&) const override { return "icon"; }
    bool IsOn(const RewardItemGameEventCurrency&) const override { return false; }
    void Receive(const RewardItemGameEventCurrency&) override {}
};

// Registers stubs of those services that aren't registered yet.
struct StubServices {
    StubServices() { Register(); }
    // This can be called repeatedly: services that are present stay as they are, including the
    // texts that a test has set. A test that wants another implementation registers it first.
    static void Register() {
        Provide<IGameRemoteConfig, RemoteValues>();
        Provide<IBalanceInfoProvider, OneBalance>();
        Provide<IEnergyBoost, NoBoost>();
        Provide<IEventCurrencies, QuietEvents>();
    }

  private:
    template <class Service, class Stub>
    static void Provide() {
        using DeduzUrazod::Container;
        if (!Container::Find<Service>()) Container::Register<Service>(std::make_shared<Stub>());
    }
};

// The cast isn't checked. It is valid only while the registered config is a RemoteValues, so a
// test that registers another implementation must not call this. The reference doesn't keep the
// object alive.
inline RemoteValues& TheRemoteValues() {
    return static_cast<RemoteValues&>(*DeduzUrazod::Container::Get<IGameRemoteConfig>());
}

}  // namespace Game
