// Managers load pictures, sounds and videos by key, one for each kind. A resource stays loaded as long as one of its
// recipients needs it:
//     auto* sprites = ResManagerProvider::Get(ResourceType::UISprite);
//     sprites->LoadResource("shop", this);  ...  sprites->UnLoadResource("shop", this);
// Main thread only.
#pragma once
#include <span>
#include <vector>

#include "engine/core/events.h"
#include "engine/resources/resource_key.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

// The resource of a key: a group's pictures, one picture, a group's sounds or one of them.
struct IResource {
    virtual ~IResource() = default;
    virtual ResourceType Type() const = 0;
    virtual const std::string& Key() const = 0;
    virtual bool Loaded() const = 0;
    virtual bool AsyncMode() const = 0;        // it was loaded over frames
    virtual double LoadStartTime() const = 0;  // seconds since the start of the program
    virtual double LoadEndTime() const = 0;
};

// A load over frames tells its progress after each part and at its end, then that the resource is loaded.
struct ResourceManagerEvents {
    Events::TavroEvent<ResourceType, const std::string&, float> onLoadingProgress;  // from 0 to 1
    Events::TavroEvent<const IResource&> onResourceLoaded;  // pictures also after a load over frames that failed
};

class IResManager {
  public:
    virtual ~IResManager() = default;

    // True when it is there now. The recipient holds it from then on, once however often it asks. `forceLoad` reads it
    // anew, and whoever else held it no longer does.
    virtual bool LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad = false,
                              LogLevel level = LogLevel::Info) = 0;
    // The same over some frames. When somebody loads it already, this is over at once.
    virtual Task<> LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad = false,
                                     LogLevel level = LogLevel::Info) = 0;
    // The last one who lets go unloads it; `force` unloads it at once. False when it isn't loaded or, for pictures, when
    // the recipient doesn't hold it.
    virtual bool UnLoadResource(const std::string& key, Ref<Owner> recipient, bool force = false,
                                LogLevel level = LogLevel::Info) = 0;
    virtual bool UnLoadAllResources(Ref<Owner> recipient, bool force = false, LogLevel level = LogLevel::Info) = 0;
    // Whether this recipient holds it; for nobody whether it is there, if it is a group of pictures or sounds.
    virtual bool HasResource(const std::string& key, Ref<Owner> recipient) const = 0;
    // Null with an error line when it isn't loaded. Of sounds and films it is a single one, unless a group is wanted.
    template <class T = IResource>
    std::shared_ptr<T> GetResource(const std::string& key, LogLevel level = LogLevel::Info) const {
        constexpr bool isGroup = requires(const T& group) { group.Items(); };
        return std::dynamic_pointer_cast<T>(Find(key, isGroup, level));
    }

    virtual std::vector<std::string> GetKeys() const = 0;  // all groups that the content has
    virtual std::vector<std::string> GetLoadedKeys() const = 0;
    // Single pictures of a group, whose name is written in small letters: whether any is loaded, and letting go of all that
    // the recipient holds, or of all for nobody.
    virtual bool HasGroup(const std::string& group, LogLevel level = LogLevel::Info) const = 0;
    virtual bool UnLoadResourceByGroup(const std::string& group, Ref<Owner> recipient, bool force = false,
                                       LogLevel level = LogLevel::Info) = 0;
    virtual ResourceManagerEvents& Events() = 0;
    // Called with the key after each load of a group that went well. Throws std::logic_error for other kinds.
    virtual void SubscribeToResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) = 0;
    virtual void UnsubscribeFromResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) = 0;

  protected:
    virtual std::shared_ptr<IResource> Find(const std::string& key, bool isGroup, LogLevel level) const = 0;
};

struct ResManagerProvider {
    // Null with an error line when there is none.
    static IResManager* Get(ResourceType type);
    static std::span<IResManager* const> GetAll();
};

}  // namespace DeduzUrazod
