// Implements the service of counters.h. The application's script constructs it once the windows' scene is loaded.
#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/hud/counters.h"
#include "game/hud/currency_animation_helper.h"
#include "game/hud/currency_counter.h"
#include "game/hud/ui_top_panel.h"

namespace Game::UI {

class CurrencyUIHandlersManager final : public Owner, public ICurrencyUIHandlersManager {
  public:
    CurrencyUIHandlersManager();

    void RegisterHandler(CurrencyCounter& counter) override {
        std::erase_if(counters_, [&](const auto& old) { return !old || old == &counter; });
        counters_.emplace_back(&counter);
    }
    Ref<CurrencyCounter> GetHandler(CurrencyType currency) override;
    bool HasCounter(CurrencyType currency) const override { return FindCounter(currency) != nullptr; }
    void SuspendUpdate(bool latestOnly) override;
    void ResumeUpdate() override;
    bool IsQuiet() const override;
    bool IsFlying() const override { return inTheAir_ > 0; }
    int AnimateCharging(CurrencyType currency, int pieces, Vector2 from, const Completion& onComplete) override;
    int AnimateCharging(CurrencyType currency, Object& flying, const Completion& onComplete) override;
    int AnimateToStack(Object& flying, int items, const Completion& onComplete, const FlightPath& path) override;
    int Fly(Flights::Swarm swarm) override;
    void CancelAnimation(int flight) override { layer_->Flights().Cancel(flight); }
    void AddStack(Ref<Object> stack) override { stacks_.push_back(stack); }
    int ItemsOnTheWay() const override;
    std::shared_ptr<void> HoldItems(int items) override;
    void ThrowPopupInfo(Vector2 position, const std::string& text, const std::string& sprite) override {
        layer_->ThrowPopup(position, text, sprite);
    }
    static void Describe();

  private:
    CurrencyCounter* FindCounter(CurrencyType currency) const;
    Ref<Object> FindStack();                  // on the visible screen; null if there is none
    int Track(int flight, Ref<Object> goal);  // returns the flight
    void ChangeItemsOnTheWay(int by);
    void CancelHidden();
    // Keeps the counters above the windows while something is flying.
    void Depart(const CurrencyCounter& counter);
    void Land();       // resumes the counters after the last flight
    void EndFlight();  // leaves them to the caller

    std::shared_ptr<CurrencyAnimationHelper> layer_ = CurrencyAnimationHelper::Instance();
    std::vector<Ref<CurrencyCounter>> counters_;  // the one that appeared last is the last
    std::vector<Ref<Object>> stacks_;
    std::vector<std::pair<int, Ref<Object>>> goals_;  // of flights, by their ids, as long as any is in the air
    int inTheAir_ = 0;                                // flights
    int itemsOnTheWay_ = 0;                           // to the stack
    bool isStackFrozen_ = false;
    Ref<UiTopPanel> raisedBar_;
    Animations animations_{*this};
};

}  // namespace Game::UI
