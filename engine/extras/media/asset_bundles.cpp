/*
 * Counts uses at two levels, so that a bundle stays open while somebody needs it: a resource
 * counts its holders, and a bundle counts its uses. A request by name or asset path goes through
 * the manager, which keeps one bundle object per name in a map. A loaded resource is itself a use
 * of its bundle, and gives it back when its last holder lets go. At zero uses, if no recipient
 * forbids it, the bundle closes and removes itself from the map. A closed bundle object isn't
 * opened again, so a later request needs a new one. Bundles can change during a co_await, so the
 * asynchronous methods test the state again afterwards.
 */
#include "engine/extras/media/asset_bundles.h"

#include "engine/core/coroutine_starter.h"
#include "engine/core/run_end.h"
#include "platform/app/app.h"
#include "platform/base/cleanup.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

const VortaLog bundleLog = LogManager::GetLogger<ManagedAssetBundle>();
const VortaLog managerLog = LogManager::GetLogger<AssetBundlesManager>();

}  // namespace

// --- Resources

AssetBundleResource::AssetBundleResource(std::string path, Content::AssetPtr asset, std::function<void()> onDestroy)
    : path_(std::move(path)), asset_(std::move(asset)), onDestroy_(std::move(onDestroy)) {}

AssetBundleResource::~AssetBundleResource() {
    // Dispose() resets the asset, so one that is still here means that the last release didn't
    // happen. This only logs; the use of the bundle isn't given back.
    if (asset_)
        LogError("AssetBundleResource: Finalizer: Resource '{}' with {} refs is not unloaded!", path_, holders_);
}

void AssetBundleResource::Release() {
    // Only the step from 1 to 0 disposes. A resource starts with one holder, so one Get() needs
    // two releases.
    if (--holders_ == 0) Dispose();
}

void AssetBundleResource::Dispose() {
    asset_.reset();
    // The callback is moved to a local first. It runs at most once, even if Dispose() is called
    // again, and it survives if erasing the bundle's map entry destroys this resource. Don't touch
    // members after the call.
    if (const auto onDestroy = std::exchange(onDestroy_, {})) onDestroy();
}

// --- One bundle

ManagedAssetBundle::ManagedAssetBundle(Content& content, std::string name, std::function<bool()> canUnload,
                                       std::function<void()> onDestroy)
    : content_(content), name_(std::move(name)), canUnload_(std::move(canUnload)), onDestroy_(std::move(onDestroy)) {}

bool ManagedAssetBundle::Load() {
    // A synchronous call can't wait for the coroutine that is opening the pack, so it fails
    // without adding a use.
    if (isLoading_) {
        bundleLog.Error("Bundle '{}' is loading now!", name_);
        return false;
    }
    // If opening fails, the pack stays null and AddUse() reports it. The next call tries again.
    if (!pack_ && !isDestroyed_) pack_ = content_.OpenBundle(name_);
    return AddUse();
}

// Of several simultaneous calls, the first opens the pack. The others wait frame by frame, then
// find it open and just add their uses. If the first one failed, a waiting call tries to open it
// itself.
Task<bool> ManagedAssetBundle::LoadAsync() {
    if (isLoading_) bundleLog.Warning("Bundle '{}' is loading now. Waiting for end of load..", name_);
    while (isLoading_) co_await NextFrame();
    if (!pack_ && !isDestroyed_) {
        isLoading_ = true;
        // Resets the flag however this block ends, an exception included. Otherwise the waiting
        // calls would loop forever.
        const Cleanup loaded([this] { isLoading_ = false; });
        Content::PackPtr pack = co_await content_.OpenBundleAsync(name_);
        // ForceUnload() may have run during the wait. The new pack is then dropped, and AddUse()
        // returns false.
        if (!isDestroyed_) pack_ = std::move(pack);
    }
    co_return AddUse();
}

bool ManagedAssetBundle::AddUse() {
    // Tested before the pack, because a destroyed bundle has no pack either and would get the
    // wrong message.
    if (isDestroyed_) {
        bundleLog.Error("Bundle '{}' was destroyed!", name_);
        return false;
    }
    if (!pack_) {
        bundleLog.Error("Can't load asset bundle at path '{}'!", name_);
        return false;
    }
    ++RefsCount;
    return true;
}

void ManagedAssetBundle::Release() {
    // Resources can outlive ForceUnload(), and their last release still ends up here. There is
    // nothing left to count then.
    if (isDestroyed_) return;
    if (!pack_) return bundleLog.Error("Can't unload bundle '{}'. It's not loaded!", name_);
    // The count may be 0 already: SetAutoUnloadBundlesFlag() calls this for unused bundles that
    // were kept open. It must not become negative.
    if (RefsCount > 0) --RefsCount;
    if (RefsCount > 0 || !canUnload_()) return;
    Unload();
    // Comes last, because it erases the manager's entry and with it possibly the last pointer to
    // this bundle. The manager's methods hold a pointer of their own during the call.
    onDestroy_();
}

// Doesn't tell the manager. UnloadAllOpenedBundles() has emptied the map before it calls this.
void ManagedAssetBundle::ForceUnload() {
    RefsCount = 0;
    Unload();
}

void ManagedAssetBundle::Unload() {
    isDestroyed_ = true;
    // Drops only the map's share. A resource that somebody else points to keeps its asset.
    resources_.clear();
    pack_.reset();
}

bool ManagedAssetBundle::Holds(const std::string& path) const {
    if (!pack_) {
        bundleLog.Error("Bundle '{}' is not loaded!", name_);
        return false;
    }
    // A path that is in no bundle gives an empty optional, which differs from any name.
    return content_.BundleOf(path) == name_;
}

// Adds no use: the returned pointer isn't counted in RefsCount, unlike a resource from
// LoadResource().
Content::AssetPtr ManagedAssetBundle::LoadAsset(const std::string& path) const {
    return Holds(path) ? content_.LoadResource(path) : nullptr;
}

// Takes the path by value, since the caller's string may be gone when the coroutine resumes.
Task<Content::AssetPtr> ManagedAssetBundle::LoadAssetAsync(std::string path) {
    if (!Holds(path)) co_return nullptr;
    co_return co_await content_.LoadResourceAsync(path);
}

// Adds a holder to a resource that is loaded already.
ManagedAssetBundle::ResourcePtr ManagedAssetBundle::Find(const std::string& path) const {
    const auto known = resources_.find(path);
    if (known == resources_.end()) return nullptr;
    // Each caller gets a holder of its own, and so owes one Release(), although all of them share
    // one object. The map ignores case, so "A/b.txt" and "a/B.txt" are the same resource.
    known->second->Get();
    return known->second;
}

// Makes the resource with its first holder, so there is no Get() here. However many holders
// follow, it stays a single use of the bundle.
ManagedAssetBundle::ResourcePtr ManagedAssetBundle::Share(const std::string& path, Content::AssetPtr asset) {
    if (!asset) return nullptr;
    ++RefsCount;
    const auto release = [bundle = Ref<ManagedAssetBundle>(this), path] {
        if (!bundle) return;
        // The entry has to go before the use is given back, because Release() may close the
        // bundle.
        bundle->resources_.erase(path);
        bundle->Release();
    };
    return resources_[path] = std::make_shared<AssetBundleResource>(path, std::move(asset), release);
}

ManagedAssetBundle::ResourcePtr ManagedAssetBundle::LoadResource(const std::string& path) {
    ResourcePtr known = Find(path);
    return known ? known : Share(path, LoadAsset(path));
}

Task<ManagedAssetBundle::ResourcePtr> ManagedAssetBundle::LoadResourceAsync(std::string path) {
    if (ResourcePtr known = Find(path)) co_return known;
    Content::AssetPtr asset = co_await LoadAssetAsync(path);
    // Without this second lookup, Share() would replace the other call's entry, and releasing one
    // of the two resources would erase the entry of the other.
    ResourcePtr known = Find(path);  // another call may have loaded it meanwhile
    co_return known ? known : Share(path, std::move(asset));
}

// --- All bundles

static std::shared_ptr<AssetBundlesManager>& TheManager() {
    // Allocated and not deleted, so the pointer stays usable whatever the order in which static
    // objects are destroyed.
    static auto& manager = *new std::shared_ptr<AssetBundlesManager>;
    return manager;
}
// The pointer is null before the old manager is let go. The next Instance() makes a new one.
static const AtRunEnd cleanup(RunEnd::AfterServices, [] { std::exchange(TheManager(), nullptr); });

AssetBundlesManager& AssetBundlesManager::Instance() {
    if (!TheManager()) TheManager() = Make<AssetBundlesManager>(app::TheContent());
    return *TheManager();
}

AssetBundlesManager::AssetBundlesManager(Content& content) : content_(content), keepers_(managerLog) {}

// Sets `path` to `found` if the content has it.
bool AssetBundlesManager::Take(std::string found, std::string& path) const {
    // On failure the caller's string is emptied, not left as it was.
    path = content_.HasAsset(found) ? std::move(found) : "";
    return !path.empty();
}

bool AssetBundlesManager::TryGetScenePathByName(const std::string& name, std::string& path) const {
    return Take(content_.ScenePath(name), path);
}

bool AssetBundlesManager::TryGetWinPrefabPathByName(const std::string& name, std::string& path) const {
    return Take(content_.WindowPath(name), path);
}

std::optional<std::string> AssetBundlesManager::GetScenePathByName(const std::string& name) const {
    std::string path;
    if (TryGetScenePathByName(name, path)) return path;
    LogError("Can't get path for scene name '{}'", name);
    return std::nullopt;
}

std::optional<std::string> AssetBundlesManager::GetWinPrefabPathByName(const std::string& name) const {
    std::string path;
    if (TryGetWinPrefabPathByName(name, path)) return path;
    LogError("Can't get prefab path for window '{}'", name);
    return std::nullopt;
}

// Finds or creates the bundle object without opening it. One that fails to open stays in the map,
// so that a later request can try again.
AssetBundlesManager::BundlePtr AssetBundlesManager::Find(const std::string& name) {
    if (!content_.HasBundle(name)) {
        managerLog.Error("Can't resolve actual path for '{}' bundle!", name);
        return nullptr;
    }
    BundlePtr& bundle = bundles_[name];
    if (!bundle) {
        // Both callbacks use the manager through a plain pointer. OnEnded() marks the bundles in
        // the map as destroyed, and Release() then returns before it calls either.
        bundle = Make<ManagedAssetBundle>(content_, name, [this] { return keepers_.Count() == 0; },
                                          [this, name] { bundles_.erase(name); });
    }
    return bundle;
}

AssetBundlesManager::BundlePtr AssetBundlesManager::LoadBundleByName(const std::string& name) {
    const BundlePtr bundle = Find(name);
    return bundle && bundle->Load() ? bundle : nullptr;
}

Task<AssetBundlesManager::BundlePtr> AssetBundlesManager::LoadBundleByNameAsync(std::string name) {
    // This copy keeps the bundle alive during the wait, even if UnloadAllOpenedBundles() removes
    // it from the map.
    const BundlePtr bundle = Find(name);
    if (!bundle) co_return nullptr;
    const bool isLoaded = co_await bundle->LoadAsync();
    co_return isLoaded ? bundle : nullptr;
}

AssetBundlesManager::BundlePtr AssetBundlesManager::LoadBundleByAssetPath(const std::string& path) {
    const auto name = content_.BundleOf(path);
    return name ? LoadBundleByName(*name) : nullptr;
}

Task<AssetBundlesManager::BundlePtr> AssetBundlesManager::LoadBundleByAssetPathAsync(std::string path) {
    const auto name = content_.BundleOf(path);
    if (!name) co_return nullptr;
    co_return co_await LoadBundleByNameAsync(*name);
}

// Opens the bundle at once and then waits a frame. The pointer is dropped, but the use stays
// counted until UnloadSceneBundleBySceneName() ends it.
Task<> AssetBundlesManager::LoadSceneBundleAsync(std::string path) {
    LoadBundleByAssetPath(path);
    co_await NextFrame();
}

void AssetBundlesManager::UnloadSceneBundleBySceneName(const std::string& name) {
    const auto path = GetScenePathByName(name);
    const auto open = path ? bundles_.find(*content_.BundleOf(*path)) : bundles_.end();
    // Release() can erase this map entry, so a copy of the pointer keeps the bundle alive until it
    // returns.
    if (open != bundles_.end()) BundlePtr(open->second)->Release();
}

// For a closed bundle, the uses go from 0 to 1 by opening it, to 2 by the resource, and back to 1
// by the release. If the asset can't be loaded, the release brings them to 0, and the bundle may
// close again.
AssetBundlesManager::ResourcePtr AssetBundlesManager::LoadResource(const std::string& path) {
    const BundlePtr bundle = LoadBundleByAssetPath(path);
    if (!bundle) return nullptr;
    ResourcePtr resource = bundle->LoadResource(path);
    bundle->Release();  // from here on, the resource keeps it open
    return resource;
}

Task<AssetBundlesManager::ResourcePtr> AssetBundlesManager::LoadResourceAsync(std::string path) {
    const BundlePtr bundle = co_await LoadBundleByAssetPathAsync(path);
    if (!bundle) co_return nullptr;
    // The use that was added above keeps the bundle from closing while the asset loads.
    ResourcePtr resource = co_await bundle->LoadResourceAsync(path);
    bundle->Release();
    co_return resource;
}

void AssetBundlesManager::SetAutoUnloadBundlesFlag(const Ref<Owner>& recipient, bool flag) {
    if (!flag) {
        if (keepers_.Count() == 0) managerLog.Info("Bundles auto unload is disabled!");
        keepers_.AddReference(recipient);
        return;
    }
    keepers_.RemoveReference(recipient);
    if (keepers_.Count() > 0) return;
    managerLog.Info("Bundles auto unload is enabled! Unloading unused bundles..");
    // Release() erases entries of the map, so the loop needs a copy.
    const auto bundles = bundles_;
    for (const auto& [name, bundle] : bundles) {
        // Closes what became unused while a recipient kept bundles open. Those without a pack are
        // skipped, as Release() would log an error for them.
        if (bundle->IsLoaded() && bundle->RefsCount == 0) bundle->Release();
    }
}

void AssetBundlesManager::UnloadAllOpenedBundles() {
    for (const auto& [name, bundle] : std::exchange(bundles_, {})) bundle->ForceUnload();
}

// --- Descriptions

namespace {

// Gives scripts an asynchronous method: a callback receives its result.
template <auto method>
struct WithCallback;
// Deduces the types from the method. For LoadBundleByNameAsync, T is BundlePtr and A is
// std::string, so Call takes the manager, a string and an Action<BundlePtr>. Const methods don't
// match.
template <class C, class T, class... A, Task<T> (C::*method)(A...)>
struct WithCallback<method> {
    static Task<> Call(C& self, A... arguments, const Action<T>& onComplete) {
        return CallWithResult(self, (self.*method)(std::move(arguments)...), onComplete);
    }
};

std::optional<std::string> Bytes(const Content::AssetPtr& asset) {
    return asset ? std::optional(*asset) : std::nullopt;
}

// Written by hand instead of using WithCallback, because the asset has to be converted to bytes.
// After a failed load, the callback receives nullopt.
Task<> LoadBytesAsync(ManagedAssetBundle& bundle, std::string path, Action<std::optional<std::string>> onComplete) {
    const Content::AssetPtr asset = co_await bundle.LoadAssetAsync(std::move(path));
    onComplete(Bytes(asset));
}

}  // namespace

// The quoted names are what scripts see, so they must stay the same when a C++ method is renamed.
void AssetBundlesManager::Describe() {
    Class<AssetBundleResource> resource("DeduzUrazod.AssetBundleResource");
    resource.property("Resource", +[](const AssetBundleResource& self) { return Bytes(self.Resource()); });
    resource.property("RefCounter", &AssetBundleResource::Holders);
    resource.method("Get", &AssetBundleResource::Get);
    resource.method("Release", &AssetBundleResource::Release);
    resource.method("Dispose", &AssetBundleResource::Dispose);

    using Bundle = ManagedAssetBundle;
    Class<Bundle> bundle("DeduzUrazod.ManagedAssetBundle");
    bundle.property("RefsCount", +[](const Bundle& self) { return self.RefsCount; });
    bundle.method("Load", &Bundle::Load);
    bundle.method("LoadAsync", &WithCallback<&Bundle::LoadAsync>::Call);
    bundle.method("Release", &Bundle::Release);
    bundle.method("ForceUnload", &Bundle::ForceUnload);
    bundle.method("LoadAsset",
                  +[](const Bundle& self, const std::string& path) { return Bytes(self.LoadAsset(path)); });
    bundle.method("LoadAssetAsync", &LoadBytesAsync);
    bundle.method("LoadResource", &Bundle::LoadResource);
    bundle.method("LoadResourceAsync", &WithCallback<&Bundle::LoadResourceAsync>::Call);

    using Manager = AssetBundlesManager;
    Class<Manager> c("DeduzUrazod.AssetBundlesManager");
    c.staticProperty("ResourcesVersion", +[] { return app::TheContent().ResourcesVersion(); });
    c.staticProperty("Instance", &Manager::Instance);
    c.method("FileExistInBundles",
             +[](Manager& self, const std::string& path) { return self.content_.HasAsset(path); });
    c.method("GetBundleNameByPath",
             +[](Manager& self, const std::string& path) { return self.content_.BundleOf(path); });
    c.method("TryGetScenePathByName", &Manager::TryGetScenePathByName);
    c.method("TryGetWinPrefabPathByName", &Manager::TryGetWinPrefabPathByName);
    c.method("GetScenePathByName", &Manager::GetScenePathByName);
    c.method("GetWinPrefabPathByName", &Manager::GetWinPrefabPathByName);
    c.method("LoadBundleByName", &Manager::LoadBundleByName);
    c.method("LoadBundleByNameAsync", &WithCallback<&Manager::LoadBundleByNameAsync>::Call);
    c.method("LoadBundleByAssetPath", &Manager::LoadBundleByAssetPath);
    c.method("LoadBundleByAssetPathAsync", &WithCallback<&Manager::LoadBundleByAssetPathAsync>::Call);
    // Has no result to pass on, so it needs no WithCallback.
    c.method("LoadSceneBundleAsync", &Manager::LoadSceneBundleAsync);
    c.method("UnloadSceneBundleBySceneName", &Manager::UnloadSceneBundleBySceneName);
    c.method("LoadResource", &Manager::LoadResource);
    c.method("LoadResourceAsync", &WithCallback<&Manager::LoadResourceAsync>::Call);
    c.method("SetAutoUnloadBundlesFlag", &Manager::SetAutoUnloadBundlesFlag);
    // The flag has no effect: whoever holds an asset keeps it.
    c.method("UnloadAllOpenedBundles",
             +[](Manager& self, std::optional<bool> /*destroyObjects*/) { self.UnloadAllOpenedBundles(); });
}

}  // namespace DeduzUrazod
