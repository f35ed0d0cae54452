// The panel at the bottom of a search scene. It has several contents, of which usually one is shown, such as the objects
// to find or the inventory. A content has items from the template, and can create more at run time as copies of the
// templates in the panel's container.
//
//     panel->SwitchToContent("inventory");
//     panel->GetContent("inventory")->AddItem<PanelInventoryItem>("cell")->SetInventoryItem(item);
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/resources/prefabs_container.h"
#include "platform/objects/component.h"
#include "platform/objects/object.h"

namespace DeduzUrazod {

class TaskPanel;

class PanelItemAbstract : public Component {
  public:
    int ItemId() const { return itemId_; }
    // Called when the item is added to a content. Moves it to the given parent object.
    virtual void Initialize(int id, Object& parent);
    static void Describe();

  private:
    int itemId_ = -1;
};

class PanelItemsPrefabsContainer final : public PrefabsContainerTemplate<PanelItemAbstract> {
  public:
    static void Describe();
};

// A content of the panel. Its items have ids and belong to groups. Unknown ids and names are logged as errors.
class PanelContentBase : public Component {
  public:
    using Item = Ref<PanelItemAbstract>;

    virtual void Initialize(TaskPanel& panel);
    Object& ItemsRoot() const { return itemsRoot_ ? *itemsRoot_ : Host(); }  // the parent of new items
    void SetItemsRoot(Object& root) { itemsRoot_ = &root; }
    // Adds the item to a new group, or to one that AddGroup() has created.
    Item AddItem(const std::string& prefabName) { return AddItemToGroup(prefabName, AddGroup()); }
    virtual Item AddItemToGroup(const std::string& prefabName, int groupId);
    template <class T>
    Ref<T> AddItem(const std::string& prefabName) {
        return dynamic_cast<T*>(AddItem(prefabName).Get());
    }
    Item GetItem(int itemId) const;
    std::vector<Item> ItemsCollection() const;  // in order of creation
    int Count() const { return static_cast<int>(ItemsCollection().size()); }
    virtual void RemoveItem(int itemId);

    virtual int AddGroup();
    virtual void ClearGroup(int groupId);
    virtual void RemoveGroup(int groupId);
    virtual void Clear();  // item ids begin at 0 again, group ids continue
    static void Describe();

  protected:
    virtual std::vector<PanelItemAbstract*> ExistingItems() const;  // those of the template

  private:
    using Group = std::map<int, Item>;
    Group* FindGroup(int groupId);
    void Add(PanelItemAbstract& item, Group& group, Object& parent);
    static void DestroyItems(const Group& group);

    Ref<Object> itemsRoot_;  // by default this object
    Ref<TaskPanel> panel_;
    std::map<int, Group> groups_;
    int nextItem_ = 0, nextGroup_ = 0;
};

class TaskPanel : public Component {
  public:
    // A content is named like its object. Logs an error and returns null if there is none.
    virtual Ref<PanelContentBase> GetContent(const std::string& name) const;
    virtual void SwitchToContent(const std::string& name);
    virtual void SetContentActive(const std::string& name, bool isActive);  // in addition to the current one
    virtual void Show() { Host().SetActive(true); }
    virtual void Hide() { Host().SetActive(false); }
    virtual Ref<PanelItemAbstract> GetItemPrefab(const std::string& name) const;  // null if missing
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    std::map<std::string, Ref<PanelContentBase>> contents_;
    std::string current_;
    Ref<PanelItemsPrefabsContainer> prefabs_;
};

}  // namespace DeduzUrazod
