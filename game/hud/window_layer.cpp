/*
 * Shows one window at a time over a shade and animates both. Open replaces the current window and
 * starts Appear; the close button, a click on the shade and Escape all lead to Close, which starts
 * Disappear. That destroys the window and hides the shade only after its animation.
 */
#include "game/hud/window_layer.h"

#include "platform/audio/audio.h"
#include "platform/types/describe.h"

namespace Game::Windows {

Object& WindowLayer::Open(const Object& prefab) {
    // Must come first: a Disappear still under way would otherwise go on to destroy window_, which
    // is the new window by then, and hide the shade.
    animations_.CancelAll();
    if (window_) Destroy(*window_);
    window_ = &Object::Copy(prefab, place_.Get());
    if (Object* close = window_->Find("btnClose")) close->Get<Button>()->OnClick.Add(*this, &WindowLayer::Close);
    isOpen_ = true;
    Appear().LetRun();
    return *window_;
}

void WindowLayer::Close() {
    // The exchange lets only the first of several calls through, so a tap during the closing
    // animation doesn't start it again.
    if (std::exchange(isOpen_, false)) Disappear().LetRun();
}

void WindowLayer::OnPointerClick(PointerEvent& event) {
    if (event.over == &shade_->Host()) Close();
}

void WindowLayer::OnUpdate() {
    if (isOpen_ && TheInput().WentDown(Key::Escape)) Close();
}

Task<> WindowLayer::Appear() {
    audio::Play("preload:window_open");
    shade_->Host().SetActive(true);
    Tween growing{.seconds = 0.3f, .target = window_};
    growing.step = [window = window_, shade = shade_](float t) {
        window->SetScale(Lerp(0.7f, 1, Eased(Ease::OutBack, t)));
        // The shade is fully dark at half the time, after 0.15 s. Only the scale gets the OutBack
        // easing, whose overshoot would make no sense for the alpha.
        shade->SetAlpha(std::min(t * 2, 1.0f));
    };
    co_await animations_.Play(growing);
    window_->SetScale(1);
    shade_->SetAlpha(1);
}

Task<> WindowLayer::Disappear() {
    animations_.CancelAll();
    audio::Play("preload:window_close");
    Tween shrinking{.seconds = 0.15f, .target = window_};
    shrinking.step = [window = window_, shade = shade_](float t) {
        window->SetScale(1 - t);
        shade->SetAlpha(1 - t);
    };
    co_await animations_.Play(shrinking);
    if (window_) Destroy(*window_);
    shade_->Host().SetActive(false);
}

void WindowLayer::Describe() {
    Class<WindowLayer> c("Game.Windows.WindowLayer");
    c.bases<Component>();
    c.field("shade", &WindowLayer::shade_).hidden();
    c.field("place", &WindowLayer::place_).hidden();
}

}  // namespace Game::Windows
