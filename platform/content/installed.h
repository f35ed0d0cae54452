// Installed updates of the content, in the player's folder: their version ("resources.ver"), their manifest, and all
// packs and bundles that aren't shipped, under stored names (NameWithMd5).
#pragma once
#include <expected>
#include <filesystem>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "platform/content/manifest.h"

namespace pond::installed {

// Returns the version of the installed update, such as "1.4.2.7". Empty if there is none.
std::string VersionOf(const std::filesystem::path& folder);

// Activates an update whose packs are in `folder` already, by moving its manifest and its version there. `waiting` must
// be on the same disk. The two files change together: even if the process is killed meanwhile, the next start finds
// both or neither. Returns an error message on failure; another call continues from there.
std::expected<void, std::string> ActivateUpdate(const std::filesystem::path& waiting,
                                                const std::filesystem::path& folder);
void FinishActivation(const std::filesystem::path& folder);  // at the start: completes an interrupted ActivateUpdate()

// Deactivates an update with which the game can't start, and stores its version. Returns false if there is no update.
bool Refuse(const std::filesystem::path& folder);
std::string RefusedVersion(const std::filesystem::path& folder);

// Returns the manifest of the installed update if it is newer than the shipped content. Otherwise, or if it is damaged,
// deletes it, so that the game uses the shipped content until the next update.
std::optional<ResourceFilesInfo> ReadManifest(const std::filesystem::path& folder, std::string_view shippedVersion);

// Returns true if all files are there that are required but not shipped. Only checks names and sizes.
bool IsComplete(const std::filesystem::path& folder, const ResourceFilesInfo& manifest,
                const std::set<std::string, LessIgnoringCase>& shipped);
void Forget(const std::filesystem::path& folder);  // deletes manifest and version

// Returns false if the file is missing or damaged. A damaged file is deleted and logged as an error. The version is
// deleted too, so that the next run uses only shipped content, not a mixture, until the update is downloaded again.
bool IsIntact(const std::filesystem::path& folder, const ResourceFilesInfo::Info& file);

// Deletes installed packs and bundles that are shipped too, or aren't in `wanted`. Both sets contain stored names.
void CleanUp(const std::filesystem::path& folder, const std::set<std::string>& wanted,
             const std::set<std::string, LessIgnoringCase>& shipped);

}  // namespace pond::installed
