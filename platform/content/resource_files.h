// Where the packs and bundles of a content lie: in the pack that came with the game, or, where an update has brought a
// newer one or what wasn't shipped, in the player's folder.
#pragma once
#include <set>

#include "platform/content/manifest.h"
#include "platform/zip/zip_pack.h"

class ResourceFiles {
  public:
    using Pack = std::shared_ptr<const ZipPack>;

    // An update in `installed` counts when it is newer than `version`, that of what is shipped: "1.4.2.0".
    ResourceFiles(Pack shipped, std::filesystem::path installed, std::string_view version);
    // The manifest that counts from now on. Throws std::runtime_error, which tells what is wrong, when there is none.
    ResourceFilesInfo TakeManifest();
    ResourceFilesInfo ReadManifest() const;  // the same once more, while it counts
    // Stored names of all packs and bundles that came with the game.
    std::set<std::string> ShippedNames() const;
    const std::filesystem::path& InstalledFolder() const { return installed_; }
    bool IsUpToDate() const;  // false: something has been installed since then
    const std::string& Version() const { return installedVersion_.empty() ? version_ : installedVersion_; }
    const std::string& ShippedVersion() const { return version_; }
    void DeleteOld() const;  // what an update has brought and nobody needs any more

    // Opens it, on any thread. Null when there is none.
    std::function<Pack()> OpenerOf(const std::string& name) const;

  private:
    struct InstalledFile;
    void LookForInstalled(const ResourceFilesInfo& manifest);

    Pack shipped_;
    std::filesystem::path installed_;
    std::string version_, installedVersion_;
    std::map<std::string, std::shared_ptr<InstalledFile>, LessIgnoringCase> updated_;  // what isn't shipped, by name
};
