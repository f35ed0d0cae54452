/*
 * Builds and compares paths as lists of pieces: Pieces splits at both kinds of slash,
 * CanonicalPieces also resolves "." and "..", and Joined puts the pieces together with '/'. The
 * lists hold views into the input, so the string they came from must outlive them. Only UriCombine
 * trims its parts instead of splitting them, because slashes inside a URL must survive.
 */
#include "engine/core/paths.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cstddef>
#include <filesystem>
#include <stdexcept>
#include <vector>

#include "platform/base/log.h"

namespace DeduzUrazod::Utils {
namespace {

constexpr std::string_view slashes = "\\/";
constexpr std::string_view jarPrefix = "jar:file:///";

// Runs of slashes count as one, and those at the start or end yield no empty piece: "/a//b\" gives
// "a" and "b".
std::vector<std::string_view> Pieces(std::string_view path) {
    std::vector<std::string_view> pieces;
    for (size_t begin = 0; (begin = path.find_first_not_of(slashes, begin)) != std::string_view::npos;) {
        size_t end = std::min(path.find_first_of(slashes, begin), path.size());
        pieces.push_back(path.substr(begin, end - begin));
        begin = end;
    }
    return pieces;
}

bool StartsWithJar(std::string_view path) {
    // Only `a` is converted, so jarPrefix itself must stay in lower case.
    return path.size() >= jarPrefix.size() && std::ranges::equal(path.substr(0, jarPrefix.size()), jarPrefix,
                                                                 [](char a, char b) { return std::tolower(a) == b; });
}

std::string Joined(const std::vector<std::string_view>& pieces) { return fmt::format("{}", fmt::join(pieces, "/")); }

std::vector<std::string_view> CanonicalPieces(std::string_view path) {
    std::vector<std::string_view> kept;
    for (auto piece : Pieces(path)) {
        if (piece == ".") continue;
        if (piece != "..")
            kept.push_back(piece);
        else if (!kept.empty())
            kept.pop_back();
        else
            throw std::out_of_range(fmt::format("\"{}\" leads above the root", path));
    }
    return kept;
}

std::string Absolute(std::string_view path) {
    // A path without a leading '/' is taken as relative to the process's current directory, so the
    // results for it change with that directory.
    if (path.starts_with('/')) return std::string(path);
    return std::filesystem::current_path().string() + "/" + std::string(path);
}

}  // namespace

std::string PathCombine(std::initializer_list<std::string_view> parts) {
    if (parts.size() < 2) throw std::invalid_argument("More than one parameter is required!");
    std::string_view first = *parts.begin(), last = *(parts.end() - 1);
    std::string path = first.starts_with('/') ? "/" : "";
    bool jar = StartsWithJar(first);
    if (jar) path = jarPrefix;

    std::vector<std::string_view> pieces;
    // The prefix is already in `path`, so it is cut from the first part; otherwise "jar:" and
    // "file:" would appear again as pieces.
    for (auto& part : parts)
        for (auto piece : Pieces(jar && &part == parts.begin() ? part.substr(jarPrefix.size()) : part))
            pieces.push_back(piece);
    path += Joined(pieces);
    // Without pieces `path` may already be "/", and another slash would double it.
    if (!pieces.empty() && !last.empty() && slashes.contains(last.back())) path += '/';
    return path;
}

std::string GetCanonicalPath(std::string_view path) { return "/" + Joined(CanonicalPieces(Absolute(path))); }

std::string MakeRelativePath(std::string_view path, std::string_view relativeToDir) {
    // Both strings need names because `to` and `from` point into them. From "/a/d/e" to "/a/b/c"
    // the lists differ after "a": two pieces of the folder remain and become "..", giving
    // "../../b/c". Equal paths give an empty string.
    std::string full = Absolute(path), folder = Absolute(relativeToDir);
    auto to = CanonicalPieces(full), from = CanonicalPieces(folder);
    auto [restOfTo, restOfFrom] = std::ranges::mismatch(to, from);
    std::vector<std::string_view> pieces(from.end() - restOfFrom, "..");
    pieces.insert(pieces.end(), restOfTo, to.end());
    return Joined(pieces);
}

std::string AddTailToDirectoryPath(std::string_view directoryPath, std::string_view tail) {
    return GetCanonicalPath(directoryPath) + std::string(tail);
}

std::string UriCombine(std::initializer_list<std::string_view> uriParts) {
    std::string uri;
    bool first = true, any = false;
    for (auto part : uriParts) {
        if (part.empty()) {
            LogError(part.data() ? "One of uri is empty!" : "One of uri is NULL!");
        } else {
            if (!first) part.remove_prefix(std::min(part.find_first_not_of(slashes), part.size()));
            // If nothing but slashes is left, npos + 1 is 0 and the part becomes empty. Its
            // separator is still added below, so "a" and "/" give "a/".
            part = part.substr(0, part.find_last_not_of(slashes) + 1);
            // Differs from `first` when the first part was empty: the next one then gets no
            // separator, but still loses its leading slashes.
            if (any) uri += '/';
            uri += part;
            any = true;
        }
        first = false;
    }
    return uri;
}

bool GetPpuValueFromFilePathName(std::string_view name, bool useDefault, std::optional<std::string>& ppuText,
                                 int& ppu) {
    ppuText.reset();
    ppu = 1;
    size_t at = name.find('@');
    if (at == std::string_view::npos) {
        if (!useDefault) LogWarning("Resource '{}' doesn't contain sign symbol!", name);
        return useDefault;
    }
    ppuText = name.substr(at, 3);
    // Only one digit is read, and the space stands for a name that ends in '@', which then fails
    // like any other non-digit. On failure `ppu` stays 1, but `ppuText` is set.
    const char digit = name.size() > at + 1 ? name[at + 1] : ' ';
    if (std::isdigit(static_cast<unsigned char>(digit))) {
        ppu = digit - '0';
        return true;
    }
    LogError("Can't parse int from string: '{}'", *ppuText);
    return false;
}

}  // namespace DeduzUrazod::Utils
