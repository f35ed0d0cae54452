// The shop window: one product group below the other, as IBankManager provides them. Also opens when diamonds are
// missing.
#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/ui/windows/window_abstract.h"
#include "game/hud/image_spinner.h"
#include "game/shop/bank_manager.h"
#include "game/shop/shop_packs.h"
#include "platform/ui/scroll_view.h"

namespace Game::Windows {

class WinShop final : public WindowAbstract {
  public:
    void Initialize(const Value& first);           // the group at the top; anything but a ProductGroupType is ignored
    bool TryScrollToGroup(ProductGroupType type);  // returns false if it isn't shown
    static void Describe();

  private:
    Task<> WaitForStore();
    void OnStoreInited(bool isOpen);
    Task<> MakeGroups();
    void MakeGroupsNow();
    void Appear();
    void HideSoldGroups();
    void OnClick(BasePack& pack, const std::shared_ptr<IContent>& content, const Action<bool>& onResult);
    void Buy(const std::shared_ptr<IRewardContent>& content, Vector2 from, const Action<bool>& onResult);
    void Buy(const std::shared_ptr<IMergeGameContent>& content, Vector2 from, const Action<bool>& onResult);

    Ref<ScrollView> scrollRect_;
    Ref<Group> contentCanvasGroup_;
    Ref<ImageSpinner> spinner_;
    Ref<Object> closed_;  // shown when the store can't be reached
    std::vector<Ref<BaseContentGroup>> contentGroupPrefabs_;

    std::shared_ptr<IBankManager> bank_;
    std::vector<ProductGroupType> order_{ProductGroupType::StarterPack, ProductGroupType::MergeGameItemsShop,
                                         ProductGroupType::Diamonds};
    std::map<ProductGroupType, Ref<Object>> groups_;
    bool isBuying_ = false;
    Animations scrolls_{*this};
};

}  // namespace Game::Windows
