// Things that the player has picked up and carries from scene to scene, in their order. Names are unique, whatever
// their case.
//
// A refused call is an error line and changes nothing. Only what is added and removed with `serialize` is stored.
#pragma once
#include "engine/hidden_objects/inventory_item.h"
#include "platform/base/event.h"

namespace DeduzUrazod {

// They stay when the inventory is destroyed.
struct IInventoryEvents {
    virtual ~IInventoryEvents() = 0;
    Event<std::string> OnAddItem;
    Event<std::string, int> OnRemoveItem;  // and the place that it had
};

class Inventory final : public IInventoryEvents {
  public:
    using Item = std::shared_ptr<InventoryItem>;

    static void Initialize();                      // once a run, with what is stored
    static std::shared_ptr<Inventory> Instance();  // null before that
    static std::shared_ptr<IInventoryEvents> Events();

    const std::vector<Item>& Items() const { return items_; }
    int Count() const { return static_cast<int>(items_.size()); }
    Item Get(int index) const { return index >= 0 && index < Count() ? items_[index] : nullptr; }
    Item Get(const std::string& name) const { return Get(IndexOf(name)); }
    int IndexOf(const std::string& name) const;  // -1 when it isn't there
    bool HasItem(const std::string& name) const { return IndexOf(name) >= 0; }

    void Add(const std::string& name, bool serialize);
    void Remove(const std::string& name, bool serialize);
    // --- Only for this run
    void Add(const Item& item);
    void Insert(int index, const Item& item);  // before the one that is there
    void Remove(int index);
    bool Replace(const std::string& existsItem, const Item& newItem);               // false when refused
    bool Exchange(const std::string& existsItem1, const std::string& existsItem2);  // their places
    void Clear() { items_.clear(); }                                                // tells nobody
    void Destroy();  // nobody finds it any more, until the next Initialize()

    void UpdateResourceKeys();  // another scene has other pictures of them
    static void Describe();

  private:
    bool MayAdd(const Item& item) const;
    bool IsPlace(int index) const;            // else an error line
    int Find(const std::string& name) const;  // -1 with an error line

    std::vector<Item> items_;
    bool isThere_ = false;
};

}  // namespace DeduzUrazod
