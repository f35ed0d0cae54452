// Where everything lies that the player has. One program at a time may use it.
#pragma once
#include <filesystem>

namespace app {

class PlayersFolder {
  public:
    enum class Usual { OfTheUser, Temporary };
    // The usual folder where `wanted` is empty; a temporary one goes with this. Throws std::runtime_error with a
    // sentence for people when nothing can be written there, or another program does.
    PlayersFolder(std::filesystem::path wanted, Usual usual);
    ~PlayersFolder();
    PlayersFolder(const PlayersFolder&) = delete;

    const std::filesystem::path& Path() const { return path_; }

  private:
    void Lock();

    std::filesystem::path path_;
    bool isTemporary_ = false;
    int lock_ = -1;
};

}  // namespace app
