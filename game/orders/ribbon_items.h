// Items of the ribbon other than orders: the stack of items that wait for a free cell, the garden's stages that the
// player can pay for, a message when there are no orders, and the cards of other modules.
#pragma once
#include <string>

#include "platform/base/event.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

// Second base class for components on the ribbon that aren't orders. The component reports whether it has something
// to show, and the ribbon shows and hides its object. Everything visible must be in the object's first child, which
// moves within the ribbon.
class SpecialTaskBoardItem {
  public:
    virtual ~SpecialTaskBoardItem() = default;
    bool Active() const { return isActive_; }
    bool Interactable() const { return isInteractable_; }
    void SetInteractable(bool isInteractable) { isInteractable_ = isInteractable; }

    Event<bool> OnActiveChanged;  // forced: without animation

  protected:
    // To be called instead of activating or deactivating the object.
    void ShowOnRibbon(bool isActive, bool isForced = false);
    bool TakesPresses() const { return isActive_ && isInteractable_; }  // if not, presses are ignored

  private:
    bool isActive_ = false;
    bool isInteractable_ = true;
};

class ItemsStack final : public Component, public SpecialTaskBoardItem {
  public:
    // Shows `count` items, with the picture of the top one. While `isOpen`, there is a place for items even if none is
    // shown yet.
    void Show(const std::string& sprite, int count, bool isOpen, bool isForced);
    int Count() const { return count_; }
    Object& Icon() const { return iconImage_->Host(); }

    Event<> OnClick;
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Image> iconImage_;
    Ref<Button> button_;
    Ref<Object> notifCounter_;
    int count_ = 0;
};

class DecorNotifications final : public Component, public SpecialTaskBoardItem {
  public:
    void Show(int count, int stageIndex, bool isForced);

    Event<int> OnClick;  // index of the stage to restore first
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
