// What scripts see of a scene item, also through a class that stands for one. Include it only in .cpp files.
#pragma once
#include "engine/scenes/items/scene_item.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

// `Item` returns the scene item of a T.
template <class T, SceneItemAbstract& (*Item)(T&)>
void DescribeSceneItem(Class<T>& c) {
    // The function is a template argument, so these lambdas capture nothing and the plus sign can
    // turn them into plain function pointers. Each call asks for the item anew instead of keeping
    // a reference to it.
    c.property("Type", +[](T& one) { return Item(one).Type(); });
    c.property("Id", +[](T& one) { return Item(one).ItemId(); });
    c.property("Name", +[](T& one) { return Item(one).Name(); });
    // The return type is spelled out because a deduced one would drop the reference and return an
    // object by value.
    c.property("GameObject", +[](T& one) -> Object& { return Item(one).Host(); });
    c.method("NameEquals", +[](T& one, const std::string& name) { return Item(one).NameEquals(name); });
    // These four methods store their effect, while assigning Active or Disabled below changes only
    // the temporary state.
    c.method("Show", +[](T& one) { Item(one).Show(); });
    c.method("Hide", +[](T& one) { Item(one).Hide(); });
    c.method("Enable", +[](T& one) { Item(one).Enable(); });
    c.method("Disable", +[](T& one) { Item(one).Disable(); });
    // Reads the state in the hierarchy but writes the object's own flag, so after assigning true
    // it can still read false under a hidden parent.
    c.property("Active", +[](T& one) { return Item(one).IsShown(); },
               +[](T& one, bool isShown) { Item(one).SetShown(isShown); });
    c.property("ActiveSelf", +[](T& one) { return Item(one).Host().IsActive(); },
               +[](T& one, bool isShown) { Item(one).SetShown(isShown); });
    // Also reads true for an item that isn't shown, even just after false was assigned.
    c.property("Disabled", +[](T& one) { return Item(one).Disabled(); },
               +[](T& one, bool isDisabled) { Item(one).SetDisabled(isDisabled); });

    c.property("Position", +[](T& one) { return Item(one).Position(); },
               +[](T& one, Vector2 position) { Item(one).SetPosition(position); });
    c.property("LocalPosition", +[](T& one) { return Item(one).LocalPosition(); },
               +[](T& one, Vector2 position) { Item(one).SetLocalPosition(position); });
    // The setter moves the item by the distance between the centres. With position (10, 10) and
    // centre (15, 12), assigning (20, 20) gives position (15, 18).
    c.property("CenterPosition", +[](T& one) { return Item(one).CenterPosition(); },
               +[](T& one, Vector2 center) { Item(one).SetCenterPosition(center); });
    c.property("Scale", +[](T& one) { return Item(one).Scale(); },
               +[](T& one, Vector2 scale) { Item(one).SetScale(scale); });
    c.property("NativeSize", +[](T& one) { return Item(one).NativeSize(); });
    // Follows from the two properties above: a native size of 100 by 50 at scale (2, 2) gives 200
    // by 100.
    c.property("Size", +[](T& one) { return Item(one).Size(); });
    // Read-only, because a rotation also needs a centre; scripts change the angle through the two
    // methods below.
    c.property("Angle", +[](T& one) { return Item(one).Angle(); });
    c.property("RotCenter", +[](T& one) { return Item(one).RotCenter(); });
    c.method("SetAngle", +[](T& one, Vector2 center, float degrees) { Item(one).SetAngle(center, degrees); });
    c.method("SetAngleSelf", +[](T& one, Vector2 center, float degrees) { Item(one).SetAngleSelf(center, degrees); });
    c.property("DefaultHotSpot", +[](T& one) { return Item(one).DefaultHotSpot(); });
    c.property("HotSpot", +[](T& one) { return Item(one).HotSpot(); },
               +[](T& one, Vector2 spot) { Item(one).SetHotSpot(spot); });
    c.property("HotSpotWithRotation", +[](T& one) { return Item(one).HotSpotWithRotation(); });

    // Assigning Unknown is refused with a logged error and leaves the layer as it was.
    c.property("SortingLayer", +[](T& one) { return Item(one).Sorting().SortingLayer(); },
               +[](T& one, Layer layer) { Item(one).Sorting().SetSortingLayer(layer); });
    c.property("OrderInLayer", +[](T& one) { return Item(one).Sorting().OrderInLayer(); },
               +[](T& one, int order) { Item(one).Sorting().SetOrderInLayer(order); });
    // Goes back to the order that the provider had when it was created.
    c.method("SetDefaultOrderInLayer", +[](T& one) { Item(one).Sorting().SetDefaultOrderInLayer(); });
    // The call is virtual, so an item with a colour runs its own override.
    c.method("ResetToDefault", +[](T& one) { Item(one).ResetToDefault(); });
}

}  // namespace DeduzUrazod
