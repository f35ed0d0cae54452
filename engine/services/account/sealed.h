// An encrypted document that only this installation can read, for tokens and passwords. The key is in a separate file,
// which support reports never include.
//     PersistedJson<Tokens> tokens(Sealed(InPreference(preferences, "tokens"), AppPaths::PersistentData() / "key"));
#pragma once
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {

// Documents that were stored as plain text can still be read.
JsonStorage Sealed(const JsonStorage& storage, const std::filesystem::path& keyFile);

}  // namespace DeduzUrazod
