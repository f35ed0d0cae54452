/*
 * Holds what flying rewards need: the flights, the handler that moves them and the popups that
 * rise beside them. OnCreated() builds these on the component's own object and then publishes the
 * component, so Instance() depends on it having run. Icons and popups are created under that same
 * object.
 */
#include "game/hud/currency_animation_helper.h"

#include "game/hud/counters.h"
#include "platform/types/describe.h"

namespace Game::UI {

Ref<CurrencyAnimationHelper> CurrencyAnimationHelper::instance_;

void CurrencyAnimationHelper::OnCreated() {
    movements_ = &Host().Add<AnimationHandler>();
    held_ = movements_->shared_from_this();
    // The flights run on the handler's animations, so the handler has to be added first.
    flights_.emplace(*this, movements_->All());
    instance_ = this;
}

std::shared_ptr<CurrencyAnimationHelper> CurrencyAnimationHelper::Instance() {
    // Shares the owner's reference count but points to the typed component.
    return {instance_->shared_from_this(), instance_.Get()};
}

Object& CurrencyAnimationHelper::CreateIcon(CurrencyType currency) {
    Object& icon = Object::Make("icon", &Host());
    icon.SetSize({60, 60});
    icon.Add<Image>().SetSprite("icons:" + CurrencyIcon(currency));
    return icon;
}

void CurrencyAnimationHelper::ThrowPopup(const PopupInfoPrefab& prefab, Vector2 from,
                                         const std::optional<std::string>& text,
                                         const std::optional<std::string>& sprite, const PopupRise& rise,
                                         const Action<bool>& onComplete) {
    PopupInfoPrefab& popup = prefab.Create(Host());
    if (text) popup.SetText(*text);
    if (sprite) popup.SetImage(*sprite);
    popup.Rise(from, popups_, rise, onComplete);
}

void CurrencyAnimationHelper::ThrowPopup(Vector2 from, const std::string& text, const std::string& sprite,
                                         const PopupRise& rise, const Action<bool>& onComplete) {
    ThrowPopup(*popupPrefab_, from, text, sprite, rise, onComplete);
}

void CurrencyAnimationHelper::Describe() {
    Class<CurrencyAnimationHelper> c("Game.UI.CurrencyAnimationHelper");
    c.bases<Component>();
    c.staticMethod("CalcObjectsQuantity",
                   +[](int value, int minValue, int maxValue, bool isSimple, int minObjects, int maxObjects) {
        // The minimum is applied last and wins if the limits cross. With limits of 3 and 10, a
        // value of 25 gives 10 and a value of 1 gives 3.
        return isSimple ? std::max(minObjects, std::min(value, maxObjects))
                        : CalcObjectsQuantity(value, minValue, maxValue, minObjects, maxObjects);
    });
    c.field("popupPrefab", &CurrencyAnimationHelper::popupPrefab_).hidden();
}

}  // namespace Game::UI
