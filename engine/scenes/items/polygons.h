// Finds the item in a scene that a finger touches. An item's shape is a polygon, of which only the visible part counts.
// A finger covers about half a centimetre: the item under its centre wins, otherwise the one it covers most.
#pragma once
#include <string>
#include <vector>

#include "engine/scenes/scene_base.h"
#include "platform/base/event.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

using PolygonPoints = std::vector<Vector2>;  // in whole units

// The shape of an object, relative to its position.
class Polygon final : public Component {
  public:
    const std::vector<PolygonPoints>& Paths() const { return paths_; }
    double Area() const { return area_; }
    static void Describe();

  private:
    std::vector<PolygonPoints> paths_;
    double area_ = 0;
};

struct PolygonData {
    int id;  // of its object
    std::string name;
    Ref<Polygon> polygon;
    std::vector<PolygonPoints> paths;  // in world units
    Rect rect;                         // bounding box
    int index;                         // in tree order
    bool IsActive() const;
    static void Describe();
};

// On the scene's root: all polygons below it, in drawing order.
class PolygonsCache final : public Component, public IComponentInitOrder {
  public:
    const std::vector<PolygonData>& All() const { return all_; }
    const PolygonData* Find(int id) const;
    void UpdatePolygon(int id, float degrees);  // call after moving or rotating the object
    void UpdateSorting();                       // call after changing the drawing order
    InitOrderList Order() const override { return InitOrderList::SceneCommonComponents; }
    void OrderedInit() override;

  private:
    std::vector<PolygonData> all_;
};

// Identifies the items that the player is looking for. They take precedence over others under the same finger.
struct IHoLocation {
    virtual ~IHoLocation() = default;
    virtual bool IsObjectToFind(int id) const = 0;
};

// On the same object as the cache: resolves clicks and drags in the scene to the id of the touched item, or -1 if there
// is none.
class PolygonsController final : public Component {
  public:
    Event<int> onClickEvent, onDragBeginEvent, onDragEndEvent;

    bool EventsEnabled() const { return eventsEnabled_; }
    void SetEventsEnabled(bool enabled);
    // While events are disabled, still reports those of the named items, and calls `onEvent` before each. Returns false
    // if no item has any of these names.
    bool SetAllowedPolygonNames(const Action<>& onEvent, const std::vector<std::string>& names);

    int CalcTouchedItem(Vector2 point) const;
    bool IsIntersect(int topItemId, int sceneItemId) const;
    bool IsIntersect(const std::vector<PolygonPoints>& top, int sceneItemId) const;  // in world units
    bool IsIntersectWithTouch(Vector2 point, int itemId) const;
    // Like IsIntersect, for an item that the player carries: also true if the other item is under the finger, or where
    // the finger was lifted in this frame.
    template <class Top>
    bool IsIntersectExt(const Top& top, int sceneItemId) const {
        return IsIntersect(top, sceneItemId) || IsUnderFinger(sceneItemId);
    }
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override;

  private:
    const PolygonsCache* Cache() const { return Host().Get<PolygonsCache>(); }
    bool IsAllowed(int id) const;
    bool IsUnderFinger(int id) const;
    void RaiseItemEvent(const Event<int>& event, Vector2 point);

    bool eventsEnabled_ = true;
    std::vector<int> allowed_;
    Action<> onAllowed_;
    std::vector<int> listening_;
};

}  // namespace DeduzUrazod
