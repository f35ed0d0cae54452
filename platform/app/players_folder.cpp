#include "platform/app/players_folder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace app {
namespace {

std::filesystem::path UsersFolder() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::filesystem::path(data) / "pondra";
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / ".local/share/pondra";
}

std::filesystem::path NewTemporaryFolder() {
    std::string path = (std::filesystem::temp_directory_path() / "pondra-XXXXXX").string();
    if (!mkdtemp(path.data())) throw std::runtime_error(fmt::format("No folder can be made for {}", path));
    return path;
}

}  // namespace

PlayersFolder::PlayersFolder(std::filesystem::path wanted, Usual usual) : path_(std::move(wanted)) {
    if (path_.empty()) {
        isTemporary_ = usual == Usual::Temporary;
        path_ = isTemporary_ ? NewTemporaryFolder() : UsersFolder();
    }
    path_ = std::filesystem::absolute(path_);
    std::error_code problem;
    std::filesystem::create_directories(path_, problem);
    Lock();
}

// The system lets go of it when the program ends, however that happens.
void PlayersFolder::Lock() {
    lock_ = open((path_ / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (lock_ < 0)
        throw std::runtime_error(fmt::format("The game can't keep what you play: its folder {} can't be written ({}).",
                                             path_.string(), std::strerror(errno)));
    if (flock(lock_, LOCK_EX | LOCK_NB) != 0)
        throw std::runtime_error(fmt::format("The game is running already, with the folder {}.", path_.string()));
}

PlayersFolder::~PlayersFolder() {
    close(lock_);
    std::error_code ignored;
    if (isTemporary_) std::filesystem::remove_all(path_, ignored);
}

}  // namespace app
