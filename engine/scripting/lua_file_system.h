// Scripts can't access the device's files: every script, include and module is read through the registered
// ILuaFileSystem. Paths may use "/" or "\", start with a separator and contain "..", but never lead above the root.
#pragma once
#include <filesystem>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/lua/state.h"

namespace pond {
class ZipPack;
}

namespace DeduzUrazod {

class ILuaFileSystem {
  public:
    virtual ~ILuaFileSystem() = default;
    // Returns the text without its byte-order mark, or nullopt if the file is missing.
    virtual std::optional<std::string> ReadFileToString(std::string_view filePath) const = 0;
    virtual bool DirectoryExists(std::string_view directoryPath) const = 0;
    virtual bool FileExists(std::string_view filePath) const = 0;
    virtual std::vector<std::string> GetDirectories(std::string_view path) const = 0;
    virtual std::string GetDirectoryName(std::string_view path) const = 0;
    // Lets `require "a.b"` load "modules/a.b.lua". This object must outlive the state or be removed from it.
    void AddModuleSearch(LuaState& state) const;
    void RemoveModuleSearch(LuaState& state) const;
};

// The files of a packed scripts folder. Names are relative to its root.
class IScriptsArchive {
  public:
    virtual ~IScriptsArchive() = default;
    virtual std::vector<std::string> GetNames() const = 0;
    virtual bool Exists(const std::string& name) const = 0;
    virtual std::optional<std::string> Read(const std::string& name) const = 0;
};

// Scripts in memory. Names are case-insensitive, as in the packed archive.
class ScriptsInMemory : public IScriptsArchive {
  public:
    ScriptsInMemory(std::initializer_list<std::pair<const std::string, std::string>> files);
    std::vector<std::string> GetNames() const override;
    bool Exists(const std::string& name) const override { return Read(name).has_value(); }
    std::optional<std::string> Read(const std::string& name) const override;

  private:
    std::map<std::string, std::string> files_;
};

class ScriptsInZip : public IScriptsArchive {
  public:
    explicit ScriptsInZip(std::shared_ptr<const ZipPack> archive);
    std::vector<std::string> GetNames() const override;
    bool Exists(const std::string& name) const override;
    std::optional<std::string> Read(const std::string& name) const override;

  private:
    std::shared_ptr<const ZipPack> archive_;
};

// Reads scripts from an archive. If that is null, there are no files.
class ZipLuaScriptsFileSystem : public ILuaFileSystem {
  public:
    explicit ZipLuaScriptsFileSystem(std::shared_ptr<const IScriptsArchive> archive);
    std::optional<std::string> ReadFileToString(std::string_view filePath) const override;
    bool DirectoryExists(std::string_view directoryPath) const override;
    bool FileExists(std::string_view filePath) const override;
    // Returns the full paths of all subdirectories at any depth; none for an empty path.
    std::vector<std::string> GetDirectories(std::string_view path) const override;
    std::string GetDirectoryName(std::string_view path) const override;

  private:
    std::shared_ptr<const IScriptsArchive> archive_;
    std::map<std::string, std::string> folders_;  // paths by their lower-case form
};

// Reads scripts from a folder on the device, to develop them without packing.
class NativeLuaScriptsFileSystem : public ILuaFileSystem {
  public:
    explicit NativeLuaScriptsFileSystem(std::filesystem::path root) : root_(std::move(root)) {}
    std::optional<std::string> ReadFileToString(std::string_view filePath) const override;
    bool DirectoryExists(std::string_view directoryPath) const override;
    bool FileExists(std::string_view filePath) const override;
    std::vector<std::string> GetDirectories(std::string_view path) const override;
    std::string GetDirectoryName(std::string_view path) const override;

  private:
    std::filesystem::path root_;
};

}  // namespace DeduzUrazod
