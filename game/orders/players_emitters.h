// Items that the player's emitters lead to: for scripts that make orders, so that nobody wishes for others.
#pragma once
#include "game/merge_board/items/merge_resources.h"

namespace Game::MergeGames {

// A tree for each emitter on the board and in the inventory: below it the best items of the chains that it gives, and so
// on where those are emitters themselves. Temporary ones are no roots.
std::vector<std::shared_ptr<EmitterInfo>> GetEmittersInfo(IMergeGameResourceManager& resm);

// The same emitters with their settings, and the temporary ones that come out of them.
std::map<std::string, std::shared_ptr<EmitterSettings>> GetEmitterSettings(IMergeGameResourceManager& resm);

}  // namespace Game::MergeGames
