/*
 * Shows a short message with a picture and a text that rises, fades out and is destroyed. Create()
 * copies the object of this component, so the template itself can be used again. The copy is then
 * filled, and Rise() hands it to the given animations, which own the rest of its life.
 */
#include "engine/ui/components/popup_info_prefab.h"

#include "engine/resources/resource_key.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod::UI {

PopupInfoPrefab& PopupInfoPrefab::Create(Object& root) const {
    Object& copy = Object::Copy(Host(), &root);
    copy.SetActive(true);
    return *copy.Get<PopupInfoPrefab>();
}

void PopupInfoPrefab::SetImage(const std::string& sprite) {
    // An empty name hides the picture's object and leaves its sprite as it is.
    if (sprite.empty()) return imageObj_->Host().SetActive(false);
    imageObj_->SetSprite(sprite);
}

void PopupInfoPrefab::SetText(const std::string& text) { textObj_->SetText(text); }

void PopupInfoPrefab::Rise(Vector2 from, Animations& animations, const PopupRise& rise,
                           const Action<bool>& onComplete) {
    // The callbacks hold a Ref instead of `this`, and the last one checks it, as the popup may be
    // destroyed before the animation ends.
    const Ref<Object> popup = &Host();
    Tween rising{.seconds = rise.seconds, .ease = rise.ease, .target = popup};
    rising.step = [popup, from, distance = rise.distance](float t) {
        popup->SetWorldPosition(from + Vector2{0, distance * t});
    };
    animations.Register(rising, [popup, onComplete](bool forced) {
        if (popup) Destroy(*popup);
        onComplete(forced);
    });
    // Without a Group the popup still rises, but doesn't fade.
    const Ref<Group> group = popup->Get<Group>();
    if (!group) return;
    constexpr float fade = 0.2f;
    // Ends together with the rise: if that takes 1.5 seconds, the fade starts after 1.3.
    animations.Register({.seconds = fade, .delay = rise.seconds - fade, .target = group, .step = [group](float t) {
        group->SetAlpha(1 - t);
    }});
}

void PopupInfoPrefab::Describe() {
    Class<PopupInfoPrefab> c("DeduzUrazod.UI.PopupInfoPrefab");
    c.bases<Component>();
    c.method("Create", &PopupInfoPrefab::Create);
    c.method("SetImage", &PopupInfoPrefab::SetImage).optional();
    c.method("SetImage", +[](PopupInfoPrefab& popup, const CompositeKey& sprite) { popup.SetImage(sprite.FullKey()); });
    c.method("SetText", &PopupInfoPrefab::SetText);
    c.method("SetInfo", &PopupInfoPrefab::SetInfo).optional();
    c.method("SetInfo", +[](PopupInfoPrefab& popup, const CompositeKey& sprite, const std::string& text) {
        popup.SetInfo(sprite.FullKey(), text);
    });
    c.parts<&PopupInfoPrefab::imageObj_, &PopupInfoPrefab::textObj_>();
}

}  // namespace DeduzUrazod::UI
