// The one manager of all kinds of resources: an entry for each key, with those who need it.
#pragma once
#include <map>
#include <optional>

#include "engine/resources/counted_resource.h"
#include "engine/resources/ref_counter.h"
#include "platform/base/texts.h"

namespace DeduzUrazod {

class CountedManager final : public Owner, public IResManager {
  public:
    explicit CountedManager(const ResourceKind& kind) : kind_(kind), log_(LogManager::GetLogger(kind.logName)) {}

    bool LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad, LogLevel level) override;
    Task<> LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad, LogLevel level) override;
    bool UnLoadResource(const std::string& key, Ref<Owner> recipient, bool force, LogLevel level) override;
    bool UnLoadAllResources(Ref<Owner> recipient, bool force, LogLevel level) override;
    bool HasResource(const std::string& key, Ref<Owner> recipient) const override;
    std::vector<std::string> GetLoadedKeys() const override;
    bool HasGroup(const std::string& group, LogLevel level) const override;
    bool UnLoadResourceByGroup(const std::string& group, Ref<Owner> recipient, bool force, LogLevel level) override;
    ResourceManagerEvents& Events() override { return events_; }
    void SubscribeToResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) override;
    void UnsubscribeFromResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) override;

  protected:
    std::shared_ptr<IResource> Find(const std::string& key, LogLevel level) const override;

  private:
    using Habits = ResourceKind::Habits;
    using Resource = std::shared_ptr<CountedResource>;
    struct Entry {
        Resource resource;
        RefCounter holders;
    };
    using Entries = std::map<std::string, Entry, LessIgnoringCase>;

    // From here on the recipient holds it. Null for a key that is none.
    Resource Enter(const std::string& key, const Ref<Owner>& recipient, bool forceLoad, LogLevel level, bool& isNew);
    Task<> LoadParts(Resource resource, LogLevel level);
    struct Place;
    static CountedResource::State Step(CountedResource& resource, Place& place);
    bool Finish(const Resource& resource, LogLevel level);
    void TellLoaded(const CountedResource& resource, LogLevel level);
    void UnLoad(Entries::iterator entry, LogLevel level);
    void UnLoadForgotten();
    // Nothing, with a warning, for a name that is none of a group.
    std::optional<std::vector<std::string>> KeysOf(const std::string& group, const Ref<Owner>& recipient,
                                                   LogLevel level) const;
    const char* What() const { return kind_.habits == Habits::Single ? "Sprite" : "Sprites group"; }

    const ResourceKind& kind_;
    const VortaLog log_;
    Entries entries_;
    ResourceManagerEvents events_;
    std::map<std::string, Events::TavroEvent<const std::string&>> loadEnds_;
};

}  // namespace DeduzUrazod
