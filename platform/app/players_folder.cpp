/*
 * Finds the player's folder, locks it for one process, and keeps an id of the device in it. The
 * lock belongs to a file that stays open as long as the PlayersFolder lives; closing it ends the
 * lock.
 */
#include "platform/app/players_folder.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <random>
#include <stdexcept>

#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/files/files.h"

namespace pond::app {

std::filesystem::path DefaultFolder(const std::string& game) {
    const char* data = std::getenv("XDG_DATA_HOME");
    // An empty variable counts as unset: a game called Pond then gets .local/share/pond in the
    // home folder.
    return (data && *data ? std::filesystem::path(data) : files::HomeFolder() / ".local/share") / InLowerCase(game);
}

PlayersFolder::PlayersFolder(const std::filesystem::path& path) : path_(std::filesystem::absolute(path)) {
    std::error_code ignored;
    // Needs no check of its own: without the folder, the open below fails and reports why.
    std::filesystem::create_directories(path_, ignored);
    // The system releases the lock when the process ends, even after a crash.
    lock_ = open((path_ / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (lock_ < 0)
        throw std::runtime_error(fmt::format("Your progress couldn't be saved: the folder {} isn't writable ({}).",
                                             path_.string(), std::strerror(errno)));
    if (flock(lock_, LOCK_EX | LOCK_NB) != 0) {
        // The destructor doesn't run when the constructor throws.
        close(lock_);
        throw std::runtime_error(fmt::format("The game is already running with the folder {}.", path_.string()));
    }
}

PlayersFolder::~PlayersFolder() { close(lock_); }

std::string PlayersFolder::DeviceId() const {
    const std::filesystem::path file = path_ / "device_id";
    if (auto stored = files::Read(file); stored && !stored->empty()) return *stored;
    std::random_device random;
    const std::string created = fmt::format("{:08x}{:08x}", random(), random());
    // If the id can't be stored, this caller still gets it, but the next call creates another.
    if (const auto written = files::Write(file, created); !written) LogError(written.error().text);
    return created;
}

}  // namespace pond::app
