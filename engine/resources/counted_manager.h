// The common part of all resource managers: an entry for each key, with its recipients. picture_manager.h and
// media_manager.h implement the loading.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/resources/counted_resource.h"
#include "engine/resources/ref_counter.h"
#include "platform/base/texts.h"

namespace DeduzUrazod {

// The differences between the managers, apart from loading.
struct ResourceKind {
    ResourceType type;
    const char* logName;
    bool allowsNullRecipient = true;        // HasResource() then returns whether it is loaded
    bool ignoresUnknownRecipients = false;  // unloading succeeds if the recipient doesn't hold it
    ResourceType keysOf = type;             // whose groups GetKeys() returns
};

class CountedManager : public Owner, public IResManager {
  public:
    bool UnLoadResource(const std::string& key, Ref<Owner> recipient, bool force, LogLevel level) override;
    bool UnLoadAllResources(Ref<Owner> recipient, bool force, LogLevel level) override;
    bool HasResource(const std::string& key, Ref<Owner> recipient) const override;
    std::vector<std::string> GetKeys() const override;
    std::vector<std::string> GetLoadedKeys() const override;
    bool HasGroup(const std::string& group, LogLevel level) const override;
    bool UnLoadResourceByGroup(const std::string& group, Ref<Owner> recipient, bool force, LogLevel level) override;
    ResourceManagerEvents& Events() override { return events_; }
    void SubscribeToResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) override;
    void UnsubscribeFromResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) override;

  protected:
    struct Entry {
        std::shared_ptr<CountedResource> resource;
        RefCounter holders;
    };
    using Entries = std::map<std::string, Entry, LessIgnoringCase>;

    explicit CountedManager(const ResourceKind& kind) : kind_(kind), log_(LogManager::GetLogger(kind.logName)) {}
    Entries::iterator Add(std::shared_ptr<CountedResource> resource, const Ref<Owner>& recipient);
    void UnLoad(Entries::iterator entry, LogLevel level);
    // Unloads resources whose recipients have all been destroyed.
    void UnLoadAbandoned();
    virtual void LogMissing(const std::string& key, LogLevel level) const = 0;
    virtual void LogUnloaded(const std::string& /*key*/, LogLevel /*level*/) const {}

    const ResourceKind& kind_;
    const VortaLog log_;
    Entries entries_;
    ResourceManagerEvents events_;

  private:
    // Logs a warning and returns nullopt if the name isn't that of a group.
    std::optional<std::vector<std::string>> KeysOf(const std::string& group, const Ref<Owner>& recipient,
                                                   LogLevel level) const;
};

}  // namespace DeduzUrazod
