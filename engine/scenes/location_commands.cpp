// Functions for a location's script: items, sounds, and the item on the cursor.
#include "engine/resources/sounds/players.h"
#include "engine/scenes/items/game_cursor.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/location_scene.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

using Audio::SoundPlayer;

// Finds an item by name or id, or returns the item itself. Returns null if there is none, and callers then do nothing.
Ref<SceneItemAbstract> FindItem(const LocationScene& scene, const Value& which) {
    const SceneItemsCollection* items = scene.Items();
    // Without a collection even an item passed directly gives null.
    if (!items) return {};
    // Strings are settled first, so an item named "12" is looked up by name and not as id 12.
    if (which.Is<std::string>()) return items->TryGet(which.To<std::string>());
    if (int id = 0; which.TryTo(id)) return items->TryGet(id);
    auto* item = which.To<ISceneItem*>();
    // A record about an item yields the item itself, so callers needn't tell the two apart.
    return item ? &item->Item() : nullptr;
}

// Taking the member function as a template argument gives each instance the plain signature that a
// script method needs, with the lookup and null check written once.
template <void (SceneItemAbstract::*Change)()>
void ToItem(LocationScene& scene, const Value& which) {
    if (const auto item = FindItem(scene, which)) (item.Get()->*Change)();
}
// The counterpart of ToItem for changes that the scene makes to an item, such as its order.
template <void (LocationScene::*Change)(SceneItemAbstract&)>
void WithItem(LocationScene& scene, const Value& which) {
    if (const auto item = FindItem(scene, which)) (scene.*Change)(*item);
}

// Prefixes the name with the scene, since the same name may mean another sound in another scene.
std::string SoundOf(const LocationScene& scene, const std::string& sound) { return scene.SceneName() + ":" + sound; }

void PlaySound(LocationScene& scene, const std::string& sound, std::optional<float> volume, std::optional<bool> loop,
               std::optional<bool> fade, std::optional<bool> restart, const Action<bool>& callback) {
    auto* player = SoundPlayer::Instance();
    // Absent options are passed on as absent, not replaced here. Without a player nothing plays
    // and the callback isn't called. The sound "door" in the scene "Hall" is played as
    // "Hall:door".
    if (player) player->Play(SoundOf(scene, sound), Audio::MakePlayOptions(volume, loop, fade, restart, callback, {}));
}

void StopSound(LocationScene& scene, const std::string& sound, std::optional<bool> fade) {
    // Builds the same prefixed name as PlaySound, so scripts use the short name for both. A
    // missing fade means stopping without one.
    if (auto* player = SoundPlayer::Instance()) player->Stop(SoundOf(scene, sound), fade.value_or(false));
}

std::shared_ptr<Audio::Track> GetSound(LocationScene& scene, const std::string& sound) {
    auto* player = SoundPlayer::Instance();
    // Null without a player, so scripts have to expect that.
    return player ? player->GetTrack(SoundOf(scene, sound)) : nullptr;
}

}  // namespace

void LocationScene::DescribeCommands(Class<LocationScene>& c) {
    // Wrapped in a Ref, which is null when the scene has no collection.
    c.property("SceneItemsCollection", +[](LocationScene& s) { return Ref<SceneItemsCollection>(s.Items()); });
    // Scripts see the null result of a failed search here, while the item commands below silently
    // do nothing.
    c.method("GetItem", &FindItem);
    c.method("HideItem", &ToItem<&SceneItemAbstract::Hide>);
    c.method("ShowItem", &ToItem<&SceneItemAbstract::Show>);
    // Changes only the temporary state, so unlike HideItem and ShowItem its effect isn't
    // persisted.
    c.method("SetItemActive", +[](LocationScene& s, const Value& which, bool isActive) {
        if (const auto item = FindItem(s, which)) item->SetShown(isActive);
    });
    c.method("SetItemTopOrder", &WithItem<&LocationScene::SetItemTopOrder>);
    c.method("BringItemToFront", +[](LocationScene& s, const Value& which, const std::optional<std::string>& layer) {
        // Without a layer the item goes to "OverUI", the highest of the named layers.
        if (const auto item = FindItem(s, which)) s.BringItemToFront(*item, layer.value_or("OverUI"));
    });
    c.method("BringItemToDefault", &WithItem<&LocationScene::BringItemToDefault>);

    c.method("SoundPlay", &PlaySound);
    c.method("SoundStop", &StopSound);
    c.method("GetSound", &GetSound);
    c.method("PlayClickEffect", &LocationScene::PlayClickEffect);
    c.method("PlayBadClickSound", &LocationScene::PlayBadClickSound);
    c.method("PlayItemWrongApplySound", &LocationScene::PlayItemWrongApplySound);

    c.property("GameCursor", &LocationScene::GameCursor);
    c.property("InventoryView", &LocationScene::InventoryView);
    c.property("ItemOnCursor", &LocationScene::ItemOnCursor);
    // Gives scripts a plain yes or no, without handing them the carried item.
    c.method("IsItemOnCursor", +[](LocationScene& s) { return s.ItemOnCursor() != nullptr; });
    // Both overloads share one script name. The signature in angle brackets selects the C++
    // overload, as the member's name alone would be ambiguous.
    c.method<void(const Carried&, bool)>("SetItemOnCursor", &LocationScene::SetItemOnCursor).optional();
    // The second form takes two callbacks in place of the flag.
    c.method<void(const Carried&, const Action<Ref<Object>>&, const Action<Ref<Object>>&)>(
         "SetItemOnCursor", &LocationScene::SetItemOnCursor)
        .optional();
    c.method("DropItemFromCursor", &LocationScene::DropItemFromCursor);
    c.method("RestoreItemFromCursorDefaults", +[](LocationScene& s) {
        // With an empty cursor the command does nothing, so scripts can call it without checking
        // first.
        if (s.ItemOnCursor()) s.RestoreItemFromCursorDefaults();
    });
    c.method("OnClickWithItemOnCursor", &LocationScene::OnClickWithItemOnCursor);
    c.method("OnClickWithItemOnCursorInInventory", &LocationScene::OnClickWithItemOnCursorInInventory);
    c.method("OnActionWithItemOnCursorWithUI", &LocationScene::OnActionWithItemOnCursorWithUI);
    c.method("OnMessage", &LocationScene::OnMessage);
}

}  // namespace DeduzUrazod
