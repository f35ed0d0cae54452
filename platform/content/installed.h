// Installed updates in the player's folder: their version ("resources.ver"), their manifest and, under stored
// names, those packs and bundles that aren't shipped.
#pragma once
#include <expected>
#include <filesystem>
#include <optional>
#include <set>

#include "platform/content/manifest.h"

namespace installed {

// "1.4.2.7". Empty when there is no update.
std::string VersionOf(const std::filesystem::path& folder);

// Lets an update count whose files lie in the folder. Its manifest and its version wait in another folder of the same disk
// and come in together: whatever ends the program meanwhile, the next start finds both or neither. An error is a sentence;
// a second call goes on from there.
std::expected<void, std::string> TakeOver(const std::filesystem::path& waiting, const std::filesystem::path& folder);
void FinishTakingOver(const std::filesystem::path& folder);  // for a start: does nothing unless one was cut

// With this update the game can't start. It counts no more, and its version is remembered. False when there is none.
bool Refuse(const std::filesystem::path& folder);
std::string RefusedVersion(const std::filesystem::path& folder);

// The manifest of an update that is newer than what is shipped. An older or a damaged one is deleted, so that the game
// starts with what is shipped and the next update brings it anew.
std::optional<ResourceFilesInfo> ReadManifest(const std::filesystem::path& folder, std::string_view shippedVersion);

// Whether all of it is there that the game needs and that isn't shipped: a look at names and sizes.
bool IsWhole(const std::filesystem::path& folder, const ResourceFilesInfo& manifest,
             const std::set<std::string>& shipped);
void Forget(const std::filesystem::path& folder);  // manifest and version

// False when it isn't there yet. A file that isn't what the manifest tells is deleted with an error line, and with it the
// version: the next run has all from the game itself, instead of old and new parts, until the update is brought again.
bool IsIntact(const std::filesystem::path& folder, const ResourceFilesInfo::Info& file);

// Deletes packs and bundles that are shipped as well or not wanted. Both lists are of stored names.
void CleanUp(const std::filesystem::path& folder, const std::set<std::string>& wanted,
             const std::set<std::string>& shipped);

}  // namespace installed
