// Things that the player has picked up and carries from scene to scene, in their order. Names are unique, whatever
// their case.
//
// A refused call is an error line and changes nothing. Only what is added and removed with `serialize` is stored.
#pragma once
#include "platform/base/event.h"

namespace DeduzUrazod {

class IInventory {
  public:
    virtual ~IInventory() = default;
    Event<std::string> OnAddItem;
    Event<std::string, int> OnRemoveItem;  // and the place that it had

    virtual const std::vector<std::string>& Items() const = 0;
    virtual int IndexOf(const std::string& name) const = 0;  // -1 when it isn't there
    bool HasItem(const std::string& name) const { return IndexOf(name) >= 0; }
    virtual void Add(const std::string& name, bool serialize) = 0;
    virtual void Remove(const std::string& name, bool serialize) = 0;
    // --- Only for this run. False when refused.
    virtual bool Insert(int index, const std::string& name) = 0;  // before the one that is there
    virtual bool Replace(const std::string& existsItem, const std::string& newItem) = 0;
    virtual bool Exchange(const std::string& existsItem1, const std::string& existsItem2) = 0;  // their places
    virtual void Clear() = 0;                                                                   // tells nobody
};

class Inventory final : public IInventory {
  public:
    static void Initialize();                       // once a run, with what is stored
    static std::shared_ptr<IInventory> Instance();  // null before that

    const std::vector<std::string>& Items() const override { return items_; }
    int IndexOf(const std::string& name) const override;
    void Add(const std::string& name, bool serialize) override;
    void Remove(const std::string& name, bool serialize) override;
    bool Insert(int index, const std::string& name) override;
    bool Replace(const std::string& existsItem, const std::string& newItem) override;
    bool Exchange(const std::string& existsItem1, const std::string& existsItem2) override;
    void Clear() override { items_.clear(); }
    static void Describe();

  private:
    bool MayAdd(const std::string& name) const;
    int Find(const std::string& name) const;  // -1 with an error line

    std::vector<std::string> items_;
};

}  // namespace DeduzUrazod
