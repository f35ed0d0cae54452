#include "engine/resources/counted_manager.h"

#include "engine/resources/loading_time.h"
#include "platform/base/frame.h"
#include "platform/outside/outside.h"

namespace DeduzUrazod {
namespace {

// So many parts are decoded ahead of the one that is taken: more would fill the memory.
constexpr size_t ahead = 32;

std::string LowerCased(std::string text) {
    std::ranges::transform(text, text.begin(), LowerCase);
    return text;
}

}  // namespace

void CountedResource::Begin(bool isAsync) {
    isAsync_ = isAsync;
    isLoaded_ = false;
    began_ = TheOutside().SinceStart().TotalSeconds();
}

void CountedResource::End(bool isLoaded) {
    isLoaded_ = isLoaded;
    if (isLoaded) ended_ = TheOutside().SinceStart().TotalSeconds();
}

// --- Loading

CountedManager::Resource CountedManager::Enter(const std::string& key, const Ref<Owner>& recipient, bool forceLoad,
                                               LogLevel level, bool& isNew) {
    UnLoadForgotten();
    const CompositeKey whole(kind_.habits == Habits::Single ? LowerCased(key) : key);
    if (!whole.Valid()) return nullptr;
    auto entry = entries_.find(whole.FullKey());
    if (forceLoad && entry != entries_.end()) {
        UnLoad(entry, level);
        entry = entries_.end();
    }
    isNew = entry == entries_.end();
    if (isNew) entry = entries_.emplace(whole.FullKey(), Entry{kind_.make(kind_.type, whole), RefCounter(log_)}).first;
    const Resource resource = entry->second.resource;
    entry->second.holders.AddReference(recipient, level);
    return resource;
}

bool CountedManager::LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad, LogLevel level) {
    bool isNew = false;
    const Resource resource = Enter(key, recipient, forceLoad, level, isNew);
    if (!resource) return false;
    if (!resource->Loaded()) {  // also one that is on its way over frames
        resource->Begin(false);
        const size_t parts = resource->FindParts(level);
        for (size_t i = 0, expected = 0; i < parts; ++i) {
            for (; expected < std::min(parts, i + ahead); ++expected) resource->Expect(expected);
            resource->Take(i);
        }
        if (!Finish(resource, level)) return false;
    }
    events_.onResourceLoaded.Invoke(*resource);
    return true;
}

Task<> CountedManager::LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad, LogLevel level) {
    bool isNew = false;
    const Resource resource = Enter(key, recipient, forceLoad, level, isNew);
    if (!resource) co_return;
    if (isNew)
        co_await LoadParts(resource, level);
    else
        events_.onLoadingProgress.Invoke(kind_.type, resource->Key(), 1);
    events_.onLoadingProgress.Invoke(kind_.type, key, 1);
    events_.onResourceLoaded.Invoke(*resource);
}

// How far a load has come.
struct CountedManager::Place {
    size_t parts, expected = 0, taken = 0;
};

CountedResource::State CountedManager::Step(CountedResource& resource, Place& place) {
    const LoadingTime taken;
    if (place.expected < std::min(place.parts, place.taken + ahead)) {
        resource.Expect(place.expected++);
        return CountedResource::State::GoesOn;
    }
    const auto state = resource.Bring(place.taken);
    if (state == CountedResource::State::IsReady) resource.Take(place.taken++);
    return state;
}

// Threads decode; what must be done here takes its turn and a part of each frame.
Task<> CountedManager::LoadParts(Resource resource, LogLevel level) {
    resource->Begin(true);
    Place place{.parts = resource->FindParts(level)};
    // Somebody who can't wait may load all of it meanwhile.
    while (resource->AsyncMode() && place.taken < place.parts) {
        if (!LoadingTime::IsLeft()) {
            co_await NextFrame();
            continue;
        }
        const CountedResource::State state = Step(*resource, place);
        if (state == CountedResource::State::IsReady) {
            const float progress = static_cast<float>(place.taken) / static_cast<float>(place.parts);
            events_.onLoadingProgress.Invoke(kind_.type, resource->Key(), progress);
        } else if (state == CountedResource::State::Waits) {
            const OutsideWork threads;
            co_await NextFrame();
        }
    }
    if (resource->AsyncMode()) Finish(resource, level);
}

bool CountedManager::Finish(const Resource& resource, LogLevel level) {
    resource->End(resource->HasAny());
    if (resource->Loaded()) return TellLoaded(*resource, level), true;
    log_.Error(Format(kind_.habits == Habits::Media ? "Can't load resource by key '{0}'"
                                                    : "Nothing was loaded for resource '{0}'. Please update resources",
                      resource->Key()),
               level);
    const auto entry = entries_.find(resource->Key());
    if (entry != entries_.end() && entry->second.resource == resource) entries_.erase(entry);
    return false;
}

void CountedManager::TellLoaded(const CountedResource& resource, LogLevel level) {
    const auto listeners = loadEnds_.find(resource.Key());
    if (listeners != loadEnds_.end()) listeners->second.Invoke(resource.Key());
    if (kind_.habits == Habits::Media || !log_.Passes(LogType::Info, level)) return;
    const int milliseconds = static_cast<int>((resource.LoadEndTime() - resource.LoadStartTime()) * 1000);
    log_.Info(Format("{0} '{1}' was {2}loaded ['{3}' in {4}ms]", What(), resource.Key(),
                     resource.AsyncMode() ? "async " : "", resource.Profile(), milliseconds),
              level);
}

// --- Unloading

void CountedManager::UnLoad(Entries::iterator entry, LogLevel level) {
    const std::string key = entry->first;
    entries_.erase(entry);
    if (kind_.habits != Habits::Media) log_.Info(Format("{0} '{1}' was unloaded.", What(), key), level);
}

// A recipient that was destroyed without a word needs nothing any more.
void CountedManager::UnLoadForgotten() {
    for (auto entry = entries_.begin(); entry != entries_.end();) {
        const auto next = std::next(entry);
        if (entry->second.holders.IsLeft()) UnLoad(entry, LogLevel::Info);
        entry = next;
    }
}

bool CountedManager::UnLoadResource(const std::string& key, Ref<Owner> recipient, bool force, LogLevel level) {
    const auto found = entries_.find(key);
    if (found == entries_.end()) {
        if (kind_.habits == Habits::Media)
            log_.Error(Format("Resource '{0}' is not exists.", key), level);
        else if (kind_.habits == Habits::Single)
            log_.Warning(Format("Can't unload sprite '{0}'. Sprite is not loaded!", key), level);
        else
            log_.Warning(Format("Can't unload sprites group '{0}'. Sprites group is not loaded!", key), level);
        return false;
    }
    RefCounter& holders = found->second.holders;
    const bool isForgotten = holders.IsLeft();
    if (!force && !isForgotten && !holders.RemoveReference(recipient, level)) return kind_.habits == Habits::Media;
    if (force || holders.Count() == 0) UnLoad(found, level);
    return !isForgotten || force;
}

bool CountedManager::UnLoadAllResources(Ref<Owner> recipient, bool force, LogLevel level) {
    const std::vector<std::string> keys = GetLoadedKeys();
    for (const std::string& key : keys)
        if (force || HasResource(key, recipient)) UnLoadResource(key, recipient, force, level);
    return !keys.empty();
}

bool CountedManager::UnLoadResourceByGroup(const std::string& group, Ref<Owner> recipient, bool force, LogLevel level) {
    const auto keys = KeysOf(group, recipient, level);
    if (!keys) return false;
    if (keys->empty())
        log_.Warning(Format("Can't unload sprite group '{0}'. Sprite group is not loaded!", group), level);
    bool isAny = false;
    for (const std::string& key : *keys) isAny |= UnLoadResource(key, recipient, force, level);
    return isAny;
}

// --- Looking up

std::optional<std::vector<std::string>> CountedManager::KeysOf(const std::string& group, const Ref<Owner>& recipient,
                                                               LogLevel level) const {
    if (CompositeKey::HasDelimiter(group))
        return log_.Warning(Format("Sprite group name '{0}' is wrong!", group), level), std::nullopt;
    std::vector<std::string> keys = GetLoadedKeys();
    std::erase_if(keys, [&](const std::string& key) {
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
    if (found == entries_.end() || (kind_.habits == Habits::Media && !found->second.resource->Loaded())) return false;
    if (!recipient && kind_.habits == Habits::Single) return log_.Error("The recipient is null."), false;
    return !recipient || found->second.holders.HasReference(recipient);
}

std::vector<std::string> CountedManager::GetLoadedKeys() const {
    std::vector<std::string> keys;
    for (const auto& [key, entry] : entries_) keys.push_back(key);
    return keys;
}

std::shared_ptr<IResource> CountedManager::Find(const std::string& key, LogLevel level) const {
    const auto found = entries_.find(key);
    if (found != entries_.end()) return found->second.resource;
    log_.Error(Format("Resource '{0}' is not found!", key), level);
    return nullptr;
}

void CountedManager::SubscribeToResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) {
    if (kind_.habits != Habits::Group) throw std::logic_error("Only groups of pictures tell when they are loaded");
    loadEnds_[key].AddListener(action);
}

void CountedManager::UnsubscribeFromResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) {
    if (kind_.habits != Habits::Group) throw std::logic_error("Only groups of pictures tell when they are loaded");
    if (const auto found = loadEnds_.find(key); found != loadEnds_.end()) found->second.RemoveListener(action);
}

}  // namespace DeduzUrazod
