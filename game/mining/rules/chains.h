// The things of the mine: which chains there are, what each of their items can do, what they are called. The script
// merge_miner_resm.lua tells it; afterwards it is only read.
#pragma once
#include "game/merge_board/items/merge_resources.h"

namespace Game::MergeGames::MergeMiner {

enum class ChainType { Item = 0, Currency = 1, Emitter = 2, Wall = 3 };

struct ChainInfoCurrency {
    CurrencyType Type = CurrencyType::Unknown;
    std::vector<int> Values;  // what the first level is worth, the second ...
    int Worth(int level) const { return level >= 1 && level <= std::ssize(Values) ? Values[level - 1] : 0; }
};

struct ChainInfo {
    int Count = 0;  // of levels
    ChainType Type = ChainType::Item;
    std::string ResGroup, ResId;  // where its pictures and texts are found
    Point SizeInCells{1, 1};
    std::shared_ptr<ChainInfoCurrency> Currency;
    bool IsEndless = false;  // an emitter that only rests when it is empty

    std::string GetTitleLocaleKey() const { return ResId + "_TITLE"; }
    std::string GetItemLocaleKey(int level) const { return fmt::format("{}_{}", ResId, level); }
};

struct BuildSettings {
    int Seconds = 0;
    int Price = 0;  // in diamonds, to end it at its very beginning
};

struct ChainItemSettings {
    bool Static = false;  // it can't be moved, and nothing behind it comes free
    std::optional<BuildSettings> Build;
};

class ResourceManager final : public IMergeGameBaseResourceManager {
  public:
    // Reads the script. What can't be read is an error line; then there are no chains.
    ResourceManager();

    Catalogue<ChainInfo> ChainsInfo;          // by chain: "jewe"
    Catalogue<ChainItemSettings> ChainItems;  // by item key: "tool6"; most items have none
    int EventEnergyMax = 0;
    int EventEnergyFillTime = 0;  // seconds for a point

    using IMergeGameBaseResourceManager::ValidateItem;
    bool ValidateItem(std::string_view type, int level) const override;

    // "mine_finds:jewels_3". Empty for a key that there isn't.
    std::string GetResKey(const std::string& itemKey) const;
    // The name of its figures: "cart_1_open".
    std::string GetResName(const BoardItem& item, std::string_view suffix) const;
    // In the player's language.
    std::string GetItemLocalizedName(const BoardItem& item) const;

    static void Describe();
};

}  // namespace Game::MergeGames::MergeMiner
