// A document that only this installation can read: for tokens and passwords. The key lies in a file of its own, which no
// report takes along.
//     PersistedJson<Tokens> tokens(Sealed(InPreference(preferences, "tokens"), AppPaths::KeyFile()));
#pragma once
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {

// One that was stored in plain text is still read.
JsonPlace Sealed(const JsonPlace& place, const std::filesystem::path& keyFile);

}  // namespace DeduzUrazod
