/*
 * Finds the pictures and texts of an item by its name in a list of resource groups, and links the
 * item to the scene item behind its picture. GroupsFor() sets the order of the search, and
 * FindPictures() follows it to fill in the keys and the description. The group of the picture then
 * decides whether this is a quest item, and the key leads to the scene item, so the pictures must
 * be found before either is asked for. Copying an item clones its scene item onto a separate
 * canvas.
 */
#include "engine/extras/hidden_objects/inventory_item.h"

#include "engine/core/container.h"
#include "engine/resources/res_manager.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/texts/locale_manager.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

using Priority = InventoryItemChoicePriority;

// Something must precede the suffix: "harbor_quest_items" is a quest group, "_quest_items" alone
// isn't.
bool IsQuestGroup(std::string_view group) {
    constexpr std::string_view suffix = InventoryItem::QuestItemsSuffix;
    return group.size() > suffix.size() && EqualIgnoringCase(group.substr(group.size() - suffix.size()), suffix);
}

// Several scenes can share a group of quest items, so any loaded one is used before that of the current scene.
std::vector<std::string> GroupsFor(Priority priority) {
    const auto scenes = Container::Find<IScenesManager>();
    const std::string scene = scenes ? scenes->CurSceneName() : "";
    std::vector<std::string> groups;
    // The order of the groups is the order of the search. In the scene "harbor", Default gives the
    // first loaded quest group, "harbor_quest_items" and "harbor"; Scene gives only "harbor";
    // QuestItems gives the first two. Without a current scene, only a loaded quest group can
    // remain.
    if (priority != Priority::Scene) {
        const std::vector<std::string> loaded = ResManagerProvider::Get(ResourceType::SceneSprite)->GetLoadedKeys();
        const auto quest = std::ranges::find_if(loaded, IsQuestGroup);
        if (quest != loaded.end()) groups.push_back(*quest);
        if (!scene.empty()) groups.push_back(scene + std::string(InventoryItem::QuestItemsSuffix));
    }
    if (priority != Priority::QuestItems && !scene.empty()) groups.push_back(scene);
    return groups;
}

// Returns the key of the picture in the first group that has it.
CompositeKey FindPicture(const std::vector<std::string>& groups, const std::string& name) {
    const auto hasPicture = [&](const std::string& group) {
        // Pictures are addressed as "group:name", such as "harbor:lamp".
        return app::TheContent().Picture(group + ":" + name).has_value();
    };
    const auto found = std::ranges::find_if(groups, hasPicture);
    // An empty key tells FindPictures() that it should keep the one it has.
    return found == groups.end() ? CompositeKey() : CompositeKey(*found, name);
}

}  // namespace

InventoryItem::InventoryItem(std::string name) : name_(std::move(name)) { FindPictures(Priority::Default); }

InventoryItem::InventoryItem(SceneItemAbstract& item) : name_(item.Name()), sceneItem_(&item) {
    // The item's own sprite is the fallback: it stays if the current scene has no picture with the
    // item's name, and its group is then searched for the icon and the texts.
    if (const auto* picture = item.Host().Get<Image>()) key_ = CompositeKey(picture->Sprite());
    FindPictures(Priority::Scene);
}

// CloneQuestItem() reads the name and the key of the new object. Both are ready by then because
// members are initialized in the order of their declaration, where the scene item comes last. If
// the source isn't a quest item, an error is logged and the scene item is null.
InventoryItem::InventoryItem(const InventoryItem& item)
    : IInventoryItem(item),
      name_(item.name_),
      description_(item.description_),
      key_(item.key_),
      sceneItem_(CloneQuestItem()) {}

// Follows the present key, so the answer can change whenever the pictures are searched for again.
bool InventoryItem::IsQuestItem() const { return IsQuestGroup(key_.GroupName()); }

void InventoryItem::GenerateResourceKeys() {
    FindPictures(Priority::Default);
    sceneItem_ = nullptr;
}

void InventoryItem::GenerateResourceKeys(Priority priority) {
    FindPictures(priority);
    // Must come after the search, since both calls depend on the key that it may have changed.
    // Without a valid key, GetSceneItem() logs an error and the result is null.
    sceneItem_ = IsQuestItem() ? nullptr : GetSceneItem(key_);
}

void InventoryItem::FindPictures(Priority priority) {
    std::vector<std::string> groups = GroupsFor(priority);
    if (const CompositeKey found = FindPicture(groups, name_); found.Valid()) key_ = found;
    // The group of the picture goes first, so that the icon and the description come from the same
    // place if it has them. If "lamp" was found in "harbor", "harbor" is now searched before
    // "harbor_quest_items". A key kept from an earlier scene adds that scene's group in the same
    // way.
    if (key_.Valid()) groups.insert(groups.begin(), key_.GroupName());
    // The icon of "lamp" is "lamp_icon". If no group has it, the former icon stays.
    if (const CompositeKey found = FindPicture(groups, name_ + "_icon"); found.Valid()) iconKey_ = found;
    Describe(groups);
}

void InventoryItem::Describe(const std::vector<std::string>& groups) {
    LocaleManager* texts = LocaleManager::Instance();
    if (!texts) return;
    for (const std::string& group : groups) {
        // Within a group, its general texts take precedence over its item texts. The first hit
        // ends the search, so later groups can't replace it.
        if (texts->GetGroup(group)->TryGetString(name_, description_)) return;
        if (texts->GetItemsGroup(group)->TryGetString(name_, description_)) return;
    }
}

// --- Scene item

// The scene is named like the picture's group, the item like the picture.
Ref<SceneItemAbstract> InventoryItem::GetSceneItem(const CompositeKey& key) const {
    if (!key.Valid()) {
        LogError("InventoryItem: Can't get scene item without resource key. Inventory item \"{}\".", name_);
        return {};
    }
    const Ref<SceneBase> scene = Container::Get<IScenesManager>()->GetSceneObject(key.GroupName());
    const auto* location = dynamic_cast<const LocationScene*>(scene.Get());
    // A scene that isn't a LocationScene, or has no items, gives null without an error in the log.
    return location && location->Items() ? location->Items()->Get(key.ResourceName()) : nullptr;
}

// The copy has its own canvas, because the scene of the original may be inactive.
Ref<SceneItemAbstract> InventoryItem::CloneQuestItem() const {
    if (!IsQuestItem()) {
        LogError("InventoryItem: Can't clone not quest item \"{}\".", name_);
        return {};
    }
    const Ref<SceneItemAbstract> original = GetSceneItem(key_);
    // Leaves before the canvas is made, so that no empty one remains in the scene.
    if (!original) return {};
    auto& canvas = Object::Make(name_ + "_canvas").Add<Canvas>();
    // The new canvas is put in the scene only if the topmost canvas above the original is.
    const Canvas* before = Canvas::RootAbove(original->Host());
    if (before && before->IsInScene()) canvas.PutInScene();

    // The copy starts under the original's parent, so it has the same placement in the world. The
    // move to the canvas then preserves that placement. Made directly under the canvas, it would
    // take its local position as relative to the canvas.
    SceneItemAbstract& copy = Object::Copy(*original, original->Host().Parent());
    copy.Host().SetName(name_);
    copy.Host().SetParent(&canvas.Host(), Object::Keep::WorldPlacement);
    // Runs when the copy already has its final name and parent.
    copy.OrderedInit();
    copy.Sorting().SetSortingLayer(Layer::OverUI);
    copy.Sorting().SetOrderInLayer(10);
    return &copy;
}

std::vector<PolygonPoints> InventoryItem::PolygonePaths() const {
    const auto* polygon = sceneItem_ ? sceneItem_->Host().Get<Polygon>() : nullptr;
    if (!polygon) {
        LogError("InventoryItem: Can't get polygone paths from item \"{}\".", name_);
        return {};
    }
    // Without a camera for the interface, the item is in the world of the active camera.
    Vector2 position = sceneItem_->Position();
    float scale = 1;
    const Ref<Camera> top = CameraManager::GetCamera("_topCamera"), active = CameraManager::ActiveCamera();
    if (top && active) {
        position = CameraManager::TransformPosition(*top, *active, position);
        // Converts lengths as TransformPosition() converts the position. If the active camera's
        // size is 400 and the other's is 200, an outline must be twice as large to look the same.
        scale = active->Size() / top->Size();
    }
    const float angle = sceneItem_->Angle() * std::numbers::pi_v<float> / 180;
    const float c = scale * std::cos(angle), s = scale * std::sin(angle);
    // Turns and scales a point around the item's origin, then moves it to the item's position.
    // With scale 2, no rotation and the position (100, 50), the point (10.3, -4) becomes (120.6,
    // 42), which is cut to (120, 42).
    const Matrix2D toWorld{c, s, -s, c, position.x, position.y};
    // This is a copy, so the polygon in the scene keeps its local points.
    std::vector<PolygonPoints> paths = polygon->Paths();
    const auto placed = [&](Vector2 point) -> Vector2 {
        const Vector2 there = toWorld.Apply(point);
        // Cuts toward zero, so -3.7 becomes -3 and not -4.
        return {std::trunc(there.x), std::trunc(there.y)};
    };
    for (PolygonPoints& points : paths) std::ranges::transform(points, points.begin(), placed);
    return paths;
}

// For scripts: nil if there is no such picture.
static std::shared_ptr<CompositeKey> KeyOrNone(const CompositeKey& key) {
    return key.Valid() ? std::make_shared<CompositeKey>(key) : nullptr;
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
    // For a quest item whose original is found, each copy made by a script adds a canvas and a
    // scene item.
    c.constructor<const InventoryItem&>();
    c.property("Description", &InventoryItem::Description);
    c.property("ResourceKey", +[](const InventoryItem& item) { return KeyOrNone(item.key_); });
    c.property("IconResourceKey", +[](const InventoryItem& item) { return KeyOrNone(item.iconKey_); });
    c.property("PolygonePaths", &InventoryItem::PolygonePaths);
    c.method<void()>("GenerateResourceKeys", &InventoryItem::GenerateResourceKeys);
    c.method<void(Priority)>("GenerateResourceKeys", &InventoryItem::GenerateResourceKeys);
}

}  // namespace DeduzUrazod
