/*
 * Dresses the cover of a closed rectangle: it picks the sprite for the blocker's level, places it
 * according to the rectangle's width and height, and connects both buttons. Setup() is to be
 * called once per object, as it adds click handlers without removing earlier ones.
 */
#include "game/merge_board/view/rect_blocker.h"

#include "game/merge_board/view/artwork.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

void UiRectBlocker::Setup(std::shared_ptr<RectBlocker> blocker, const Action<>& onClick, const Action<>& onUnlock) {
    blocker_ = std::move(blocker);
    btnAction_->OnClick.Add(onClick);
    btnUnlock_->OnClick.Add(onUnlock);
    icon_->SetSprite(fmt::format("blocker_icons:blocker_{}", blocker_->Level));
    PlaceAsDrawn(*icon_, icon_->Host().AnchoredPosition(), 1,
                 {static_cast<int>(blocker_->Rect.width), static_cast<int>(blocker_->Rect.height)});
    Host().SetName("rect_" + blocker_->Key);
}

void UiRectBlocker::Describe() {
    Class<UiRectBlocker> c("Game.MergeGames.MergeGame.UiRectBlocker");
    c.bases<Component>();
    c.parts<&UiRectBlocker::icon_, &UiRectBlocker::btnAction_, &UiRectBlocker::btnUnlock_>();
}

}  // namespace Game::MergeGames
