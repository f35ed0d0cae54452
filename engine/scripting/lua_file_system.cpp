/*
 * Finds and reads Lua scripts in an archive, whose files lie in memory or in a zip, or in a folder
 * on the device. Paths from scripts go through TransformPath() before a lookup, so different
 * spellings of a path lead to the same file. The texts are returned without a byte order mark. The
 * archive's folders are derived once, in the constructor, from the names of its files.
 */
#include "engine/scripting/lua_file_system.h"

#include <fmt/format.h>

#include <cerrno>
#include <cstdio>

#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/zip/zip_pack.h"

namespace DeduzUrazod {
namespace {

constexpr std::string_view separators = "/\\";

// Normalizes a path: "/ui//x.lua", "ui\x.lua" and "ui/sub/../x.lua" all become "ui/x.lua". ".." at the root is ignored.
std::string TransformPath(std::string_view path) {
    // These are views into the given path and are joined into a new string before it can go away.
    std::vector<std::string_view> parts;
    while (!path.empty()) {
        // The last part has no separator behind it, so the search gives npos and the size is taken
        // instead.
        const size_t end = std::min(path.find_first_of(separators), path.size());
        const std::string_view part = path.substr(0, end);
        // Also skips the separator. After the last part, end + 1 would lie beyond the text, hence
        // the limit.
        path.remove_prefix(std::min(end + 1, path.size()));
        if (part == "..") {
            if (!parts.empty()) parts.pop_back();
        } else if (!part.empty()) {
            parts.push_back(part);
        }
    }
    return fmt::format("{}", fmt::join(parts, "/"));
}

std::string WithoutMark(std::string text) {
    // The UTF-8 byte order mark that some editors write; it isn't part of the script.
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    return text;
}

// Without a separator npos + 1 wraps to 0, and the whole path is returned. "ui/menu" gives "menu".
std::string LastPart(std::string_view path) { return std::string(path.substr(path.find_last_of(separators) + 1)); }

}  // namespace

void ILuaFileSystem::AddModuleSearch(LuaState& state) const {
    // The state keeps a pointer to this file system, so RemoveModuleSearch() must be called before
    // the file system is destroyed if the state lives on. A module "tools" is read from
    // modules/tools.lua.
    state.SetModuleSearch(
        [this](std::string_view name) { return ReadFileToString(fmt::format("modules/{}.lua", name)); });
}

void ILuaFileSystem::RemoveModuleSearch(LuaState& state) const { state.SetModuleSearch(nullptr); }

// --- In memory

ScriptsInMemory::ScriptsInMemory(std::initializer_list<std::pair<const std::string, std::string>> files)
    : files_(files) {}

std::vector<std::string> ScriptsInMemory::GetNames() const {
    std::vector<std::string> names;
    for (const auto& [name, text] : files_) names.push_back(name);
    return names;
}

std::optional<std::string> ScriptsInMemory::Read(const std::string& name) const {
    // Goes through the files one by one, because the comparison ignores case; the first match
    // wins.
    for (const auto& [known, text] : files_) {
        if (EqualIgnoringCase(known, name)) return text;
    }
    return {};
}

// --- In a zip

ScriptsInZip::ScriptsInZip(std::shared_ptr<const ZipPack> archive) : archive_(std::move(archive)) {}

std::vector<std::string> ScriptsInZip::GetNames() const { return archive_->EntriesNames(); }
bool ScriptsInZip::Exists(const std::string& name) const { return archive_->HasEntry(name); }
std::optional<std::string> ScriptsInZip::Read(const std::string& name) const { return archive_->GetEntryData(name); }

// --- The archive

ZipLuaScriptsFileSystem::ZipLuaScriptsFileSystem(std::shared_ptr<const IScriptsArchive> archive)
    : archive_(std::move(archive)) {
    // Without an archive the object still works: it has no folders, and no file exists.
    if (!archive_) return;
    for (const std::string& name : archive_->GetNames()) {
        std::string_view folder = name;
        // Cuts off one part per step: "ui/menu/a.lua" lists "ui/menu" and then "ui".
        for (size_t end; (end = folder.find_last_of(separators)) != folder.npos;) {
            folder = folder.substr(0, end);
            // The key is in lower case for lookups that ignore case, and the value keeps the
            // spelling that was met first.
            if (!folders_.emplace(InLowerCase(std::string(folder)), folder).second)
                break;  // its parents are already listed
        }
    }
}

std::optional<std::string> ZipLuaScriptsFileSystem::ReadFileToString(std::string_view filePath) const {
    std::optional<std::string> text = archive_ ? archive_->Read(TransformPath(filePath)) : std::nullopt;
    return text ? std::optional(WithoutMark(std::move(*text))) : std::nullopt;
}

bool ZipLuaScriptsFileSystem::DirectoryExists(std::string_view directoryPath) const {
    return folders_.contains(InLowerCase(TransformPath(directoryPath)));
}

bool ZipLuaScriptsFileSystem::FileExists(std::string_view filePath) const {
    return archive_ && archive_->Exists(TransformPath(filePath));
}

std::vector<std::string> ZipLuaScriptsFileSystem::GetDirectories(std::string_view path) const {
    std::vector<std::string> directories;
    if (path.empty()) return directories;
    // The slash at the end keeps "ui" from matching a folder such as "ui2/menu".
    const std::string prefix = TransformPath(path) + "/";
    for (const auto& [lower, folder] : folders_) {
        if (folder.starts_with(prefix)) directories.push_back(folder);
    }
    return directories;
}

std::string ZipLuaScriptsFileSystem::GetDirectoryName(std::string_view path) const { return LastPart(path); }

// --- Folder on the device

std::optional<std::string> NativeLuaScriptsFileSystem::ReadFileToString(std::string_view filePath) const {
    // TransformPath() removes leading slashes. This matters because joining with an absolute path
    // would replace root_ instead of extending it.
    const std::filesystem::path path = root_ / TransformPath(filePath);
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    // Is opened only if the size is known. The overload with an error code reports a missing file
    // without throwing.
    std::FILE* file = error ? nullptr : std::fopen(path.c_str(), "rb");
    // After an error, size holds the largest possible number, so it must not be used as a length.
    std::string text(file ? size : 0, '\0');
    if (file) {
        // Fewer bytes may arrive than the size promised, and the rest would remain as zeros.
        text.resize(std::fread(text.data(), 1, text.size(), file));
        std::fclose(file);
        return WithoutMark(std::move(text));
    }
    // If the size was found, it was fopen that failed, and its reason is in errno.
    const std::string reason = error ? error.message() : std::strerror(errno);
    LogError("NativeLuaScriptsFileSystem: Error read file '{}' to string {}", path.string(), reason);
    return {};
}

bool NativeLuaScriptsFileSystem::DirectoryExists(std::string_view directoryPath) const {
    return std::filesystem::is_directory(root_ / TransformPath(directoryPath));
}

bool NativeLuaScriptsFileSystem::FileExists(std::string_view filePath) const {
    return std::filesystem::is_regular_file(root_ / TransformPath(filePath));
}

std::vector<std::string> NativeLuaScriptsFileSystem::GetDirectories(std::string_view path) const {
    std::vector<std::string> directories;
    const std::string folder = TransformPath(path);
    std::error_code error;
    // If the folder can't be opened, the error code makes this an empty range, and the list stays
    // empty.
    for (const auto& entry : std::filesystem::directory_iterator(root_ / folder, error)) {
        // The folder is put in front, so the results can be passed back as paths: "ui" gives
        // "ui/menu".
        if (entry.is_directory()) directories.push_back(folder + "/" + entry.path().filename().string());
    }
    // The order in which a directory is listed is unspecified; sorting makes it the same
    // everywhere.
    std::ranges::sort(directories);
    return directories;
}

std::string NativeLuaScriptsFileSystem::GetDirectoryName(std::string_view path) const { return LastPart(path); }

}  // namespace DeduzUrazod
