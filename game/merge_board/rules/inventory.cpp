/*
 * Keeps the inventory slots in memory and writes the whole list back after a change. Loading
 * repairs the stored slots or creates new ones. Putting and removing change a slot object in
 * place, then mark the list as changed and leave the write to a callback that runs after scripts.
 * The slots are shared objects that only change places in the list, so a pointer to one stays
 * usable while items come and go.
 */
#include "game/merge_board/rules/inventory.h"

#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_script_helper.h"
#include "platform/lua/after_scripts.h"
#include "platform/outside/environment.h"
#include "platform/types/shared_list.h"

namespace Game::MergeGames {
namespace {

const VortaLog log = LogManager::GetLogger("InventoryRepository");

bool IsFilled(const std::shared_ptr<MergeGameItem>& slot) { return !slot->Key.empty(); }

int InitialCapacity() {
    LuaScriptHelper config("_configs/app_config.lua");
    int capacity = 0;
    // A negative capacity from the script becomes 0; the fallback below applies only if the script
    // or the call fails.
    if (config.LuaObject && config.CallFunction("extern_GetInitialInventoryCapacity", Into(capacity)))
        return std::max(capacity, 0);
    log.Error("Can't get initial inventory capacity");
    return 6;
}

}  // namespace

InventoryRepository::InventoryRepository(std::shared_ptr<const MergeGameSettings> settings,
                                         std::shared_ptr<IDbAccess> dbAccess)
    : settings_(std::move(settings)), dbAccess_(std::move(dbAccess)) {
    ReadInventory();
}

void InventoryRepository::ReadInventory() {
    // Pending changes have to be written before the slots are replaced, or they would be lost.
    StoreChanges();
    slots_ = Shared(dbAccess_->ReadInventory());
    if (!slots_.empty()) return CheckSlots();
    for (int left = InitialCapacity(); left > 0; left--) AddSlot();
    Serialize();
}

// Scripts may have emptied or filled any slot.
void InventoryRepository::Serialize() {
    // Cleared before OnStore is raised: the slots are copied by then, so a listener that changes
    // the inventory sets the flag again and gets a write of its own.
    isChanged_ = false;
    std::ranges::stable_partition(slots_, IsFilled);
    std::vector<MergeGameItem> slots;
    for (const auto& slot : slots_) slots.push_back(*slot);
    db::UnitOfWork work(DataRequesterLocal::Connection());
    OnStore.Raise();
    dbAccess_->WriteInventory(slots);
    work.CommitOrRestart();
}

void InventoryRepository::SerializeAfterScripts() {
    std::ranges::stable_partition(slots_, IsFilled);  // the script may go on with the slots
    // Only the first change registers a callback, so several changes in one script lead to one
    // write. If Serialize() ran in between, the callback finds the flag cleared and does nothing.
    if (!std::exchange(isChanged_, true)) AfterScripts({life_, [this] { StoreChanges(); }});
}

void InventoryRepository::StoreChanges() {
    if (isChanged_) Serialize();
}

// Sets aside items that aren't in the content, and corrects timers that started in the future.
void InventoryRepository::CheckSlots() {
    const int64_t now = UnixNow();
    bool hasChanged = !std::ranges::is_partitioned(slots_, IsFilled);
    // Spans both SetAside() and Serialize(), so that an item leaves the inventory and is set aside
    // in the same transaction.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    for (const auto& slot : slots_) {
        if (slot->Key.empty()) continue;
        auto item = BoardItemState::Load(*settings_, slot->Key, slot->Data);
        if (!item) {
            log.Error("The item \"{}\" is unknown and was set aside", slot->Key);
            dbAccess_->SetAside(slot->Key);
            *slot = {};
            hasChanged = true;
        } else if (item->CorrectTimes(now)) {
            slot->Data = item->GetData().value_or("");
            hasChanged = true;
        }
    }
    if (hasChanged) Serialize();
    work.CommitOrRestart();
}

bool InventoryRepository::TryPutItemToInventory(const BoardItemState& item) {
    const auto free = std::ranges::find_if(slots_, [](const auto& slot) { return slot->Key.empty(); });
    if (free == slots_.end()) return false;
    **free = {item.Key, item.GetData().value_or("")};
    SerializeAfterScripts();
    return true;
}

void InventoryRepository::RemoveItem(const MergeGameItem& slot) {
    // Compares addresses, not contents, because two slots may hold equal items. A slot that isn't
    // in the list becomes index -1, which is logged and changes nothing.
    const auto found = std::ranges::find(slots_, &slot, &std::shared_ptr<MergeGameItem>::get);
    RemoveItemByIndex(found == slots_.end() ? -1 : static_cast<int>(found - slots_.begin()));
}

void InventoryRepository::RemoveItemByIndex(int index) {
    if (index < 0 || index >= static_cast<int>(slots_.size()))
        return log.Error("RemoveItemByIndex. Incorrect index {}", index);
    const auto slot = slots_.begin() + index;
    **slot = {};
    // The emptied slot goes to the end and the others keep their order: removing index 1 from A,
    // B, C gives A, C, empty. The number of slots stays the same.
    std::rotate(slot, slot + 1, slots_.end());
    SerializeAfterScripts();
}

bool InventoryRepository::HasTaskItems(const std::set<std::string>& taskKeys) const {
    return std::ranges::any_of(slots_, [&](const auto& slot) { return taskKeys.contains(slot->Key); });
}

// A finished box must not hide one that is still being unlocked.
int64_t InventoryRepository::GetBoxUnlockTime(int64_t now) const {
    int64_t done = 0;
    for (const auto& slot : slots_) {
        if (slot->Data.empty() || !settings_->BoxesKeys.contains(slot->Key)) continue;
        const auto box = BoardItemState::Load(*settings_, slot->Key, slot->Data);
        const int64_t time = box ? box->Box.GetUnlockTime() : 0;
        // The first running timer in slot order wins, not the shortest. With now = 100, the times
        // 80, 150, 120 give 150, while 0, 80, 90 give 80.
        if (time > now) return time;
        if (done == 0) done = time;
    }
    return done;
}

}  // namespace Game::MergeGames
