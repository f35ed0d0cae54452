// Finds errors that would otherwise only appear when the game runs, one per line: "file:line: what is wrong".
#pragma once
#include <filesystem>
#include <string>

#include "tools/content/workshop.h"

// Checks that every script below `folder` is valid Lua and has no rewards that nothing grants. Doesn't run any.
std::string MistakesInScripts(const std::filesystem::path& folder);

// Checks that the schema scripts below `folder` (one folder for each profile) are numbered without gaps, run in order
// in an empty database, and leave named queries that match its tables.
std::string MistakesInSchema(const std::filesystem::path& folder);

// Starts the game with the built content in `folder`, looks up everything that the scripts refer to, and returns the log.
std::string PlayWith(const Workshop& workshop, const std::filesystem::path& folder);
std::string MistakesInLog(const std::string& log);
