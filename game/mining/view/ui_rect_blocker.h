// Fog over a part of the mine: a cloud, and as soon as the player can reach it a card with what it wishes for.
#pragma once
#include "game/mining/rules/board.h"
#include "platform/base/animations.h"
#include "platform/effects/skeleton.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"

namespace Game::MergeGames::MergeMiner {

// One of its wishes.
class UiUnlockItem final : public Component {
  public:
    void Setup(const BoardItemCount& item, const std::string& picture);
    const BoardItemCount& Wish() const { return wish_; }
    void SetComplete(bool isThere);
    void SetFaint(bool isFaint);
    Button& InfoButton() const { return *btnShowInfo_; }
    Object& Icon() const { return icon_->Host(); }
    static void Describe();

  private:
    Ref<Image> icon_;
    Ref<Text> countText_;
    Ref<Object> completeIcon_;
    Ref<Button> btnShowInfo_;
    BoardItemCount wish_;
};

class UiRectBlocker final : public Component {
  public:
    // Cloud and shadow belong to it from then on.
    void Setup(std::shared_ptr<const LocationBlocker> blocker, const ResourceManager& resources, Object& cloud,
               Object& shadow);
    const LocationBlocker& Info() const { return *blocker_; }

    // Its card comes, goes, or offers to open, and says what is there already. `atOnce`: without a movement.
    void Show(const Blocker& state, bool atOnce);
    // The finds are given: its slots wait for them, and each is filled by its own.
    void BeginFilling();
    Ref<Object> SlotOf(const std::string& itemKey) const;
    void Fill(const std::string& itemKey);
    // All wishes are there. The card goes, and it parts from the middle; over when light comes in.
    Task<> Part();

    void SetInSight(bool isInSight) { cloud_->SetActive(isInSight); }  // it only drifts where somebody sees it

    Event<> OnComplete;                  // its button was pressed
    Event<const std::string&> OnAskFor;  // the player wants to know more about such a find
    static void Describe();

  protected:
    void OnDestroyed() override;

  private:
    Ref<UiUnlockItem> Find(const std::string& itemKey) const;
    void FitCard();
    void Pop(bool isShown);

    Ref<UiUnlockItem> unlockItemPrefab_;
    Ref<Object> unlockItemsRoot_, unlockItemsBack_;
    Ref<Button> btnComplete_;

    std::shared_ptr<const LocationBlocker> blocker_;
    Ref<Object> cloud_, shadow_;
    std::vector<Ref<UiUnlockItem>> wishes_;
    bool isShown_ = false, isReady_ = false;
    float size_ = 1;  // of the card
    Animations animations_{*this};
};

}  // namespace Game::MergeGames::MergeMiner
