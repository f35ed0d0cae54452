// Loads sounds and videos, either a whole group or single ones of it. An entry exists once its load is complete.
#pragma once
#include <cstddef>
#include <memory>
#include <set>
#include <string>

#include "engine/resources/counted_manager.h"
#include "engine/resources/media_resource.h"

namespace DeduzUrazod {

class MediaManager final : public CountedManager {
  public:
    using Group = std::shared_ptr<MediaResourceGroup>;

    MediaManager(const ResourceKind& kind, Group (*make)(CompositeKey key)) : CountedManager(kind), make_(make) {}

    bool LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad, LogLevel level) override;
    // If the same resource is already being loaded, waits for that.
    Task<> LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad, LogLevel level) override;

  protected:
    std::shared_ptr<IResource> Find(const std::string& key, bool isGroup, LogLevel level) const override;
    void LogMissing(const std::string& key, LogLevel level) const override;

  private:
    // If the resource is already loaded, adds the recipient and returns true.
    bool Share(const CompositeKey& key, const Ref<Owner>& recipient, bool forceLoad, LogLevel level);
    // Logs an error and returns null if the resource can't be loaded.
    Group Begin(const CompositeKey& key, bool isAsync, LogLevel level, size_t& parts) const;
    bool Finish(const Group& group, const Ref<Owner>& recipient, LogLevel level);
    bool MayLoad(const CompositeKey& key, LogLevel level) const;
    void NotifyLoaded(const CompositeKey& key);

    Group (*make_)(CompositeKey key);
    std::set<std::string, LessIgnoringCase> loading_;
};

}  // namespace DeduzUrazod
