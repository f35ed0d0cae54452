#include "game/hud/window_scale_animation.h"

#include "platform/audio/audio.h"
#include "platform/types/describe.h"

namespace Game::Windows {

// It can be used as soon as it has its size for the first time, before it has stopped swinging.
void WindowScaleAnimation::StartOpenAnimation(const Action<bool>& onFinish) {
    audio::Play("preload:window_open");
    const Ref<Object> window = &Host();
    Tween growing{.seconds = 0.3f, .target = window};
    growing.step = [window](float t) { window->SetScale(Lerp(0.7f, 1, Eased(Ease::OutBack, t))); };
    animations_.Register(growing, {*this, [window](bool) { window->SetScale(1); }});
    animations_.Register({.seconds = 0.13f, .target = window}, onFinish);
}

void WindowScaleAnimation::StartCloseAnimation(const Action<bool>& onFinish) {
    animations_.CancelAll();
    audio::Play("preload:window_close");
    const Ref<Object> window = &Host();
    Tween shrinking{.seconds = 0.15f, .target = window};
    shrinking.step = [window, group = Ref<Group>(window->Get<Group>())](float t) {
        window->SetScale(1 - t);
        if (group) group->SetAlpha(1 - t);
    };
    animations_.Register(shrinking, onFinish);
}

void WindowScaleAnimation::Describe() {
    Class<WindowScaleAnimation> c("Game.Windows.WindowScaleAnimation");
    c.bases<Component>();
}

}  // namespace Game::Windows
