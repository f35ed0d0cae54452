// Reads what content_builder made: assets by path, pictures by group and name, and what the program itself carries.
// Everything is read in place, from the two files of the folder or what updates have installed. Packs are opened when they
// are first needed. Main thread only.
//     Content content;
//     if (!content.Open(folder)) ...
//     content.Picture("items:flowers_3");   content.Pictures("kit");   content.Asset("Assets/GameData/...");
// A missing file is no error here: whoever asked knows whether it is one.
#pragma once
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

class Content final : public Owner {
  public:
    using PackPtr = std::shared_ptr<const ZipPack>;
    using AssetPtr = std::shared_ptr<const std::string>;

    Content();
    ~Content() override;

    // False, with an error line, when the folder holds no built content. What updates have put into `installed` takes
    // the place of what is shipped, if they are newer than `version`: "1.4.2.0".
    bool Open(const std::filesystem::path& folder, const std::filesystem::path& installed = {},
              std::string_view version = {});
    // What has been installed since then counts from now on. Not while anything of it is being used.
    void TakeUpdate();
    // "1.4.2.7": of the update, or of what is shipped.
    std::string ResourcesVersion() const { return files_ ? files_->Version() : ""; }
    // What a start failed with isn't tried again: from the next run on all is as it was shipped. False: it is already.
    bool RefuseUpdate();
    const ResourceFiles& Files() const { return *files_; }  // for whoever brings updates
    // When a new version of the game has come: what updates brought for the old one goes.
    void CleanupOldResources() const { files_->DeleteOld(); }

    // "Assets/GameData/win_prefabs/WinInventory.template"
    std::optional<std::string> Asset(const std::string& path);
    bool HasAsset(const std::string& path) const { return bundles_.contains(path); }
    // The same for what is large or needed by several: all who hold it share it. Null when there is none.
    AssetPtr LoadResource(const std::string& path);
    Task<AssetPtr> LoadResourceAsync(std::string path);  // read on a thread
    // Sorted paths that begin so.
    std::vector<std::string> Assets(const std::string& beginning) const;
    // The places of the groups of a kind, such as "Audio". Engine code asks ResPathsProvider.
    const ResourceFilesInfo::KeyPaths& KeyPathsOf(const std::string& type) const;

    // A picture of a group of single ones, or the whole sheet that holds it: "items:flowers_3".
    std::optional<PictureSheet> Picture(const std::string& name);
    // All sheets of a group, without their textures.
    std::vector<PictureSheet> Pictures(const std::string& group);
    // For which its pictures were made. Null when it has none.
    const GraphProfile* ProfileOf(const std::string& group);
    // The places of a scene's pictures and objects. Empty when it has none.
    const PictureLayout& Layout(const std::string& group);
    // "de-DE": packs with this in their names hold what looks different. At first, and for all else, those without.
    static constexpr std::string_view InternalLanguage = "en-US";
    void SetLanguage(std::string code);

    // A whole pack, such as that of the scripts. It stays open as long as somebody holds it, and what nobody holds until
    // CloseUnused(). Null when there is none.
    PackPtr Pack(const std::string& name);
    void CloseUnused();
    size_t OpenPacks() const { return packs_->Count(); }

    // Settings, fonts and database scripts: "fonts/fredoka.ttf". There before anything of the rest.
    std::optional<std::string> BuiltIn(const std::string& path);
    std::vector<std::string> BuiltIns(const std::string& folder) const;

  private:
    class PictureGroup;
    struct GraphicsPack {
        std::string name;
        GraphProfile profile;
    };
    bool Begin();
    void Use(const ResourceFilesInfo& manifest);
    void AddPictures(const ResourceFilesInfo::Info& file);
    std::vector<std::string> WithDependencies(const std::string& bundle) const;
    static PackPtr Together(std::vector<PackPtr> packs);
    static AssetPtr Read(const PackPtr& bundle, const std::string& path);
    PackPtr OpenBundle(const std::string& name);
    Task<PackPtr> OpenBundleAsync(std::string name);
    PictureGroup* Group(const std::string& name);

    PackPtr application_;
    std::optional<ResourceFiles> files_;
    std::shared_ptr<SharedByName<ZipPack>> packs_;
    std::shared_ptr<SharedByName<std::string>> resources_;
    std::set<PackPtr> kept_;                                        // open, since they are soon needed again
    std::map<std::string, std::string, LessIgnoringCase> bundles_;  // asset path to the bundle that holds it
    std::map<std::string, std::vector<std::string>, LessIgnoringCase> dependencies_;  // of bundles that have any
    std::map<std::string, ResourceFilesInfo::KeyPaths> keyPaths_;                     // by kind of resource
    std::map<std::string, GraphicsPack, LessIgnoringCase> graphics_;                  // by group
    std::map<std::string, std::unique_ptr<PictureGroup>, LessIgnoringCase>
        groups_;  // read already; null: there is none
    std::string language_{InternalLanguage};
};
