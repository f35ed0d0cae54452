// Sounds and films, by group or each by itself: one excludes the other. An entry is there when its load has ended.
#pragma once
#include <set>

#include "engine/resources/counted_manager.h"
#include "engine/resources/media_resource.h"

namespace DeduzUrazod {

class MediaManager final : public CountedManager {
  public:
    using Group = std::shared_ptr<MediaResourceGroup>;

    MediaManager(const ResourceKind& kind, Group (*make)(CompositeKey key)) : CountedManager(kind), make_(make) {}

    bool LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad, LogLevel level) override;
    // When the same is on its way already, this waits for it.
    Task<> LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad, LogLevel level) override;

  protected:
    std::shared_ptr<IResource> Find(const std::string& key, bool isGroup, LogLevel level) const override;
    void TellMissing(const std::string& key, LogLevel level) const override;

  private:
    // True when it was loaded before, and the recipient holds it too now.
    bool Share(const CompositeKey& key, const Ref<Owner>& recipient, bool forceLoad, LogLevel level);
    // Null, with an error line, when it can't be loaded.
    Group Begin(const CompositeKey& key, bool isAsync, LogLevel level, size_t& parts) const;
    bool Finish(const Group& group, const Ref<Owner>& recipient, LogLevel level);
    bool MayLoad(const CompositeKey& key, LogLevel level) const;
    void TellLoaded(const CompositeKey& key);

    Group (*make_)(CompositeKey key);
    std::set<std::string, LessIgnoringCase> onTheirWay_;
};

}  // namespace DeduzUrazod
