/*
 * Wraps POSIX file calls and std::filesystem so that failures come back as values. Read, Write and
 * Writer report an Error that LastError builds from errno, so they call it right after the
 * failure. Write replaces a file as a whole through a temporary one, while Writer writes straight
 * into its target and keeps the first error for later calls. The other functions examine folders,
 * paths and names.
 */
#include "platform/files/files.h"

#include <fcntl.h>
#include <fnmatch.h>
#include <pwd.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstddef>
#include <cstdlib>
#include <cstring>
#include <utility>

#include "platform/base/log.h"

namespace pond::files {
namespace {

struct Descriptor {
    int number;
    ~Descriptor() {
        if (number >= 0) close(number);
    }
};

Error LastError(const std::filesystem::path& path) {
    // Copied first, since building the text may change errno.
    int code = errno;
    Problem problem = code == ENOENT                     ? Problem::NotFound
                      : code == ENOSPC || code == EDQUOT ? Problem::NoSpace
                                                         : Problem::Other;
    return {problem, path.string() + ": " + std::strerror(code)};
}

// A call may take only a part: if it accepts 4 of 10 bytes, the remaining 6 follow in the next
// round. An interruption by a signal (EINTR) isn't an error.
bool WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) return false;
        if (written > 0) bytes.remove_prefix(static_cast<size_t>(written));
    }
    return true;
}

}  // namespace

bool Exists(const std::filesystem::path& path) {
    std::error_code ignored;
    return std::filesystem::exists(path, ignored);
}

std::expected<std::string, Error> Read(const std::filesystem::path& path) {
    Descriptor file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    if (file.number < 0) return std::unexpected(LastError(path));
    std::string bytes;
    char buffer[64 * 1024];
    while (true) {
        ssize_t count = read(file.number, buffer, sizeof buffer);
        if (count == 0) return bytes;
        if (count > 0)
            bytes.append(buffer, static_cast<size_t>(count));
        else if (errno != EINTR)
            return std::unexpected(LastError(path));
    }
}

std::expected<void, Error> Write(const std::filesystem::path& path, std::string_view bytes) {
    std::error_code ignored;  // opening the file reports the error
    std::filesystem::create_directories(path.parent_path(), ignored);
    std::filesystem::path part = path;
    part += ".part";
    auto fail = [&] {
        // Taken before the removal, which may change errno.
        Error error = LastError(path);
        std::filesystem::remove(part, ignored);
        return std::unexpected(std::move(error));
    };
    {
        Descriptor file{open(part.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)};
        // The data must be on the disk before the rename; otherwise a power failure could leave
        // the new name with incomplete contents.
        if (file.number < 0 || !WriteAll(file.number, bytes) || fsync(file.number) != 0) return fail();
    }
    if (rename(part.c_str(), path.c_str()) != 0) return fail();
    // The rename changes the folder, so the folder is synced too. If that fails, the new file is
    // in place anyway, and no error is returned.
    Descriptor folder{
        open(path.has_parent_path() ? path.parent_path().c_str() : ".", O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
    if (folder.number >= 0) fsync(folder.number);
    return {};
}

Writer::Writer(const std::filesystem::path& path, bool isContinued) : path_(path) {
    std::error_code ignored;  // opening the file reports the error
    std::filesystem::create_directories(path.parent_path(), ignored);
    // The mode 0600 lets only the owner read a new file; an existing one keeps its mode.
    file_ = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | (isContinued ? O_APPEND : O_TRUNC), 0600);
    Check(file_ >= 0);
}
Writer::~Writer() {
    if (file_ >= 0) close(file_);
}
// Must directly follow the call that it judges, since it reads errno. Once state_ holds an error,
// Write no longer touches the file.
std::expected<void, Error> Writer::Check(bool isGood) {
    if (!isGood) state_ = std::unexpected(LastError(path_));
    return state_;
}
std::expected<void, Error> Writer::Write(std::string_view bytes) {
    return state_ ? Check(WriteAll(file_, bytes)) : state_;
}
std::expected<void, Error> Writer::Close() {
    if (state_) Check(fsync(file_) == 0);
    const int file = std::exchange(file_, -1);
    if (state_) Check(close(file) == 0);
    return state_;
}

void SetAside(const std::filesystem::path& path) {
    std::filesystem::path aside = path;
    aside += ".damaged";
    std::error_code error;
    std::filesystem::rename(path, aside, error);
    if (error) LogError("{} can't be set aside: {}", path.string(), error.message());
}

std::vector<std::filesystem::path> List(const std::filesystem::path& folder, std::string_view pattern) {
    std::vector<std::filesystem::path> found;
    std::string wanted(pattern);
    std::error_code error;
    // A missing folder sets `error`, so the loop ends before its first round. With flags 0, * also
    // matches names that start with a dot.
    for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (entry->is_regular_file(error) && fnmatch(wanted.c_str(), entry->path().filename().c_str(), 0) == 0)
            found.push_back(entry->path());
    std::ranges::sort(found);
    return found;
}

std::filesystem::path HomeFolder() {
    if (const char* home = std::getenv("HOME"); home && *home) return home;
    const passwd* user = getpwuid(getuid());
    return user ? user->pw_dir : ".";
}

int64_t FreeSpace(const std::filesystem::path& folder) {
    std::error_code error;
    std::filesystem::path existing = std::filesystem::absolute(folder, error);
    // Climbs to the nearest existing folder: for /data/a/b it asks about /data if only that
    // exists. The root is its own parent, which ends the loop.
    while (!existing.empty() && !std::filesystem::exists(existing, error) && existing != existing.parent_path())
        existing = existing.parent_path();
    auto space = std::filesystem::space(existing, error);
    return error ? -1 : static_cast<int64_t>(space.available);
}

// Checks each part between slashes or backslashes: "a..b" passes, but "a/../b" is refused although
// it would stay inside. A colon could name a drive, and a null byte would end the path early.
bool StaysInside(std::string_view name) {
    if (name.empty() || name[0] == '/' || name[0] == '\\' || name.contains(':') || name.contains('\0')) return false;
    for (size_t begin = 0; begin <= name.size();) {
        size_t end = std::min(name.find_first_of("/\\", begin), name.size());
        if (name.substr(begin, end - begin) == "..") return false;
        begin = end + 1;
    }
    return true;
}

}  // namespace pond::files
