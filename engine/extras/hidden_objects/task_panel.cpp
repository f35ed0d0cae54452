/*
 * Manages the contents of a panel and the items in them. At creation the panel finds its active
 * contents, lets each one register the items it already has, and hides them all until one is
 * switched to. A content numbers its items with one counter across all its groups, and gets
 * templates for new items from the panel, so it must be initialized before items are added.
 * Lookups by an unknown id or name log an error and change nothing.
 */
#include "engine/extras/hidden_objects/task_panel.h"

#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void PanelItemAbstract::Initialize(int id, Object& parent) {
    itemId_ = id;
    // Items that are already in the right place aren't attached again. Initialize() of a content
    // relies on this by passing each existing item its own parent, which keeps the layout of the
    // template.
    if (Host().Parent() != &parent) Host().SetParent(&parent);
}

// --- Contents

void PanelContentBase::Initialize(TaskPanel& panel) {
    // AddItemToGroup() needs the panel to look up templates.
    panel_ = &panel;
    // All items that exist at the start share one group, whose id is 0 on the first call. The
    // reference stays valid because a map doesn't move its elements.
    Group& first = groups_[AddGroup()];
    for (PanelItemAbstract* item : ExistingItems()) Add(*item, first, *item->Host().Parent());
}

std::vector<PanelItemAbstract*> PanelContentBase::ExistingItems() const {
    return Host().GetAllInChildren<PanelItemAbstract>();
}

void PanelContentBase::Add(PanelItemAbstract& item, Group& group, Object& parent) {
    // The item gets the same number that becomes its key in the group. With three items in the
    // template, these have the ids 0 to 2, and the next one added gets 3.
    item.Initialize(nextItem_, parent);
    group[nextItem_++] = &item;
}

PanelContentBase::Item PanelContentBase::AddItemToGroup(const std::string& prefabName, int groupId) {
    const Item prefab = panel_->GetItemPrefab(prefabName);
    if (!prefab) {
        LogError(this, "PanelContent: prefab with name '{}' doesn't exist!!", prefabName);
        return {};
    }
    // The template and the group are both checked before copying, so a failed call leaves no
    // object behind that belongs to no group.
    Group* group = FindGroup(groupId);
    if (!group) return {};
    // The copy is created below the items' root already, so Add() doesn't have to move it.
    PanelItemAbstract& item = Object::Copy(*prefab, &ItemsRoot());
    Add(item, *group, ItemsRoot());
    return &item;
}

PanelContentBase::Item PanelContentBase::GetItem(int itemId) const {
    // Item ids are unique across the groups, so the first match is the only one.
    for (const auto& [id, group] : groups_) {
        if (const auto found = group.find(itemId); found != group.end()) return found->second;
    }
    LogError(this, "PanelContent: item with id {} doesn't exist!", itemId);
    return {};
}

std::vector<PanelContentBase::Item> PanelContentBase::ItemsCollection() const {
    // Merging into one map sorts the items by id, which is the order of creation even if groups
    // were filled in turns: with 0 and 3 in one group and 1 and 2 in another, the result is 0, 1,
    // 2, 3.
    Group all;
    for (const auto& [id, group] : groups_) all.insert(group.begin(), group.end());
    std::vector<Item> items;
    for (const auto& [id, item] : all) items.push_back(item);
    return items;
}

void PanelContentBase::RemoveItem(int itemId) {
    for (auto& [id, group] : groups_) {
        // The entry leaves the group before its object is destroyed. The group itself remains,
        // even if it is empty now.
        if (const auto found = group.extract(itemId)) return Destroy(found.mapped()->Host());
    }
    LogError(this, "PanelContent: item with id {} doesn't exist!", itemId);
}

int PanelContentBase::AddGroup() {
    // The index operator creates the empty group. Ids aren't reused, so the id of a removed group
    // is reported as unknown instead of reaching a newer group.
    groups_[nextGroup_];
    return nextGroup_++;
}

PanelContentBase::Group* PanelContentBase::FindGroup(int groupId) {
    if (const auto found = groups_.find(groupId); found != groups_.end()) return &found->second;
    LogError(this, "PanelContent: Group with id {} doesn't exist!", groupId);
    return nullptr;
}

void PanelContentBase::DestroyItems(const Group& group) {
    for (const auto& [id, item] : group) {
        // An entry can be null, and then there is no object to destroy.
        if (item) Destroy(item->Host());
    }
}

void PanelContentBase::ClearGroup(int groupId) {
    // The group is emptied first and the items are destroyed from the old value, so code that runs
    // during the destruction doesn't find them here.
    if (Group* group = FindGroup(groupId)) DestroyItems(std::exchange(*group, {}));
}

void PanelContentBase::RemoveGroup(int groupId) {
    // For an unknown id this logs the error, and the erase below does nothing.
    ClearGroup(groupId);
    groups_.erase(groupId);
}

void PanelContentBase::Clear() {
    // This removes the groups too, including the one with the template's items. Call AddGroup()
    // before using AddItemToGroup() again. As no items remain, their ids can restart without
    // clashing.
    for (const auto& [id, group] : std::exchange(groups_, {})) DestroyItems(group);
    nextItem_ = 0;
}

// --- The panel

void TaskPanel::OnCreated() {
    // Contents that are inactive at this moment aren't found, and GetContent() won't know them.
    for (PanelContentBase* content : Host().GetAllInChildren<PanelContentBase>(Search::ActiveOnly)) {
        content->Initialize(*this);
        content->Host().SetActive(false);
        // The object's name is the key, so names have to be unique within the panel: a later
        // content replaces an earlier one of the same name.
        contents_[content->Host().Name()] = content;
    }
}

Ref<PanelContentBase> TaskPanel::GetContent(const std::string& name) const {
    if (const auto found = contents_.find(name); found != contents_.end()) return found->second;
    LogError(this, "TaskPanel: There is no Content with name '{}'!", name);
    return {};
}

void TaskPanel::SwitchToContent(const std::string& name) {
    // The lookup comes first, so that an unknown name leaves the current content visible.
    const Ref<PanelContentBase> content = GetContent(name);
    if (!content) return;
    // `current_` holds only names that were looked up successfully, and contents aren't removed
    // from the map. Hiding before showing also makes a switch to the current content end with it
    // visible.
    if (!current_.empty()) contents_.at(current_)->Host().SetActive(false);
    content->Host().SetActive(true);
    current_ = name;
}

void TaskPanel::SetContentActive(const std::string& name, bool isActive) {
    const Ref<PanelContentBase> content = GetContent(name);
    if (!content) return;
    content->Host().SetActive(isActive);
    // A hidden content is no longer the current one. Activating one here doesn't make it current
    // either, so the next SwitchToContent() leaves it visible.
    if (!isActive && current_ == name) current_.clear();
}

Ref<PanelItemAbstract> TaskPanel::GetItemPrefab(const std::string& name) const {
    Ref<PanelItemAbstract> prefab;
    // A panel without a container yields null like an unknown name. Nothing is logged here,
    // AddItemToGroup() does that.
    if (prefabs_) prefabs_->TryGetByName(name, prefab);
    return prefab;
}

// --- For templates and scripts

void PanelItemAbstract::Describe() {
    Class<PanelItemAbstract> c("DeduzUrazod.HiddenObjects.PanelItemAbstract");
    c.bases<Component>();
    c.property("Id", &PanelItemAbstract::ItemId);
    // Reading and writing differ: the setter changes the item's own state, while the getter also
    // depends on its parents. An item that is switched on in a hidden content still reads as
    // inactive.
    c.property("Active", +[](const PanelItemAbstract& item) { return item.Host().IsActiveInHierarchy(); },
               +[](PanelItemAbstract& item, bool isActive) { item.Host().SetActive(isActive); });
}

void PanelItemsPrefabsContainer::Describe() {
    Class<PanelItemsPrefabsContainer> c("DeduzUrazod.HiddenObjects.PanelItemsPrefabsContainer");
    c.bases<Component>();
    DescribeFields(c);
}

void PanelContentBase::Describe() {
    Class<PanelContentBase> c("DeduzUrazod.HiddenObjects.PanelContentBase");
    c.bases<Component>();
    c.field("itemsRoot", &PanelContentBase::itemsRoot_).hidden().optional();
    c.property("ItemsRoot", &PanelContentBase::ItemsRoot, &PanelContentBase::SetItemsRoot);
    c.property("Active", +[](const PanelContentBase& content) { return content.Host().IsActiveInHierarchy(); },
               +[](PanelContentBase& content, bool isActive) { content.Host().SetActive(isActive); });
    // The signature selects the plain overload, as AddItem() also exists as a template.
    c.method<Item(const std::string&)>("AddItem", &PanelContentBase::AddItem);
    c.method("AddItemToGroup", &PanelContentBase::AddItemToGroup);
    c.method("GetItem", &PanelContentBase::GetItem);
    c.property("ItemsCollection", &PanelContentBase::ItemsCollection);
    c.property("Count", &PanelContentBase::Count);
    c.method("RemoveItem", &PanelContentBase::RemoveItem);
    c.method("AddGroup", &PanelContentBase::AddGroup);
    c.method("ClearGroup", &PanelContentBase::ClearGroup);
    c.method("RemoveGroup", &PanelContentBase::RemoveGroup);
    c.method("Clear", &PanelContentBase::Clear);
}

void TaskPanel::Describe() {
    Class<TaskPanel> c("DeduzUrazod.HiddenObjects.TaskPanel");
    c.bases<Component>();
    c.field("prefabs", &TaskPanel::prefabs_).hidden().optional();
    c.method("GetContent", &TaskPanel::GetContent);
    // A missing content sets the output to null and returns false, but is still logged as an error
    // by GetContent().
    c.method("TryGetContent", +[](const TaskPanel& panel, const std::string& name, Ref<PanelContentBase>& content) {
        return !!(content = panel.GetContent(name));
    });
    c.method("GetItemPrefab", &TaskPanel::GetItemPrefab);
    c.method("SwitchToContent", &TaskPanel::SwitchToContent);
    c.method("SetContentActive", &TaskPanel::SetContentActive);
    c.method("Show", &TaskPanel::Show);
    c.method("Hide", &TaskPanel::Hide);
}

}  // namespace DeduzUrazod
