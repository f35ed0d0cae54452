// Installed updates in the player's folder: their version ("resources.ver"), their manifest and, under stored
// names, those packs and bundles that aren't shipped.
#pragma once
#include <filesystem>
#include <optional>
#include <set>

#include "platform/content/manifest.h"

namespace installed {

// "1.4.2.7". Empty when there is no update.
std::string VersionOf(const std::filesystem::path& folder);

// The manifest of an update that is newer than what is shipped. An older or a damaged one is deleted, so that the game
// starts with what is shipped and the next update brings it anew.
std::optional<ResourceFilesInfo> ReadManifest(const std::filesystem::path& folder, std::string_view shippedVersion);

// False when it isn't there yet. A file that isn't what the manifest tells is deleted with an error line, and with it the
// version: the next run has all from the game itself, instead of old and new parts, until the update is brought again.
bool IsIntact(const std::filesystem::path& folder, const ResourceFilesInfo::Info& file);

// Deletes packs and bundles that are shipped as well or not wanted. Both lists are of stored names.
void CleanUp(const std::filesystem::path& folder, const std::set<std::string>& wanted,
             const std::set<std::string>& shipped);

}  // namespace installed
