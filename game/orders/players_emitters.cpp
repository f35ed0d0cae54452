/*
 * Derives from the player's lasting emitters what can be obtained with them. GetEmittersInfo
 * follows the best item of each chain recursively and builds trees, while GetEmitterSettings looks
 * one step deep at all levels of the chains and collects the temporary emitters there. Both start
 * from LastingEmitters and use ChainsOf to reduce a drop list to its distinct chains.
 */
#include "game/orders/players_emitters.h"

namespace Game::MergeGames {
namespace {

// Returns the chains that an emitter gives, in the order of its drop list.
std::vector<std::string> ChainsOf(const EmitterSettings& emitter) {
    std::vector<std::string> chains;
    for (const BoardItemCount& item : emitter.DropList)
        if (std::ranges::find(chains, item.Type) == chains.end()) chains.push_back(item.Type);
    return chains;
}

// `path` are the keys of the emitters above. The recursion ends at an emitter that leads back to one of them.
void FillInfo(const MergeGameSettings& content, EmitterInfo& info, const EmitterSettings& emitter,
              std::vector<std::string> path) {
    // `path` is a copy for each call, so it holds ancestors only, and the same emitter may occur
    // in sibling branches.
    path.push_back(info.Key);
    for (const std::string& chain : ChainsOf(emitter)) {
        const auto& chainInfo = content.ChainsInfo.Find(chain);
        if (!chainInfo) continue;
        auto best = std::make_shared<EmitterInfo>();
        // The highest level is the best item: a chain with a count of 8 gives the key of level 8.
        best->Key = DataMapper::ToKey(chain, chainInfo->Count);
        const auto next = content.EmitterOf(best->Key);
        // An emitter that is already above stays as a leaf. If A leads to B and B to A, the tree
        // is A, B, A and ends there.
        if (next && std::ranges::find(path, best->Key) == path.end()) FillInfo(content, *best, *next, path);
        info.AddItem(best);
    }
}

// Returns the player's emitters that aren't temporary, with their settings.
std::vector<std::pair<std::string, std::shared_ptr<EmitterSettings>>> LastingEmitters(IMergeGameResourceManager& resm) {
    std::vector<std::pair<std::string, std::shared_ptr<EmitterSettings>>> emitters;
    for (const std::string& key : resm.GetBoardAndInventoryItems(BoardItemsFetchMode::NotSimpleItems)) {
        const auto emitter = resm.Settings()->EmitterOf(key);
        if (emitter && emitter->Type != EmitterType::Temporary) emitters.emplace_back(key, emitter);
    }
    return emitters;
}

}  // namespace

std::vector<std::shared_ptr<EmitterInfo>> GetEmittersInfo(IMergeGameResourceManager& resm) {
    std::vector<std::shared_ptr<EmitterInfo>> trees;
    // Two equal emitters on the board give two equal trees.
    for (const auto& [key, emitter] : LastingEmitters(resm)) {
        trees.push_back(std::make_shared<EmitterInfo>());
        trees.back()->Key = key;
        FillInfo(*resm.Settings(), *trees.back(), *emitter, {});
    }
    return trees;
}

std::map<std::string, std::shared_ptr<EmitterSettings>> GetEmitterSettings(IMergeGameResourceManager& resm) {
    const auto content = resm.Settings();
    std::map<std::string, std::shared_ptr<EmitterSettings>> emitters;
    for (const auto& [key, emitter] : LastingEmitters(resm)) {
        // A second emitter with the same key adds nothing, as its chains have been searched
        // already.
        if (!emitters.emplace(key, emitter).second) continue;
        for (const std::string& chain : ChainsOf(*emitter)) {
            const auto& chainInfo = content->ChainsInfo.Find(chain);
            // Levels start at 1 and include the last one. Unlike in the trees, a temporary emitter
            // in the middle of a chain is found too.
            for (int level = 1; chainInfo && level <= chainInfo->Count; level++) {
                const std::string item = DataMapper::ToKey(chain, level);
                const auto next = content->EmitterOf(item);
                if (next && next->Type == EmitterType::Temporary) emitters.emplace(item, next);
            }
        }
    }
    return emitters;
}

}  // namespace Game::MergeGames
