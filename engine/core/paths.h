// Paths and addresses as texts with '/', as manifests, packs and peers write them. Both kinds of slash are read.
#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

namespace DeduzUrazod::Utils {

// Joins parts with one '/' each; the first part's leading '/' and the last one's trailing slash stay.
// "jar:file:///" at the start is kept as it is. Throws for fewer than two parts.
std::string PathCombine(std::initializer_list<std::string_view> parts);

// Absolute, without "." and "..". Throws for a ".." above the root.
std::string GetCanonicalPath(std::string_view path);
std::string MakeRelativePath(std::string_view path, std::string_view relativeToDir);
// The neighbour of a folder: "/data/res" and ".bak" give "/data/res.bak".
std::string AddTailToDirectoryPath(std::string_view directoryPath, std::string_view tail);

// Trims the slashes between the parts only, so "https://host" survives. Empty parts are skipped with an error line.
std::string UriCombine(std::initializer_list<std::string_view> uriParts);

// The '2' of "button@2x". Without an '@' the value is 1 and the answer `useDefault`.
bool GetPpuValueFromFilePathName(std::string_view name, bool useDefault, std::string& ppuText, int& ppu);

}  // namespace DeduzUrazod::Utils
