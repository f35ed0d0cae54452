/*
 * Keeps the ordered list of item names that the game reaches through the container as IInventory.
 * Initialize() fills the list from storage and must come first; until then Instance() has nothing
 * to return. Changes by name go through Find() or MayAdd(), which log the reason for a refusal,
 * and then alter the list before they raise events, so a listener already sees the new state.
 * Add() and Remove() can also write to storage, while Insert(), Replace() and Exchange() touch
 * only the list in memory.
 */
#include "engine/hidden_objects/inventory.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void Inventory::Initialize() {
    if (Instance()) return LogError("Inventory class already initialized!");
    // The list is loaded before the object is registered, so nobody can get a half-filled
    // inventory. Loaded names raise no OnAddItem.
    const auto inventory = std::make_shared<Inventory>();
    inventory->items_ = DataAccess::InvGetList();
    Container::Register<IInventory>(inventory);
}

std::shared_ptr<IInventory> Inventory::Instance() {
    std::shared_ptr<IInventory> inventory;
    Container::TryGet(inventory);
    return inventory;
}

int Inventory::IndexOf(const std::string& name) const {
    const auto found = std::ranges::find_if(items_, [&](const auto& one) { return EqualIgnoringCase(one, name); });
    return found == items_.end() ? -1 : static_cast<int>(found - items_.begin());
}

int Inventory::Find(const std::string& name) const {
    const int place = IndexOf(name);
    if (place < 0) LogError(fmt::format("Inventory: Can't found item with name \"{}\" in inventory.", name));
    return place;
}

// Logs its refusal, so callers just return. The comparison ignores case: with "Lamp" in the list,
// "LAMP" is refused.
bool Inventory::MayAdd(const std::string& name) const {
    if (name.empty())
        LogError("Inventory: Item name is empty or null.");
    else if (HasItem(name))
        LogError(fmt::format("Inventory: Can't perform add/insert operation. Item \"{}\" exists.", name));
    else
        return true;
    return false;
}

void Inventory::Add(const std::string& name, bool serialize) {
    if (!MayAdd(name)) return;
    items_.push_back(name);
    if (serialize) DataAccess::InvAddItems(name, 1);
    OnAddItem.Raise(name);
}

void Inventory::Remove(const std::string& name, bool serialize) {
    const int place = Find(name);
    if (place < 0) return;
    // The copy is needed because erase() destroys the entry. It also carries the spelling in the
    // list, not the caller's, to storage and listeners: Remove("LAMP") reports "Lamp".
    const std::string removed = items_[place];
    items_.erase(items_.begin() + place);
    if (serialize) DataAccess::InvRemoveItems(removed, 1);
    OnRemoveItem.Raise(removed, place);
}

bool Inventory::Insert(int index, const std::string& name) {
    // The index must be that of an existing item: with three items 0 to 2 are accepted, and 3 is
    // refused.
    if (index < 0 || index >= std::ssize(items_)) {
        LogError(fmt::format("Inventory: Inventory index ({}) out of range.", index));
        return false;
    }
    if (!MayAdd(name)) return false;
    items_.insert(items_.begin() + index, name);
    OnAddItem.Raise(name);
    return true;
}

bool Inventory::Replace(const std::string& existsItem, const std::string& newItem) {
    const int place = Find(existsItem);
    // A new name that differs only in case skips MayAdd(), which would find the old entry and
    // refuse. So "lamp" can become "Lamp".
    if (place < 0 || (!EqualIgnoringCase(existsItem, newItem) && !MayAdd(newItem))) return false;
    const std::string removed = std::exchange(items_[place], newItem);
    // Listeners hear of a removal and then of an addition, although the list never gets shorter.
    // The new item has the same place.
    OnRemoveItem.Raise(removed, place);
    OnAddItem.Raise(newItem);
    return true;
}

bool Inventory::Exchange(const std::string& existsItem1, const std::string& existsItem2) {
    // Both names are looked up before anything is swapped, so each missing one gets its own error
    // line.
    const int first = Find(existsItem1), second = Find(existsItem2);
    if (first < 0 || second < 0) return false;
    std::swap(items_[first], items_[second]);
    return true;
}

void Inventory::Describe() {
    Class<IInventory> inventory("DeduzUrazod.HiddenObjects.IInventory");
    inventory.property("Items", &IInventory::Items);
    inventory.method("HasItem", &IInventory::HasItem);
    inventory.method("Add", &IInventory::Add);
    inventory.method("Remove", &IInventory::Remove);
    inventory.method("Insert", &IInventory::Insert);
    inventory.method("Replace", &IInventory::Replace);
    inventory.method("Exchange", &IInventory::Exchange);
    inventory.method("Clear", &IInventory::Clear);

    Class<Inventory> c("DeduzUrazod.HiddenObjects.Inventory");
    c.bases<IInventory>();
    c.staticMethod("Initialize", &Inventory::Initialize);
    c.staticProperty("Instance", &Inventory::Instance);
}

}  // namespace DeduzUrazod
