// Lets scripts fly anything between two points of the screen and show popups from their own templates, above all
// windows. C++ uses counters.h. The application's script constructs the service once the windows' scene is loaded.
//
//     local flights = Container.Get("Game.UI.IRewardsAnimationHandler")
//     flights:AnimateCharging(leaf, false, 5, from, to, nil, function(flight, forced) ... end)
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "game/hud/currency_animation_helper.h"

namespace Game::UI {

struct IRewardsAnimationHandler {  // known to scripts as the name of the service
    virtual ~IRewardsAnimationHandler() = 0;
};

// All positions are in pixels.
class RewardsAnimationHandler final : public Owner, public IRewardsAnimationHandler {
  public:
    // Moves the object itself, and destroys it at the end.
    Flight AnimateCharging(Object& flying, Vector2 to, const OnLanded& onLanded);
    // Lets copies burst out of `from` and fly to `to` one after the other. With `isFirst`, the original is one of them.
    Flight AnimateCharging(Object& original, bool isFirst, int pieces, Vector2 from, Vector2 to,
                           const Action<>& onArrived, const OnLanded& onLanded);
    // Moves a currency's picture, or lets several burst out.
    Flight AnimateCurrencyCharging(CurrencyType currency, Vector2 from, Vector2 to, const OnLanded& onLanded);
    Flight AnimateCurrencyCharging(CurrencyType currency, int pieces, Vector2 from, Vector2 to,
                                   const Action<>& onArrived, const OnLanded& onLanded);
    // Moves the object to the stack of items that wait for a free cell, and destroys it there, or at once if there is
    // no stack.
    Flight AnimateStackCharging(Object& flying, const OnLanded& onLanded);
    void CancelAnimation(Flight flight);
    // What isn't given stays as it is in the template. Without one, the text is required.
    void ThrowPopupInfo(Vector2 at, const std::optional<std::string>& text, Ref<PopupInfoPrefab> own,
                        const std::optional<std::string>& sprite);
    static void Describe();

  private:
    Object* MakePicture(CurrencyType currency);  // null if the currency has none
    // Calls `fly` with the target, which is invisible, and with the callback for the end of the flight.
    template <class F>
    Flight LaunchTo(Vector2 to, const OnLanded& onLanded, F&& fly);

    std::shared_ptr<CurrencyAnimationHelper> layer_ = CurrencyAnimationHelper::Instance();
};

}  // namespace Game::UI
