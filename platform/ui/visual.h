// The base of components that take part when a canvas is drawn or touched: pictures, texts, groups, clips.
#pragma once
#include <vector>

#include "platform/base/math.h"
#include "platform/objects/object.h"

namespace pond {

class Camera;
class Canvas;
class Painter;
class SoftMask;
void DescribeUi();  // of all components in this folder

// A hit test: goes from a canvas down to what lies under the pointer.
struct PointerSearch {
    const Canvas* canvas;  // where the search began
    const Camera* camera;  // through which the canvas is seen; null on the screen
    Vector2 world;
    Vector2 local;       // in the space of the current object
    bool isOpen = true;  // groups let the object take the pointer
    bool isCut = false;  // the object and everything below it are cut off here
    bool isHit = false;
    std::vector<const SoftMask*> softMasks;  // above the object, innermost last
};

class Visual : public Component {
  public:
    Visual() { isVisual_ = true; }

    // First, all visuals of an object prepare, for example by fading it and everything below. Then they paint, followed
    // by the object's children.
    virtual void Prepare(Painter&) {}
    virtual void Paint(Painter&) {}
    // A graphic reports whether it is hit; groups and clips can close or cut off the object and everything below it.
    virtual void HitTest(PointerSearch&) const {}
    virtual void OnGroupChanged() {}  // a group above was enabled or disabled
};

// Calls `use` with the object's active visuals, in order.
template <class F>
void ForEachVisual(const Object& object, F&& use) {
    for (Component* component : object.Components()) {
        if (component->IsVisual() && component->IsActive()) use(*static_cast<Visual*>(component));
    }
}

}  // namespace pond
