// Fog over a part of the mine: a cloud and, once the player can reach it, a card with the items that it requires.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/mining/rules/board.h"
#include "platform/base/animations.h"
#include "platform/effects/skeleton.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"

namespace Game::MergeMiner {

// One of the required items on the card.
class UiUnlockItem final : public Component {
  public:
    void Setup(const BoardItemCount& item, const std::string& picture);
    const BoardItemCount& Required() const { return required_; }
    void SetComplete(bool isThere);
    Button& InfoButton() const { return *btnShowInfo_; }
    static void Describe();

  private:
    Ref<Image> icon_;
    Ref<Text> countText_;
    Ref<Object> completeIcon_;
    Ref<Button> btnShowInfo_;
    BoardItemCount required_;
};

class UiRectBlocker final : public Component {
  public:
    // Takes ownership of the cloud and its shadow.
    void Setup(std::shared_ptr<const LocationBlocker> blocker, const ResourceManager& resources, Object& cloud,
               Object& shadow);
    const LocationBlocker& Info() const { return *blocker_; }

    // Updates the card, which appears, disappears or offers to remove the fog. `atOnce`: without an animation. Returns
    // true if the card now makes this offer, but didn't before.
    bool Show(const Blocker& state, bool atOnce);
    static constexpr float PartingTime = 1;  // seconds
    // Hides the card and parts the cloud from the middle.
    Task<> Part();

    // A cloud out of sight isn't animated.
    void SetInSight(bool isInSight) { cloud_->SetActive(isInSight && Host().IsActive()); }

    Event<> OnComplete;                         // its button was pressed
    Event<const std::string&> OnInfoRequested;  // the player requests information about the item with this key
    static void Describe();

  protected:
    void OnDestroyed() override;

  private:
    void FitCard();
    void SetVisible(bool isVisible);
    void ShowDissolved();
    void Pop();

    Ref<UiUnlockItem> unlockItemPrefab_;
    Ref<Object> unlockItemsRoot_, unlockItemsBack_;
    Ref<Button> btnComplete_;

    std::shared_ptr<const LocationBlocker> blocker_;
    Ref<Object> cloud_, shadow_;
    std::vector<Ref<UiUnlockItem>> requiredItems_;
    bool isShown_ = false, isReady_ = false;
    float size_ = 1;            // scale of the card
    bool canDissolve_ = false;  // by a script
    float dissolved_ = 0;       // 0 to 1
    Animations animations_{*this};
};

}  // namespace Game::MergeMiner
