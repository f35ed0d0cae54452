/*
 * Keeps loaded resources in a map by key, each with the recipients that hold it. Derived managers
 * load and call Add(); a resource leaves the map when its last reference is removed, when
 * unloading is forced or when its recipients are gone. Unloading by group or of everything first
 * collects keys and then goes through UnLoadResource() for each.
 */
#include "engine/resources/counted_manager.h"

#include "engine/resources/res_paths_provider.h"

namespace DeduzUrazod {

CountedManager::Entries::iterator CountedManager::Add(std::shared_ptr<CountedResource> resource,
                                                      const Ref<Owner>& recipient) {
    const std::string key = resource->FullKey();
    // If the key is already there, emplace() keeps the old entry, and the recipient is added to
    // that one. Keys that differ only in case share an entry.
    const auto entry = entries_.emplace(key, Entry{std::move(resource), RefCounter(log_)}).first;
    entry->second.holders.AddReference(recipient);
    return entry;
}

// --- Unloading

void CountedManager::UnLoad(Entries::iterator entry, LogLevel level) {
    // Copied, because erasing the entry destroys its key, which is still needed for the log.
    const std::string key = entry->first;
    entries_.erase(entry);
    LogUnloaded(key, level);
}

void CountedManager::UnLoadAbandoned() {
    for (auto entry = entries_.begin(); entry != entries_.end();) {
        // Fetched first, since UnLoad() invalidates only the iterator of the erased entry.
        const auto next = std::next(entry);
        if (entry->second.holders.IsAbandoned()) UnLoad(entry, LogLevel::Info);
        entry = next;
    }
}

bool CountedManager::UnLoadResource(const std::string& key, Ref<Owner> recipient, bool force, LogLevel level) {
    const auto found = entries_.find(key);
    if (found == entries_.end()) {
        LogMissing(key, level);
        return false;
    }
    RefCounter& holders = found->second.holders;
    const bool isAbandoned = holders.IsAbandoned();
    // Force and abandoned entries skip the recipient check. For a recipient that holds nothing,
    // the kind decides the result and the entry stays.
    if (!force && !isAbandoned && !holders.RemoveReference(recipient)) return kind_.ignoresUnknownRecipients;
    if (force || holders.Count() == 0) UnLoad(found, level);
    // True even if other references keep the resource loaded; false for an abandoned one, unless
    // forced.
    return !isAbandoned || force;
}

bool CountedManager::UnLoadAllResources(Ref<Owner> recipient, bool force, LogLevel level) {
    // A copy of the keys, because the loop erases entries. The result says whether anything was
    // loaded, not whether it was unloaded.
    const std::vector<std::string> keys = GetLoadedKeys();
    for (const std::string& key : keys) UnLoadResource(key, recipient, force, level);
    return !keys.empty();
}

bool CountedManager::UnLoadResourceByGroup(const std::string& group, Ref<Owner> recipient, bool force, LogLevel level) {
    const auto keys = KeysOf(group, recipient, level);
    if (!keys) return false;
    if (keys->empty()) log_.Warning(level, "Can't unload sprite group '{}'. Sprite group is not loaded!", group);
    bool isAny = false;
    // Unlike ||, this calls UnLoadResource() for every key, also after a success.
    for (const std::string& key : *keys) isAny |= UnLoadResource(key, recipient, force, level);
    return isAny;
}

// --- Looking up

std::optional<std::vector<std::string>> CountedManager::KeysOf(const std::string& group, const Ref<Owner>& recipient,
                                                               LogLevel level) const {
    if (CompositeKey::HasDelimiter(group)) {
        log_.Warning(level, "Sprite group name '{}' is wrong!", group);
        return std::nullopt;
    }
    std::vector<std::string> keys = GetLoadedKeys();
    std::erase_if(keys, [&](const std::string& key) {
        // The delimiter keeps group "ui" from matching keys of "uix". Without a recipient, all
        // keys of the group remain.
        return !key.starts_with(group + CompositeKey::Delimiter) || (recipient && !HasResource(key, recipient));
    });
    return keys;
}

bool CountedManager::HasGroup(const std::string& group, LogLevel level) const {
    const auto keys = KeysOf(group, {}, level);
    return keys && !keys->empty();
}

bool CountedManager::HasResource(const std::string& key, Ref<Owner> recipient) const {
    const auto found = entries_.find(key);
    if (found == entries_.end()) return false;
    // Without a recipient, being loaded is enough if the kind allows it; otherwise the holders
    // decide.
    return (!recipient && kind_.allowsNullRecipient) || found->second.holders.HasReference(recipient);
}

std::vector<std::string> CountedManager::GetKeys() const { return ResPathsProvider::GetResourcesKeys(kind_.keysOf); }

std::vector<std::string> CountedManager::GetLoadedKeys() const {
    std::vector<std::string> keys;
    for (const auto& [key, entry] : entries_) keys.push_back(key);
    return keys;
}

void CountedManager::SubscribeToResourceLoadEnd(const std::string& /*key*/,
                                                const Action<const std::string&>& /*action*/) {
    throw std::logic_error("Only groups of pictures report when they are loaded");
}

void CountedManager::UnsubscribeFromResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) {
    // Throws the same exception, unless a derived manager overrides the subscription.
    SubscribeToResourceLoadEnd(key, action);
}

}  // namespace DeduzUrazod
