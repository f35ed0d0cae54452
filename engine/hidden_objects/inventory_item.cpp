/*
 * Finds the pictures and the description of a carried item by its name. A priority and the current
 * scene give an ordered list of groups, the first group with a fitting picture supplies the key,
 * and the same list then serves the icon and the text. A key that was found earlier stays when a
 * new search finds nothing, so an item keeps its look in scenes that don't know it.
 */
#include "engine/hidden_objects/inventory_item.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/texts/locale_manager.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

using Priority = InventoryItemChoicePriority;

// The order is that of preference. In scene "attic", Default gives "attic_quest_items" and then
// "attic". Without a scenes manager or a current scene the list is empty and nothing can be found.
std::vector<std::string> GroupsFor(Priority priority) {
    std::shared_ptr<IScenesManager> scenes;
    if (!Container::TryGet(scenes) || scenes->CurSceneName().empty()) return {};
    const std::string& scene = scenes->CurSceneName();
    const std::string quest = scene + std::string(InventoryItem::QuestItemsSuffix);
    switch (priority) {
        case Priority::Default: return {quest, scene};
        case Priority::Scene: return {scene};
        case Priority::QuestItems: return {quest};
    }
    return {};
}

// The first group that has such a picture.
CompositeKey FindPicture(const std::vector<std::string>& groups, const std::string& name) {
    if (!app::HasApp()) return {};
    const auto hasPicture = [&](const std::string& group) {
        return app::TheApp().GetContent().Picture(group + ":" + name).has_value();
    };
    const auto found = std::ranges::find_if(groups, hasPicture);
    return found == groups.end() ? CompositeKey() : CompositeKey(*found, name);
}

}  // namespace

InventoryItem::InventoryItem(std::string name) : name_(std::move(name)) { GenerateResourceKeys(); }

InventoryItem::InventoryItem(SceneItemAbstract& item) : name_(item.Name()), sceneItem_(&item) {
    // The sprite shown in the scene is the fallback, so it has to be set before the search, which
    // replaces it only when the scene's group has a picture of that name.
    if (const auto* picture = item.Host().Get<Image>()) key_ = CompositeKey(picture->Sprite());
    GenerateResourceKeys(Priority::Scene);
}

bool InventoryItem::IsQuestItem() const {
    const std::string_view group = key_.GroupName();
    // The size check keeps the subtraction from wrapping below zero, and demands a scene name
    // before the suffix. "attic_quest_items" has 17 characters, of which the last 12 are compared.
    return group.size() > QuestItemsSuffix.size() &&
           EqualIgnoringCase(group.substr(group.size() - QuestItemsSuffix.size()), QuestItemsSuffix);
}

void InventoryItem::GenerateResourceKeys(Priority priority) {
    std::vector<std::string> groups = GroupsFor(priority);
    if (const CompositeKey found = FindPicture(groups, name_); found.Valid()) key_ = found;
    // The group of the main picture goes first, so icon and text come from there if it has them. A
    // lamp that kept its picture from "attic" searches "attic", "cellar_quest_items" and "cellar"
    // when it is in the cellar.
    if (key_.Valid()) groups.insert(groups.begin(), key_.GroupName());
    if (const CompositeKey found = FindPicture(groups, name_ + "_icon"); found.Valid()) iconKey_ = found;
    Describe(groups);
}

void InventoryItem::Describe(const std::vector<std::string>& groups) {
    LocaleManager* texts = LocaleManager::Instance();
    if (!texts) return;
    // The first group with a text for the name ends the search.
    for (const std::string& group : groups) {
        if (texts->GetGroup(group, true)->TryGetString(name_, description_)) return;
    }
}

void InventoryItem::Describe() {
    Enumeration<Priority> priority("DeduzUrazod.HiddenObjects.InventoryItemChoicePriority");
    priority.value("Default", Priority::Default);
    priority.value("Scene", Priority::Scene);
    priority.value("QuestItems", Priority::QuestItems);

    Class<InventoryItem> c("DeduzUrazod.HiddenObjects.InventoryItem");
    c.bases<IInventoryItem>();
    c.constructor<std::string>();
    c.constructor<SceneItemAbstract&>();
    c.property("Description", &InventoryItem::Description);
    c.property("ResourceKey", +[](const InventoryItem& i) { return i.key_.FullKey(); });
    c.property("IconResourceKey", +[](const InventoryItem& i) { return i.iconKey_.FullKey(); });
    // A call without a priority searches as Default.
    c.method(
        "GenerateResourceKeys", +[](InventoryItem& i, std::optional<Priority> from) {
            i.GenerateResourceKeys(from.value_or(Priority::Default));
        });
}

}  // namespace DeduzUrazod
