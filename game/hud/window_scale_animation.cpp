/*
 * Gives windows two styles of opening and closing, each built as a tween that is registered
 * together with the caller's onFinish. Both classes remember in wasShown_ that an opening has
 * started, and a close without one makes no sound. Closing cancels what is still running first, so
 * that two tweens don't set the scale at the same time.
 */
#include "game/hud/window_scale_animation.h"

#include "platform/audio/audio.h"
#include "platform/types/describe.h"

namespace Game::Windows {
namespace {

constexpr float openingTime = 0.15f, closingTime = 0.2f;  // seconds

}  // namespace

void WindowScaleAnimation::StartOpenAnimation(const Action<bool>& onFinish) {
    wasShown_ = true;
    audio::Play("preload:window_open");
    const Ref<Object> window = &Host();
    Tween opening{.seconds = openingTime, .ease = Ease::OutCubic, .target = window, .settles = true};
    opening.step = [window](float t) { window->SetScale(Lerp(0.9f, 1, t)); };
    opening.step(0);  // the window may be drawn before the tween's first step
    animations_.Register(opening, onFinish);
}

void WindowScaleAnimation::StartCloseAnimation(const Action<bool>& onFinish) {
    animations_.CancelAll();
    if (wasShown_) audio::Play("preload:window_close");
    const Ref<Object> window = &Host();
    Tween closing{.seconds = closingTime, .target = window};
    // The easing is applied to the scale alone, which ends at 0.7, while the alpha follows t
    // directly: at t = 0.5 it is 0.5. A window without a Group only shrinks.
    closing.step = [window, group = Ref<Group>(window->Get<Group>())](float t) {
        window->SetScale(Lerp(1, 0.7f, Eased(Ease::InBack, t)));
        if (group) group->SetAlpha(1 - t);
    };
    animations_.Register(closing, onFinish);
}

void WindowScaleAnimation::Describe() {
    Class<WindowScaleAnimation> c("Game.Windows.WindowScaleAnimation");
    c.bases<Component, IWindowAnimator>();
}

void WindowFadeAnimation::StartOpenAnimation(const Action<bool>& onFinish) {
    wasShown_ = true;
    audio::Play("preload:window_open");
    Fade(0, 1, openingTime, onFinish);
}

void WindowFadeAnimation::StartCloseAnimation(const Action<bool>& onFinish) {
    animations_.CancelAll();
    if (wasShown_) audio::Play("preload:window_close");
    Fade(1, 0, closingTime, onFinish);
}

// Serves both directions, as everything follows from one visibility value: Fade(0, 1) opens and
// Fade(1, 0) closes. At a visibility of 0.5 the alpha is 0.5 and the scale 0.96, halfway between
// 0.92 and 1. The window must have a Group; only the background may be missing.
void WindowFadeAnimation::Fade(float from, float to, float seconds, const Action<bool>& onFinish) {
    constexpr float hiddenScale = 0.92f;
    const Ref<Group> window = Host().Get<Group>(), back = customBack_;
    Tween fading{.seconds = seconds, .ease = Ease::OutCubic, .target = window, .settles = true};
    fading.step = [=](float t) {
        const float visibility = Lerp(from, to, t);
        window->SetAlpha(visibility);
        window->Host().SetScale(Lerp(hiddenScale, 1, visibility));
        if (back) back->SetAlpha(visibility);
    };
    fading.step(0);  // the window may be drawn before the tween's first step
    animations_.Register(fading, onFinish);
}

void WindowFadeAnimation::Describe() {
    Class<WindowFadeAnimation> c("Game.Windows.WindowFadeAnimation");
    c.bases<Component, IWindowAnimator>();
    c.field("customBack", &WindowFadeAnimation::customBack_).optional().hidden();
}

}  // namespace Game::Windows
