/*
 * Turns keys of the form "TYPE:group" into calls to the resource manager for that type, and loads
 * a single named sprite into a picture. The group loader keeps two lists of keys and parses them
 * anew on each call, so it stores nothing about what is loaded: it asks the manager, passing
 * itself as the holder. A loading queue can take the same keys as tasks from
 * GetResourcesForLoading, while LoadResources goes to the managers directly. The sprite loader
 * remembers its last key in an ImageLoadHelper instead. Scripts also get the tree walker and the
 * key parser as static methods.
 */
#include "engine/ui/components/res_loaders.h"

#include "engine/ui/components/tavro_image.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::UI {
namespace {

using enum ResourceType;
// Sets the order of the tasks in GetResourcesForLoading: Anim groups come first and ParticleSprite
// groups last, however the lists are ordered. A type that isn't listed here can't be parsed and
// gets no task.
constexpr ResourceType types[] = {Anim, UISprite, SceneSprite, Sprite, Video, Audio, ParticleSprite};

struct Resource {
    ResourceType type;
    IResManager* manager;
    std::string group;
};
// Logs an error and returns nullopt if the key doesn't have the form "TYPE:group".
std::optional<Resource> Parse(const std::string& key, LogLevel level = LogLevel::Info) {
    // Only the first delimiter counts, so the group may contain more of them: "Audio:a:b" gives
    // the type Audio and the group "a:b". A missing delimiter and an unknown type both end at the
    // error below.
    const size_t end = key.find(CompositeKey::Delimiter);
    for (const ResourceType type : types) {
        if (end != key.npos && EqualIgnoringCase(NameOf(type), std::string_view(key).substr(0, end)))
            return Resource{type, ResManagerProvider::Get(type), key.substr(end + 1)};
    }
    // The level only decides whether anything is logged; with each value except Mute, the message
    // is an error.
    if (level != LogLevel::Mute) LogError("TavroImageResLoader: Can't parse key {}!", key);
    return {};
}

// For scripts, which receive the type and the group as further results.
bool GetResourceTypeAndGroupFromKey(const std::string& key, std::optional<LogLevel> level, ResourceType& type,
                                    std::string& group) {
    const auto resource = Parse(key, level.value_or(LogLevel::Info));
    // Scripts get defined results even on failure. Anim is also a valid type, so only the returned
    // bool tells the two cases apart.
    type = resource ? resource->type : Anim;
    group = resource ? resource->group : "";
    return resource.has_value();
}

// Calls `action` with the object and all its descendants, parents first. It may destroy any of them.
void WalkTree(Object& object, const Action<Ref<Object>>& action) {
    // Copied before the action runs, because the action may destroy the object or change its list
    // of children. Children that it adds to this object are therefore not visited, and those that
    // it destroyed are skipped below.
    const std::vector<Ref<Object>> children(object.Children().begin(), object.Children().end());
    action(&object);
    for (const Ref<Object>& child : children) {
        if (child) WalkTree(*child, action);
    }
}

}  // namespace

std::vector<std::string> TavroImageResLoader::AllGroups() const {
    // The used groups come first. Duplicates are kept, so a key in both lists is returned twice.
    std::vector<std::string> all = usedGroups_;
    all.insert(all.end(), customGroups_.begin(), customGroups_.end());
    return all;
}

std::vector<ResourceLoadTask> TavroImageResLoader::GetResourcesForLoading() {
    std::vector<ResourceLoadTask> tasks;
    // One pass over the keys for each type sorts the tasks by type and keeps the order of the keys
    // within a type. Keys without a listed prefix are passed over without an error.
    for (const ResourceType type : types) {
        const std::string prefix = std::string(NameOf(type)) + CompositeKey::Delimiter;
        for (const std::string& key : AllGroups()) {
            if (key.starts_with(prefix)) tasks.emplace_back(type, key.substr(prefix.size()), this);
        }
    }
    return tasks;
}

void TavroImageResLoader::LoadResources(bool forceLoad, LogLevel level) {
    for (const std::string& key : AllGroups()) {
        // A key that can't be parsed is skipped, and the remaining ones are still loaded.
        const auto resource = Parse(key, level);
        if (resource && !resource->manager->HasResource(resource->group, this))
            resource->manager->LoadResource(resource->group, this, forceLoad, level);
    }
}

void TavroImageResLoader::UnloadResources() {
    for (const std::string& key : AllGroups()) {
        const auto resource = Parse(key);
        // Only groups that the manager reports for this loader are given back. This also runs when
        // the component ends, perhaps after a script has already unloaded them.
        if (resource && resource->manager->HasResource(resource->group, this))
            resource->manager->UnLoadResource(resource->group, this);
    }
}

static void ApplyAll(Object& object) {
    // Touches the object itself, not its descendants, and does nothing if it has no such sprite.
    if (auto* picture = object.Get<TavroAbstractSprite>()) picture->ApplySprite();
}

void TavroImageResLoader::Describe() {
    Class<TavroImageResLoader> c("DeduzUrazod.UI.TavroImageResLoader");
    c.bases<Component>();
    c.parts<&TavroImageResLoader::usedGroups_, &TavroImageResLoader::customGroups_>();
    c.method("GetResourcesForLoading", &LoadingTasksOf<TavroImageResLoader>);
    c.method("LoadResources",
             +[](TavroImageResLoader& loader, std::optional<bool> forceLoad, std::optional<LogLevel> level) {
        // Scripts may omit both arguments; they then get a load that isn't forced, with the level
        // Info.
        loader.LoadResources(forceLoad.value_or(false), level.value_or(LogLevel::Info));
    });
    c.method("UnloadResources", &TavroImageResLoader::UnloadResources);
    c.staticMethod("ChildWalker", &WalkTree);
    c.staticMethod("GetResourceTypeAndGroupFromKey", &GetResourceTypeAndGroupFromKey);
    c.staticMethod("ApplyAll", &ApplyAll);
    // The same function under the same name, for scripts that call it on an instance. The instance
    // itself isn't used.
    c.method("ApplyAll", +[](TavroImageResLoader&, Object& object) { ApplyAll(object); });
}

void SingleSpriteLoaderHelper::Load() {
    // With either name empty, the picture and the loaded sprite stay as they are.
    if (groupName_.empty() || spriteName_.empty()) return;
    const std::string key = groupName_ + CompositeKey::Delimiter + spriteName_;
    // The same key isn't loaded twice. The sprite is still set below in that case, since
    // ResetImage clears the picture but leaves the key loaded.
    if (loaded_.ResKey() != key) loaded_.Load(key);
    Host().Get<Image>()->SetSprite(key);
}

void SingleSpriteLoaderHelper::Describe() {
    Class<SingleSpriteLoaderHelper> c("DeduzUrazod.UI.SingleSpriteLoaderHelper");
    c.bases<Component>();
    c.method("Load", &SingleSpriteLoaderHelper::Load);
    c.method("Unload", &SingleSpriteLoaderHelper::Unload);
    c.method("ResetImage", &SingleSpriteLoaderHelper::ResetImage);
    c.property("Image", +[](const SingleSpriteLoaderHelper& helper) { return helper.Host().Get<TavroImage>(); });
    c.property("GroupName", &SingleSpriteLoaderHelper::GroupName);
    c.property("SpriteName", &SingleSpriteLoaderHelper::SpriteName);
    c.parts("_groupName", &SingleSpriteLoaderHelper::groupName_, "_spriteName", &SingleSpriteLoaderHelper::spriteName_);
}

}  // namespace DeduzUrazod::UI
