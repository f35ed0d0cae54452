// Which thing in a scene a finger touches. A thing's shape is a polygon, of which only counts what nothing else covers,
// and a finger covers about half a centimetre: what lies right under its middle wins, otherwise what it covers most of.
#pragma once
#include "engine/scenes/scene_base.h"
#include "platform/base/event.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

using PolygonPoints = std::vector<Vector2>;  // whole units

// The shape of an object, from its own place.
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
    std::vector<PolygonPoints> paths;  // in the world
    Rect rect;                         // around them
    int place;                         // in the tree
    bool IsActive() const;
};

// On the scene's root: all polygons below it, those that are drawn later come later.
class PolygonsCache final : public Component, public IComponentInitOrder {
  public:
    const std::vector<PolygonData>& All() const { return all_; }
    const PolygonData* Find(int id) const;
    void UpdatePolygon(int id, float degrees);  // its object was moved or turned
    void UpdateSorting();                       // something is drawn over others now
    InitOrderList Order() const override { return InitOrderList::SceneCommonComponents; }
    void OrderedInit() override;

  private:
    std::vector<PolygonData> all_;
};

// Knows which things the player is looking for: they are easier to touch.
struct IHoLocation {
    virtual ~IHoLocation() = default;
    virtual bool IsObjectToFind(int id) const = 0;
};

// Beside the cache: turns clicks and drags in the scene into the id of the thing that was touched, -1 for none.
class PolygonsController final : public Component {
  public:
    Event<int> onClickEvent, onDragBeginEvent, onDragEndEvent;

    bool EventsEnabled() const { return eventsEnabled_; }
    void SetEventsEnabled(bool enabled);
    // While events are off: only these things are told, and first of all `onEvent` is called. False when there is none.
    bool SetAllowedPolygonNames(const Action<>& onEvent, const std::vector<std::string>& names);

    int CalcTouchedItem(Vector2 place) const;
    bool IsIntersect(int topItemId, int sceneItemId) const;
    bool IsIntersect(const std::vector<PolygonPoints>& top, int sceneItemId) const;  // in the world
    bool IsIntersectWithTouch(Vector2 place, int itemId) const;
    // The same for a thing that the player carries: the finger counts too, as it is or where it has just been lifted.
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
    void Tell(const Event<int>& event, Vector2 place);

    bool eventsEnabled_ = true;
    std::vector<int> allowed_;
    Action<> onAllowed_;
    std::vector<int> listening_;
};

}  // namespace DeduzUrazod
