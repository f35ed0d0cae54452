// Things on the ribbon beside the orders: the stack of items that wait for a place on the board, the garden's stages
// that the gold pays for, a word when nobody wishes for anything, and the cards of other rooms.
#pragma once
#include "platform/base/event.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

// What a component on the ribbon is too, if it isn't an order: it says whether there is something to see, and the ribbon
// lets its object come and go. All that is seen of it lies in the object's first child, which moves within the ribbon.
class SpecialTaskBoardItem {
  public:
    virtual ~SpecialTaskBoardItem() = default;
    bool Active() const { return isActive_; }
    void SetInteractable(bool isInteractable) { isInteractable_ = isInteractable; }

    Event<bool> OnActiveChanged;  // forced: without a movement

  protected:
    // In place of switching the object on and off.
    void ShowOnRibbon(bool isActive, bool isForced = false);
    bool IsInteractable() const { return isActive_ && isInteractable_; }  // else a press does nothing

  private:
    bool isActive_ = false;
    bool isInteractable_ = true;
};

class ItemsStack final : public Component, public SpecialTaskBoardItem {
  public:
    // The top item's picture, and how many there are.
    void Show(const std::string& sprite, int count, bool isForced);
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

class DecorNotifications final : public Component, public SpecialTaskBoardItem {
  public:
    void Show(int count, int stageIndex, bool isForced);

    Event<int> OnClick;  // the stage to restore first
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Button> btnAction_;
    Ref<Object> notifCounter_;
    int stageIndex_ = -1;
};

class NoTaskPanel final : public Component, public SpecialTaskBoardItem {
  public:
    void Show(bool isShown, bool isForced) { ShowOnRibbon(isShown, isForced); }
    static void Describe();
};

}  // namespace Game::MergeGames
