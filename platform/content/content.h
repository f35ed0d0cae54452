// Reads the output of content_builder: assets by path, pictures by group and name, and files of the application itself.
// Everything is read in place, from the two archives in the content folder or from installed updates. Packs are opened
// on first use. Main thread only.
//     Content content;
//     if (!content.Open(folder)) ...
//     content.Picture("items:flowers_3");   content.Pictures("kit");   content.Asset("Assets/GameData/...");
// A missing file isn't logged as an error: that is up to the caller.
#pragma once
#include <cstddef>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/texts.h"
#include "platform/content/graph_profile.h"
#include "platform/content/layouts.h"
#include "platform/content/resource_files.h"
#include "platform/content/shared_by_name.h"
#include "platform/content/sprite_list.h"

namespace pond {

class Json;

class Content final : public Owner {
  public:
    using PackPtr = std::shared_ptr<const ZipPack>;
    using AssetPtr = std::shared_ptr<const std::string>;

    Content();
    ~Content() override;

    // Returns false and logs an error if the folder has no built content. Updates in `installed` replace what is
    // shipped if they are newer than `version`, such as "1.4.2.0".
    bool Open(const std::filesystem::path& folder, const std::filesystem::path& installed = {},
              std::string_view version = {});
    const std::filesystem::path& Folder() const { return folder_; }  // the shipped content
    // Switches to an update that was installed meanwhile. Nothing of the content may be in use.
    void SwitchToUpdate();
    // Version of the installed update, or else of the shipped content: "1.4.2.7".
    std::string ResourcesVersion() const { return files_ ? files_->Version() : ""; }
    // Called if the game can't start with an update: from the next run on, only the shipped content is used. Returns
    // false if that is the case already.
    bool RejectUpdate();
    const ResourceFiles& Files() const { return *files_; }  // for installing updates
    // Called for a new version of the game: deletes what updates have installed for the old one.
    void CleanupOldResources() const { files_->DeleteOld(); }

    // Returns the content of an asset, such as "Assets/GameData/win_prefabs/WinInventory.template".
    std::optional<std::string> Asset(const std::string& path);
    bool HasAsset(const std::string& path) const { return bundles_.contains(path); }
    // Return the path of a scene, and of a window's template, by name: wherever the content has it, or else in the usual
    // folder, where there is none.
    std::string ScenePath(const std::string& name) const;
    std::string WindowPath(const std::string& name) const;
    // For assets that are large or have several users, who share one copy. Returns null if there is none.
    AssetPtr LoadResource(const std::string& path);
    Task<AssetPtr> LoadResourceAsync(std::string path);  // reads on another thread
    // Returns all asset paths that start with `beginning`, sorted.
    std::vector<std::string> Assets(const std::string& prefix) const;
    // Returns the paths of all groups of one type, such as "Audio". The framework uses ResPathsProvider for this.
    const ResourceFilesInfo::KeyPaths& KeyPathsOf(const std::string& type) const;

    // Returns the sheet that contains a picture, with its texture. The name has the form "items:flowers_3".
    std::optional<PictureSheet> Picture(const std::string& name);
    // Returns all sheets of a group, without their textures.
    std::vector<PictureSheet> Pictures(const std::string& group);
    // Returns the profile that a group's pictures were made for, or null if it has no pictures.
    const GraphProfile* ProfileOf(const std::string& group);
    // Returns the positions of a scene's pictures and objects. Empty if the group has none.
    const PictureLayout& Layout(const std::string& group);
    // Sets the language, such as "de-DE". Packs with this code in their names replace pictures of the general packs,
    // which are in InternalLanguage.
    static constexpr std::string_view InternalLanguage = "en-US";
    void SetLanguage(std::string code);

    // Opens a whole pack, such as that of the scripts. It stays open while it is in use, and at least until
    // CloseUnused(). Returns null if there is none.
    PackPtr Pack(const std::string& name);
    void CloseUnused();
    size_t OpenPacks() const { return packs_->Count(); }
    // Opens a bundle and its dependencies, which stay open as long as the bundle. Returns null if it can't be opened.
    PackPtr OpenBundle(const std::string& name);
    Task<PackPtr> OpenBundleAsync(std::string name);
    bool HasBundle(const std::string& name) const;
    std::optional<std::string> BundleOf(const std::string& path) const;  // name of the bundle that holds an asset

    // Settings, fonts and database scripts, such as "fonts/fredoka.ttf". They are available before everything else.
    std::optional<std::string> BuiltIn(const std::string& path);
    std::vector<std::string> BuiltIns(const std::string& folder) const;
    // Returns the values of "configs/NAMEDefault.json", of which those in "configs/NAME.json" replace the ones with the
    // same names. Null if there is neither.
    Json Settings(std::string_view name);

  private:
    class PictureGroup;
    struct GraphicsPack {
        std::string name;
        GraphProfile profile;
    };
    bool Begin();
    void Use(const ResourceFilesInfo& manifest);
    void AddPictures(const ResourceFilesInfo::Info& file);
    void AddName(const std::string& path);
    std::vector<std::string> WithDependencies(const std::string& bundle) const;
    static PackPtr Together(std::vector<PackPtr> packs);
    static AssetPtr Read(const PackPtr& bundle, const std::string& path);
    PictureGroup* Group(const std::string& name);

    std::filesystem::path folder_;
    PackPtr application_;
    std::optional<ResourceFiles> files_;
    std::shared_ptr<SharedByName<ZipPack>> packs_;
    std::shared_ptr<SharedByName<std::string>> resources_;
    std::set<PackPtr> kept_;                                        // open, since they may soon be needed again
    std::map<std::string, std::string, LessIgnoringCase> bundles_;  // asset path to the bundle that holds it
    std::map<std::string, std::string, LessIgnoringCase> scenes_, windows_;           // paths by name
    std::map<std::string, std::vector<std::string>, LessIgnoringCase> dependencies_;  // of bundles that have any
    std::map<std::string, ResourceFilesInfo::KeyPaths> keyPaths_;                     // by kind of resource
    std::map<std::string, GraphicsPack, LessIgnoringCase> graphics_;                  // by group
    std::map<std::string, std::unique_ptr<PictureGroup>, LessIgnoringCase>
        groups_;  // read so far; null if there is none
    std::string language_{InternalLanguage};
};

}  // namespace pond
