// Resource managers load pictures, sounds and videos by key, one for each type. Resources with recipients stay loaded:
//     auto* sprites = ResManagerProvider::Get(ResourceType::UISprite);
//     sprites->LoadResource("shop", this);  ...  sprites->UnLoadResource("shop", this);
// Main thread only.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/events.h"
#include "engine/resources/resource_key.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

// A loaded resource: the pictures of a group, a single picture, the sounds of a group or one of them.
struct IResource {
    virtual ~IResource() = default;
    virtual ResourceType Type() const = 0;
    virtual const std::string& Key() const = 0;
    virtual bool Loaded() const = 0;
    virtual bool AsyncMode() const = 0;        // loaded asynchronously
    virtual double LoadStartTime() const = 0;  // seconds since the start of the app
    virtual double LoadEndTime() const = 0;
};

// An asynchronous load reports its progress after each part and at its end, and then raises onResourceLoaded.
struct ResourceManagerEvents {
    Events::TavroEvent<ResourceType, const std::string&, float> onLoadingProgress;  // from 0 to 1
    Events::TavroEvent<const IResource&> onResourceLoaded;  // for pictures also after a failed asynchronous load
};

class IResManager {
  public:
    virtual ~IResManager() = default;

    // Returns whether the resource is loaded. The recipient then holds it, only once even after several calls.
    // `forceLoad` loads it again, and removes all other recipients.
    virtual bool LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad = false,
                              LogLevel level = LogLevel::Info) = 0;
    // Loads the resource over several frames. If the same pictures are already being loaded, returns at once.
    virtual Task<> LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad = false,
                                     LogLevel level = LogLevel::Info) = 0;
    // Removes the recipient, and unloads the resource if that was the last one; `force` always unloads it. Returns
    // false if it isn't loaded or, for pictures, if the recipient doesn't hold it.
    virtual bool UnLoadResource(const std::string& key, Ref<Owner> recipient, bool force = false,
                                LogLevel level = LogLevel::Info) = 0;
    virtual bool UnLoadAllResources(Ref<Owner> recipient, bool force = false, LogLevel level = LogLevel::Info) = 0;
    // Returns whether the recipient holds the resource. A null recipient asks whether it is loaded at all, which is
    // supported for groups of pictures and for sounds.
    virtual bool HasResource(const std::string& key, Ref<Owner> recipient) const = 0;
    // Logs an error and returns null if missing. For sounds and videos, T decides between a single one and a group.
    template <class T = IResource>
    std::shared_ptr<T> GetResource(const std::string& key, LogLevel level = LogLevel::Info) const {
        constexpr bool isGroup = requires(const T& group) { group.Items(); };
        return std::dynamic_pointer_cast<T>(Find(key, isGroup, level));
    }

    virtual std::vector<std::string> GetKeys() const = 0;  // all groups in the content
    virtual std::vector<std::string> GetLoadedKeys() const = 0;
    // For single pictures of a group, whose name must be lower-case. HasGroup() returns whether any is loaded.
    // UnLoadResourceByGroup() unloads those held by the recipient, or all if it is null.
    virtual bool HasGroup(const std::string& group, LogLevel level = LogLevel::Info) const = 0;
    virtual bool UnLoadResourceByGroup(const std::string& group, Ref<Owner> recipient, bool force = false,
                                       LogLevel level = LogLevel::Info) = 0;
    virtual ResourceManagerEvents& Events() = 0;
    // `action` is called with the key after each successful load of a picture group. Other types throw logic_error.
    virtual void SubscribeToResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) = 0;
    virtual void UnsubscribeFromResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) = 0;

  protected:
    virtual std::shared_ptr<IResource> Find(const std::string& key, bool isGroup, LogLevel level) const = 0;
};

struct ResManagerProvider {
    // Logs an error and returns null if there is none.
    static IResManager* Get(ResourceType type);
    static std::span<IResManager* const> GetAll();
};

}  // namespace DeduzUrazod
