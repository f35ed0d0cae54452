// Items that the player's emitters lead to, for scripts that generate orders, so that no order needs anything else.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/merge_board/items/merge_resources.h"

namespace Game::MergeGames {

// Returns a tree for each emitter on the board and in the inventory. Below an emitter are the best items of the chains
// that it gives, and so on if these are emitters themselves. Temporary emitters are no roots.
std::vector<std::shared_ptr<EmitterInfo>> GetEmittersInfo(IMergeGameResourceManager& resm);

// Returns the same emitters with their settings, and the temporary emitters that they give.
std::map<std::string, std::shared_ptr<EmitterSettings>> GetEmitterSettings(IMergeGameResourceManager& resm);

}  // namespace Game::MergeGames
