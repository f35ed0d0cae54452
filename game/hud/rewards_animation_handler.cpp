#include "game/hud/rewards_animation_handler.h"

#include "engine/core/container.h"
#include "engine/resources/resource_key.h"
#include "game/hud/counters.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::UI {

IRewardsAnimationHandler::~IRewardsAnimationHandler() = default;

template <class F>
Flight RewardsAnimationHandler::LaunchTo(Vector2 to, const OnLanded& onLanded, F&& fly) {
    const Ref<Object> goal = &Object::Make("goal", &layer_->Host());
    goal->SetWorldPosition(TheScreen().ToWorld(to));
    const OnLanded onEnd(*this, [goal, onLanded](Flight flight, bool forced) {
        if (goal) Destroy(*goal);
        onLanded(flight, forced);
    });
    return Launch(onEnd, [&](const Action<bool>& onComplete) { return fly(goal, onComplete); });
}

Flight RewardsAnimationHandler::AnimateCharging(Object& flying, Vector2 to, const OnLanded& onLanded) {
    return LaunchTo(to, onLanded, [&](Ref<Object> goal, const Action<bool>& onComplete) {
        return layer_->Flights().Fly(flying, goal, onComplete);
    });
}

Flight RewardsAnimationHandler::AnimateCharging(Object& original, bool isFirst, int pieces, Vector2 from, Vector2 to,
                                                const Action<>& onArrived, const OnLanded& onLanded) {
    const Flight flight = LaunchTo(to, onLanded, [&](Ref<Object> goal, const Action<bool>& onComplete) {
        return layer_->Flights().Fly({.original = &original,
                                      .pieces = pieces,
                                      .from = TheScreen().ToWorld(from),
                                      .goal = goal,
                                      .onArrived = {*this, [onArrived](int) { onArrived(); }},
                                      .onComplete = onComplete});
    });
    if (isFirst) Destroy(original);  // replaced by the first copy
    return flight;
}

Object* RewardsAnimationHandler::MakePicture(CurrencyType currency) {
    if (currency == CurrencyType::Unknown) {
        LogError(this, "RewardsAnimationHandler: There is no prefab for currency 'Unknown'!");
        return nullptr;
    }
    return &layer_->CreateIcon(currency);
}

Flight RewardsAnimationHandler::AnimateCurrencyCharging(CurrencyType currency, Vector2 from, Vector2 to,
                                                        const OnLanded& onLanded) {
    Object* picture = MakePicture(currency);
    if (!picture) {
        onLanded({}, false);
        return Flight();
    }
    picture->SetWorldPosition(TheScreen().ToWorld(from));
    return AnimateCharging(*picture, to, onLanded);
}

Flight RewardsAnimationHandler::AnimateCurrencyCharging(CurrencyType currency, int pieces, Vector2 from, Vector2 to,
                                                        const Action<>& onArrived, const OnLanded& onLanded) {
    Object* picture = MakePicture(currency);
    if (!picture) {
        onLanded({}, false);
        return Flight();
    }
    return AnimateCharging(*picture, true, pieces, from, to, onArrived, onLanded);
}

Flight RewardsAnimationHandler::AnimateStackCharging(Object& flying, const OnLanded& onLanded) {
    const Flight flight = Launch(onLanded, [&](const Action<bool>& onComplete) {
        return Container::Get<ICurrencyUIHandlersManager>()->AnimateToStack(flying, 1, onComplete);
    });
    if (!flight) Destroy(flying);
    return flight;
}

void RewardsAnimationHandler::CancelAnimation(Flight flight) {
    if (!flight) return;
    if (!layer_->Flights().Exists(*flight))
        return LogError(this, "AnimationEntityRepository: specified group '{}' doesn't found!", *flight);
    layer_->Flights().Cancel(*flight);
}

void RewardsAnimationHandler::ThrowPopupInfo(Vector2 at, const std::optional<std::string>& text,
                                             Ref<PopupInfoPrefab> own, const std::optional<std::string>& sprite) {
    const Vector2 position = TheScreen().ToWorld(at);
    if (!own && !text) return LogError(this, "RewardsAnimationHandler: Text not defined!");
    if (own)
        layer_->ThrowPopup(*own, position, text, sprite);
    else
        layer_->ThrowPopup(position, *text, sprite.value_or(""));
}

void RewardsAnimationHandler::Describe() {
    Class<IRewardsAnimationHandler> service("Game.UI.IRewardsAnimationHandler");
    Class<RewardsAnimationHandler> c("Game.UI.RewardsAnimationHandler");
    c.bases<IRewardsAnimationHandler>();
    c.constructor<>();
    c.method<Flight(Object&, Vector2, const OnLanded&)>("AnimateCharging", &RewardsAnimationHandler::AnimateCharging);
    c.method<Flight(Object&, bool, int, Vector2, Vector2, const Action<>&, const OnLanded&)>(
        "AnimateCharging", &RewardsAnimationHandler::AnimateCharging);
    c.method<Flight(CurrencyType, Vector2, Vector2, const OnLanded&)>(
        "AnimateCurrencyCharging", &RewardsAnimationHandler::AnimateCurrencyCharging);
    c.method<Flight(CurrencyType, int, Vector2, Vector2, const Action<>&, const OnLanded&)>(
        "AnimateCurrencyCharging", &RewardsAnimationHandler::AnimateCurrencyCharging);
    c.property("AnimationHandler",
               +[](const RewardsAnimationHandler& flights) { return &flights.layer_->Movements(); });
    c.method("AnimateStackCharging", &RewardsAnimationHandler::AnimateStackCharging);
    c.method("CancelAnimation", &RewardsAnimationHandler::CancelAnimation);
    c.method("ThrowPopupInfo", &RewardsAnimationHandler::ThrowPopupInfo);
    c.method("ThrowPopupInfo", +[](RewardsAnimationHandler& self, Vector2 at, const std::optional<std::string>& text,
                                   Ref<PopupInfoPrefab> own, const CompositeKey& sprite) {
        self.ThrowPopupInfo(at, text, own, sprite.FullKey());
    });
}

}  // namespace Game::UI
