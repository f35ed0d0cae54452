// The folder with all the player's data. Only one process at a time can use it.
#pragma once
#include <filesystem>
#include <string>

#include "platform/base/namespace.h"

namespace pond::app {

// Returns the folder in which the system's user keeps the data of this game.
std::filesystem::path DefaultFolder(const std::string& game);

class PlayersFolder {
  public:
    // Throws std::runtime_error with a message for the user if the folder can't be written, or another process uses it.
    explicit PlayersFolder(const std::filesystem::path& path);
    ~PlayersFolder();
    PlayersFolder(const PlayersFolder&) = delete;

    const std::filesystem::path& Path() const { return path_; }
    std::string DeviceId() const;  // generated once, then stored

  private:
    std::filesystem::path path_;
    int lock_ = -1;
};

}  // namespace pond::app
