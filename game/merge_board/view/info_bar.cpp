/*
 * Animates the bar in and out. SetVisible() raises OnFilled at once, and OnMoved when the
 * animation ends or, if the visibility stays the same, immediately.
 */
#include "game/merge_board/view/info_bar.h"

#include "platform/types/describe.h"

namespace Game::MergeGames {
void InfoBar::SetVisible(bool isVisible) {
    OnFilled.Raise();
    // visible_ changes when an animation starts, not when it ends, so a repeated call doesn't
    // restart it.
    if (std::exchange(visible_, isVisible) == isVisible)
        OnMoved.Raise(false);
    else if (isVisible)
        Appear().RunDetached();
    else
        Disappear().RunDetached();
}

Task<> InfoBar::Appear() {
    // Has to come before the bar is activated, because an interrupted Disappear() still runs to
    // its end and deactivates it.
    animations_.CancelAll();
    Host().SetActive(true);
    const Ref<Object> content = &group_->Host();
    Tween growing{.seconds = 0.4f, .target = content, .settles = true};
    growing.step = [content, group = group_](float t) {
        content->SetScale(Eased(Ease::OutBack, t));
        // Opaque after half the time, 0.2 seconds, while OutBack takes the scale beyond 1 and
        // back.
        group->SetAlpha(std::min(t * 2, 1.0f));
    };
    const bool forced = co_await animations_.Play(growing);
    OnMoved.Raise(forced);
}

Task<> InfoBar::Disappear() {
    animations_.CancelAll();
    const Ref<Object> content = &group_->Host();
    Tween shrinking{.seconds = 0.4f, .target = content};
    shrinking.step = [content, group = group_](float t) {
        content->SetScale(1 - Eased(Ease::InBack, t));
        group->SetAlpha(1 - t);
    };
    const bool forced = co_await animations_.Play(shrinking);
    Host().SetActive(false);
    OnMoved.Raise(forced);
}

void InfoBar::Describe() {
    Class<InfoBar> c("Game.MergeGames.InfoBar");
    c.bases<Component>();
    c.field("group", &InfoBar::group_).hidden();
}

}  // namespace Game::MergeGames
