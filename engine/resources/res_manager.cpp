#include "engine/resources/res_manager.h"

#include <chrono>

#include "platform/app/app.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/base/texts.h"
#include "platform/render/sprites.h"

namespace DeduzUrazod {
namespace {

using Held = std::shared_ptr<const void>;

// The differences between the managers.
struct Kind {
    ResourceType type;
    const char* logName;
    const char* what;  // "Sprites group"
    std::vector<std::string> (*names)(const CompositeKey& key);
    void (*expect)(const std::string& name);  // it will be asked for soon
    Held (*hold)(const std::string& name);
};

std::vector<std::string> PictureNames(const CompositeKey& key) {
    if (key.HasResourceName()) return {key.FullKey()};
    std::vector<std::string> names;
    for (const PictureSheet& sheet : app::TheApp().GetContent().Pictures(key.FullKey()))
        for (const SheetPicture& picture : sheet.pictures) names.push_back(key.FullKey() + ":" + picture.name);
    return names;
}
std::vector<std::string> SoundNames(const CompositeKey& key) {
    if (key.HasResourceName()) return {key.FullKey()};
    const std::string folder = "Assets/GameData/audio/" + key.FullKey() + "/";
    std::vector<std::string> names;
    for (std::string_view path : app::TheApp().GetContent().Assets(folder)) {
        if (!path.ends_with(".ogg")) continue;
        path.remove_prefix(folder.size());
        names.push_back(fmt::format("{}:{}", key.FullKey(), path.substr(0, path.size() - 4)));
    }
    return names;
}
void ExpectPicture(const std::string& name) { gfx::ExpectSprite(name); }
void ExpectSound(const std::string&) {}
Held HoldPicture(const std::string& name) { return gfx::FindSprite(name); }
Held HoldSound(const std::string& name) { return audio::FindClip(name); }

struct LoadedResource final : IResource {
    LoadedResource(ResourceType type, std::string key) : type(type), key(std::move(key)) {}
    ResourceType Type() const override { return type; }
    const std::string& Key() const override { return key; }
    bool Loaded() const override { return isLoaded; }

    ResourceType type;
    std::string key;
    std::vector<Held> parts;
    bool isLoaded = false;
};

struct IgnoringCase {
    bool operator()(const std::string& a, const std::string& b) const {
        constexpr auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c; };
        return std::ranges::lexicographical_compare(a, b, {}, lower, lower);
    }
};

class ResManager final : public Owner, public IResManager {
  public:
    explicit ResManager(const Kind& kind) : kind_(kind), log_(LogManager::GetLogger(kind.logName)) {}

    bool LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad, LogLevel level) override;
    Task<> LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad, LogLevel level) override;
    bool UnLoadResource(const std::string& key, Ref<Owner> recipient, bool force, LogLevel level) override;
    bool UnLoadAllResources(Ref<Owner> recipient, bool force, LogLevel level) override;
    bool HasResource(const std::string& key, Ref<Owner> recipient) const override;
    std::vector<std::string> GetLoadedKeys() const override;
    ResourceManagerEvents& Events() override { return events_; }

  protected:
    std::shared_ptr<IResource> Find(const std::string& key, LogLevel level) const override;

  private:
    struct Entry {
        std::shared_ptr<LoadedResource> resource;
        std::vector<Ref<Owner>> recipients;  // those that went without a word count no longer
        bool IsHeldBy(const Ref<Owner>& recipient) const {
            return std::ranges::find(recipients, recipient) != recipients.end();
        }
    };
    std::shared_ptr<LoadedResource> Begin(const std::string& key, Ref<Owner> recipient, bool forceLoad, bool& isNew);
    bool Finish(const std::shared_ptr<LoadedResource>& resource, LogLevel level);

    const Kind& kind_;
    const VortaLog log_;
    std::map<std::string, Entry, IgnoringCase> entries_;
    ResourceManagerEvents events_;
};

// The recipient holds it from here on, also while it is still being loaded.
std::shared_ptr<LoadedResource> ResManager::Begin(const std::string& key, Ref<Owner> recipient, bool forceLoad,
                                                  bool& isNew) {
    const CompositeKey whole(key);
    if (!whole.Valid() || !recipient) return nullptr;
    if (forceLoad) entries_.erase(whole.FullKey());
    Entry& entry = entries_[whole.FullKey()];
    isNew = !entry.resource;
    if (isNew) entry.resource = std::make_shared<LoadedResource>(kind_.type, whole.FullKey());
    if (!entry.IsHeldBy(recipient)) entry.recipients.push_back(recipient);
    return entry.resource;
}

bool ResManager::Finish(const std::shared_ptr<LoadedResource>& resource, LogLevel level) {
    std::erase(resource->parts, nullptr);
    resource->isLoaded = !resource->parts.empty();
    if (resource->isLoaded) {
        events_.onResourceLoaded.Invoke(*resource);
        return true;
    }
    log_.Error(Format("Can't load resource by key '{0}'", resource->key), level);
    const auto entry = entries_.find(resource->key);
    if (entry != entries_.end() && entry->second.resource == resource) entries_.erase(entry);
    return false;
}

bool ResManager::LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad, LogLevel level) {
    bool isNew = false;
    const auto resource = Begin(key, recipient, forceLoad, isNew);
    if (!resource) return false;
    if (!isNew && resource->isLoaded) return events_.onResourceLoaded.Invoke(*resource), true;
    resource->parts.clear();  // of a load over frames that isn't through
    const std::vector<std::string> names = kind_.names(CompositeKey(key));
    for (const std::string& name : names) kind_.expect(name);
    for (const std::string& name : names) resource->parts.push_back(kind_.hold(name));
    return Finish(resource, level);
}

// Pictures are decoded on threads; what must be done here takes a part of each frame.
Task<> ResManager::LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad, LogLevel level) {
    using Clock = std::chrono::steady_clock;
    constexpr auto most = std::chrono::milliseconds(4);
    bool isNew = false;
    const std::shared_ptr<LoadedResource> resource = Begin(key, recipient, forceLoad, isNew);
    if (resource && isNew) {
        const std::vector<std::string> names = kind_.names(CompositeKey(key));
        for (const std::string& name : names) kind_.expect(name);
        Clock::time_point began = Clock::now();
        for (size_t i = 0; i < names.size() && !resource->isLoaded; i++) {
            if (Clock::now() - began > most) {
                events_.onLoadingProgress.Invoke(kind_.type, key,
                                                 static_cast<float>(i) / static_cast<float>(names.size()));
                co_await NextFrame();
                began = Clock::now();
            }
            if (!resource->isLoaded) resource->parts.push_back(kind_.hold(names[i]));
        }
        if (!resource->isLoaded) Finish(resource, level);
    }
    events_.onLoadingProgress.Invoke(kind_.type, key, 1);
}

bool ResManager::UnLoadResource(const std::string& key, Ref<Owner> recipient, bool force, LogLevel level) {
    const auto found = entries_.find(key);
    if (found == entries_.end()) {
        log_.Warning(Format("Can't unload {0} '{1}'. It is not loaded!", kind_.what, key), level);
        return false;
    }
    auto& recipients = found->second.recipients;
    const bool wasHeld = std::erase(recipients, recipient) > 0;
    std::erase_if(recipients, [](const Ref<Owner>& one) { return !one; });
    if (force || recipients.empty()) {
        log_.Info(Format("{0} '{1}' was unloaded.", kind_.what, found->first), level);
        entries_.erase(found);
    }
    return force || wasHeld;
}

bool ResManager::UnLoadAllResources(Ref<Owner> recipient, bool force, LogLevel level) {
    const std::vector<std::string> keys = GetLoadedKeys();
    for (const std::string& key : keys)
        if (force || HasResource(key, recipient)) UnLoadResource(key, recipient, force, level);
    return !keys.empty();
}

bool ResManager::HasResource(const std::string& key, Ref<Owner> recipient) const {
    const auto found = entries_.find(key);
    return found != entries_.end() && (!recipient || found->second.IsHeldBy(recipient));
}

std::vector<std::string> ResManager::GetLoadedKeys() const {
    std::vector<std::string> keys;
    for (const auto& [key, entry] : entries_) keys.push_back(key);
    return keys;
}

std::shared_ptr<IResource> ResManager::Find(const std::string& key, LogLevel level) const {
    const auto found = entries_.find(key);
    if (found != entries_.end()) return found->second.resource;
    log_.Error(Format("Resource '{0}' is not found!", key), level);
    return nullptr;
}

constexpr Kind kinds[] = {
    {ResourceType::Anim, "GraphAnimResManager", "Sprites group", PictureNames, ExpectPicture, HoldPicture},
    {ResourceType::UISprite, "GraphUiResManager", "Sprites group", PictureNames, ExpectPicture, HoldPicture},
    {ResourceType::SceneSprite, "GraphSceneResManager", "Sprites group", PictureNames, ExpectPicture, HoldPicture},
    {ResourceType::ParticleSprite, "GraphParticleSystemManager", "Sprites group", PictureNames, ExpectPicture,
     HoldPicture},
    {ResourceType::Sprite, "GraphSpriteResManager", "Sprite", PictureNames, ExpectPicture, HoldPicture},
    {ResourceType::Audio, "AudioResManager", "Audio group", SoundNames, ExpectSound, HoldSound},
};

}  // namespace

IResManager* ResManagerProvider::Get(ResourceType type) {
    const auto found = std::ranges::find(kinds, type, &Kind::type);
    if (found != std::end(kinds)) return GetAll()[found - kinds];
    LogManager::GetLogger("ResManagerProvider").ErrorFormat("There is no manager of '{0}'", NameOf(type));
    return nullptr;
}

std::span<IResManager* const> ResManagerProvider::GetAll() {
    static const auto& managers = *[] {
        auto* all = new std::vector<std::shared_ptr<ResManager>>;
        for (const Kind& kind : kinds) all->push_back(Make<ResManager>(kind));
        return all;
    }();
    static const auto& views = *[] {
        auto* all = new std::vector<IResManager*>;
        for (const auto& manager : managers) all->push_back(manager.get());
        return all;
    }();
    return views;
}

}  // namespace DeduzUrazod
