// The folder of all that the player has. One program at a time may use it.
#pragma once
#include <filesystem>

namespace app {

class PlayersFolder {
  public:
    // An empty path is the user's usual folder. Throws std::runtime_error with a sentence for people when nothing can be
    // written there, or another program does.
    explicit PlayersFolder(const std::filesystem::path& path);
    ~PlayersFolder();
    PlayersFolder(const PlayersFolder&) = delete;

    const std::filesystem::path& Path() const { return path_; }
    std::string DeviceId() const;  // made once

  private:
    std::filesystem::path path_;
    int lock_ = -1;
};

}  // namespace app
