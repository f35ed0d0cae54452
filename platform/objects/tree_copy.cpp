/*
 * Deep-copies an object tree with the help of type descriptions. Object::Copy hands the root to a
 * temporary TreeCopy, which first creates the objects and components and records which copy
 * belongs to which original. A second pass then walks the described fields of the components and
 * writes them to their counterparts. A pointer can be redirected only if its target is already
 * recorded, so the passes can't be merged. The finished copy then enters its scene and begins.
 */
#include <unordered_map>

#include "platform/objects/object.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/types/description.h"

namespace pond {

// Copies a tree: first all objects and components, then the fields, so that references within it lead to the copies.
class TreeCopy {
  public:
    Object& Make(const Object& original) {
        Object& copy = CopyObjects(original);
        for (const auto& [from, to] : components_) {
            CopyFields(from->GetType(), dynamic_cast<void*>(from), dynamic_cast<void*>(to));
            to->SetEnabled(from->IsEnabled());
        }
        copy.source_ = SourceOf(original);
        return copy;
    }

  private:
    Object& CopyObjects(const Object& original);
    void CopyFields(const Type& type, void* from, void* to);
    void CopyValue(const Type& type, void* from, void* to);
    void CopyPointer(const Type& type, const void* from, void* to);
    static std::shared_ptr<const Template> SourceOf(const Object& original);

    // Filled by CopyObjects and read by Make. Neither container is cleared, so one TreeCopy serves
    // a single Make.
    std::vector<std::pair<Component*, Component*>> components_;
    std::unordered_map<const Owner*, ObjectRef> copies_;
};

Object& TreeCopy::CopyObjects(const Object& original) {
    Object& copy = Object::New(original.name_);
    copy.tag_ = original.tag_;
    copy.layer_ = original.layer_;
    copy.active_ = original.active_;
    copy.placement_ = original.placement_;
    copy.size_ = original.size_;
    copies_[&original] = {&typeOf<Object>, &copy};
    for (Component* component : original.components_) {
        const Type& type = component->GetType();
        Component& created = copy.Attach(NewObject<Component>(type), type);
        components_.emplace_back(component, &created);
        copies_[component] = {&type, dynamic_cast<void*>(&created)};
    }
    for (const Object* child : original.children_) {
        Object& childCopy = CopyObjects(*child);
        childCopy.parent_ = std::static_pointer_cast<Object>(copy.shared_from_this());
        copy.children_.push_back(&childCopy);
    }
    return copy;
}

void TreeCopy::CopyFields(const Type& type, void* from, void* to) {
    for (const FoundMember& found : type.description->all) {
        const Member& member = *found.member;
        if (member.is != Member::Is::Field || member.isReadOnly) continue;
        // With a base of 16 and a member offset of 8, the field lies at byte 24 of both objects.
        const ptrdiff_t offset = found.base + member.offset;
        CopyValue(*member.type, static_cast<std::byte*>(from) + offset, static_cast<std::byte*>(to) + offset);
    }
}

// Listeners and callbacks aren't copied: they belong to whoever set them.
void TreeCopy::CopyValue(const Type& type, void* from, void* to) {
    switch (type.kind) {
        case Kind::Callback:
        case Kind::Event: break;
        case Kind::Pointer: CopyPointer(type, from, to); break;
        case Kind::Class:
            // A class that isn't copied whole is entered field by field, so that CopyPointer also
            // reaches the pointers inside it.
            if (type.description->isCopied)
                Convert(type, from, type, to);
            else
                CopyFields(type, from, to);
            break;
        case Kind::List:
            // The new component's constructor may have filled the list already; without clearing,
            // the copied elements would follow those.
            type.list->clear(to);
            for (size_t i = 0, count = type.list->count(from); i < count; ++i) {
                CopyValue(*type.element, type.list->at(from, i), type.list->add(to));
            }
            break;
        case Kind::Map: {
            type.map->clear(to);
            const void* key = nullptr;
            while (void* value = type.map->next(from, key)) CopyValue(*type.element, value, type.map->add(to, key));
            break;
        }
        default: Convert(type, from, type, to);
    }
}

void TreeCopy::CopyPointer(const Type& type, const void* from, void* to) {
    const ObjectRef object = ObjectBehind(type, from);
    // If a component points to a child in the copied tree, its copy points to that child's copy.
    // An owner outside the tree isn't found, so the reference is kept as it is.
    const auto inside = copies_.find(object.owner.Get());
    PointAt(type, to, inside == copies_.end() ? object : inside->second);
}

std::shared_ptr<const Template> TreeCopy::SourceOf(const Object& original) {
    // The nearest object on the way up to the root decides, and its template goes before its
    // source. Without either, the result is null.
    for (const Object* object = &original; object; object = object->Parent()) {
        if (object->template_) return object->template_->shared_from_this();
        if (object->source_) return object->source_;
    }
    return nullptr;
}

Object& Object::Copy(const Object& original, Object* parent) {
    // Checked first, so that a parent that is gone stops the call before anything is created.
    if (parent) parent->ThrowIfGone();
    Object& copy = TreeCopy().Make(original);
    copy.Enter(parent, parent ? parent->scene_ : &TheScenes().Active());
    copy.Begin();
    return copy;
}

}  // namespace pond
