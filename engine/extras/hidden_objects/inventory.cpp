/*
 * Holds the item list in one object that is also the registered source of its events. Initialize()
 * registers that object if there is none and fills it from the stored names. Destroy() only
 * empties it and marks it as unusable, so a later Initialize() fills the same object again. Add()
 * and Remove() by name check the call and, if asked, store the change; then they go on to the
 * variants by item or index, which alter the list and raise the event last.
 */
#include "engine/extras/hidden_objects/inventory.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

// A pure virtual destructor still needs a body, because the destructor of Inventory calls it.
IInventoryEvents::~IInventoryEvents() = default;

std::shared_ptr<IInventoryEvents> Inventory::Events() { return Container::Find<IInventoryEvents>(); }

std::shared_ptr<Inventory> Inventory::Instance() {
    // The cast isn't checked at run time. It relies on the object registered as IInventoryEvents
    // being an Inventory, as Initialize() makes it.
    auto inventory = std::static_pointer_cast<Inventory>(Events());
    return inventory && inventory->isInitialized_ ? inventory : nullptr;
}

void Inventory::Initialize() {
    if (Instance()) return LogError("Inventory class already initialized!");
    // An object left by Destroy() is used again, so listeners that joined it earlier also hear of
    // the items loaded below.
    if (!Events()) Container::Register<IInventoryEvents>(std::make_shared<Inventory>());
    const auto inventory = std::static_pointer_cast<Inventory>(Events());
    // Set before the loop, so that a listener called for a loaded item gets this object from
    // Instance() and not null.
    inventory->isInitialized_ = true;
    // These names come from the store, so they aren't written to it again.
    for (const std::string& name : DataAccess::InvGetList()) inventory->Add(name, false);
}

void Inventory::Destroy() {
    Clear();
    isInitialized_ = false;
}

// --- Checks

int Inventory::IndexOf(const std::string& name) const {
    // With "Lamp" in the list, "lamp" finds it. MayAdd() relies on this to reject names that
    // differ only in case.
    const auto found =
        std::ranges::find_if(items_, [&](const Item& one) { return EqualIgnoringCase(one->Name(), name); });
    return found == items_.end() ? -1 : static_cast<int>(found - items_.begin());
}

int Inventory::IndexOf(const Item& item) const {
    // Compares pointers, so a different item with the same name isn't found.
    const auto found = std::ranges::find(items_, item);
    return found == items_.end() ? -1 : static_cast<int>(found - items_.begin());
}

int Inventory::Find(const std::string& name) const {
    const int index = IndexOf(name);
    if (index < 0) LogError("Inventory: Can't found item with name \"{}\" in inventory.", name);
    return index;
}

bool Inventory::IsValidIndex(int index) const {
    // Null can only mean a bad index here, since neither MayAdd() nor Replace() lets a null item
    // into the list.
    if (Get(index)) return true;
    LogError("Inventory: Inventory index ({}) out of range.", index);
    return false;
}

bool Inventory::MayAdd(const Item& item) const {
    // This test comes first because the others read the item's name.
    if (!item)
        LogError("Inventory: Inventory item is null.");
    else if (item->Name().empty())
        LogError("Inventory: Item name is empty or null.");
    else if (HasItem(item->Name()))
        LogError("Inventory: Can't perform add/insert operation. Item \"{}\" exists.", item->Name());
    else
        return true;
    return false;
}

// --- Changes

void Inventory::Add(const std::string& name, bool serialize) {
    const auto item = std::make_shared<InventoryItem>(name);
    // Add(item) checks this again, but by then a rejected name would already be in the store.
    if (!MayAdd(item)) return;
    if (serialize) DataAccess::InvAddItems(name, 1);
    Add(item);
}

void Inventory::Add(const Item& item) {
    if (!MayAdd(item)) return;
    items_.push_back(item);
    OnAddItem.Raise(item->Name());
}

void Inventory::Insert(int index, const Item& item) {
    // The index must be that of a present item. With 3 items, 0 to 2 are valid and 3 is an error,
    // so only Add() can put an item at the end or into an empty list.
    if (!IsValidIndex(index) || !MayAdd(item)) return;
    items_.insert(items_.begin() + index, item);
    OnAddItem.Raise(item->Name());
}

void Inventory::Remove(const std::string& name, bool serialize) {
    const int index = Find(name);
    if (index < 0) return;
    // Uses the item's own spelling of the name, as the caller's may differ in case.
    if (serialize) DataAccess::InvRemoveItems(items_[index]->Name(), 1);
    Remove(index);
}

void Inventory::Remove(int index) {
    if (!IsValidIndex(index)) return;
    // Keeps the item alive for the event, which is raised when the list is already shorter.
    const Item removed = items_[index];
    items_.erase(items_.begin() + index);
    OnRemoveItem.Raise(removed->Name(), index);
}

bool Inventory::Replace(const std::string& existsItem, const Item& newItem) {
    const int index = Find(existsItem);
    // A new item with the name of the old one would fail MayAdd(), because that name is still in
    // the list. So "lamp" can be replaced by another "Lamp", but not by a "key" if a "key" is
    // carried already.
    const bool keepsName = newItem && EqualIgnoringCase(existsItem, newItem->Name());
    if (index < 0 || (!keepsName && !MayAdd(newItem))) return false;
    const Item removed = std::exchange(items_[index], newItem);
    // Both events follow the exchange, so a listener to the removal already finds the new item at
    // this index.
    OnRemoveItem.Raise(removed->Name(), index);
    OnAddItem.Raise(newItem->Name());
    return true;
}

bool Inventory::Exchange(const std::string& existsItem1, const std::string& existsItem2) {
    // Both names are looked up before the test, so each missing one is logged. No event tells
    // listeners about the swap.
    const int first = Find(existsItem1), second = Find(existsItem2);
    if (first < 0 || second < 0) return false;
    std::swap(items_[first], items_[second]);
    return true;
}

void Inventory::UpdateResourceKeys() {
    // The variant without a priority also drops the link to the scene item.
    for (const Item& item : items_) item->GenerateResourceKeys();
}

void Inventory::Describe() {
    Class<IInventoryEvents> events("DeduzUrazod.HiddenObjects.IInventoryEvents");
    events.property("OnAddItem", &IInventoryEvents::OnAddItem);
    events.property("OnRemoveItem", &IInventoryEvents::OnRemoveItem);

    Class<Inventory> c("DeduzUrazod.HiddenObjects.Inventory");
    c.bases<IInventoryEvents>();
    c.staticMethod("Initialize", &Inventory::Initialize);
    c.staticProperty("Instance", &Inventory::Instance);
    c.staticProperty("Events", &Inventory::Events);
    c.property("Items", &Inventory::Items);
    c.property("Count", &Inventory::Count);
    // inventory[0], inventory["lamp"]
    c.method("[]", +[](const Inventory& inventory, const Value& key) {
        // A missing name or a bad index gives null without an error in the log.
        return key.Is<std::string>() ? inventory.Get(key.To<std::string>()) : inventory.Get(key.To<int>());
    });
    // The signature in angle brackets selects the overload, here and below.
    c.method<Item(int) const>("Get", &Inventory::Get);
    c.method<Item(const std::string&) const>("Get", &Inventory::Get);
    c.method<int(const std::string&) const>("IndexOf", &Inventory::IndexOf);
    c.method<int(const Item&) const>("IndexOf", &Inventory::IndexOf);
    c.method("HasItem", &Inventory::HasItem);
    c.method<void(const std::string&, bool)>("Add", &Inventory::Add);
    c.method<void(const Item&)>("Add", &Inventory::Add);
    c.method<void(const std::string&, bool)>("Remove", &Inventory::Remove);
    c.method<void(int)>("Remove", &Inventory::Remove);
    c.method<void(int, const Item&)>("Insert", &Inventory::Insert);
    c.method<void(int, const std::string&)>("Insert", &Inventory::Insert);
    c.method("Replace", &Inventory::Replace);
    c.method("Exchange", &Inventory::Exchange);
    c.method("Clear", &Inventory::Clear);
    c.method("Destroy", &Inventory::Destroy);
    c.method("UpdateResourceKeys", &Inventory::UpdateResourceKeys);
}

}  // namespace DeduzUrazod
