// Components that find all objects of a class T at or below their own one, by name or id. The clickable form also
// reports which of them the player touches.
//
//     class Doors final : public ClickableObjectsCollectionTemplate<Door> {
//         void OnClick(int polygonId) override { if (const Ref<Door> door = TryGet(polygonId)) door->Open(); }
//     };
//
// T is a component. Its id is that of its object, and thus also of the object's polygon.
#pragma once

#include <map>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/scenes/items/polygons.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/objects/object.h"

namespace pond {
template <class T>
class Class;
}  // namespace pond

namespace DeduzUrazod {

template <class T>
class ObjectsCollectionTemplate : public Component {
  public:
    // All return null if there is no such object; Get() also logs an error. Names are compared ignoring case.
    Ref<T> Get(int objId) const { return Checked(TryGet(objId), "id", objId); }
    Ref<T> Get(const std::string& objName) const { return Checked(TryGet(objName), "name", objName); }
    Ref<T> TryGet(int objId) const { return Find(objectsById_, objId); }
    Ref<T> TryGet(const std::string& objName) const { return Find(objectsByName_, objName); }

    template <class Key>
    bool Contains(const Key& key) const {
        return !!TryGet(key);
    }
    std::vector<Ref<T>> Objects() const {
        std::vector<Ref<T>> existing;
        for (const auto& [id, object] : objectsById_) {
            if (object) existing.push_back(object);
        }
        return existing;
    }

  protected:
    // Called for each object before it is added. Returns false to leave it out.
    virtual bool CustomProcessing(T& /*object*/) { return true; }

    void OnCreated() override {
        for (T* object : Host().template GetAllInChildren<T>()) {
            if (!CustomProcessing(*object)) continue;
            const Object& host = object->Host();
            if (objectsByName_.emplace(host.Name(), object).second)
                objectsById_.emplace(host.Id(), object);
            else
                LogError(this, "{}: Duplicate item name '{}'", ClassName(typeid(*this)), host.Name());
        }
    }

    template <class C>
    static void DescribeMembers(Class<C>& c) {
        DescribeSearch<int>(c);
        DescribeSearch<const std::string&>(c);
        c.property("Objects", &C::Objects);
        c.property("Count", +[](const C& all) { return static_cast<int>(all.Objects().size()); });
    }

  private:
    template <class Key, class C>
    static void DescribeSearch(Class<C>& c) {
        c.method("Get", +[](const C& all, Key key) { return all.Get(key); });
        c.method("TryGet", +[](const C& all, Key key, Ref<T>& found) { return !!(found = all.TryGet(key)); });
        c.method("Contains", +[](const C& all, Key key) { return all.Contains(key); });
    }

    template <class Objects, class Key>
    static Ref<T> Find(const Objects& objects, const Key& key) {
        const auto found = objects.find(key);
        return found == objects.end() ? Ref<T>() : found->second;
    }
    template <class Key>
    Ref<T> Checked(Ref<T> found, const char* kind, const Key& key) const {
        if (!found) LogError(this, "{}: There is no object with {} {}!", ClassName(typeid(*this)), kind, key);
        return found;
    }

    std::map<int, Ref<T>> objectsById_;
    std::map<std::string, Ref<T>, LessIgnoringCase> objectsByName_;
};

// Receives the touches of the polygon controller beside it, if there is one.
template <class T>
class ClickableObjectsCollectionTemplate : public ObjectsCollectionTemplate<T> {
  protected:
    // `polygonId` is -1 if no polygon was touched.
    virtual void OnClick(int /*polygonId*/) {}
    virtual void OnDragBegin(int /*polygonId*/) {}
    virtual void OnDragEnd(int /*polygonId*/) {}

    void OnCreated() override {
        ObjectsCollectionTemplate<T>::OnCreated();
        controller_ = this->Host().template Get<PolygonsController>();
        if (!controller_) return;
        controller_->onClickEvent.Add(*this, [this](int id) { OnClick(id); });
        controller_->onDragBeginEvent.Add(*this, [this](int id) { OnDragBegin(id); });
        controller_->onDragEndEvent.Add(*this, [this](int id) { OnDragEnd(id); });
    }

    template <class C>
    static void DescribeMembers(Class<C>& c) {
        ObjectsCollectionTemplate<T>::DescribeMembers(c);
        c.property("PolygonsController", +[](const C& all) { return all.controller_; },
                   +[](C& all, Ref<PolygonsController> controller) { all.controller_ = controller; });
    }

  private:
    Ref<PolygonsController> controller_;
};

}  // namespace DeduzUrazod
