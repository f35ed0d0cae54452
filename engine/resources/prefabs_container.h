// A list of templates that all have a component T. Code finds them by name or by class instead of keeping a reference to
// each of them. Derived classes only choose T, and describe the fields for templates with DescribeFields().
#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/base/log.h"
#include "platform/objects/object.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

template <class T>
class PrefabsContainerTemplate : public Component {
  public:
    // These return false if there is no such template. The container lists its templates either by name or by class, so
    // the other search finds nothing.
    bool TryGetByName(const std::string& prefabName, Ref<T>& prefab) {
        BuildIndex();
        return Find(itemsByName_, prefabName, prefab);
    }
    bool TryGetByType(const Type& type, Ref<T>& prefab) {
        BuildIndex();
        return Find(itemsByType_, &type, prefab);
    }
    // A name without a namespace belongs to the container's default one.
    bool TryGetByType(const std::string& prefabType, Ref<T>& prefab) {
        const bool isShort = !defaultNamespace_.empty() && !prefabType.contains('.');
        if (const Type* type = FindType(isShort ? defaultNamespace_ + "." + prefabType : prefabType))
            return TryGetByType(*type, prefab);
        LogError(this, "{}: Type '{}' not found", ClassName(typeid(*this)), prefabType);
        prefab = nullptr;
        return false;
    }

  protected:
    template <class C>
    static void DescribeFields(C& description) {
        description.parts("accessByType", &PrefabsContainerTemplate::accessByType_, "defaultNamespace",
                          &PrefabsContainerTemplate::defaultNamespace_, "itemPrefabList",
                          &PrefabsContainerTemplate::itemPrefabList_);
    }

  private:
    // Runs at the first search, since other components may need a template before this one is initialised.
    void BuildIndex() {
        if (std::exchange(isBuilt_, true)) return;
        for (size_t i = 0; i < itemPrefabList_.size(); ++i) {
            const Ref<T>& prefab = itemPrefabList_[i];
            if (!prefab) {
                LogError(this, "{}: itemPrefabList[{}] has null reference!", ClassName(typeid(*this)), i);
                continue;
            }
            const std::string& name = prefab->Host().Name();
            const bool isNew = accessByType_ ? itemsByType_.emplace(&prefab->GetType(), prefab).second
                                             : itemsByName_.emplace(name, prefab).second;
            if (isNew) continue;
            LogError(this, "{}: duplicate key '{}!'", ClassName(typeid(*this)),
                     accessByType_ ? TypeName(prefab->GetType()) : name);
        }
    }
    template <class Key>
    static bool Find(const std::map<Key, Ref<T>>& items, const Key& key, Ref<T>& prefab) {
        const auto found = items.find(key);
        prefab = found == items.end() ? nullptr : found->second;
        return found != items.end();
    }

    bool accessByType_ = false;
    std::string defaultNamespace_;
    std::vector<Ref<T>> itemPrefabList_;
    bool isBuilt_ = false;
    std::map<std::string, Ref<T>> itemsByName_;
    std::map<const Type*, Ref<T>> itemsByType_;
};

}  // namespace DeduzUrazod
