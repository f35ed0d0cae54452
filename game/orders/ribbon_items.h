// Things on the ribbon before the orders: the stack of items that wait for a place on the board, the garden's stages
// that the gold pays for, and a word when nobody wishes for anything. Each says whether there is something to see; the
// ribbon lets it come and go.
#pragma once
#include "platform/base/event.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

class SpecialTaskBoardItem : public Component {
  public:
    bool Active() const { return isActive_; }
    Object& Body() const { return *body_; }
    virtual void SetInteractable(bool isInteractable) { isInteractable_ = isInteractable; }

  protected:
    void SetActive(bool isActive) { isActive_ = isActive; }
    bool isInteractable_ = true;
    Ref<Object> body_;

  private:
    bool isActive_ = false;
};

class ItemsStack final : public SpecialTaskBoardItem {
  public:
    // The top item's picture, and how many there are.
    void Show(const std::string& sprite, int count);
    Object& Icon() const { return iconImage_->Host(); }

    Event<> OnClick;
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Image> iconImage_;
    Ref<Button> button_;
    Ref<Object> notifCounter_;
};

class DecorNotifications final : public SpecialTaskBoardItem {
  public:
    void Show(int count, int stageIndex);

    Event<int> OnClick;  // the stage to restore first
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Button> btnAction_;
    Ref<Object> notifCounter_;
    int stageIndex_ = -1;
};

class NoTaskPanel final : public SpecialTaskBoardItem {
  public:
    void Show(bool isShown) { SetActive(isShown); }
    static void Describe();
};

}  // namespace Game::MergeGames
