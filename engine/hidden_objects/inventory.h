// What the player has picked up and carries from scene to scene, in its order. Names are unique, whatever their case.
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
};

class Inventory final : public IInventory {
  public:
    static void Initialize();                       // once a run, with what is stored
    static std::shared_ptr<IInventory> Instance();  // null before that

    const std::vector<std::string>& Items() const override { return items_; }
    int IndexOf(const std::string& name) const override;
    void Add(const std::string& name, bool serialize) override;
    void Remove(const std::string& name, bool serialize) override;
    static void Describe();

  private:
    std::vector<std::string> items_;
};

}  // namespace DeduzUrazod
