#include "engine/hidden_objects/inventory.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void Inventory::Initialize() {
    if (Instance()) return LogError("Inventory class already initialized!");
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

void Inventory::Add(const std::string& name, bool serialize) {
    if (name.empty()) return LogError("Inventory: Item name is empty or null.");
    if (HasItem(name))
        return LogError(fmt::format("Inventory: Can't perform add/insert operation. Item \"{}\" exists.", name));
    items_.push_back(name);
    if (serialize) DataAccess::InvAddItems(name, 1);
    OnAddItem.Raise(name);
}

void Inventory::Remove(const std::string& name, bool serialize) {
    const int place = IndexOf(name);
    if (place < 0) return LogError(fmt::format("Inventory: Can't found item with name \"{}\" in inventory.", name));
    const std::string removed = items_[place];
    items_.erase(items_.begin() + place);
    if (serialize) DataAccess::InvRemoveItems(removed, 1);
    OnRemoveItem.Raise(removed, place);
}

void Inventory::Describe() {
    Class<IInventory> inventory("DeduzUrazod.HiddenObjects.IInventory");
    inventory.property("Items", &IInventory::Items);
    inventory.method("HasItem", &IInventory::HasItem);
    inventory.method("Add", &IInventory::Add);
    inventory.method("Remove", &IInventory::Remove);

    Class<Inventory> c("DeduzUrazod.HiddenObjects.Inventory");
    c.bases<IInventory>();
    c.staticMethod("Initialize", &Inventory::Initialize);
    c.staticProperty("Instance", &Inventory::Instance);
}

}  // namespace DeduzUrazod
