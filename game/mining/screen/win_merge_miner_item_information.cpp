/*
 * Fills a window from an item key and a mine level. The key is parsed into a type and a level, the
 * type selects the chain, and the chain's kind decides both lists: an emitter shows itself and
 * what it generates, while other items show their whole chain and what creates them. Entries are
 * copies of prefabs, added to their containers.
 */
#include "game/mining/screen/win_merge_miner_item_information.h"

#include "engine/core/container.h"
#include "game/mining/rules/item_origin.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::MergeMiner {

void WinMergeMinerItemInformation::Initialize(const std::string& itemKey,
                                              const std::shared_ptr<const MineLevel>& level) {
    const ResourceManager& resources = *level->Resources;
    const auto found = BoardItem::TryCreate(itemKey, resources);
    // A key that can't be parsed, or a level without a location, leaves the window as it was
    // before the call.
    if (!found || !level->Location) return;
    const BoardItem& item = *found;
    const auto& chain = resources.ChainsInfo.Find(item.Type);
    SetTitleText(Translated("__mm_locale__", chain->GetTitleLocaleKey()));
    itemLine_->SetText(Translated("item_lines", chain->GetItemLocaleKey(item.Level)));
    const auto known = Container::Get<MergeGames::IMergeGameResourceManager>()->PropsStorage();
    const bool gives = chain->Type == ChainType::Emitter;
    // An undiscovered item still gets its entry and number, but its icon isn't set.
    const auto show = [&](int number, int count, int itemLevel) {
        const std::string key = MergeGames::DataMapper::ToKey(item.Type, itemLevel);
        UiChainItemInfo& info = Object::Copy(*itemInfoPrefab_, itemsContainer_.Get());
        const bool isKnown = known->HasItem(key);
        info.Show(number, count, isKnown);
        if (isKnown) info.Icon().SetSprite(resources.GetResKey(key));
        info.SetNow(itemLevel == item.Level);
    };
    if (gives) show(1, 1, item.Level);
    // For an item of level 3 in a chain of 5, this adds entries 1 to 5 and marks the third. An
    // emitter skips the loop, as it has been shown as 1 of 1.
    for (int i = 1; i <= chain->Count && !gives; i++) show(i, chain->Count, i);
    const std::vector<BoardItem> others =
        gives ? GetGenerateItems(*level->Location, item) : GetCreatedByItems(resources, *level->Location, item);
    // The footer is hidden when there is nothing to list.
    footerRt_->SetActive(!others.empty());
    footerCaption_->SetText(GetString(gives ? "GENERATION_CAPTION" : "CREATION_CAPTION"));
    for (const BoardItem& other : others) {
        Object::Copy(*chainItemPrefab_, emittersContainer_.Get()).Show(resources.GetResKey(other.Key));
    }
}

void UiChainItem::Describe() {
    Class<UiChainItem> c("Game.MergeGames.MergeMiner.UiChainItem");
    c.bases<Component>();
    c.parts<&UiChainItem::icon_>();
}

void UiChainItemInfo::Describe() {
    Class<UiChainItemInfo> c("Game.MergeGames.MergeMiner.UiChainItemInfo");
    c.bases<ChainLevel>();
    c.parts<&UiChainItemInfo::now_>();
}

void WinMergeMinerItemInformation::Describe() {
    Class<WinMergeMinerItemInformation> c("Game.Windows.WinMergeMinerItemInformation");
    c.bases<WindowAbstract>();
    using W = WinMergeMinerItemInformation;
    // The second argument is the store of item properties, which the window finds by itself.
    c.method("Initialize", +[](W& window, const Value& item, const Value&, const std::shared_ptr<MineLevel>& level) {
        // A value without a key becomes an empty one, so that Initialize decides what to do with
        // it.
        window.Initialize(KeyOf(item).value_or(""), level);
    });
    c.parts<&W::itemsContainer_, &W::emittersContainer_, &W::footerRt_, &W::itemInfoPrefab_, &W::chainItemPrefab_,
            &W::itemLine_, &W::footerCaption_>();
}

}  // namespace Game::MergeMiner
