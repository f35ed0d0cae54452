// The mine's item chains: which there are, what their items can do, and what they are called. Read from
// merge_miner_resm.lua, immutable afterwards.
#pragma once
#include <fmt/format.h>

#include <iterator>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/merge_board/items/merge_resources.h"

namespace DeduzUrazod {
class GraphResource;
}

namespace Game::MergeMiner {

using MergeGames::BoardItem, MergeGames::BoardItemCount, MergeGames::Catalogue;

enum class ChainType { Item = 0, Currency = 1, Emitter = 2, Wall = 3 };

struct ChainInfoCurrency {
    CurrencyType Type = CurrencyType::Unknown;
    std::vector<int> Values;  // by level, from level 1 on
    int Worth(int level) const { return level >= 1 && level <= std::ssize(Values) ? Values[level - 1] : 0; }
};

struct ChainInfoEmitter {
    bool Endless = false;  // recharges when empty instead of disappearing
};

struct ChainInfo {
    int Count = 0;  // number of levels
    ChainType Type = ChainType::Item;
    std::string ResGroup, ResId;  // names of its pictures and texts
    Point SizeInCells{1, 1};
    std::shared_ptr<ChainInfoCurrency> Currency;
    std::shared_ptr<ChainInfoEmitter> Emitter;

    std::string GetTitleLocaleKey() const { return ResId + "_TITLE"; }
    std::string GetItemLocaleKey(int level) const { return fmt::format("{}_{}", ResId, level); }
};

struct BuildSettings {
    int Seconds = 0;
    int Price = 0;  // in diamonds, to finish right after the start
};

struct ChainItemSettings {
    bool Static = false;          // can't be moved, and doesn't unlock its neighbours
    bool EndlessEmitter = false;  // for scripts
    std::optional<BuildSettings> Build;
};

// Returns the key of an item that a script passes, or of its view. Empty for the view of an empty cell, nothing if `item`
// is neither.
std::optional<std::string> KeyOf(const Value& item);

class ResourceManager final : public MergeGames::IMergeGameBaseResourceManager {
  public:
    // Reads the script. If that fails, logs an error and leaves the chains empty.
    ResourceManager();

    Catalogue<ChainInfo> ChainsInfo;          // by type: "jewe"
    Catalogue<ChainItemSettings> ChainItems;  // by item key: "tool6"; most items have none
    int EventEnergyMax = 0;
    int EventEnergyFillTime = 0;  // seconds per point

    using MergeGames::IMergeGameBaseResourceManager::ValidateItem;
    bool ValidateItem(std::string_view type, int level) const override;

    // Returns a name like "mine_finds:jewels_3_icon", whatever the level. Returns an empty string for a malformed key or an
    // unknown chain, and logs an error the first time.
    std::string GetResKey(const std::string& itemKey, MergeGames::ResKeyType kind = {}) const;
    // Returns the name of the item's figure, such as "cart_1_open".
    std::string GetResName(const BoardItem& item, std::string_view suffix) const;
    // Loads a picture, and keeps it loaded until UnloadAll() or the end of this object. Returns null and logs an error if
    // that fails. Only scripts need this: an Image loads its picture itself.
    std::shared_ptr<GraphResource> GetItemResource(const std::string& itemKey, MergeGames::ResKeyType kind) const;
    void UnloadAll() const { recipient_ = std::make_shared<Owner>(); }
    // Returns the name in the player's language.
    std::string GetItemLocalizedName(const BoardItem& item) const;

    static void Describe();

  private:
    mutable std::shared_ptr<Owner> recipient_ = std::make_shared<Owner>();          // of the pictures for scripts
    mutable std::set<std::pair<std::string, MergeGames::ResKeyType>> unknownKeys_;  // logged already
};

}  // namespace Game::MergeMiner
