// An encrypted document that only this installation can read, for tokens and passwords. The key is in a separate file,
// which support reports never include.
//     PersistedJson<Tokens> tokens(Sealed(InPreference(preferences, "tokens"), AppPaths::PersistentData() / "key"));
#pragma once
#include <filesystem>

#include "platform/types/persisted_json.h"

namespace DeduzUrazod {

// Documents that were stored as plain text can still be read. If the key file exists but can't be read, the document
// counts as missing and isn't overwritten until the next start.
JsonStorage Sealed(const JsonStorage& storage, const std::filesystem::path& keyFile);

}  // namespace DeduzUrazod
