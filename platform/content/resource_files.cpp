/*
 * Decides whether content comes from the shipped pack or from an update in the player's folder,
 * and hands out functions that open single packs from there. TakeManifest() makes the choice and
 * fills `updated_` and `installedVersion_`; the other methods build on that state, so call it
 * first. A file counts as installed only if its name with digest isn't among ShippedNames().
 */
#include "platform/content/resource_files.h"

#include "platform/base/log.h"
#include "platform/content/installed.h"
#include "platform/content/list_lines.h"
#include "platform/files/files.h"

namespace pond {

namespace {

const std::string assetFolder = "assets/assetpack/";

// Logs the origin of zip packs, which helps to find out why a wrong picture is shown.
void LogOrigin(const char* origin, std::string_view file) {
    if (file.ends_with(".zip")) LogInfo("Zip [{}]: '{}'", origin, file);
}

}  // namespace

// Shared by all openers of a file, so that one successful check serves them all. The flag is
// atomic because openers run on any thread; at worst two of them check the same file at once.
struct ResourceFiles::InstalledFile {
    std::filesystem::path folder;
    ResourceFilesInfo::Info info;
    std::atomic<bool> isIntact = false;  // set after the first check

    Pack Open() {
        // A failed check isn't remembered, so the next call checks again.
        if (!isIntact && !installed::IsIntact(folder, info)) return nullptr;
        isIntact = true;
        const std::filesystem::path path = folder / info.NameWithMd5();
        LogOrigin("ext", path.string());
        return ZipPack::OpenFromPath(path);
    }
};

ResourceFiles::ResourceFiles(Pack shipped, std::filesystem::path installed, std::string_view version)
    : shipped_(std::move(shipped)), installed_(std::move(installed)), version_(version) {}

ResourceFilesInfo ResourceFiles::TakeManifest() {
    updated_.clear();
    installedVersion_.clear();
    if (!installed_.empty()) installed::FinishActivation(installed_);
    const bool hasUpdate = !installed_.empty() &&
                           (files::Exists(installed_ / "__info.json") || files::Exists(installed_ / "resources.ver"));
    if (auto update = hasUpdate ? installed::ReadManifest(installed_, version_) : std::nullopt) {
        if (installed::IsComplete(installed_, *update, ShippedNames())) {
            FindInstalledFiles(*update);
            installedVersion_ = installed::VersionOf(installed_);
            return *std::move(update);
        }
        LogWarning("The installed content update is incomplete and will be deleted!");
        installed::Forget(installed_);
    }
    // `installedVersion_` is still empty here, which makes ReadManifest() read the shipped
    // manifest.
    ResourceFilesInfo manifest = ReadManifest();
    LogInfo("ResourceFilesInfo path: 'inside PAD file'  Version: {}", manifest.Version);
    if (!installed_.empty() && files::Exists(installed_)) FindInstalledFiles(manifest);
    // This must follow FindInstalledFiles(), since DeleteOld() keeps what `updated_` lists.
    if (hasUpdate) DeleteOld();
    return manifest;
}

void ResourceFiles::FindInstalledFiles(const ResourceFilesInfo& manifest) {
    const auto shipped = ShippedNames();
    for (const ResourceFilesInfo::Info& file : manifest.FilesInfo) {
        // The comparison includes the digest: a file that is shipped with other contents still
        // counts as installed. The key is the plain name, by which OpenerOf() searches.
        if (!shipped.contains(file.NameWithMd5()))
            updated_[file.Name] = std::make_shared<InstalledFile>(installed_, file);
    }
}

ResourceFilesInfo ResourceFiles::ReadManifest() const {
    return ResourceFilesInfoUtils::DeserializeResourceFilesInfoFromJsonString(
        installedVersion_.empty() ? shipped_->GetEntryData(assetFolder + "__info.json").value_or("")
                                  : files::Read(installed_ / "__info.json").value_or(""));
}

bool ResourceFiles::IsUpToDate() const {
    return installed_.empty() || installed::VersionOf(installed_) == installedVersion_;
}

void ResourceFiles::DeleteOld() const {
    std::set<std::string> wanted;
    for (const auto& [name, file] : updated_) wanted.insert(file->info.NameWithMd5());
    installed::CleanUp(installed_, wanted, ShippedNames());
}

// One file name per line.
std::set<std::string, LessIgnoringCase> ResourceFiles::ShippedNames() const {
    const std::string list = shipped_->GetEntryData(assetFolder + "_internal_files.txt").value_or("");
    std::set<std::string, LessIgnoringCase> names;
    for (std::string_view rest = list; const auto name = TakeLine(rest);) names.emplace(*name);
    return names;
}

std::function<ResourceFiles::Pack()> ResourceFiles::OpenerOf(const std::string& name) const {
    const auto update = updated_.find(name);
    // The function holds copies and shared pointers instead of `this`, so it keeps working after
    // another TakeManifest() or the end of this object.
    return [name, shipped = shipped_, file = update == updated_.end() ? nullptr : update->second] {
        Pack pack = file ? file->Open() : nullptr;
        if (pack) return pack;
        // Also the fallback for an installed file that is missing or damaged. A file that is in
        // neither place gives null, with an error only if it was expected in the player's folder.
        pack = shipped->OpenFromUncompressedZipPack(assetFolder + name);
        if (pack)
            LogOrigin("PAD", name);
        else if (file)
            LogError("Can't find zip: '{}'", name);
        return pack;
    };
}

}  // namespace pond
