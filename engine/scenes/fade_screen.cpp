/*
 * Drives the screen's single cover: a fade sets it anew at each step, with the colour's alpha
 * scaled by the progress. Whether a cover is set is also the state that Fading() reads, so FadeIn
 * leaves it in place and Uncover removes it instead of leaving a transparent one. A new fade, a
 * quad or Uncover first cancels the running animations, and the coroutines learn from the result
 * of Play whether they were taken over.
 */
#include "engine/scenes/fade_screen.h"

#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

Ref<FadeScreen> current;  // that of the scene manager, which scripts use too

void Cover(Color color, float share) {
    // `color` is a copy, so the scaling doesn't accumulate: alpha 0.8 at share 0.5 gives 0.4.
    color.a *= share;
    TheScreen().SetCover(color);
}

}  // namespace

FadeScreen::FadeScreen() { current = this; }

Task<> FadeScreen::FadeIn(float seconds, Color color, Action<> onComplete) {
    animations_.CancelAll();
    isFadedIn_ = true;
    Cover(color, 0);
    const bool isTakenOver =
        co_await animations_.Play({.seconds = seconds, .step = [color](float t) { Cover(color, t); }});
    if (!isTakenOver) onComplete();
}

Task<> FadeScreen::FadeOut(float seconds, Color color, Action<> onComplete) {
    animations_.CancelAll();
    // Makes CancelFadeIn leave this fade alone.
    isFadedIn_ = false;
    Cover(color, 1);
    const bool isTakenOver =
        co_await animations_.Play({.seconds = seconds, .step = [color](float t) { Cover(color, 1 - t); }});
    // After a takeover the cover belongs to the other fade and must stay. The loop below then
    // waits until that cover is gone too, if there is a callback to call.
    if (!isTakenOver) Uncover();
    while (isTakenOver && onComplete && Fading()) co_await NextFrame();
    if (!IsEnding()) onComplete();
}

void FadeScreen::DrawQuad(Color color, float alpha) {
    constexpr const char* thisFrame = "this frame";
    // A cover without this animation belongs to a fade. One from an earlier quad is replaced.
    if (Fading() && !animations_.Exists(thisFrame)) return;
    animations_.CancelAll();
    color.a = 1;
    Cover(color, alpha);
    animations_.Register({}, [this](bool isTakenOver) {
        if (!isTakenOver) Uncover();
    }, thisFrame);
}

void FadeScreen::Uncover() {
    animations_.CancelAll();
    isFadedIn_ = false;
    TheScreen().SetCover({});
}

void FadeScreen::CancelFadeIn() {
    if (isFadedIn_) Uncover();
}

bool FadeScreen::Fading() { return TheScreen().Cover().has_value(); }

void FadeScreen::Describe() {
    Class<FadeScreen> c("DeduzUrazod.FadeScreen");
    c.staticProperty("Fading", &FadeScreen::Fading);
    c.staticMethod("FadeIn", +[](float seconds, Color color, const Action<>& onComplete) {
        if (current) current->FadeIn(seconds, color, onComplete).RunDetached();
    });
    c.staticMethod("FadeOut", +[](float seconds, Color color, const Action<>& onComplete) {
        if (current) current->FadeOut(seconds, color, onComplete).RunDetached();
    });
    c.staticMethod("DrawQuad", +[](Color color, float alpha) {
        if (current) current->DrawQuad(color, alpha);
    });
    c.staticMethod("CancelFadeIn", +[] {
        if (current) current->CancelFadeIn();
    });
}

}  // namespace DeduzUrazod
