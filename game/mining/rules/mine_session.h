// The mine without its view: the board and the moves of the event's current location, stored with the player's
// progress.
#pragma once
#include <memory>
#include <vector>

#include "game/mining/rules/mining_event.h"
#include "game/mining/rules/moves.h"

namespace Game::MergeMiner {

class MineSession {
  public:
    // Opens the stored board, or creates a new one. Throws std::runtime_error if there is no location, or if the board
    // can't be read or stored.
    explicit MineSession(std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> event);
    ~MineSession();

    const MineLevel& Level() const { return *level_; }
    const ResourceManager& Resources() const { return *level_->Resources; }
    Board& GetBoard() const { return *board_; }
    MineMoves& Moves() const { return *moves_; }

    // Returns the cells that differ from their stored row. There should never be any.
    std::vector<int> FindDifferences() const;

  private:
    class Storage;
    void Fill();

    std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> event_;
    std::shared_ptr<const MineLevel> level_;
    std::unique_ptr<Board> board_;
    std::unique_ptr<Storage> storage_;
    std::unique_ptr<MineMoves> moves_;
};

}  // namespace Game::MergeMiner
