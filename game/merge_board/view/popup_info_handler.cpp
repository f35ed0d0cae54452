/*
 * Shows short-lived messages as copies of prefabs under its own host and destroys them when their
 * tweens end. The Show functions share Play(), which registers the tween with the caller's
 * AnimationHandler or, without one, with that of this host, whose tweens are cancelled whenever a
 * scene is activated. Create() and Within() keep the messages for blockers and cells inside the
 * host, while the one for the energy boost is only scaled and faded. OnCreated() has to run first,
 * since it adds the fallback handler.
 */
#include "game/merge_board/view/popup_info_handler.h"

#include <algorithm>

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/layout.h"

namespace Game::UI {

// --- One message

void PopupMessage::Setup(const std::string& text) {
    if (message_) message_->SetText(text);
    SetVisible(true);
}

void PopupMessage::SetVisible(bool isVisible) { Host().SetActive(isVisible); }

float PopupMessage::Alpha() const {
    // A Group takes precedence over the text's own colour. With neither, the message counts as
    // opaque.
    if (const auto* group = Host().Get<Group>()) return group->Alpha();
    return message_ ? message_->GetColor().a : 1;
}

void PopupMessage::SetAlpha(float alpha) {
    // Must choose between group and text as Alpha() does, because the default alpha read there is
    // the basis of the values written here.
    if (auto* group = Host().Get<Group>())
        group->SetAlpha(alpha);
    else if (message_)
        message_->SetAlpha(alpha);
}

void PopupMessage::Describe() {
    Class<PopupMessage> c("Game.UI.PopupMessage");
    c.bases<Component>();
    c.method("Setup", &PopupMessage::Setup);
    c.method("SetVisible", &PopupMessage::SetVisible);
    c.method("Hide", &PopupMessage::Hide);
    c.property("Alpha", &PopupMessage::Alpha, &PopupMessage::SetAlpha);
    c.property("DefaultAlpha", &PopupMessage::DefaultAlpha);
    c.field("message", &PopupMessage::message_).optional().hidden();
}

// --- The service

void PopupInfoHandler::OnCreated() {
    Container::Register<IPopupInfoHandler>(*this);
    Host().Add<AnimationHandler>();
    // Subscribing through a callback means that the scenes manager needn't be registered before
    // this service.
    Container::CallOnRegister<IScenesManager>({*this, [this](const std::shared_ptr<IScenesManager>& scenes) {
        scenes->OnSceneActivated.Add(*this,
                                     [this](const Ref<SceneBase>&) { Host().Get<AnimationHandler>()->CancelAll(); });
    }});
}

PopupMessage& PopupInfoHandler::Create(const PopupMessage& prefab, const std::string& text, const Object& target,
                                       Vector2 point) {
    PopupMessage& popup = Object::Copy(prefab, &Host());
    popup.Setup(text);
    // The size of the popup depends on the text just set, and Within() reads that size, so the
    // layout has to be rebuilt in between.
    RebuildLayout(popup.Host());
    popup.Host().SetLocalPosition(Within(popup, Host().ToLocal(target.ToWorld(point))));
    return popup;
}

Vector2 PopupInfoHandler::Within(const PopupMessage& popup, Vector2 position) const {
    constexpr float margin = 20;
    // Half of the free space on each axis, less the margin: a host 1000 wide and a popup 300 wide
    // allow x from -330 to 330.
    const Vector2 room = (Host().Size() - popup.Host().Size()) / 2 - Vector2(margin, margin);
    // A popup larger than the host would give a negative limit. Raising it to 0 centres the popup
    // on that axis and keeps the bounds of std::clamp in order, without which its behaviour is
    // undefined.
    const auto clamp = [](float at, float most) { return std::clamp(at, -std::max(most, 0.0f), std::max(most, 0.0f)); };
    return {clamp(position.x, room.x), clamp(position.y, room.y)};
}

void PopupInfoHandler::Play(PopupMessage& popup, Tween tween, const Completion& onFinish,
                            const Ref<AnimationHandler>& handler) {
    tween.target = &popup;
    AnimationHandler& player = handler ? *handler : *Host().Get<AnimationHandler>();
    // ReturnPopup() or a newer energy boost message may have destroyed the popup before this
    // callback runs, so the Ref is tested first. `onFinish` is called in either case, after the
    // popup is gone.
    player.Register(std::move(tween), [popup = Ref<PopupMessage>(&popup), onFinish](bool forced) {
        if (popup) Destroy(popup->Host());
        onFinish(forced);
    });
}

Ref<PopupMessage> PopupInfoHandler::ShowBlockerPopup(const std::string& text, const Object& target, float topYOffset,
                                                     const Completion& onFinish, Ref<AnimationHandler> handler) {
    constexpr float growth = 0.2f, total = 1 + 2 * growth;  // seconds
    const Rect area = target.Rectangle();
    const Ref<PopupMessage> popup =
        &Create(*popupMessagePrefab_, text, target, {area.Center().x, area.YMax() + topYOffset});
    Play(*popup,
         {.seconds = total,
          .step =
              [popup](float t) {
        // The smallest of three limits wins: growing, shrinking and full size. With a total of 1.4
        // seconds, t = 0.05 is 0.07 seconds and gives 0.35 before easing; the size is 1 from 0.2
        // to 1.2 seconds.
        const float size = std::min({t * total / growth, (1 - t) * total / growth, 1.0f});
        popup->Host().SetScale(Eased(Ease::InOutSine, size));
    }},
         onFinish, handler);
    return popup;
}

Ref<PopupMessage> PopupInfoHandler::ShowCellPopup(const std::string& text, const Object& target,
                                                  std::optional<Vector2> moveVector, const Completion& onFinish,
                                                  Ref<AnimationHandler> handler) {
    constexpr float rise = 0.8f, fade = 0.2f, total = rise + 1 + fade;  // seconds
    const Ref<PopupMessage> popup = &Create(*popupTextMessagePrefab_, text, target, target.Rectangle().Center());
    // The start is read back because Create() may have shifted the popup to fit. The end is
    // limited as well, so near the upper edge the popup rises by less than the default 70 units.
    const Vector2 from = popup->Host().LocalPosition(), to = Within(*popup, from + moveVector.value_or(Vector2(0, 70)));
    Play(*popup,
         {.seconds = total,
          .step =
              [popup, from, to](float t) {
        const float risen = Eased(Ease::OutBounce, std::min(t * total / rise, 1.0f));
        popup->Host().SetLocalPosition(Lerp(from, to, risen));
        // Fades in over the first 30% of the way up and out over the last 0.2 seconds. With a
        // total of 2 seconds, t = 0.95 leaves 0.1 seconds, half of the fade, which gives 0.5.
        const float opacity = std::min(risen / 0.3f, Eased(Ease::InOutSine, std::min((1 - t) * total / fade, 1.0f)));
        // Scaled by the template's own alpha, so a translucent template doesn't become opaque.
        popup->SetAlpha(popup->DefaultAlpha() * opacity);
    }},
         onFinish, handler);
    return popup;
}

void PopupInfoHandler::ShowEnergyBoostPopup(bool isOn, const Completion& onFinish, Ref<AnimationHandler> handler) {
    constexpr float total = 0.6f, fade = 0.2f;        // seconds
    // The earlier message goes at once instead of playing to its end, so switching twice within
    // 0.6 seconds doesn't stack two of them.
    if (energyBoost_) Destroy(energyBoost_->Host());  // says the opposite
    const Ref<PopupMessage> popup = &Object::Copy(isOn ? *energyBoostOnPrefab_ : *energyBoostOffPrefab_, &Host());
    energyBoost_ = popup;
    Play(*popup,
         {.seconds = total,
          .step =
              [popup](float t) {
        popup->Host().SetScale(1 + 0.5f * t);
        // Opaque for the first 0.4 seconds, then fading: after 0.5 seconds, 0.1 / 0.2 gives 0.5.
        popup->SetAlpha(std::min((1 - t) * total / fade, 1.0f));
    }},
         onFinish, handler);
}

void PopupInfoHandler::ReturnPopup(PopupMessage& popup) { Destroy(popup.Host()); }

void PopupInfoHandler::Describe() {
    using Service = IPopupInfoHandler;
    using Completion = Service::Completion;
    Class<Service> service("Game.UI.IPopupInfoHandler");
    service.method("ShowBlockerPopup", &Service::ShowBlockerPopup);
    // Scripts also pass an offset, which only affects the messages above a blocker.
    service.method("ShowCellPopup", +[](Service& popups, const std::string& text, const Object& target, float,
                                        std::optional<Vector2> moveVector, const Completion& onFinish,
                                        const Ref<AnimationHandler>& handler) {
        return popups.ShowCellPopup(text, target, moveVector, onFinish, handler);
    });
    service.method("ShowEnergyBoostPopup", &Service::ShowEnergyBoostPopup);
    service.method("ReturnPopup", &Service::ReturnPopup);
    // Scripts have two names for the same function, whichever kind of message they return.
    service.method("ReturnTextPopup", &Service::ReturnPopup);
    Class<PopupInfoHandler> c("Game.UI.PopupInfoHandler");
    c.bases<Component, Service>();
    c.parts<&PopupInfoHandler::popupMessagePrefab_, &PopupInfoHandler::popupTextMessagePrefab_,
            &PopupInfoHandler::energyBoostOnPrefab_, &PopupInfoHandler::energyBoostOffPrefab_>();
}

}  // namespace Game::UI
