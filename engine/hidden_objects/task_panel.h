// The panel below a search. It holds contents, of which usually one is shown: what is looked for, what the player
// carries, what was found. A content has items from the template and makes others while the game runs, as copies of the
// panel's templates, which are named.
//
//     panel->SwitchToContent("finds");
//     panel->GetContent("finds")->AddItem<PanelImage>("find")->SetSprite("greenhouse:bell");
#pragma once
#include <map>

#include "platform/objects/component.h"
#include "platform/objects/object.h"

namespace DeduzUrazod {

class TaskPanel;

class PanelItemAbstract : public Component {
  public:
    int ItemId() const { return itemId_; }
    // It becomes a part of the content, where its template says.
    virtual void Initialize(int id, Object& parent);
    static void Describe();

  private:
    int itemId_ = -1;
};

// Its items have ids and lie in groups. What isn't there is an error line.
class PanelContentBase final : public Component {
  public:
    using Item = Ref<PanelItemAbstract>;

    void Initialize(TaskPanel& panel);
    // In a group of its own, or in one that AddGroup() has made.
    Item AddItem(const std::string& prefabName) { return AddItemToGroup(prefabName, AddGroup()); }
    Item AddItemToGroup(const std::string& prefabName, int groupId);
    template <class T>
    Ref<T> AddItem(const std::string& prefabName) {
        return dynamic_cast<T*>(AddItem(prefabName).Get());
    }
    Item GetItem(int itemId) const;
    std::vector<Item> ItemsCollection() const;  // in the order in which they came
    int Count() const { return static_cast<int>(ItemsCollection().size()); }
    void RemoveItem(int itemId);

    int AddGroup();
    void ClearGroup(int groupId);
    void RemoveGroup(int groupId);
    void Clear();  // items are counted from 0 again, groups go on
    static void Describe();

  private:
    using Group = std::map<int, Item>;
    Group* FindGroup(int groupId);
    void Add(PanelItemAbstract& item, Group& group, Object& parent);
    static void End(const Group& group);

    Ref<Object> itemsRoot_;  // where new items come; none: its own object
    Ref<TaskPanel> panel_;
    std::map<int, Group> groups_;
    int nextItem_ = 0, nextGroup_ = 0;
};

class TaskPanel final : public Component {
  public:
    // Contents are called like their objects. Null, with an error line, when there is none.
    Ref<PanelContentBase> GetContent(const std::string& name) const;
    bool HasContent(const std::string& name) const { return contents_.contains(name); }
    void SwitchToContent(const std::string& name);
    void SetContentActive(const std::string& name, bool isActive);  // beside the current one
    void Show() { Host().SetActive(true); }
    void Hide() { Host().SetActive(false); }
    Ref<PanelItemAbstract> GetItemPrefab(const std::string& name) const;  // null when there is none
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    std::map<std::string, Ref<PanelContentBase>> contents_;
    std::string current_;
    std::vector<Ref<PanelItemAbstract>> prefabs_;
};

}  // namespace DeduzUrazod
