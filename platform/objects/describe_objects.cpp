// Makes objects, components and scenes available to scripts.
#include "platform/objects/scenes.h"
#include "platform/types/describe.h"

namespace pond {

namespace {

void DescribeObject() {
    Class<Object> c("Game.Object");
    c.property("Name", &Object::Name, &Object::SetName);
    c.property("Id", &Object::Id);
    c.property("Parent", &Object::Parent);
    c.property("Children", &Object::Children);
    c.property("Index", &Object::Index, &Object::SetIndex);
    // A member pointer carries no default arguments, so the lambda makes the call with the parent
    // alone.
    c.method("SetParent", +[](Object& object, Object* parent) { object.SetParent(parent); }).optional();
    c.method("MoveToEnd", &Object::MoveToEnd);
    c.method("Find", &Object::Find);
    // The `&` takes the address of the returned copy; it doesn't form a member pointer.
    c.method("Copy", +[](Object& object, Object* parent) { return &Object::Copy(object, parent); }).optional();
    c.method("Destroy", +[](Object& object) { Destroy(object); });
    // Gives the first match in the order of the component list. An unknown class name leaves
    // `type` null, so nothing matches and the result is null.
    c.method("Get", +[](Object& object, std::string_view className) -> Component* {
        const Type* type = FindType(className);
        const auto found = std::ranges::find_if(object.Components(), [type](const Component* component) {
            return type && IsA(component->GetType(), *type);
        });
        return found == object.Components().end() ? nullptr : *found;
    });

    c.property("IsActive", &Object::IsActive);
    c.property("IsActiveInHierarchy", &Object::IsActiveInHierarchy);
    c.method("SetActive", &Object::SetActive);

    c.property("Size", &Object::Size, &Object::SetSize);
    c.property("Pivot", +[](Object& object) { return object.GetPlacement().pivot; }, &Object::SetPivot);
    // This and LocalPosition differ by Origin(): with an origin of (50, 50), an anchored position
    // of (10, 0) is the local position (60, 50).
    c.property("AnchoredPosition", &Object::AnchoredPosition, &Object::SetAnchoredPosition);
    c.property("LocalPosition", &Object::LocalPosition, &Object::SetLocalPosition);
    c.property("WorldPosition", &Object::WorldPosition, &Object::SetWorldPosition);
    c.property("Scale", &Object::Scale, +[](Object& object, Vector2 scale) { object.SetScale(scale); });
    // In degrees, relative to the parent.
    c.property("Turn", &Object::Rotation, &Object::SetRotation);
}

}  // namespace

void DescribeObjects() {
    DescribeObject();
    Class<Component> component("Game.Component");
    component.property("Host", &Component::Host);
    component.property("Id", &Component::Id);
    // The component's own flag, which stays true while its object is inactive. Setting it can run
    // OnEnabled or OnDisabled before the script continues.
    component.property("Enabled", &Component::IsEnabled, &Component::SetEnabled);
    Class<Scene> scene("Game.Scene");
    scene.property("Name", &Scene::Name);
    scene.property("Roots", &Scene::Roots);
}

}  // namespace pond
