#include "engine/scenes/fade_screen.h"

#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

void Cover(Color color, float share) {
    color.a *= share;
    TheScreen().SetCover(color);
}

}  // namespace

Task<> FadeScreen::FadeIn(float seconds, Color color) {
    animations_.CancelAll();
    Cover(color, 0);
    co_await animations_.Play({.seconds = seconds, .step = [color](float t) { Cover(color, t); }});
}

Task<> FadeScreen::FadeOut(float seconds, Color color) {
    animations_.CancelAll();
    Cover(color, 1);
    const bool isTakenOver =
        co_await animations_.Play({.seconds = seconds, .step = [color](float t) { Cover(color, 1 - t); }});
    if (!isTakenOver) Uncover();
}

void FadeScreen::Uncover() {
    animations_.CancelAll();
    TheScreen().SetCover({});
}

bool FadeScreen::Fading() { return TheScreen().Cover().has_value(); }

void FadeScreen::Describe() {
    Class<FadeScreen> c("DeduzUrazod.FadeScreen");
    c.staticProperty("Fading", &FadeScreen::Fading);
}

}  // namespace DeduzUrazod
