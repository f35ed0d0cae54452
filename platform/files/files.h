// Reads and writes whole files. Writing is atomic: after a crash or power failure, the file is the old or the new one.
#pragma once
#include <cstdint>
#include <expected>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/namespace.h"

namespace pond::files {

enum class Problem { NotFound, NoSpace, Other };
struct Error {
    Problem problem;
    std::string text;  // names the file
};

bool Exists(const std::filesystem::path& path);  // also false without permission to look

std::expected<std::string, Error> Read(const std::filesystem::path& path);

// Writes to a temporary file, syncs it, then renames it. Creates missing folders.
std::expected<void, Error> Write(const std::filesystem::path& path, std::string_view bytes);

// Writes a file in pieces. Replaces an old one, or appends to it if `isContinued`. Creates missing folders. An error is
// returned by the next call and by all later ones.
class Writer {
  public:
    explicit Writer(const std::filesystem::path& path, bool isContinued = false);
    ~Writer();
    Writer(const Writer&) = delete;
    std::expected<void, Error> Write(std::string_view bytes);
    std::expected<void, Error> Close();  // after success, the file survives a power failure

  private:
    std::expected<void, Error> Check(bool isGood);
    std::filesystem::path path_;
    int file_;
    std::expected<void, Error> state_;
};

// Renames a damaged file to "name.damaged", so that it can be examined. Replaces an earlier one.
void SetAside(const std::filesystem::path& path);

// Returns the files in `folder` whose names match a pattern with * and ?, sorted. Empty if there is no such folder.
std::vector<std::filesystem::path> List(const std::filesystem::path& folder, std::string_view pattern = "*");

// Returns the user's home folder, even without $HOME, which is unset in some containers and services.
std::filesystem::path HomeFolder();

// Returns the free space on the disk of `folder`, which needn't exist yet, or -1 if it is unknown.
int64_t FreeSpace(const std::filesystem::path& folder);

// Returns true if `name`, which comes from outside, stays inside the folder that it is appended to, or in a subfolder.
bool StaysInside(std::string_view name);

}  // namespace pond::files
