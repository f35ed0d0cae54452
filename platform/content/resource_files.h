// Locates the packs and bundles of the content: in the pack that is shipped with the game, or in the player's folder if
// an update has installed a newer version, or one that isn't shipped.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "platform/content/manifest.h"
#include "platform/zip/zip_pack.h"

namespace pond {

class ResourceFiles {
  public:
    using Pack = std::shared_ptr<const ZipPack>;

    // An update in `installed` is used if it is newer than `version`, that of the shipped content: "1.4.2.0".
    ResourceFiles(Pack shipped, std::filesystem::path installed, std::string_view version);
    // Chooses the newest content and returns its manifest. If there is none, throws a std::exception with the reason.
    ResourceFilesInfo TakeManifest();
    ResourceFilesInfo ReadManifest() const;  // reads the chosen manifest again
    // Returns the stored names of all shipped packs and bundles. Manifests may write the digests in them in either case.
    std::set<std::string, LessIgnoringCase> ShippedNames() const;
    const std::filesystem::path& InstalledFolder() const { return installed_; }
    bool IsUpToDate() const;  // false if an update was installed or deactivated since TakeManifest()
    const std::string& Version() const { return installedVersion_.empty() ? version_ : installedVersion_; }
    const std::string& ShippedVersion() const { return version_; }
    void DeleteOld() const;  // deletes installed files that aren't needed any more

    // Returns a function that opens the file, on any thread. It returns null if there is no such file.
    std::function<Pack()> OpenerOf(const std::string& name) const;

  private:
    struct InstalledFile;
    void FindInstalledFiles(const ResourceFilesInfo& manifest);

    Pack shipped_;
    std::filesystem::path installed_;
    std::string version_, installedVersion_;
    std::map<std::string, std::shared_ptr<InstalledFile>, LessIgnoringCase> updated_;  // installed files, by name
};

}  // namespace pond
