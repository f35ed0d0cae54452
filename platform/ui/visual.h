// Components that take part when a canvas is drawn or touched: pictures, texts, groups, clips.
#pragma once
#include "platform/base/math.h"
#include "platform/objects/object.h"

class Camera;
class Canvas;
class Painter;
class SoftMask;
void DescribeUi();  // all components of this folder

// Goes from a canvas down to what lies under the pointer.
struct PointerSearch {
    const Canvas* canvas;  // where it began
    const Camera* camera;  // through which it is seen; none on the screen
    Vector2 world;
    Vector2 local;       // in the space of the object that is asked
    bool isOpen = true;  // groups and filters let the object have the pointer
    bool isCut = false;  // nothing of this object and below is there
    bool isHit = false;
    std::vector<const SoftMask*> softMasks;  // above the object, the innermost one last
};

class Visual : public Component {
  public:
    Visual() { isVisual_ = true; }

    // First all visuals of an object prepare, such as fading it and what is below; then they paint, then its children
    // do.
    virtual void Prepare(Painter&) {}
    virtual void Paint(Painter&) {}
    // A graphic says whether it is hit; a filter may close the object and all below it, or cut it off.
    virtual void Reach(PointerSearch&) const {}
    virtual void OnGroupChanged() {}  // a group above says now whether things can be used
};

// The object's visuals, in their order.
template <class F>
void ForEachVisual(const Object& object, F&& use) {
    for (Component* component : object.Components()) {
        if (component->IsVisual() && component->IsActive()) use(*static_cast<Visual*>(component));
    }
}
