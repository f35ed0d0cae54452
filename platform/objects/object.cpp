/*
 * Keeps a tree of objects and the state derived from it: scene, activity in the hierarchy and
 * size. A change is stored, passed down the subtree as far as it has an effect, and then reported
 * to components. Activity takes two passes, first all flags and then the handlers, so handlers see
 * a finished state. Positions, matrices and world values aren't stored but worked out through the
 * parents when asked for. An object owns itself through `self_` until OnEnded, so raw pointers in
 * the lists own nothing.
 */
#include "platform/objects/object.h"

#include <cmath>

#include "platform/base/log.h"
#include "platform/objects/gathered.h"
#include "platform/objects/redraw.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/types/types.h"

namespace pond {

Object::Object(std::string name) : name_(std::move(name)) {}

Object& Object::New(std::string name) {
    auto* object = new Object(std::move(name));
    object->self_ = WrapOwner(object);
    return *object;
}

Object& Object::Make(std::string name, Object* parent) {
    // Checked before New, so that a failure leaves no ownerless object behind.
    if (parent) parent->ThrowIfGone();
    Object& object = New(std::move(name));
    object.Enter(parent, parent ? parent->scene_ : &TheScenes().Active());
    return object;
}

// Moves the file's main tree into the scene. The root enters switched off; switching it on creates the components.
void Object::MoveToScene(const std::shared_ptr<Template>& file, Scene& scene) {
    Object& root = *std::exchange(file->main_, {});
    // Remembered and cleared, so that Enter activates nothing. If the root was off in the file,
    // its components wait for the first SetActive(true).
    const bool active = std::exchange(root.active_, false);
    root.template_ = nullptr;
    root.source_ = file;
    // Must precede SetActive, which creates the components only if this is set.
    root.awaitsCreation_ = true;
    root.Enter(nullptr, &scene);
    root.SetActive(active);
}

std::string Object::ToString() const { return fmt::format("object '{}'", name_); }

void Object::SetLayer(int layer) {
    layer_ = static_cast<uint8_t>(layer);
    Redraw();
}

// --- Tree

Object& Object::Root() {
    Object* root = this;
    while (root->parent_) root = root->Parent();
    return *root;
}

// An object counts as within itself, which also lets SetParent refuse to make it its own parent.
bool Object::IsWithin(const Object& other) const {
    for (const Object* object = this; object; object = object->Parent()) {
        if (object == &other) return true;
    }
    return false;
}

std::vector<Object*>& Object::Siblings() const {
    if (parent_) return parent_->children_;
    // This one list is shared, so it must stay empty; Enter therefore adds nothing without a
    // parent or scene.
    static std::vector<Object*> none;  // the root of a template has no siblings
    return scene_ ? scene_->roots_ : none;
}

void Object::Enter(Object* parent, Scene* scene) {
    // Comes first, because the sibling list, size and activity are all found through `parent_`.
    // The shared pointer keeps the parent's memory valid for its children.
    parent_ = parent ? std::static_pointer_cast<Object>(parent->shared_from_this()) : nullptr;
    SetScene(scene, parent && parent->isTemplate_);
    if (parent_ || scene_) Siblings().push_back(this);
    UpdateSize();
    // Before NotifyParent, so the parent's components find the child's activity already settled.
    FollowActivity();
    NotifyParent();
}

void Object::SetScene(Scene* scene, bool isTemplate) {
    // A subtree shares these two values, so if they match here there is nothing to change below.
    if (scene == scene_ && isTemplate == isTemplate_) return;
    scene_ = scene;
    isTemplate_ = isTemplate;
    for (Object* child : children_) child->SetScene(scene, isTemplate);
}

void Object::LeaveParent() {
    if (!parent_ && !scene_) return;
    // `parent_` stays set, so the old parent can still be notified, with the child already gone
    // from its list. Enter replaces it afterwards.
    std::erase(Siblings(), this);
    NotifyParent();
}

void Object::SetParent(Object* parent, Keep keep) {
    if (parent == Parent() || IsEnding()) return;
    // Refuses loops and any move between templates and scenes. Without a parent the target is a
    // scene, which a template can't enter.
    if (parent ? parent->IsWithin(*this) || parent->isTemplate_ != isTemplate_ : isTemplate_) {
        return LogError(this, "{} can't be moved below {}", ToString(), parent ? parent->ToString() : "a scene");
    }
    const auto move = [&] {
        LeaveParent();
        Enter(parent, parent ? parent->scene_ : scene_);
    };
    if (keep == Keep::Placement) return move();
    // Read before the move, since these values depend on the old parents.
    const Vector2 position = WorldPosition(), scale = WorldScale(), size = size_;
    const float rotation = WorldRotation();
    move();
    const Vector2 outer = parent ? parent->WorldScale() : Vector2(1, 1);
    // Divides out the new parent: a world scale of 2 below a parent of 4 becomes 0.5. A parent
    // scale of 0 gives 0 instead of a division by zero.
    SetScale({outer.x != 0 ? scale.x / outer.x : 0, outer.y != 0 ? scale.y / outer.y : 0});
    SetRotation(rotation - (parent ? parent->WorldRotation() : 0));
    // Needed when the anchors are apart, as the new parent's size has then changed this one.
    SetSize(size);
    SetWorldPosition(position);
}

int Object::Index() const {
    const auto& siblings = Siblings();
    // An object missing from the list gets the list's length, which is 0 for the root of a
    // template.
    return static_cast<int>(std::ranges::find(siblings, this) - siblings.begin());
}

void Object::SetIndex(int index) {
    auto& siblings = Siblings();
    // Out-of-range values go to the nearest end: among four siblings, 9 becomes 3 and -2 becomes
    // 0.
    const int from = Index(), to = std::clamp(index, 0, std::max(0, static_cast<int>(siblings.size()) - 1));
    if (from == to) return;
    const auto begin = siblings.begin();
    // The siblings in between move over by one and keep their order. With A B C D, moving index 1
    // to 3 gives A C D B, and moving 3 to 1 gives A D B C.
    if (from < to)
        std::rotate(begin + from, begin + from + 1, begin + to + 1);
    else
        std::rotate(begin + to, begin + from, begin + from + 1);
    if (activeInHierarchy_) Redraw();
    NotifyParent();
}

namespace {

// Returns whether the object's path, counted from below `top`, ends with `path`.
bool IsAtEndOf(std::string_view path, const Object* object, const Object* top) {
    // Compares from the last name upwards. For "Panel/Title" the object must be called Title and
    // its parent Panel; whatever lies above Panel doesn't matter.
    while (true) {
        // Names must be found before `top` is reached, so a path can't include the object where
        // the search began.
        if (!object || object == top) return false;
        const size_t slash = path.rfind('/');
        if (object->Name() != (slash == path.npos ? path : path.substr(slash + 1))) return false;
        if (slash == path.npos) return true;
        path = path.substr(0, slash);
        object = object->Parent();
    }
}

Object* FindBelow(const Object& object, std::string_view path, const Object& top) {
    // Depth first: a match deep inside the first child wins over the second child itself.
    for (Object* child : object.Children()) {
        if (IsAtEndOf(path, child, &top)) return child;
        if (Object* found = FindBelow(*child, path, top)) return found;
    }
    return nullptr;
}

}  // namespace

Object* Object::Find(std::string_view path) const { return FindBelow(*this, path, *this); }

void Object::NotifyParent() {
    if (!parent_ || parent_->IsEnding()) return;
    for (Component* component : parent_->components_) {
        // Components of templates, or ones still waiting for OnCreated, are left out.
        if (component->created_) component->CallHandler(&Component::OnChildrenChanged, "children changed");
    }
}

// --- Activity

void Object::SetActive(bool active) {
    if (active_ == active || IsEnding()) return;
    active_ = active;
    // Below an inactive parent this changes nothing yet; the stored flag takes effect when the
    // parent is switched on.
    FollowActivity();
    NotifyParent();
}

void Object::FollowActivity() {
    Gathered changed;
    UpdateActivity(changed);
    // Creation covers the whole subtree before OnEnabled is called, so components enabled below
    // can rely on created neighbours.
    if (awaitsCreation_ && activeInHierarchy_) CreateComponents();
    // Each component works out its state anew, so if an earlier handler has switched the object
    // back, no outdated call is made.
    changed.ForEach([](Component& component) { component.FollowActivity(); });
}

void Object::UpdateActivity(Gathered& changed) {
    // Without a scene an object is never active, whatever its own flag says.
    const bool active = active_ && scene_ && (!parent_ || parent_->activeInHierarchy_);
    // Children depend on this result and their own flags, so an unchanged result ends the descent.
    if (active == activeInHierarchy_) return;
    activeInHierarchy_ = active;
    Redraw();
    // Children are added before the object's own components, and the sort is stable, so among
    // equal execution orders the children's handlers run first.
    for (Object* child : children_) child->UpdateActivity(changed);
    for (Component* component : components_) changed.Add(component);
}

// Uses the same order as UpdateActivity but includes inactive objects.
void Object::Gather(Gathered& all) const {
    for (const Object* child : children_) child->Gather(all);
    for (Component* component : components_) all.Add(component);
}

void Object::CreateComponents() {
    Gathered all;
    Gather(all);
    // A handler may switch the awaiting root off midway. The remaining components then wait, and
    // the next activation continues with them, as Create skips those already created.
    const auto isPostponed = [this] { return awaitsCreation_ && !active_; };
    all.ForEach([&](Component& component) {
        if (!isPostponed()) component.Create();
    });
    if (!isPostponed()) awaitsCreation_ = false;
}

void Object::Begin() {
    if (isTemplate_) return;
    CreateComponents();
    Gathered all;
    Gather(all);
    // Activity changes had no effect on these components before they were created, so they catch
    // up here.
    all.ForEach([](Component& component) { component.FollowActivity(); });
}

// --- Components

Component& Object::Attach(Component* component, const Type& type) {
    // Completes the component's links before any handler can run; none is called here.
    component->self_ = WrapOwner(component);
    component->type_ = &type;
    component->host_ = std::static_pointer_cast<Object>(shared_from_this());
    components_.push_back(component);
    return *component;
}

void Object::ThrowIfGone() const {
    // Other shared references can keep the memory after destruction, so an empty `self_` is what
    // marks the object as gone.
    if (!self_) throw GoneError(fmt::format("{} was destroyed", ToString()));
}

Component& Object::Add(const Type& type) {
    ThrowIfGone();
    auto* created = NewObject<Component>(type);
    if (!created) throw BadValue(fmt::format("{} is not a component that can be created", TypeName(type)));
    Component& component = Attach(created, type);
    // Stays without OnCreated, like everything in a template.
    if (isTemplate_) return component;
    // OnCreated may destroy the component, which must remain readable for FollowActivity.
    DeferredFrees untilReturn;
    component.Create();
    component.FollowActivity();
    return component;
}

// Only takes it off the list; the component's own `self_` decides how long it lives.
void Object::Detach(Component& component) { std::erase(components_, &component); }

// --- Placement and size

void Object::PlacementChanged() {
    if (activeInHierarchy_) Redraw();
}

void Object::UpdateSize() {
    const Vector2 size = placement_.SizeIn(parent_ ? parent_->size_ : Vector2());
    // Stops the recursion, and keeps OnSizeChanged from being called when the size stays the same.
    if (size == size_) return;
    size_ = size;
    // By index, because a handler may add components and so move the vector's storage.
    for (size_t i = 0; i < components_.size(); ++i) {
        Component* component = components_[i];
        if (component->created_) component->CallHandler(&Component::OnSizeChanged, "size changed");
    }
    for (size_t i = 0; i < children_.size(); ++i) {
        // With coinciding anchors a child's size doesn't depend on its parent's.
        if (children_[i]->placement_.anchorMin != children_[i]->placement_.anchorMax) children_[i]->UpdateSize();
    }
}

void Object::SetPlacement(const Placement& placement) {
    if (placement_ == placement) return;
    placement_ = placement;
    UpdateSize();
    PlacementChanged();
}

void Object::SetSizeDelta(Vector2 delta) {
    // A size that isn't a number would differ from itself, so layouts would never settle.
    if (placement_.sizeDelta == delta || !std::isfinite(delta.x) || !std::isfinite(delta.y)) return;
    placement_.sizeDelta = delta;
    UpdateSize();
    PlacementChanged();
}

void Object::SetSize(Vector2 size) {
    if (size == size_) return;
    // The anchors supply part of the size: in a parent 200 wide, anchors at 0.25 and 0.75 give
    // 100, so a width of 130 needs a delta of 30.
    const Vector2 parentSize = parent_ ? parent_->size_ : Vector2();
    // Not `sizeDelta + size - size_`: that could round even if the anchors coincide.
    SetSizeDelta(size - parentSize * (placement_.anchorMax - placement_.anchorMin));
}

void Object::SetAnchors(Vector2 min, Vector2 max) {
    Placement placement = placement_;
    placement.anchorMin = min;
    placement.anchorMax = max;
    SetPlacement(placement);
}

void Object::SetPivot(Vector2 pivot) {
    Placement placement = placement_;
    placement.pivot = pivot;
    SetPlacement(placement);
}

void Object::MovePivot(Vector2 pivot) {
    // Where the new pivot lies now, in the parent's coordinates, so it must be read before
    // SetPivot. At position 200 with a width of 100 and no scaling or rotation, moving the pivot
    // from 0.5 to 0 gives 150, and the rectangle stays in place.
    const Vector2 position = LocalMatrix().Apply((pivot - placement_.pivot) * size_);
    SetPivot(pivot);
    SetLocalPosition(position);
}

void Object::SetAnchoredPosition(Vector2 position) {
    if (placement_.position == position) return;
    placement_.position = position;
    PlacementChanged();
}

// With position 10, delta 100 and pivot 0.5, this is -40 and OffsetMax is 60.
Vector2 Object::OffsetMin() const { return placement_.position - placement_.sizeDelta * placement_.pivot; }

Vector2 Object::OffsetMax() const {
    return placement_.position + placement_.sizeDelta * (Vector2(1, 1) - placement_.pivot);
}

void Object::SetOffsets(Vector2 min, Vector2 max) {
    Placement placement = placement_;
    // The delta comes first because the position is derived from it: offsets -40 and 60 give 100,
    // then -40 + 100 * 0.5 = 10.
    placement.sizeDelta = max - min;
    placement.position = min + placement.sizeDelta * placement.pivot;
    SetPlacement(placement);
}

Vector2 Object::Origin() const { return placement_.OriginIn(parent_ ? parent_->Rectangle() : Rect()); }

Vector2 Object::LocalPosition() const { return Origin() + placement_.position; }

void Object::SetLocalPosition(Vector2 position) { SetAnchoredPosition(position - Origin()); }

void Object::SetRotation(float degrees) {
    if (placement_.rotation == degrees) return;
    placement_.rotation = degrees;
    PlacementChanged();
}

void Object::SetScale(Vector2 scale) {
    if (placement_.scale == scale) return;
    placement_.scale = scale;
    PlacementChanged();
}

Matrix2D Object::LocalMatrix() const {
    const Vector2 at = LocalPosition(), scale = placement_.scale;
    // Spares the sine and cosine, and keeps the zeros exact, for objects that aren't rotated.
    if (placement_.rotation == 0) return {scale.x, 0, 0, scale.y, at.x, at.y};
    const float angle = placement_.rotation * Pi / 180;
    const float cosine = std::cos(angle), sine = std::sin(angle);
    return {scale.x * cosine, scale.x * sine, -scale.y * sine, scale.y * cosine, at.x, at.y};
}

Matrix2D Object::WorldMatrix() const {
    Matrix2D matrix = LocalMatrix();
    // The outer matrix goes on the left, so a point passes through the object's own matrix first
    // and the root's last.
    for (const Object* outer = Parent(); outer; outer = outer->Parent()) matrix = outer->LocalMatrix() * matrix;
    return matrix;
}

void Object::SetWorldPosition(Vector2 position) { SetLocalPosition(parent_ ? parent_->ToLocal(position) : position); }

Vector2 Object::WorldScale() const {
    Vector2 scale = placement_.scale;
    // Multiplied axis by axis, without regard to rotation.
    for (const Object* outer = Parent(); outer; outer = outer->Parent()) scale = scale * outer->placement_.scale;
    return scale;
}

float Object::WorldRotation() const {
    float rotation = placement_.rotation;
    // The sum isn't wrapped: 270 below 180 gives 450.
    for (const Object* outer = Parent(); outer; outer = outer->Parent()) rotation += outer->placement_.rotation;
    return rotation;
}

Rect Object::RectangleIn(const Object& other) const {
    const Matrix2D matrix = MatrixTo(other);
    const Rect own = Rectangle();
    const Vector2 low = matrix.Apply({own.x, own.y}), high = matrix.Apply({own.XMax(), own.YMax()});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

std::array<Vector2, 4> Object::WorldCorners() const {
    const Matrix2D matrix = WorldMatrix();
    const Rect r = Rectangle();
    // Goes round the edge from the low corner, so consecutive points share a side.
    return {matrix.Apply({r.x, r.y}), matrix.Apply({r.x, r.YMax()}), matrix.Apply({r.XMax(), r.YMax()}),
            matrix.Apply({r.XMax(), r.y})};
}

// --- Destruction

void Object::CollectParts(std::vector<Owner*>& parts) {
    // Parts come before their owner: children first, then components, then the object itself.
    for (Object* child : children_) child->CollectParts(parts);
    parts.insert(parts.end(), components_.begin(), components_.end());
    parts.push_back(this);
}

void Object::OnLeave() {
    // Objects destroyed with their parent or scene stay in its list, where the later steps of Destroy() find them.
    const bool leavesAlone = parent_ ? !parent_->IsEnding() : scene_ && !scene_->IsEnding();
    // Cleared directly, without UpdateActivity, so no handlers are called from here.
    if (std::exchange(activeInHierarchy_, false)) Redraw();
    if (leavesAlone) LeaveParent();
}

void Object::OnEnded() {
    // Destroys what the last handlers added to this object.
    for (size_t i = 0; i < children_.size(); ++i) Destroy(*children_[i]);
    for (size_t i = 0; i < components_.size(); ++i) Destroy(*components_[i]);
    // Emptying `self_` makes ThrowIfGone throw from now on, while the local reference keeps the
    // object valid until the last line has run.
    const auto self = std::move(self_);
    scene_ = nullptr;
}

}  // namespace pond
