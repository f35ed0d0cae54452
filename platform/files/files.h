// Whole files, read and written so that a crash or an empty battery leaves the old or the new one, never half of one.
#pragma once
#include <cstdint>
#include <expected>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace files {

enum class Problem { NotFound, NoSpace, Other };
struct Error {
    Problem problem;
    std::string text;  // names the file
};

bool Exists(const std::filesystem::path& path);  // false too where nobody may look

std::expected<std::string, Error> Read(const std::filesystem::path& path);

// Beside the old file first, synced, then renamed. Makes missing folders.
std::expected<void, Error> Write(const std::filesystem::path& path, std::string_view bytes);

// A file that comes in pieces, in place of an old one or behind what that holds. Makes missing folders. An error is told by
// the next call, and by all after it.
class Writer {
  public:
    explicit Writer(const std::filesystem::path& path, bool isContinued = false);
    ~Writer();
    Writer(const Writer&) = delete;
    std::expected<void, Error> Write(std::string_view bytes);
    std::expected<void, Error> Close();  // once it is good, all of it outlasts an empty battery

  private:
    std::expected<void, Error> Check(bool isGood);
    std::filesystem::path path_;
    int file_;
    std::expected<void, Error> state_;
};

// Out of the way, for whoever wants to know what went wrong with it: "name.damaged". Replaces an earlier one.
void SetAside(const std::filesystem::path& path);

// The files of one folder whose names fit a pattern with * and ?, sorted. None where there is no folder.
std::vector<std::filesystem::path> List(const std::filesystem::path& folder, std::string_view pattern = "*");

// Of the disk that holds the folder, which needn't exist yet; -1 when nobody can tell.
int64_t FreeSpace(const std::filesystem::path& folder);

// Whether `name`, which came from outside, stays inside the folder that it is joined to. Subfolders are fine.
bool StaysInside(std::string_view name);

}  // namespace files
