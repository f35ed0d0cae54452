/*
 * Loads groups of audio or video, or single items of them, and shares them between recipients.
 * Both ways of loading first try Share(); if that fails, Begin() creates the group and counts its
 * parts, Take() reads them, and Finish() stores the group in `entries_`. The asynchronous way
 * spreads the parts over frames and uses `loading_` to keep a second asynchronous load of the same
 * key waiting.
 */
#include "engine/resources/media_manager.h"

#include "engine/resources/loading_time.h"
#include "engine/resources/resource_helper.h"
#include "platform/base/frame.h"

namespace DeduzUrazod {
namespace {

// Marks a key as being loaded while this object exists, which also covers a task that is dropped halfway.
struct LoadingMark {
    using Keys = std::set<std::string, LessIgnoringCase>;
    // References, so the set and the key must outlive the mark. In LoadResourceAsync() the key is
    // declared before it and thus destroyed after it.
    Keys& all;
    const std::string& key;
    LoadingMark(Keys& all, const std::string& key) : all(all), key(key) { all.insert(key); }
    LoadingMark(const LoadingMark&) = delete;
    ~LoadingMark() { all.erase(key); }
};

}  // namespace

bool MediaManager::LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad, LogLevel level) {
    const CompositeKey whole(key);
    if (!whole.Valid()) return false;
    if (!Share(whole, recipient, forceLoad, level)) {
        size_t parts = 0;
        const Group group = Begin(whole, false, level, parts);
        for (size_t i = 0; i < parts; ++i) group->Take(i, level);
        // If Begin() refuses, `parts` is still 0, so the loop above doesn't touch the null group.
        if (!group || !Finish(group, recipient, level)) return false;
    }
    NotifyLoaded(whole);
    return true;
}

// The key is taken by value, because a reference could dangle once the coroutine is suspended.
Task<> MediaManager::LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad, LogLevel level) {
    const CompositeKey whole(key);
    if (!whole.Valid()) co_return;
    // Tells a recipient that has been destroyed from one that was never given: the first cancels
    // the load, the second doesn't.
    const bool isForSomebody(recipient);  // the recipient may be destroyed during any wait
    while (loading_.contains(whole.FullKey())) co_await NextFrame();
    if (isForSomebody && !recipient) co_return;
    // Checked after the wait, since the load that was waited for may have stored the resource.
    if (Share(whole, recipient, forceLoad, level)) {
        events_.onLoadingProgress.Invoke(kind_.type, key, 1);
        NotifyLoaded(whole);
        co_return;
    }
    size_t parts = 0;
    const Group group = Begin(whole, true, level, parts);
    // Nothing is awaited between the check of `loading_` and this mark, so no other task on this
    // thread can begin the same key in between.
    std::optional<LoadingMark> mark(std::in_place, loading_, whole.FullKey());
    for (size_t i = 0; i < parts; ++i) {
        const std::string large = group->LargeFileOf(i);
        // `file` lives until the end of the iteration and so is still held during Take().
        const auto file = large.empty() ? nullptr : co_await ResourceHelper::LoadAssetAsync(large);
        while (!LoadingTime::IsLeft()) co_await NextFrame();
        {
            // The inner block ends the measurement before the event, so the time of its listeners
            // isn't counted as loading.
            const LoadingTime taken;
            group->Take(i, level);
        }
        constexpr float all = 0.9f;
        // With 3 parts the steps are 0.3, 0.6 and 0.9; the rest is reported after Finish().
        const float progress = all * static_cast<float>(i + 1) / static_cast<float>(parts);
        events_.onLoadingProgress.Invoke(kind_.type, whole.FullKey(), progress);
    }
    // Removed before the last events, so a listener that loads the same key again doesn't wait for
    // this task.
    mark.reset();
    const bool isWanted = recipient || !isForSomebody;
    const bool isLoaded = group && isWanted && Finish(group, recipient, level);
    // Sent after a failure, too, so progress displays reach their end; success is told by
    // NotifyLoaded().
    events_.onLoadingProgress.Invoke(kind_.type, whole.FullKey(), 1);
    if (isLoaded) NotifyLoaded(whole);
}

bool MediaManager::Share(const CompositeKey& key, const Ref<Owner>& recipient, bool forceLoad, LogLevel level) {
    UnLoadAbandoned();
    const auto entry = entries_.find(key.FullKey());
    if (entry == entries_.end()) return false;
    if (forceLoad) {
        // Returning false after unloading makes the caller load the resource anew.
        UnLoad(entry, level);
        return false;
    }
    entry->second.holders.AddReference(recipient);
    return true;
}

MediaManager::Group MediaManager::Begin(const CompositeKey& key, bool isAsync, LogLevel level, size_t& parts) const {
    if (!MayLoad(key, level)) return nullptr;
    Group group = make_(key);
    group->Begin(isAsync);
    const std::optional<size_t> count = group->FindParts(level);
    parts = count.value_or(0);
    // Null tells the caller that loading was refused or failed, while a group with 0 parts goes on
    // to Finish(), which rejects it if it has no items.
    return count ? group : nullptr;
}

bool MediaManager::MayLoad(const CompositeKey& key, LogLevel level) const {
    const auto refuse = [&](const std::string& other, const char* exists) {
        log_.Error(level, "Can't create a new group '{}'. {} group '{}' {}.", key.FullKey(), NameOf(kind_.type), other,
                   exists);
        return false;
    };
    // A group and a single item of it can't be loaded side by side: "night" blocks "night:rain",
    // and the reverse.
    if (key.HasResourceName()) return !entries_.contains(key.GroupName()) || refuse(key.GroupName(), "already exists");
    for (const auto& [other, entry] : entries_) {
        // The delimiter is part of the prefix, so "nightclub:door" doesn't block "night".
        if (other.starts_with(key.GroupName() + CompositeKey::Delimiter))
            return refuse(other, kind_.type == ResourceType::Video ? "exists" : "already exists");
    }
    return true;
}

bool MediaManager::Finish(const Group& group, const Ref<Owner>& recipient, LogLevel level) {
    // One item is enough to count as loaded, even if other parts gave nothing.
    group->End(!group->Items().empty());
    if (!group->Loaded()) {
        log_.Error(level, "Can't load resource by key '{}'", group->FullKey());
        return false;
    }
    // A synchronous load may have loaded it meanwhile.
    if (!Share(group->GetKey(), recipient, false, level)) Add(group, recipient);
    return true;
}

// --- Looking up

std::shared_ptr<IResource> MediaManager::Find(const std::string& key, bool isGroup, LogLevel level) const {
    const CompositeKey whole(key);
    if (whole.HasResourceName() != isGroup) {
        // An item is sought under its own key first, then inside its group: "night:rain", then
        // "night".
        for (const std::string& name : {whole.FullKey(), whole.GroupName()}) {
            const auto entry = entries_.find(name);
            if (entry == entries_.end()) continue;
            const auto group = std::static_pointer_cast<MediaResourceGroup>(entry->second.resource);
            if (isGroup) return group;
            // A single one isn't searched by name, since its key is case-insensitive.
            if (group->GetKey().HasResourceName()) return group->Items().front();
            if (auto item = group->Find(whole.ResourceName())) return item;
        }
    }
    log_.Error(level, "{}{} '{}' isn't found", NameOf(kind_.type), isGroup ? " group" : "", key);
    return nullptr;
}

void MediaManager::NotifyLoaded(const CompositeKey& key) {
    // Looks the resource up again, so listeners get the item itself for "night:rain" and the group
    // for "night". If it isn't found, no event is sent.
    if (const auto loaded = Find(key.FullKey(), !key.HasResourceName(), LogLevel::Mute))
        events_.onResourceLoaded.Invoke(*loaded);
}

void MediaManager::LogMissing(const std::string& key, LogLevel level) const {
    log_.Error(level, "Resource '{}' is not exists.", key);
}

}  // namespace DeduzUrazod
