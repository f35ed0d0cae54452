/*
 * Loads pictures either in one call or in small steps over several frames. Both ways get the
 * resource from AddRecipient(), which enters it in entries_ before any part is read, then run
 * Begin(), FindParts(), Preload() and Take() for the parts, and Finish(). A synchronous call can
 * therefore meet an unfinished asynchronous load and take it over. Finish() removes the entry of a
 * failed load, so that the next request starts afresh.
 */
#include "engine/resources/picture_manager.h"

#include "engine/resources/graph_resource.h"
#include "engine/resources/loading_time.h"
#include "platform/base/frame.h"

namespace DeduzUrazod {
namespace {

// Number of parts to decode in advance, limited to save memory.
constexpr size_t ahead = 32;

}  // namespace

PictureManager::Resource PictureManager::AddRecipient(const std::string& key, const Ref<Owner>& recipient,
                                                      bool forceLoad, LogLevel level, bool& isNew) {
    UnLoadAbandoned();
    CompositeKey whole(IsSingle() ? InLowerCase(key) : key);
    if (!whole.Valid()) return nullptr;
    auto entry = entries_.find(whole.FullKey());
    if (forceLoad && entry != entries_.end()) {
        // Unloading makes the iterator unusable, so it is reset, and the code below creates a new
        // entry with this recipient alone.
        UnLoad(entry, level);
        entry = entries_.end();
    }
    isNew = entry == entries_.end();
    if (isNew)
        entry = Add(std::make_shared<GraphResource>(kind_.type, std::move(whole)), recipient);
    else
        entry->second.holders.AddReference(recipient);
    return std::static_pointer_cast<GraphResource>(entry->second.resource);
}

bool PictureManager::LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad, LogLevel level) {
    bool isNew = false;
    const Resource resource = AddRecipient(key, recipient, forceLoad, level, isNew);
    if (!resource) return false;
    if (!resource->Loaded()) {  // also while an asynchronous load is in progress
        // Switches AsyncMode() off, which makes a running LoadParts() stop at its next check and
        // leave the rest to this call.
        resource->Begin(false);
        const std::optional<size_t> found = resource->FindParts(level);
        const size_t parts = found.value_or(0);
        // Keeps up to 32 parts decoding ahead of the one being taken. With 40 parts, the first
        // pass preloads 0 to 31, the second adds 32, and the ninth adds the last, 39. Part i is
        // thus preloaded before it is taken.
        for (size_t i = 0, expected = 0; i < parts; ++i) {
            for (; expected < std::min(parts, i + ahead); ++expected) resource->Preload(expected);
            resource->Take(i);
        }
        // Without a result from FindParts(), Finish() still removes the entry, but its own error
        // is muted.
        if (!Finish(resource, found ? level : LogLevel::Mute)) return false;
    }
    // Raised even if the resource was loaded before this call, unlike the listeners in loadEnds_.
    events_.onResourceLoaded.Invoke(*resource);
    return true;
}

Task<> PictureManager::LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad, LogLevel level) {
    bool isNew = false;
    const Resource resource = AddRecipient(key, recipient, forceLoad, level, isNew);
    if (!resource) co_return;
    // Only the call that created the entry drives the load. The local pointer keeps the resource
    // alive for the event below, even if Finish() has erased the entry.
    if (isNew)
        co_await LoadParts(resource, level);
    else
        events_.onLoadingProgress.Invoke(kind_.type, resource->FullKey(), 1);
    events_.onLoadingProgress.Invoke(kind_.type, key, 1);
    events_.onResourceLoaded.Invoke(*resource);
}

// Progress of a load.
struct PictureManager::Progress {
    // taken <= expected <= parts, and expected is at most 32 above taken.
    size_t parts, expected = 0, taken = 0;
};

// Does one piece of work: requests a part while there is room in the window, otherwise advances
// the oldest part not yet taken. Parts are taken in order, so a later one that is decoded early
// has to wait.
gfx::SpriteState PictureManager::Step(GraphResource& resource, Progress& progress) {
    const LoadingTime taken;
    if (progress.expected < std::min(progress.parts, progress.taken + ahead)) {
        resource.Preload(progress.expected++);
        return gfx::SpriteState::Arriving;
    }
    const gfx::SpriteState state = resource.LoadStep(progress.taken);
    if (state == gfx::SpriteState::Ready) resource.Take(progress.taken++);
    return state;
}

// Pictures are decoded on background threads. The work left for the main thread is limited to a part of each frame.
Task<> PictureManager::LoadParts(Resource resource, LogLevel level) {
    resource->Begin(true);
    const std::optional<size_t> parts = resource->FindParts(level);
    Progress progress{.parts = parts.value_or(0)};
    // A synchronous load may complete it meanwhile, and then AsyncMode() is false.
    while (resource->AsyncMode() && progress.taken < progress.parts) {
        if (!LoadingTime::IsLeft()) {
            co_await NextFrame();
            continue;
        }
        const gfx::SpriteState state = Step(*resource, progress);
        if (state == gfx::SpriteState::Ready) {
            // 3 of 4 parts give 0.75. The loop condition keeps parts above zero here.
            const float fraction = static_cast<float>(progress.taken) / static_cast<float>(progress.parts);
            events_.onLoadingProgress.Invoke(kind_.type, resource->Key(), fraction);
        } else if (state == gfx::SpriteState::Decoding) {
            const ExternalWork threads;
            co_await NextFrame();
        }
    }
    // A synchronous load that took over calls Finish() itself; doing it again would notify the
    // listeners twice.
    if (resource->AsyncMode()) Finish(resource, parts ? level : LogLevel::Mute);
}

bool PictureManager::Finish(const Resource& resource, LogLevel level) {
    resource->End(resource->HasAny());
    if (resource->Loaded()) {
        NotifyLoaded(*resource, level);
        return true;
    }
    if (resource->LoadedProfile())
        log_.Error(level, "Nothing was loaded for resource '{}'. Please update resources", resource->FullKey());
    else
        log_.Error(level, "Can't determine appropriate graph profile for resource '{}'", resource->FullKey());
    const auto entry = entries_.find(resource->FullKey());
    // A forced load may have put a newer resource under this key, and its entry must stay.
    if (entry != entries_.end() && entry->second.resource == resource) entries_.erase(entry);
    return false;
}

std::shared_ptr<IResource> PictureManager::Find(const std::string& key, bool /*isGroup*/, LogLevel level) const {
    const auto found = entries_.find(key);
    // May still be loading, so callers that need the pictures should check Loaded().
    if (found != entries_.end()) return found->second.resource;
    log_.Error(level, "Resource '{}' is not found!", key);
    return nullptr;
}

// --- Notifications and log

void PictureManager::NotifyLoaded(const GraphResource& resource, LogLevel level) {
    const auto listeners = loadEnds_.find(resource.FullKey());
    if (listeners != loadEnds_.end()) listeners->second.Invoke(resource.FullKey());
    // Comes after the listeners, so that muting the log doesn't silence them.
    if (!log_.Passes(LogType::Info, level)) return;
    const auto profile = resource.LoadedProfile();
    const int milliseconds = static_cast<int>((resource.LoadEndTime() - resource.LoadStartTime()) * 1000);
    log_.Info(level, "{} '{}' was {}loaded ['{}' in {}ms]", What(), resource.FullKey(),
              resource.AsyncMode() ? "async " : "", profile ? profile->name : "", milliseconds);
}

void PictureManager::LogMissing(const std::string& key, LogLevel level) const {
    log_.Warning(level, "Can't unload {} '{}'. {} is not loaded!", IsSingle() ? "sprite" : "sprites group", key,
                 IsSingle() ? "Sprite" : "Sprites group");
}

void PictureManager::LogUnloaded(const std::string& key, LogLevel level) const {
    log_.Info(level, "{} '{}' was unloaded.", What(), key);
}

void PictureManager::SubscribeToResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) {
    // Only groups have these listeners; for single pictures the base class throws logic_error.
    if (IsSingle()) return CountedManager::SubscribeToResourceLoadEnd(key, action);
    loadEnds_[key].AddListener(action);
}

void PictureManager::UnsubscribeFromResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) {
    if (IsSingle()) return CountedManager::UnsubscribeFromResourceLoadEnd(key, action);
    // Uses find() because [] would create an event for a key nobody subscribed to.
    if (const auto found = loadEnds_.find(key); found != loadEnds_.end()) found->second.RemoveListener(action);
}

}  // namespace DeduzUrazod
