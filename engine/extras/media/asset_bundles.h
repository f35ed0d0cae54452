// Bundles of the content that scripts and tools open, share and close explicitly. The program loads its own assets
// through Content, which also opens and shares the files of these bundles.
//     const auto names = AssetBundlesManager::Instance().LoadResource("Assets/GameData/names.txt");
//     if (names) Use(*names->Resource());
//     if (names) names->Release();
// Failures are logged, and result in null. The file of a closed bundle stays open until Content::CloseUnused(). Main
// thread only.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/resources/ref_counter.h"
#include "platform/base/task.h"
#include "platform/content/content.h"

namespace DeduzUrazod {

// An asset with the number of its holders. Each of them calls Release() once.
class AssetBundleResource {
  public:
    AssetBundleResource(std::string path, Content::AssetPtr asset, std::function<void()> onDestroy);
    ~AssetBundleResource();  // logs an error if there are still holders

    const Content::AssetPtr& Resource() const { return asset_; }  // null after the last release
    int Holders() const { return holders_; }
    void Get() { ++holders_; }
    void Release();
    void Dispose();  // the same as the last release, whatever the number of holders

  private:
    std::string path_;
    Content::AssetPtr asset_;
    std::function<void()> onDestroy_;
    int holders_ = 1;
};

// A bundle with the number of its uses. Bundles that it depends on are open as long as it is.
class ManagedAssetBundle final : public Owner {
  public:
    using ResourcePtr = std::shared_ptr<AssetBundleResource>;

    ManagedAssetBundle(Content& content, std::string name, std::function<bool()> canUnload,
                       std::function<void()> onDestroy);
    // Open the bundle if necessary, and add a use.
    bool Load();  // fails during LoadAsync()
    Task<bool> LoadAsync();
    // Ends a use. After the last one, the bundle is closed for good if `canUnload` returns true.
    void Release();
    void ForceUnload();  // closes the bundle in spite of its uses, without a call of `onDestroy`
    bool IsLoaded() const { return pack_ != nullptr; }

    Content::AssetPtr LoadAsset(const std::string& path) const;
    Task<Content::AssetPtr> LoadAssetAsync(std::string path);
    // The resource is a use of the bundle until its last holder releases it.
    ResourcePtr LoadResource(const std::string& path);
    Task<ResourcePtr> LoadResourceAsync(std::string path);

    int RefsCount = 0;

  private:
    bool AddUse();
    void Unload();
    bool Holds(const std::string& path) const;
    ResourcePtr Find(const std::string& path) const;
    ResourcePtr Share(const std::string& path, Content::AssetPtr asset);

    Content& content_;
    const std::string name_;
    std::function<bool()> canUnload_;
    std::function<void()> onDestroy_;
    Content::PackPtr pack_;
    bool isLoading_ = false, isDestroyed_ = false;
    std::map<std::string, ResourcePtr, LessIgnoringCase> resources_;
};

class AssetBundlesManager final : public Owner {
  public:
    using BundlePtr = std::shared_ptr<ManagedAssetBundle>;
    using ResourcePtr = ManagedAssetBundle::ResourcePtr;

    explicit AssetBundlesManager(Content& content);
    static AssetBundlesManager& Instance();  // for the app's content, until the game restarts in place

    bool TryGetScenePathByName(const std::string& name, std::string& path) const;
    bool TryGetWinPrefabPathByName(const std::string& name, std::string& path) const;
    std::optional<std::string> GetScenePathByName(const std::string& name) const;
    std::optional<std::string> GetWinPrefabPathByName(const std::string& name) const;

    // Each successful call must be followed by a Release() of the bundle.
    BundlePtr LoadBundleByName(const std::string& name);
    Task<BundlePtr> LoadBundleByNameAsync(std::string name);
    BundlePtr LoadBundleByAssetPath(const std::string& path);
    Task<BundlePtr> LoadBundleByAssetPathAsync(std::string path);
    Task<> LoadSceneBundleAsync(std::string path);
    void UnloadSceneBundleBySceneName(const std::string& name);

    ResourcePtr LoadResource(const std::string& path);
    Task<ResourcePtr> LoadResourceAsync(std::string path);

    // Unused bundles stay open as long as there is a recipient that has passed false.
    void SetAutoUnloadBundlesFlag(const Ref<Owner>& recipient, bool flag);
    void UnloadAllOpenedBundles();

    static void Describe();

  protected:
    void OnEnded() override { UnloadAllOpenedBundles(); }

  private:
    bool Take(std::string found, std::string& path) const;
    BundlePtr Find(const std::string& name);

    Content& content_;
    std::map<std::string, BundlePtr> bundles_;  // those that are open, are being opened, or couldn't be
    RefCounter keepers_;
};

}  // namespace DeduzUrazod
