// The layer above all windows in which rewards fly to counters. Both services for flying rewards use it: counters.h, and
// rewards_animation_handler.h for scripts.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/effects/flights.h"
#include "engine/scenes/animation_handler.h"
#include "engine/ui/components/popup_info_prefab.h"
#include "game/economy/currency.h"

namespace Game::UI {

class CurrencyAnimationHelper final : public Component {
  public:
    // Throws GoneError if the scene with the layer isn't loaded.
    static std::shared_ptr<CurrencyAnimationHelper> Instance();

    DeduzUrazod::Flights& Flights() { return *flights_; }
    AnimationHandler& Movements() const { return *movements_; }  // of the flights
    Object& CreateIcon(CurrencyType currency);
    // Shows a popup that rises from a point of the canvas and fades. What isn't given stays as it is in the template.
    void ThrowPopup(const PopupInfoPrefab& prefab, Vector2 from, const std::optional<std::string>& text,
                    const std::optional<std::string>& sprite, const PopupRise& rise = {},
                    const Action<bool>& onComplete = {});
    // Uses the layer's own template for the popup.
    void ThrowPopup(Vector2 from, const std::string& text, const std::string& sprite, const PopupRise& rise = {},
                    const Action<bool>& onComplete = {});
    void CancelPopups() { popups_.CancelAll(); }
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    static Ref<CurrencyAnimationHelper> instance_;
    Ref<PopupInfoPrefab> popupPrefab_;
    Ref<AnimationHandler> movements_;
    std::shared_ptr<Owner> held_;  // the same one: services use the flights even after the layer was destroyed
    std::optional<DeduzUrazod::Flights> flights_;
    Animations popups_{*this};
};

// --- For scripts

using Flight = std::optional<int>;      // nil if nothing flies
using OnLanded = Action<Flight, bool>;  // the flight, and whether it was cancelled

// Starts a flight with `fly`, which receives the callback for its end and returns its id, or 0.
template <class F>
Flight Launch(const OnLanded& onLanded, F&& fly) {
    const auto flight = std::make_shared<Flight>();
    const int id = fly([flight, onLanded](bool forced) { onLanded(*flight, forced); });
    if (id != 0) *flight = id;
    return *flight;
}

}  // namespace Game::UI
