// The folder with all the player's data. Only one process at a time can use it.
#pragma once
#include <filesystem>
#include <string>

#include "platform/base/namespace.h"

namespace pond::app {

class PlayersFolder {
  public:
    // An empty path means the user's default folder. Throws std::runtime_error with a message for the user if the
    // folder can't be written, or another process uses it.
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
