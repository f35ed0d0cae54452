// The game's own analytics events. Amounts below 1 are an error line and aren't sent.
#pragma once
#include "game/economy/currency.h"
#include "platform/base/event.h"

namespace DeduzUrazod {
class AnalyticsEvent;
}

namespace Game {

class IGameAnalyticsManager {
  public:
    virtual ~IGameAnalyticsManager() = default;
    // `source` and `spentOn` say what for; an empty one is an error line and is sent as "not_defined".
    virtual void CurrencyAddedEvent(CurrencyType currency, int64_t quantity, const std::string& source) = 0;
    virtual void SpentEvent(CurrencyType currency, int64_t quantity, const std::string& spentOn) = 0;
    virtual std::string GetCurrencyName(CurrencyType currency) const = 0;
    virtual void SendPlayerNameChangedEvent(const std::optional<std::string>& name) = 0;  // nothing: as it is now
    virtual void SendNewLevelEvent(int level) = 0;
    virtual void SendFixEvent(const std::string& source) = 0;
    virtual void SendMergeItemAddedEvent(const std::string& itemKey, int quantity, const std::string& source) = 0;

    // Before an event is sent: who knows more of the player's progress adds it.
    Event<DeduzUrazod::AnalyticsEvent&> OnSend;
};

}  // namespace Game
