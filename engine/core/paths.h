// String operations on file paths and URLs. Results use '/'; input may also contain backslashes.
#pragma once
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

namespace DeduzUrazod::Utils {

// Joins parts with one '/' between them. Keeps a leading '/' or "jar:file:///" of the first part and a trailing slash
// of the last. Throws std::invalid_argument for fewer than two parts.
std::string PathCombine(std::initializer_list<std::string_view> parts);

// Returns an absolute path without "." and "..". Throws std::out_of_range if ".." leads above the root.
std::string GetCanonicalPath(std::string_view path);
std::string MakeRelativePath(std::string_view path, std::string_view relativeToDir);
// Returns the path of a sibling: "/data/res" and ".bak" give "/data/res.bak".
std::string AddTailToDirectoryPath(std::string_view directoryPath, std::string_view tail);

// Joins parts with '/'. Slashes at the start of the first part and inside parts stay, so "https://host" survives. Empty
// parts are skipped and logged as errors.
std::string UriCombine(std::initializer_list<std::string_view> uriParts);

// Reads the scale 2 and its text "@2x" from "button@2x". Without an '@', `ppu` is 1 and the result is `useDefault`.
bool GetPpuValueFromFilePathName(std::string_view name, bool useDefault, std::optional<std::string>& ppuText, int& ppu);

}  // namespace DeduzUrazod::Utils
