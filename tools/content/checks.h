// Mistakes in what only the running game would read: each is one line, "file:line: what is wrong".
#pragma once
#include <filesystem>
#include <string>

// Every script below `folder` is Lua that can be loaded. None of it runs.
std::string MistakesInScripts(const std::filesystem::path& folder);

// The schema scripts below `folder`, a folder for each profile, are numbered without a gap, run one after the other in
// an empty database, and leave named queries that fit its tables.
std::string MistakesInSchema(const std::filesystem::path& folder);
