// The tree of everything in a scene. An object has a name, a placement and size, children in drawing order, and
// components. Its parent or scene owns it; everyone else holds a Ref.
//
// Destroy(object) removes it from its parent, from searches and from layouts at once; its memory stays valid until the
// frame ends. Adding anything to a destroyed object throws GoneError.
#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/objects/component.h"
#include "platform/objects/placement.h"
#include "platform/types/type_of.h"

namespace pond {

class Gathered;
class Scene;
class Template;

void DescribeObjects();

enum class Search { All, ActiveOnly };

class Object final : public Owner {
  public:
    // Without a parent, the new object becomes a root of the active scene.
    static Object& Make(std::string name, Object* parent = nullptr);
    // Makes a deep copy with the same name and placement. References within the tree lead to the copies, references to
    // the outside stay as they are. When the call returns, the components of the copy have received OnCreated.
    static Object& Copy(const Object& original, Object* parent);
    template <class T>
    static T& Copy(const T& original, Object* parent);  // copies the component's object and returns the new component

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& Tag() const { return tag_; }
    int Layer() const { return layer_; }  // 0 to 31; selects the cameras that draw it
    void SetLayer(int layer);
    std::string ToString() const override;

    // --- Tree
    Object* Parent() const { return parent_.get(); }
    Object& Root();
    Scene* GetScene() const { return scene_; }  // null in a template
    const std::vector<Object*>& Children() const { return children_; }
    bool IsWithin(const Object& other) const;  // true for `other` itself and everything below it
    // Moves this object to the end of `parent`'s children, or of its scene's roots if null. It keeps either its
    // placement, now relative to the new parent, or its place, scale and rotation in the world.
    enum class Keep { Placement, WorldPlacement };
    void SetParent(Object* parent, Keep keep = Keep::Placement);
    int Index() const;  // among its siblings
    void SetIndex(int index);
    void MoveToEnd() { SetIndex(std::numeric_limits<int>::max()); }  // drawn above its siblings
    // Searches all descendants depth first, by name or end of a path ("column/row/btnOk"). Null if there is none.
    Object* Find(std::string_view path) const;

    // --- Activity
    bool IsActive() const { return active_; }                        // its own flag
    bool IsActiveInHierarchy() const { return activeInHierarchy_; }  // its own flag and those of all its ancestors
    void SetActive(bool active);

    // --- Components, in the order in which they were added. T may be an interface.
    const std::vector<Component*>& Components() const { return components_; }
    template <class T>
    T& Add();
    Component& Add(const Type& type);
    template <class T>
    T* Get() const;
    template <class T>
    T* GetInParents() const;  // starts with this object
    template <class T>
    T* GetInChildren(Search search = Search::All) const;  // includes this object; depth first
    template <class T>
    std::vector<T*> GetAllInChildren(Search search = Search::All) const;

    // --- Placement and size. World points are in canvas units, y up.
    const Placement& GetPlacement() const { return placement_; }
    void SetPlacement(const Placement& placement);
    Vector2 Size() const { return size_; }
    Rect Rectangle() const { return RectangleAround(placement_.pivot, size_); }  // the pivot is at 0, 0
    void SetSize(Vector2 size);
    void SetWidth(float width) { SetSize({width, size_.y}); }
    void SetHeight(float height) { SetSize({size_.x, height}); }
    void SetSizeDelta(Vector2 delta);
    void SetAnchors(Vector2 min, Vector2 max);
    void SetPivot(Vector2 pivot);   // moves the rectangle and leaves the pivot in place
    void MovePivot(Vector2 pivot);  // moves the pivot and leaves the rectangle in place
    Vector2 AnchoredPosition() const { return placement_.position; }
    void SetAnchoredPosition(Vector2 position);
    Vector2 OffsetMin() const;  // from the lower anchors to the lower left corner
    Vector2 OffsetMax() const;
    void SetOffsets(Vector2 min, Vector2 max);
    Vector2 LocalPosition() const;  // of the pivot, relative to the parent's pivot
    void SetLocalPosition(Vector2 position);
    float Z() const { return placement_.z; }
    float Rotation() const { return placement_.rotation; }  // degrees, counter-clockwise
    void SetRotation(float degrees);
    Vector2 Scale() const { return placement_.scale; }
    void SetScale(Vector2 scale);
    void SetScale(float scale) { SetScale({scale, scale}); }

    Matrix2D LocalMatrix() const;  // to the parent's space
    Matrix2D WorldMatrix() const;
    Vector2 WorldPosition() const { return ToWorld({0, 0}); }
    void SetWorldPosition(Vector2 position);
    Vector2 WorldScale() const;
    float WorldRotation() const;
    Vector2 ToWorld(Vector2 local) const { return WorldMatrix().Apply(local); }
    Vector2 ToLocal(Vector2 world) const { return WorldMatrix().Inverse().Apply(world); }
    std::array<Vector2, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right
    Matrix2D MatrixTo(const Object& other) const { return other.WorldMatrix().Inverse() * WorldMatrix(); }
    // Returns the rectangle between the lower left and the upper right corner, in the space of `other`. Its size is
    // negative if one of the two objects is mirrored.
    Rect RectangleIn(const Object& other) const;

  private:
    friend class Component;
    friend class Scene;
    friend class Scenes;
    friend class Template;
    friend class TreeBuilder;
    friend class TreeCopy;

    explicit Object(std::string name);
    static Object& New(std::string name);
    static void MoveToScene(const std::shared_ptr<Template>& file, Scene& scene);
    Component& Attach(Component* component, const Type& type);
    void Detach(Component& component);

    std::vector<Object*>& Siblings() const;
    void Enter(Object* parent, Scene* scene);
    void LeaveParent();
    void SetScene(Scene* scene, bool isTemplate);
    void NotifyParent();

    void ThrowIfGone() const;
    void Begin();
    void CreateComponents();
    void FollowActivity();
    void UpdateActivity(Gathered& changed);
    void Gather(Gathered& all) const;

    Vector2 Origin() const;
    void UpdateSize();
    void PlacementChanged();

    template <class F>
    bool Visit(Search search, F&& visit) const;  // stops and returns true as soon as `visit` returns true

    void CollectParts(std::vector<Owner*>& parts) override;
    void OnLeave() override;
    void OnEnded() override;

    std::string name_, tag_;
    std::shared_ptr<Owner> self_;     // owning reference to itself until OnEnded()
    std::shared_ptr<Object> parent_;  // shared, so that it can still be read if this object is freed later
    Scene* scene_ = nullptr;
    std::vector<Object*> children_;
    std::vector<Component*> components_;
    Placement placement_;
    Vector2 size_;
    const Template* template_ = nullptr;      // the template whose root this is, or null
    std::shared_ptr<const Template> source_;  // the template it was copied from; held, since fields may point into it
    uint8_t layer_ = 0;
    bool active_ = true;
    bool activeInHierarchy_ = false;
    bool isTemplate_ = false;
    bool awaitsCreation_ = false;  // root of a scene whose components haven't all received OnCreated
};

template <class T>
T& Object::Copy(const T& original, Object* parent) {
    const auto& components = original.Host().Components();
    const auto index = std::ranges::find(components, static_cast<const Component*>(&original)) - components.begin();
    return *static_cast<T*>(Copy(original.Host(), parent).Components()[index]);
}

template <class T>
T& Object::Add() {
    return *static_cast<T*>(&Add(typeOf<T>));
}

template <class T>
T* Object::Get() const {
    for (Component* component : components_) {
        if (T* wanted = dynamic_cast<T*>(component)) return wanted;
    }
    return nullptr;
}

template <class T>
T* Object::GetInParents() const {
    for (const Object* object = this; object; object = object->Parent()) {
        if (T* wanted = object->Get<T>()) return wanted;
    }
    return nullptr;
}

template <class F>
bool Object::Visit(Search search, F&& visit) const {
    if (search == Search::ActiveOnly && !active_) return false;
    if (visit(*this)) return true;
    for (const Object* child : children_) {
        if (child->Visit(search, visit)) return true;
    }
    return false;
}

template <class T>
T* Object::GetInChildren(Search search) const {
    T* found = nullptr;
    Visit(search, [&](const Object& object) { return (found = object.Get<T>()) != nullptr; });
    return found;
}

template <class T>
std::vector<T*> Object::GetAllInChildren(Search search) const {
    std::vector<T*> all;
    Visit(search, [&](const Object& object) {
        for (Component* component : object.components_) {
            if (T* wanted = dynamic_cast<T*>(component)) all.push_back(wanted);
        }
        return false;
    });
    return all;
}

}  // namespace pond
