// The items that the player has picked up and carries from scene to scene, in order. Names are unique, ignoring case.
//
// An invalid call logs an error and changes nothing. Only items added and removed with `serialize` are stored.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/extras/hidden_objects/inventory_item.h"
#include "platform/base/event.h"

namespace DeduzUrazod {

// Listeners stay registered when the inventory is destroyed.
struct IInventoryEvents {
    virtual ~IInventoryEvents() = 0;
    Event<std::string> OnAddItem;
    Event<std::string, int> OnRemoveItem;  // name and former index
};

class Inventory final : public IInventoryEvents {
  public:
    using Item = std::shared_ptr<InventoryItem>;

    static void Initialize();                      // once per run; loads the stored items
    static std::shared_ptr<Inventory> Instance();  // null before Initialize()
    static std::shared_ptr<IInventoryEvents> Events();

    const std::vector<Item>& Items() const { return items_; }
    int Count() const { return static_cast<int>(items_.size()); }
    Item Get(int index) const { return index >= 0 && index < Count() ? items_[index] : nullptr; }
    Item Get(const std::string& name) const { return Get(IndexOf(name)); }
    int IndexOf(const std::string& name) const;  // -1 if missing
    int IndexOf(const Item& item) const;
    bool HasItem(const std::string& name) const { return IndexOf(name) >= 0; }

    void Add(const std::string& name, bool serialize);
    void Remove(const std::string& name, bool serialize);
    // --- Not stored
    void Add(const Item& item);
    void Insert(int index, const Item& item);  // before the item at this index
    void Insert(int index, const std::string& name) { Insert(index, std::make_shared<InventoryItem>(name)); }
    void Remove(int index);
    bool Replace(const std::string& existsItem, const Item& newItem);               // returns false if invalid
    bool Exchange(const std::string& existsItem1, const std::string& existsItem2);  // swaps their positions
    void Clear() { items_.clear(); }                                                // without events
    void Destroy();  // Instance() is null until the next Initialize()

    void UpdateResourceKeys();  // called after a change of the scene, which has its own pictures of them
    static void Describe();

  private:
    bool MayAdd(const Item& item) const;
    bool IsValidIndex(int index) const;       // logs an error if not
    int Find(const std::string& name) const;  // logs an error and returns -1 if missing

    std::vector<Item> items_;
    bool isInitialized_ = false;
};

}  // namespace DeduzUrazod
