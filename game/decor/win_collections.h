// The window of the collections: a tab for each group of chains, with one collection below the other.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/windows/window_abstract.h"
#include "game/decor/collection_view.h"
#include "platform/ui/scroll_view.h"

namespace Game::Windows {

class CollectionTab final : public Component {
  public:
    void Setup(const std::string& sprite) { collectionIcon_->SetSprite(sprite); }
    void SetOn(bool isOn) { on_->SetActive(isOn); }
    void UpdateCounter(int count);  // number of rewards that can be taken there
    int CounterValue() const { return count_; }
    Button& TheButton() const { return *Host().Get<Button>(); }
    float ScrollPosition = 1;  // position when the player left the tab
    static void Describe();

  private:
    Ref<Image> collectionIcon_;
    Ref<Object> on_, counter_;
    int count_ = 0;
};

class WinCollections final : public WindowAbstract {
  public:
    void Initialize();
    void OnClose(bool isForced) override;
    static void Describe();

  private:
    void OnClickTab(int index);
    void UpdateCounter(int index);
    void OnClickGetReward(CollectionView& view, int level);
    void OnClickGetFinalReward(CollectionView& view);
    bool Take(const Reward& reward, const std::string& key);
    Task<> ShowTaken(Ref<CollectionView> view, Ref<Object> icon, std::shared_ptr<Reward> reward);
    void CancelFlights();   // of rewards
    void ShowNextReward();  // scrolls to the next reward that can be taken
    void ScrollTo(const CollectionView& view);

    Ref<Object> tabsPanel_;
    Ref<CollectionTab> collectionTabPrefab_;
    Ref<CollectionView> viewPrefab_;
    Ref<ScrollView> scrollRect_;
    Ref<UI::ResourceTaskRectLayout> rectLayout_;

    std::shared_ptr<MergeGames::IMergeGameResourceManager> content_;
    std::vector<Ref<CollectionTab>> tabs_;
    std::vector<Ref<CollectionView>> views_;
    std::shared_ptr<ResourceTaskProcessor> pictures_ = Make<ResourceTaskProcessor>();
    int activeTab_ = -1;
    std::vector<int> flights_;
    Animations animations_{*this}, scrolls_{*this};
};

}  // namespace Game::Windows
