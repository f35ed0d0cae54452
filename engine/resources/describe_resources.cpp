/*
 * Registers the resource types for scripts, under names that begin with "DeduzUrazod.".
 * DescribeResources() runs the helpers below and the Describe() functions that some classes have
 * themselves. Where a C++ function has default arguments, a lambda takes them as std::optional and
 * fills in the default, so that scripts may leave them out. Other lambdas turn a result into a
 * plain vector, a reference to an event or nil. The only object kept here is the ResPathsProvider
 * on which scripts call its static functions.
 */
#include "engine/core/coroutine_starter.h"
#include "engine/resources/graph_resource.h"
#include "engine/resources/load_task.h"
#include "engine/resources/res_paths_provider.h"
#include "engine/resources/resource_helper.h"
#include "engine/resources/sounds/audio_resource.h"
#include "engine/resources/text_sprites.h"
#include "engine/resources/videos/video_resource.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

void DescribeKeys() {
    Enumeration<ResourceType> type("DeduzUrazod.ResourceType");
    // Scripts refer to the values by these strings, so changing one breaks scripts although the
    // C++ code still compiles.
    type.value("Anim", ResourceType::Anim);
    type.value("UISprite", ResourceType::UISprite);
    type.value("SceneSprite", ResourceType::SceneSprite);
    type.value("Sprite", ResourceType::Sprite);
    type.value("Video", ResourceType::Video);
    type.value("Audio", ResourceType::Audio);
    type.value("ParticleSprite", ResourceType::ParticleSprite);
    Class<CompositeKey> key("DeduzUrazod.CompositeKey");
    key.constructor<std::string>().optional();
    key.constructor<std::string, std::string>().optional();
    key.property("FullKey", &CompositeKey::FullKey);
    // The two halves of a key get a getter and a setter, while FullKey and Valid, which follow
    // from them, get a getter only.
    key.property("GroupName", &CompositeKey::GroupName, &CompositeKey::SetGroupName);
    key.property("ResourceName", &CompositeKey::ResourceName, &CompositeKey::SetResourceName);
    key.property("Valid", &CompositeKey::Valid);
    key.property("HasResourceName", &CompositeKey::HasResourceName);
    key.method("ToString", &CompositeKey::FullKey);
    // The unary plus turns a lambda without captures into a plain function pointer, whose type
    // shows the argument and return types to the registration.
    key.staticMethod("HasDelimiter", +[](const std::string& text) {
        return CompositeKey::HasDelimiter(text);
    }).optional();
    key.staticMethod("ValidateInputKey", +[](const std::string& text, std::optional<LogLevel> logLevel) {
        return CompositeKey::ValidateInputKey(text, logLevel.value_or(LogLevel::Info));
    }).optional();
}

// Loads what no template names: ResourceLoadTask(ResourceType.Audio, "night", this):Load()
void DescribeLoading() {
    Class<IResource> resource("DeduzUrazod.IResource");
    resource.property("Type", &IResource::Type);
    resource.property("Key", &IResource::Key);
    resource.property("Loaded", &IResource::Loaded);
    resource.property("AsyncMode", &IResource::AsyncMode);
    resource.property("LoadStartTime", &IResource::LoadStartTime);
    resource.property("LoadEndTime", &IResource::LoadEndTime);
    Class<ResourceManagerEvents> events("DeduzUrazod.ResourceManagerEvents");
    using Progress = Events::ITavroEvent<ResourceType, const std::string&, float>;
    // The return type is spelled out because a lambda would otherwise return by value. Scripts
    // must reach the manager's own event, since a handler added to a copy would not be called.
    events.property("OnLoadingProgress",
                    +[](ResourceManagerEvents& self) -> Progress& { return self.onLoadingProgress; });
    using Loaded = Events::ITavroEvent<const IResource&>;
    events.property("OnResourceLoaded", +[](ResourceManagerEvents& self) -> Loaded& { return self.onResourceLoaded; });

    Class<ResourceLoadTask> task("DeduzUrazod.ResourceLoadTask");
    // The constructor looks up the manager of the type at once and keeps the pointer, so a task
    // made before its manager is registered doesn't find it later.
    task.constructor<ResourceType, std::string, Ref<Owner>>();
    task.method("ToString", &ResourceLoadTask::ToString);
    // Recipients don't count: two tasks for the audio "night" are equal even if one is for a scene
    // and the other for a window.
    task.method("Equals", +[](const ResourceLoadTask& self, const ResourceLoadTask& other) { return self == other; });
    task.property("ResourceKey", &ResourceLoadTask::ResourceKey);
    // Null if the type has no manager, so a script has to check it before subscribing.
    task.property("Events", &ResourceLoadTask::Events);
    using Level = std::optional<LogLevel>;
    // Default arguments aren't part of a member function's pointer. Registering
    // &ResourceLoadTask::Load directly would lose the default level.
    task.method("Load", +[](ResourceLoadTask& self, Level logLevel) { self.Load(logLevel.value_or(LogLevel::Info)); });
    // Passes the task on to the script, which can wait for it; dropping it here would hide when
    // the load ends.
    task.method("LoadAsync", +[](ResourceLoadTask& self, Level logLevel) {
        return self.LoadAsync(logLevel.value_or(LogLevel::Info));
    });
    task.method("UnloadResource", +[](ResourceLoadTask& self, Level logLevel) {
        self.UnloadResource(logLevel.value_or(LogLevel::Info));
    });
    // The resource is already released for the recipient when this returns, so waiting for the
    // result takes no time.
    task.method("UnLoadAsync", +[](ResourceLoadTask& self, Level logLevel) {
        return self.UnLoadAsync(logLevel.value_or(LogLevel::Info));
    });
}

// One template serves both kinds of media, as their groups differ in the type of their items but
// offer the same Items().
template <class Group>
void DescribeMediaGroup(const char* name) {
    Class<Group> c(name);
    // The word `template` is needed because the type of `c` depends on Group; without it, the
    // compiler would read `<` as a comparison.
    c.template bases<IResource>();
    c.property("Items", +[](const Group& self) {
        // Builds a new vector of base class pointers. A script that changes the list doesn't
        // change the group, but the items themselves are shared and stay alive as long as the
        // script holds them.
        return std::vector<std::shared_ptr<IResource>>(self.Items().begin(), self.Items().end());
    });
}

void DescribeMedia() {
    DescribeMediaGroup<AudioResourceGroup>("DeduzUrazod.AudioResourceGroup");
    DescribeMediaGroup<VideoResourceGroup>("DeduzUrazod.VideoResourceGroup");
    Class<VideoResource> video("DeduzUrazod.VideoResource");
    video.bases<IResource>();
    video.property("Ppu", &VideoResource::Ppu);
}

void DescribeManagers() {
    using Level = std::optional<LogLevel>;
    Class<IResManager> c("DeduzUrazod.IResManager");
    // The level matters if nothing is found: the search in MediaManager logs an error with it and
    // returns null.
    c.method("GetResource", +[](const IResManager& self, const std::string& key, Level logLevel) {
        return self.GetResource(key, logLevel.value_or(LogLevel::Info));
    });
    c.method("HasResource", &IResManager::HasResource);
    // Without `forceLoad`, a resource that is already loaded is shared with the recipient. With
    // true, MediaManager unloads the present one first and reads it again.
    c.method("LoadResource", +[](IResManager& self, const std::string& key, const Ref<Owner>& recipient,
                                 std::optional<bool> forceLoad, Level logLevel) {
        return self.LoadResource(key, recipient, forceLoad.value_or(false), logLevel.value_or(LogLevel::Info));
    });
    // Takes the same arguments as LoadResource, but returns a task. Its end doesn't prove success,
    // since MediaManager also completes it after a failure; scripts learn of success from
    // OnResourceLoaded.
    c.method("LoadResourceAsync", +[](IResManager& self, const std::string& key, const Ref<Owner>& recipient,
                                      std::optional<bool> forceLoad, Level logLevel) {
        return self.LoadResourceAsync(key, recipient, forceLoad.value_or(false), logLevel.value_or(LogLevel::Info));
    });
    // Leaving out `force` means false, the value that ResourceLoadTask passes, too.
    c.method("UnLoadResource", +[](IResManager& self, const std::string& key, const Ref<Owner>& recipient,
                                   std::optional<bool> force, Level logLevel) {
        return self.UnLoadResource(key, recipient, force.value_or(false), logLevel.value_or(LogLevel::Info));
    });
    c.method("UnLoadAllResources",
             +[](IResManager& self, const Ref<Owner>& recipient, std::optional<bool> force, Level logLevel) {
        return self.UnLoadAllResources(recipient, force.value_or(false), logLevel.value_or(LogLevel::Info));
    });
    c.method("HasGroup", +[](const IResManager& self, const std::string& group, Level logLevel) {
        return self.HasGroup(group, logLevel.value_or(LogLevel::Info));
    });
    c.method("UnLoadResourceByGroup", +[](IResManager& self, const std::string& group, const Ref<Owner>& recipient,
                                          std::optional<bool> force, Level logLevel) {
        return self.UnLoadResourceByGroup(group, recipient, force.value_or(false), logLevel.value_or(LogLevel::Info));
    });
    c.method("GetKeys", &IResManager::GetKeys);
    c.method("GetLoadedKeys", &IResManager::GetLoadedKeys);
    c.method("SubscribeToResourceLoadEnd", &IResManager::SubscribeToResourceLoadEnd);
    c.method("UnsubscribeFromResourceLoadEnd", &IResManager::UnsubscribeFromResourceLoadEnd);
    c.property("Events", &IResManager::Events);
    Class<ResManagerProvider> provider("DeduzUrazod.ResManagerProvider");
    provider.staticMethod("Get", &ResManagerProvider::Get);
    // Copies the managers into a vector of plain pointers, so holding the list doesn't make a
    // script their owner.
    provider.staticMethod("GetAll", +[] {
        const auto all = ResManagerProvider::GetAll();
        return std::vector<IResManager*>(all.begin(), all.end());
    });
}

// Scripts get nil if nothing could be read, since an empty list is true in Lua.
using Lines = std::vector<std::string>;
// An empty list becomes nil whatever the reason, so a script can't tell a file without lines from
// one that couldn't be read. A list with one line, {"a"}, is passed on as it is.
std::optional<Lines> OrNil(const Lines& lines) { return lines.empty() ? std::nullopt : std::optional(lines); }

void DescribePaths() {
    Class<ResPathsProvider> paths("DeduzUrazod.ResPathsProvider");
    paths.staticProperty("Instance", +[] {
        // Created on first use and then reused, so scripts that compare two values of Instance see
        // the same object.
        static const auto instance = std::make_shared<ResPathsProvider>();  // for scripts only; has no state
        return instance;
    });
    // The unnamed first parameter is the object on which a script calls the method. It is ignored,
    // because the C++ function is static.
    paths.method("GetResourcePath",
                 +[](ResPathsProvider&, ResourceType type, const std::string& group, std::optional<LogLevel> logLevel) {
        return ResPathsProvider::GetResourcePath(type, group, logLevel.value_or(LogLevel::Info));
    });
    paths.method("HasResourcePath", +[](ResPathsProvider&, ResourceType type, const std::string& group) {
        return ResPathsProvider::HasResourcePath(type, group);
    });
    paths.method("GetResourcesKeys",
                 +[](ResPathsProvider&, ResourceType type) { return ResPathsProvider::GetResourcesKeys(type); });
    // Serves only as a type for Class<> to register under; the entries are static, so no object of
    // it is needed.
    struct Helper {};
    Class<Helper> helper("DeduzUrazod.ResourceHelper");
    helper.staticMethod("SplitTextToLines", &ResourceHelper::SplitTextToLines);
    helper.staticMethod("ReadStringAsync",
                        +[](const std::string& path, const Action<std::optional<Lines>>& onComplete) {
        // The inner coroutine reads the file, and the outer one hands its lines to the callback.
        // `onComplete` is captured by value because this function returns before the reading has
        // to be finished, and a reference could then dangle. Nobody waits for the outer coroutine,
        // hence RunDetached().
        CoroutineStarter::StartCoroutine(&CallWithResult<Lines>,
                                         CoroutineStarter::StartCoroutine(&ResourceHelper::ReadStringAsync, path),
                                         [onComplete](const Lines& lines) {
            onComplete(OrNil(lines));
        }).RunDetached();
    });
    // The blocking counterpart of ReadStringAsync: it returns the lines instead of calling back,
    // with the same nil for an empty list.
    helper.staticMethod("ReadStringsList", +[](const std::string& path, std::optional<LogLevel> logLevel) {
        return OrNil(ResourceHelper::ReadStringsList(path, logLevel.value_or(LogLevel::Info)));
    });
}

}  // namespace

void DescribeResources() {
    DescribeKeys();
    GlyphData::Describe();
    DescribeLoading();
    LoadedSprite::Describe();
    // A member function rather than a helper here, because it reads the private `sprites_`.
    GraphResource::Describe();
    DescribeMedia();
    DescribeManagers();
    DescribePaths();
}
