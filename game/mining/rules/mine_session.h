// The mine without its pictures: board and moves of the place that the event has opened, stored with the player.
#pragma once
#include "game/mining/rules/mining_event.h"
#include "game/mining/rules/moves.h"

namespace Game::MergeGames::MergeMiner {

class MineSession {
  public:
    // Opens the board as it is stored, or a new one. Throws std::runtime_error when there is no place to play in, or when
    // it can't be read or stored.
    explicit MineSession(std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> event);
    ~MineSession();

    GameEvents::IGameEventMergeMinerInfo& Event() const { return *event_; }
    const MineLevel& Level() const { return *level_; }
    const ResourceManager& Resources() const { return *level_->Resources; }
    Board& GetBoard() const { return *board_; }
    MineMoves& Moves() const { return *moves_; }

    // Cells whose row doesn't hold what lies in them: there should never be one.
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

}  // namespace Game::MergeGames::MergeMiner
