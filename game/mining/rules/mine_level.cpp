#include "game/mining/rules/mine_level.h"

#include "game/mining/rules/board_rows.h"

namespace Game::MergeMiner {

MineLevel::MineLevel(int locationIndex)
    : LocationIndex(locationIndex),
      Resources(std::make_shared<ResourceManager>()),
      Location(LocationInfo::Read(locationIndex, *Resources)) {}

void MineLevel::ClearStoredBoard() { BoardRows::FreeAll(); }

}  // namespace Game::MergeMiner
