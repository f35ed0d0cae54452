/*
 * Keeps one bit mask per item key in memory and mirrors it in the database. One read fills the
 * map; afterwards SetItemProperties changes the map, writes the new mask and queues the event, in
 * that order, while the checks look at the map alone.
 */
#include "game/merge_board/items/item_properties.h"

#include "engine/database/after_commit.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

ItemsPropertiesStorage::ItemsPropertiesStorage(std::shared_ptr<IDbAccess> dbAccess) : dbAccess_(std::move(dbAccess)) {
    Deserialize();
}

void ItemsPropertiesStorage::Deserialize() { properties_ = dbAccess_->ReadItemsProperties(); }

bool ItemsPropertiesStorage::CheckItemProperties(const std::string& itemKey, ItemProperties flags) const {
    const auto found = properties_.find(itemKey);
    const int mask = static_cast<int>(flags);
    // With 4 stored, asking for Found (1 | 4 = 5) gives 4 & 5 = 4, so false. An unknown key is
    // false too, even for an empty mask.
    return found != properties_.end() && (found->second & mask) == mask;
}

void ItemsPropertiesStorage::SetItemProperties(const std::string& itemKey, ItemProperties properties) {
    if (CheckItemProperties(itemKey, properties)) return;
    int& flags = properties_[itemKey];
    // With 1 stored and Found set, `before` is 1 and `flags` becomes 5. Listeners get 1 and 5 and
    // must compare them to see that only 4 is new.
    const int before = std::exchange(flags, flags | static_cast<int>(properties));
    dbAccess_->WriteItemProperties(itemKey, flags);
    // Captures the storage by pointer, so it has to outlive the callback.
    AfterCommit([this, itemKey, before, properties] {
        OnPropsChanged.Raise(itemKey, static_cast<ItemProperties>(before), properties);
    });
}

void ItemsPropertiesStorage::Describe() {
    Enumeration<ItemProperties> properties("Game.MergeGames.ItemProperties");
    properties.value("VisibleOnBoard", ItemProperties::VisibleOnBoard);
    properties.value("VisibleInTasks", ItemProperties::VisibleInTasks);
    properties.value("CanShowInCollections", ItemProperties::CanShowInCollections);
    properties.value("ReceiveCollectionReward", ItemProperties::ReceiveCollectionReward);

    Class<ItemsPropertiesStorage> c("Game.MergeGames.MergeGame.ItemsPropertiesStorage");
    c.method("Deserialize", &ItemsPropertiesStorage::Deserialize);
    c.method("HasItem", &ItemsPropertiesStorage::HasItem);
    c.method("CheckItemProperties", &ItemsPropertiesStorage::CheckItemProperties);
    c.method("SetItemProperties", &ItemsPropertiesStorage::SetItemProperties);
    c.field("OnPropsChanged", &ItemsPropertiesStorage::OnPropsChanged);
}

}  // namespace Game::MergeGames
