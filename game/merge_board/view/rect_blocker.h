// The cover of a closed rectangle of cells. From the required level on, it has a button to open it.
#pragma once
#include <memory>

#include "game/merge_board/items/settings.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"

namespace Game::MergeGames {

class UiRectBlocker final : public Component {
  public:
    void Setup(std::shared_ptr<RectBlocker> blocker, const Action<>& onClick, const Action<>& onUnlock);
    const RectBlocker& Blocker() const { return *blocker_; }
    void SetVisibleUnlockButton(bool isVisible) {
        btnAction_->SetInteractable(!isVisible);
        btnUnlock_->Host().SetActive(isVisible);
    }
    static void Describe();

  private:
    Ref<Image> icon_;
    Ref<Button> btnAction_, btnUnlock_;
    std::shared_ptr<RectBlocker> blocker_;
};

}  // namespace Game::MergeGames
