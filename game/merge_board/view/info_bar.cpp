#include "game/merge_board/view/info_bar.h"

#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

// Fades the text only while it is small, so that two texts are never readable at once.
float AlphaAt(float scale) { return std::clamp(scale * 3, 0.0f, 1.0f); }

}  // namespace

void InfoBar::SetVisible(bool isVisible) {
    OnFilled.Raise();
    if (std::exchange(visible_, isVisible) == isVisible)
        OnMoved.Raise(false);
    else if (isVisible)
        Appear().RunDetached();
    else
        Disappear().RunDetached();
}

Task<> InfoBar::Appear() {
    animations_.CancelAll();
    Host().SetActive(true);
    const Ref<Object> content = &group_->Host();
    Tween growing{.seconds = 0.4f, .target = content, .settles = true};
    growing.step = [content, group = group_](float t) {
        const float scale = Eased(Ease::OutBack, t);
        content->SetScale(scale);
        group->SetAlpha(AlphaAt(scale));
    };
    const bool forced = co_await animations_.Play(growing);
    OnMoved.Raise(forced);
}

Task<> InfoBar::Disappear() {
    animations_.CancelAll();
    const Ref<Object> content = &group_->Host();
    Tween shrinking{.seconds = 0.3f, .target = content};
    shrinking.step = [content, group = group_](float t) {
        const float scale = 1 - Eased(Ease::InBack, t);
        content->SetScale(scale);
        group->SetAlpha(AlphaAt(scale));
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
