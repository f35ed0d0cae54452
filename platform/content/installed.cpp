/*
 * Keeps track of the installed update through two small files, its version and its manifest, and
 * checks or deletes the packs beside them. The version decides whether an update counts: without
 * one, ReadManifest() discards the manifest, and the other functions deactivate an update by
 * moving or deleting the version. An activation first brings both files into the folder under
 * temporary names and then renames them over the old ones. FinishActivation() has to run before
 * the version or the manifest is read, so that an interrupted activation is completed first.
 */
#include "platform/content/installed.h"

#include <fmt/format.h>

#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"

namespace pond {

namespace {

// Splits a version such as "1.4.2.7". A damaged text gives no numbers, and thus counts as older than any version.
std::vector<int> NumbersOf(std::string_view version) {
    // Vectors compare number by number, so "1.10" is newer than "1.9", which a comparison of the
    // texts would get wrong.
    std::vector<int> numbers;
    while (const auto number = TakeNumber<int>(version)) {
        if (*number < 0) return {};
        numbers.push_back(*number);
        if (version.empty()) return numbers;
        if (!version.starts_with('.')) return {};
        version.remove_prefix(1);
    }
    return {};
}

// `name` is that of the file in the error message, by default its path.
void Delete(const std::filesystem::path& file, std::string_view name = {}) {
    std::error_code error;
    // Removing a file that doesn't exist is no error, so callers needn't check first.
    std::filesystem::remove(file, error);
    if (!error) return;
    LogError("Can't delete {}! Exception: {}",
             name.empty() ? fmt::format("file '{}'", file.string()) : std::string(name), error.message());
}

constexpr const char *manifestName = "__info.json", *versionName = "resources.ver", *refusedName = "resources.refused";
// Names of the new files while they replace the old ones. The version is moved last, so if it is there, both are.
constexpr const char *newManifestName = "__info.json.new", *newVersionName = "resources.ver.new";

std::expected<void, std::string> Move(const std::filesystem::path& from, const std::filesystem::path& to) {
    std::error_code error;
    std::filesystem::rename(from, to, error);
    if (!error) return {};
    return std::unexpected(fmt::format("Can't move '{}' to '{}': {}", from.string(), to.string(), error.message()));
}

std::expected<void, std::string> ReplaceOldFiles(const std::filesystem::path& folder) {
    // The new version's file shows that both new files have arrived. Without it, a new manifest
    // alone is ignored, and the next activation replaces it.
    if (!files::Exists(folder / newVersionName)) return {};
    // If the new manifest is gone, an interrupted call has already moved it, and only the version
    // is left to move.
    if (files::Exists(folder / newManifestName)) {
        if (auto moved = Move(folder / newManifestName, folder / manifestName); !moved) return moved;
    }
    return Move(folder / newVersionName, folder / versionName);
}

}  // namespace

std::string installed::VersionOf(const std::filesystem::path& folder) {
    return files::Read(folder / versionName).value_or("");
}

std::expected<void, std::string> installed::ActivateUpdate(const std::filesystem::path& waiting,
                                                           const std::filesystem::path& folder) {
    // If the new version is here already, an earlier call brought both files but didn't finish, so
    // nothing is taken from `waiting`.
    if (!files::Exists(folder / newVersionName)) {
        std::error_code ignored;  // moving the files reports the error
        std::filesystem::create_directories(folder, ignored);
        if (auto moved = Move(waiting / manifestName, folder / newManifestName); !moved) return moved;
        if (auto moved = Move(waiting / versionName, folder / newVersionName); !moved) {
            // Puts the manifest back, so that another call finds both files in `waiting` again.
            Move(folder / newManifestName, waiting / manifestName);
            return moved;
        }
    }
    return ReplaceOldFiles(folder);
}

void installed::FinishActivation(const std::filesystem::path& folder) {
    if (const auto taken = ReplaceOldFiles(folder); !taken) LogError(taken.error());
}

bool installed::Refuse(const std::filesystem::path& folder) {
    // Replaces the version refused before, if any. The manifest stays behind, but the next
    // ReadManifest() deletes it because it has no version. Returns false also if the move fails.
    return files::Exists(folder / versionName) && Move(folder / versionName, folder / refusedName).has_value();
}

std::string installed::RefusedVersion(const std::filesystem::path& folder) {
    return files::Read(folder / refusedName).value_or("");
}

void installed::Forget(const std::filesystem::path& folder) {
    // The version goes first: if the process ends between the two deletions, the manifest that is
    // left has no version and counts as old.
    Delete(folder / versionName);
    Delete(folder / manifestName);
}

bool installed::IsComplete(const std::filesystem::path& folder, const ResourceFilesInfo& manifest,
                           const std::set<std::string, LessIgnoringCase>& shipped) {
    return std::ranges::all_of(manifest.FilesInfo, [&](const ResourceFilesInfo::Info& file) {
        const std::string name = file.NameWithMd5();
        // Additional files may be absent, and shipped ones needn't be installed, so neither makes
        // an update incomplete.
        if (file.Category != ResourceCategory::Base || shipped.contains(name)) return true;
        std::error_code missing;
        const auto size = std::filesystem::file_size(folder / name, missing);
        // Manifests with a negative size are refused when they are read, so the cast can't turn
        // one into a huge number.
        return !missing && size == static_cast<uintmax_t>(file.Size);
    });
}

std::optional<ResourceFilesInfo> installed::ReadManifest(const std::filesystem::path& folder,
                                                         std::string_view shippedVersion) {
    const auto manifestFile = folder / manifestName;
    const auto text = files::Read(manifestFile);
    const std::string version = VersionOf(folder);
    // Nothing is installed, so there is nothing to report or to delete.
    if (!text && version.empty()) return {};
    const auto installed = NumbersOf(version), shipped = NumbersOf(shippedVersion);
    // An equal version isn't enough, since the shipped content is then just as new. If the
    // installed version is missing or damaged, `installed` is empty and can't be greater than
    // anything.
    if (text && installed > shipped) {
        try {
            // If this throws, the error is logged and control goes on to the deletion below, as
            // for an old update.
            auto manifest = ResourceFilesInfoUtils::DeserializeResourceFilesInfoFromJsonString(*text);
            LogInfo("ResourceFilesInfo path: '{}'  Version: {}", manifestFile.string(), manifest.Version);
            return manifest;
        } catch (const std::exception& error) {
            LogError("The installed ResourceFilesInfo can't be read: {}", error.what());
        }
    }
    if (installed < shipped)
        LogInfo("An old resources from previous app version {} was found and will be deleted!", version);
    LogInfo("An old ResourceFilesInfo was found and will be deleted!");
    Delete(folder / versionName, "resources version file from previous app version");
    Delete(folder / manifestName, "ResourceFilesInfo file from previous app version");
    return {};
}

bool installed::IsIntact(const std::filesystem::path& folder, const ResourceFilesInfo::Info& file) {
    const auto path = folder / file.NameWithMd5();
    if (!files::Exists(path)) return false;
    const auto digest = digests::OfFile(digests::Kind::Md5, path);
    // A file whose digest can't be computed counts as damaged too. Case is ignored because hex
    // digits can be written either way.
    if (digest && EqualIgnoringCase(digests::Hex(*digest), file.Md5)) return true;
    LogError("The installed '{}' is damaged and will be deleted!", path.filename().string());
    Delete(path);
    // The manifest stays for now; without a version, the next ReadManifest() deletes it.
    Delete(folder / versionName);
    return false;
}

void installed::CleanUp(const std::filesystem::path& folder, const std::set<std::string>& wanted,
                        const std::set<std::string, LessIgnoringCase>& shipped) {
    for (const char* pattern : {"*.zip", "*.bundle"}) {
        for (const auto& path : files::List(folder, pattern)) {
            const std::string name = path.filename().string();
            // A copy of a shipped file is deleted even if it is wanted. Names are compared with
            // `shipped` regardless of case, but with `wanted` exactly.
            const bool isCopy = shipped.contains(name);
            if (!isCopy && wanted.contains(name)) continue;
            Delete(path);
            LogInfo("{} '{}' was found and deleted.", isCopy ? "A copy of internal resource" : "An old resource",
                    path.string());
        }
    }
}

}  // namespace pond
