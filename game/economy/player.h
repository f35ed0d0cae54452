#pragma once
#include <array>
#include <cmath>
#include <cstdint>
#include <iterator>
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "engine/core/container.h"
#include "game/economy/energy_handler.h"
#include "game/economy/levels.h"
#include "platform/types/persisted_json.h"

namespace pond {
class Preferences;
}

namespace Game {

// Names of global values.
constexpr const char *PlayerNameKey = "player_name", *InstallDateKey = "app_install_date",
                     *DayTaskKey = "player_day_task", *BoxDayTaskKey = "player_box_day_task";
// Preferences with what players keep who start over: the diamonds they had paid for, and which gifts they have received.
constexpr const char *KeptDiamondsKey = "player_initial_diamonds", *KeptGiftsKey = "player_initial_gifts";

// The balance is the progress through the levels, times 10^12.
class XpPointsHandler final : public Owner, public IXpPointsHandler, public ICurrencyHandler {
  public:
    void Initialize(std::function<int64_t()> getValue, std::function<void(int64_t)> setValue) override;
    bool IsModificationForbidden(int64_t delta) const override;
    bool HasCustomModifier() const override { return true; }
    bool ModifyValue(int64_t experience, int64_t& result) override;
    void CurrencyChanged(int64_t) override {}

    int Level() const override { return static_cast<int>(levels_.Progress()) + 1; }
    float CurLevelValue() const override {
        return static_cast<float>(levels_.Progress() - std::floor(levels_.Progress()));
    }
    double LevelValue() const override { return levels_.Progress(); }
    int64_t Score() const override { return levels_.Score(); }

  private:
    void ReadLevels(double progress);

    std::function<int64_t()> getValue_;
    Levels levels_;
    int notifiedLevel_ = 1;
};

// The only player object. Scripts create it after the services for the id, timers, remote values, balance and texts.
class PlayerGame final : public Owner, public IPlayerGame, public ICurrencyHandlers, public IDisposable {
  public:
    PlayerGame();
    // Initialises a new player if none is stored. Throws and writes nothing if the database can't be read.
    explicit PlayerGame(Preferences& preferences);

    const std::string& Id() const override { return id_; }
    const std::string& Name() const override { return name_; }
    void SetName(const std::string& name) override;
    const std::string& DefaultName() const override { return defaultName_; }

    int64_t GetCurrencyValue(CurrencyType currency) const override { return BalanceOf(currency).value; }
    bool ModifyCurrency(CurrencyType currency, int64_t amount) override;

    void SetCustomCurrencyHandler(CurrencyType currency, std::shared_ptr<ICurrencyHandler> handler) override;
    std::shared_ptr<ICurrencyHandler> GetCustomCurrencyHandler(CurrencyType currency) const override;

    IEnergyHandler& EnergyHandler() override { return *energy_; }
    IEventEnergyHandler& EventEnergyHandler() override { return *eventEnergy_; }
    IXpPointsHandler& XpPointsHandler() override { return *xpPoints_; }

    int DayTask() const override { return dayTask_; }
    void SetDayTask(int day) override;
    int BoxDayTask() const override { return boxDayTask_; }
    void SetBoxDayTask(int day) override;

    int TotalTrophyCount() const override;
    void AddTrophyItem(int rank) override;

    void Dispose() override;

    static void Describe();

  private:
    struct Balance {
        int64_t value = 0;
        int64_t notified = 0;                       // last value that listeners were notified of
        std::shared_ptr<ICurrencyHandler> handler;  // null: the currency has no rules of its own
    };
    const Balance& BalanceOf(CurrencyType currency) const;
    Balance& BalanceOf(CurrencyType currency) { return const_cast<Balance&>(std::as_const(*this).BalanceOf(currency)); }
    void ReadBalances();
    void BeginFirstDay(Preferences& preferences);
    void SendStartEvents(const Preferences& preferences, bool isNew) const;
    void SetBalance(CurrencyType currency, int64_t value);

    std::string id_, name_, defaultName_;
    std::array<Balance, std::size(AllCurrencies)> balances_;
    int dayTask_, boxDayTask_;
    PersistedJson<std::map<int, int>> trophies_;  // counts by rank
    std::shared_ptr<class EnergyHandler> energy_;
    std::shared_ptr<class EventEnergyHandler> eventEnergy_;
    std::shared_ptr<class XpPointsHandler> xpPoints_;
};

}  // namespace Game
