/*
 * Declares the manager that is both the hub where providers are registered and the source of the
 * game's typed events, so that one object can be put into the container under both interfaces.
 */
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/analytics.h"
#include "game/analytics/game_analytics.h"

namespace Game {

// Adds the player's identity and progress to each event.
class GameAnalyticsManager final : public AnalyticsManager, public IGameAnalyticsManager {
  public:
    GameAnalyticsManager(std::string playerId, bool isSandbox);

    void CurrencyAddedEvent(CurrencyType currency, int64_t quantity, const std::string& source) override;
    void SpentEvent(CurrencyType currency, int64_t quantity, const std::string& spentOn) override;
    std::string GetCurrencyName(CurrencyType currency) const override;
    void SendPlayerNameChangedEvent(const std::optional<std::string>& name) override;
    void SendNewLevelEvent(int level) override;
    void SendFixEvent(const std::string& source) override;
    void SendMergeItemAddedEvent(const std::string& itemKey, int quantity, const std::string& source) override;

  protected:
    void Complete(AnalyticsEvent& event) override;

  private:
    // Runs when the player is registered. The word "class" in the parameter declares IPlayerGame
    // on the spot, which spares an include.
    void Listen(const std::shared_ptr<class IPlayerGame>& player);

    std::string playerId_;
    bool isSandbox_;
};

}  // namespace Game
