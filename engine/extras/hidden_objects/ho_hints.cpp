// Hints: chooses the listed objects to point at, and moves the camera to them.
#include "engine/core/container.h"
#include "engine/extras/hidden_objects/abstract_ho_location.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scripting/lua_app_config.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

// The smallest rectangle around the items: with centres at x = 100 and 500 and widths of 40, it
// spans 80 to 520.
Rect Around(const std::vector<Ref<SceneItemAbstract>>& items) {
    BoundingBox box;
    for (const Ref<SceneItemAbstract>& item : items) {
        const Vector2 center = item->CenterPosition(), half = item->Size() / 2;
        box.Add(center - half);
        box.Add(center + half);
    }
    return box.ToRect();
}

bool IsInside(const Rect& small, const Rect& large) {
    return small.x >= large.x && small.y >= large.y && small.XMax() <= large.XMax() && small.YMax() <= large.YMax();
}

}  // namespace

bool AbstractHoLocation::ShowHint(int count) {
    if (movingByHint_) return false;
    if (count < 1) {
        constexpr int fallback = 3;
        count = LuaAppConfig::Get("multihint_objects_count", fallback);
    }
    const HintedItems chosen = ChooseHints(count);
    if (chosen.empty()) return false;
    GoToHints(chosen);
    PlayShowHintSound();
    return true;
}

// Makes `count` attempts and skips those without a result, so fewer items may come back. With two
// available and a count of 3, the third attempt may start without an id, but the script can still
// supply one.
AbstractHoLocation::HintedItems AbstractHoLocation::ChooseHints(int count) {
    std::vector<int> available = CreateItemsAvailableForHintList(), chosen;
    HintedItems items;
    for (int i = 0; i < count; ++i) {
        const std::optional<int> id = GetItemForHint(available, chosen);
        const Ref<SceneItemAbstract> item = id ? Items()->Get(*id) : nullptr;
        if (!item) continue;
        chosen.push_back(*id);
        items.push_back(item);
    }
    return items;
}

std::vector<int> AbstractHoLocation::CreateItemsAvailableForHintList() {
    std::vector<int> ids;
    for (const auto& [id, task] : listed_) {
        const Ref<SceneItemAbstract> item = Items()->Get(id);
        if (item && !item->Disabled() && !HintsManager().IsHinted(id)) ids.push_back(id);
    }
    return ids;
}

std::optional<int> AbstractHoLocation::GetItemForHint(std::vector<int>& available, const std::vector<int>& chosen) {
    std::optional<int> id;
    if (!available.empty()) id = available[TheEnvironment().random.Range(0, static_cast<int>(available.size()))];
    const std::optional<int> wanted = ModifyHintObject(id);
    // `chosen` is checked as well, because the hints of this round aren't created until all are
    // chosen, so IsHinted doesn't cover them yet.
    if (!wanted || HintsManager().IsHinted(*wanted) || std::ranges::count(chosen, *wanted) > 0) return {};
    // If the script replaced the drawn id, that id stays available for the next attempt.
    std::erase(available, *wanted);
    return wanted;
}

std::optional<int> AbstractHoLocation::ModifyHintObject(std::optional<int> itemId) {
    std::optional<int> wanted;
    // If the function exists, its answer counts even when it is nil, which drops the hint.
    return Script().CallFunction("extern_ModifyHintObject", Into(wanted), itemId) ? wanted : itemId;
}

void AbstractHoLocation::CreateHints(const HintedItems& items) {
    for (const Ref<SceneItemAbstract>& item : items) {
        // Checked again, since an object may be found or removed while the camera moves.
        if (item && !item->Disabled()) HintsManager().CreateHintAnimation(*item);
    }
}

// For several objects, the camera first zooms out, so that all are visible. The device may be rotated meanwhile.
void AbstractHoLocation::GoToHints(const HintedItems& items) {
    constexpr float nearlyAll = 8;
    const Ref<Camera> camera = SceneCamera();
    if (!camera || !IsSceneDragEnabled()) return CreateHints(items);
    const Rect there = Around(items);
    Rect visible = CameraManager::GetCameraWorldRect(*camera);
    const auto chapters = Container::Find<IChaptersManager>();
    if (const Ref<IChapter> chapter = chapters ? chapters->CurChapter() : nullptr) {
        const Rect free = chapter->SceneViewArea();  // above and below it are panels
        // The free area is given in fractions of the view: with y = 0, a height of 1000 and a free
        // area from 0.1 with height 0.8, this leaves 100 to 900. The position must come first, as
        // it needs the full height.
        visible.y += free.y * visible.height;
        visible.height *= free.height;
    }
    if (IsInside(there, visible)) return CreateHints(items);
    // Set after the last early return, because EndMoveToHints clears it at the end of the
    // movement. Until then, ShowHint refuses and dragging the scene is off.
    movingByHint_ = true;
    const Vector2 target = there.Center();
    const Vector2 rounded(std::nearbyint(target.x), std::nearbyint(target.y));
    // At a size of 360 and a maximum of 540, 180 are missing, so several objects make it zoom out
    // first; at 535 the camera moves straight away.
    const bool isNear = items.size() > 1 && std::abs(camera->Size() - CameraMaxSize()) >= nearlyAll;
    if (isNear)
        ZoomOutToHints(items, rounded);
    else
        MoveToHints(items, rounded);
}

void AbstractHoLocation::ZoomOutToHints(const HintedItems& items, Vector2 target) {
    const auto step = [this, before = SceneCamera()->Size()](float t) {
        const Ref<Camera> camera = SceneCamera();
        if (!camera) return;
        const float maximum = CameraMaxSize();
        // The maximum is read in each step, as a rotation can change it. From 360 to 540, t = 0.5
        // gives 450; the cap matters if the maximum drops below the starting size.
        CameraManager::SetOrthographicSize(*camera, std::min(before + (maximum - before) * t, maximum));
        // Comes after the size, which NearestView reads: a larger view may reach beyond the edges
        // from the same position.
        camera->Host().SetWorldPosition(NearestView(camera->Host().WorldPosition()));
        OnHintPositioningScale();
    };
    Movements().Register({.seconds = 0.4f, .ease = Ease::OutCubic, .target = this, .step = step},
                         [this, items, target](bool forced) {
        if (forced) return EndMoveToHints(true, items);
        MoveToHints(items, target);
    });
}

void AbstractHoLocation::MoveToHints(const HintedItems& items, Vector2 target) {
    constexpr float secondsForAView = 0.5f;
    const Ref<Camera> camera = SceneCamera();
    const Vector2 from = camera->Host().WorldPosition(), offset = NearestView(target) - from;
    // Half a second per view height, since the size is half the height: 1000 units at a size of
    // 500 take 0.5 seconds.
    const float seconds = offset.Length() / (2 * camera->Size()) * secondsForAView;
    const auto step = [this, camera, from, offset](float t) {
        if (!camera) return;
        camera->Host().SetWorldPosition(NearestView(from + offset * t));
        OnHintPositioningMove();
    };
    Movements().Register({.seconds = seconds,
                          .ease = seconds > secondsForAView ? Ease::InOutCubic : Ease::OutQuad,
                          .target = this,
                          .step = step},
                         [this, items](bool forced) { EndMoveToHints(forced, items); });
}

void AbstractHoLocation::EndMoveToHints(bool forced, const HintedItems& items) {
    // Cleared on a forced end too, or else hints and dragging would stay blocked.
    movingByHint_ = false;
    if (!forced) CreateHints(items);
}

// Returns the nearest camera position that shows nothing beyond the edges.
Vector2 AbstractHoLocation::NearestView(Vector2 position) const {
    const float half = SceneCamera()->Size();
    return CameraManager::ValidateCameraPosition(position, {half * GetViewportAspectRatio(), half}, VisibleRect());
}

}  // namespace DeduzUrazod
