// The game's own analytics events. For an amount below 1, an error is logged and nothing is sent.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "game/economy/currency.h"
#include "platform/base/event.h"

namespace DeduzUrazod {
class AnalyticsEvent;
}

namespace Game {

class IGameAnalyticsManager {
  public:
    virtual ~IGameAnalyticsManager() = default;
    // `source` and `spentOn` name the reason. For an empty one, an error is logged and "not_defined" is sent.
    virtual void CurrencyAddedEvent(CurrencyType currency, int64_t quantity, const std::string& source) = 0;
    virtual void SpentEvent(CurrencyType currency, int64_t quantity, const std::string& spentOn) = 0;
    virtual std::string GetCurrencyName(CurrencyType currency) const = 0;
    virtual void SendPlayerNameChangedEvent(const std::optional<std::string>& name) = 0;  // nothing: the current name
    virtual void SendNewLevelEvent(int level) = 0;
    virtual void SendFixEvent(const std::string& source) = 0;
    virtual void SendMergeItemAddedEvent(const std::string& itemKey, int quantity, const std::string& source) = 0;

    // Raised before an event is sent, so that listeners can add details of the player's progress.
    Event<AnalyticsEvent&> OnSend;
};

}  // namespace Game
