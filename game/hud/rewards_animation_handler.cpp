#include "game/hud/rewards_animation_handler.h"

#include "engine/core/container.h"
#include "game/hud/counters.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::UI {

IRewardsAnimationHandler::~IRewardsAnimationHandler() = default;

template <class F>
RewardsAnimationHandler::Flight RewardsAnimationHandler::Launch(Vector2 to, Vector2 size, const OnLanded& onLanded,
                                                                F&& fly) {
    const Ref<Object> goal = &Object::Make("goal", &layer_->Host());
    goal->SetSize(size);
    goal->SetWorldPosition(TheScreen().ToWorld(to));
    const auto flight = std::make_shared<Flight>();
    const int id = fly(goal, Action<bool>(*this, [goal, flight, onLanded](bool forced) {
        if (goal) Destroy(*goal);
        onLanded(*flight, forced);
    }));
    if (id != 0) *flight = id;
    return *flight;
}

RewardsAnimationHandler::Flight RewardsAnimationHandler::AnimateCharging(Object& flying, Vector2 to,
                                                                         const OnLanded& onLanded) {
    return Launch(to, flying.Size(), onLanded, [&](Ref<Object> goal, Action<bool> onComplete) {
        return flights_.Fly(flying, goal, std::move(onComplete));
    });
}

RewardsAnimationHandler::Flight RewardsAnimationHandler::AnimateCharging(Object& original, bool isFirst, int pieces,
                                                                         Vector2 from, Vector2 to,
                                                                         const Action<>& onArrived,
                                                                         const OnLanded& onLanded) {
    const Flight flight = Launch(to, {}, onLanded, [&](Ref<Object> goal, Action<bool> onComplete) {
        return flights_.Fly({.original = &original,
                             .pieces = pieces,
                             .from = TheScreen().ToWorld(from),
                             .goal = goal,
                             .onArrived = {*this, [onArrived](int) { onArrived(); }},
                             .onComplete = std::move(onComplete)});
    });
    if (isFirst) Destroy(original);  // replaced by the first copy
    return flight;
}

Object* RewardsAnimationHandler::MakePicture(CurrencyType currency) {
    if (currency == CurrencyType::Unknown)
        return LogError("RewardsAnimationHandler: There is no prefab for currency 'Unknown'!", this), nullptr;
    return &layer_->CreateIcon(currency);
}

RewardsAnimationHandler::Flight RewardsAnimationHandler::AnimateCurrencyCharging(CurrencyType currency, Vector2 from,
                                                                                 Vector2 to, const OnLanded& onLanded) {
    Object* picture = MakePicture(currency);
    if (!picture) {
        onLanded({}, false);
        return Flight();
    }
    picture->SetWorldPosition(TheScreen().ToWorld(from));
    return AnimateCharging(*picture, to, onLanded);
}

RewardsAnimationHandler::Flight RewardsAnimationHandler::AnimateCurrencyCharging(CurrencyType currency, int pieces,
                                                                                 Vector2 from, Vector2 to,
                                                                                 const Action<>& onArrived,
                                                                                 const OnLanded& onLanded) {
    Object* picture = MakePicture(currency);
    if (!picture) {
        onLanded({}, false);
        return Flight();
    }
    return AnimateCharging(*picture, true, pieces, from, to, onArrived, onLanded);
}

RewardsAnimationHandler::Flight RewardsAnimationHandler::AnimateStackCharging(Object& flying,
                                                                              const OnLanded& onLanded) {
    const auto flight = std::make_shared<Flight>();
    const int id = DeduzUrazod::Container::Get<ICurrencyUIHandlersManager>()->AnimateToStack(
        flying, {*this, [flight, onLanded](bool forced) { onLanded(*flight, forced); }});
    if (id == 0) {
        Destroy(flying);
        return Flight();
    }
    return *flight = -id;
}

// Flights to the stack belong to the counters, and have negative numbers here.
void RewardsAnimationHandler::CancelAnimation(Flight flight) {
    if (!flight) return;
    if (*flight < 0) return DeduzUrazod::Container::Get<ICurrencyUIHandlersManager>()->CancelAnimation(-*flight);
    if (!flights_.Exists(*flight))
        return LogError(fmt::format("AnimationHandler: specified group '{}' doesn't found!", *flight), this);
    flights_.Cancel(*flight);
}

void RewardsAnimationHandler::ThrowPopupInfo(Vector2 at, const std::optional<std::string>& text,
                                             Ref<PopupInfoPrefab> own, const std::optional<std::string>& sprite) {
    const Vector2 position = TheScreen().ToWorld(at);
    if (!own && !text) return LogError("RewardsAnimationHandler: Text not defined!", this);
    if (!own) {
        const auto counters = DeduzUrazod::Container::Get<ICurrencyUIHandlersManager>();
        return counters->ThrowPopupInfo(position, *text, sprite.value_or(""));
    }
    PopupInfoPrefab& popup = own->Create(layer_->Host());
    if (text) popup.SetText(*text);
    if (sprite) popup.SetImage(*sprite);
    popup.Rise(position, animations_);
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
    c.method("AnimateStackCharging", &RewardsAnimationHandler::AnimateStackCharging);
    c.method("CancelAnimation", &RewardsAnimationHandler::CancelAnimation);
    c.method("ThrowPopupInfo", &RewardsAnimationHandler::ThrowPopupInfo);
}

}  // namespace Game::UI
